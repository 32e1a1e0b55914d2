-- Shops: 1 hero souls, 2 country shop, 3 the muster camp's shop, 4 its exchange, 5 the war's exchange shop, 6 the camp's goods at half
-- price for players who have paid money today.
--
-- Ids of goods: shop × 100 + position. Ids from 10000 on are the country's special goods, which cost
-- two currencies. A refresh first picks the goods marked `always`, then random ones, up to the number in `shoptype/shop`.
local Gold, Coin, Crystal, Soldierium, Honor, Achieve = 1, 2, 6, 10, 11, 12

local function goods(write, id, kind, param, amount, limit, prices, more)
    local cost = {}
    for _, price in ipairs(prices) do table.insert(cost, {cyType = price[1], cyValue = price[2], valueGrow = price[3] or 0}) end
    local row = {id = id, dropType = kind, dropParam = param, dropAmount = amount, buyAmount = limit, cost = cost}
    for key, value in pairs(more or {}) do row[key] = value end
    write("shopitem/" .. id, row)
end

-- Heroes whose souls are sold. New ones are appended, so that existing goods keep their ids.
local souls = {
    311, 312, 313, 314, 315, 321, 322, 323, 331, 332, 341, 342, 343, 411, 412, 413, 414, 421, 422, 423, 431, 432, 441, 442, 451,
    513, 514, 515, 516, 521, 522, 531, 532, 541, 611, 612, 621, 631,
}

local function heroSouls(write)
    for place, hero in ipairs(souls) do
        local quality = math.floor(hero / 100)
        goods(write, 100 + place, 23, hero, 5, 4, {{Achieve, 40 * quality * quality, 20 * quality}})
    end
    for race = 1, 4 do goods(write, 195 + race, 2, 401 + 10 * race, 1, 1, {{Achieve, 7500}}) end  -- whole heroes, at the price of their souls
end

local function countryShop(write)
    for quality = 3, 5 do
        for number = 0, 11 do
            local book = 60101 + quality * 1000 + math.floor(number / 3) * 100 + number % 3
            if quality < 5 then goods(write, 201 + 12 * (quality - 3) + number, 4, book, 1, 3, {{Honor, 150 * (quality - 1)}})
            else goods(write, 10001 + number, 4, book, 1, 1, {{Honor, 1500}, {Gold, 200}}) end
        end
    end
    goods(write, 225, 4, 100, 1, 5, {{Honor, 300}}, {always = true})
    goods(write, 226, 4, 101, 1, 10, {{Honor, 50, 10}}, {always = true})
    goods(write, 10013, 2, 451, 1, 1, {{Honor, 8000}, {Gold, 800}})
end

-- Writes the war's exchange shop: resources for silver, and silver for coin. Special offers end with the number and level of the fiefs that they
-- need. New offers are appended, so that existing ones keep their ids. But the layouts have places for 12 offers, and for 8 without a condition:
-- res/ui/country/warshop.xml, warshop_specialty.xml. Others aren't shown.
local function warShop(write)
    local Wood, Stone, Iron, Silver = 3, 4, 5, 13
    local rows = {}
    for place, offer in ipairs {
        {1, Coin, 5000, Silver, 60, 2}, {1, Wood, 4000, Silver, 60, 2}, {1, Stone, 2500, Silver, 60, 2}, {1, Iron, 1500, Silver, 60, 2},
        {1, Silver, 100, Coin, 12000, 3}, {4, 1001, 5, Silver, 100, 3}, {4, 101, 1, Silver, 150, 3}, {4, 196, 2, Silver, 200, 4},
        {4, 174, 1, Silver, 4000, 4, {1, 2}}, {4, 3103, 2, Silver, 3000, 4, {2, 3}}, {4, 65101, 1, Silver, 9000, 5, {2, 4}}, {4, 197, 1, Gold, 150, 5, {3, 5}},
    } do
        local fiefs = offer[7] or {0, 0}
        rows[place] = {cityAmt = fiefs[1], cityLv = fiefs[2], shopItemId = 500 + place}
        write("shopitem/" .. 500 + place, {id = 500 + place, dropType = offer[1], dropParam = offer[2], dropAmount = offer[3],
            cost = {{cyType = offer[4], cyValue = offer[5], valueGrow = 0}}, quality = offer[6], isSpecial = offer[7] and 1 or 0})
    end
    for level = 1, 13 do write("war/warshopspecial/" .. level, rows) end
end

-- Badges of soldier types; those of race 5 are rare. Each level of the camp adds three badges. The list has the first eight types of each
-- race, then the next eight. New types are therefore appended at the end, and existing goods keep their ids.
local function badges()
    local list = {}
    for first = 1, 97, 8 do
        for race = 1, 5 do
            for number = first, math.min(first + 7, 99) do
                local item = 3000 + race * 100 + number
                if GetWritten("item/" .. item) then
                    table.insert(list, {item = item, race = race, isRare = race == 5, campLevel = 1 + math.floor(#list / 3)})
                end
            end
        end
    end
    return list
end

local function musterCamp(write)
    -- The ticket costs a fifth less than a recruit in the tavern, even for players who buy all tickets on offer. Crystal that isn't spent in the
    -- tavern buys items for the exclusive skills of epic and legendary heroes.
    -- Number, item, price, and how it grows. New rows take the numbers from 90 on, since those after 8 belong to badges.
    for _, row in ipairs {{1, 1001, 10}, {2, 1002, 30}, {3, 196, 25}, {4, 174, 166, 0, sale = 80}, {5, 153, 3000, 600, of = Crystal},
                          {6, 152, 1000, 200, of = Crystal}, {7, 101, 10}, {8, 1003, 80}} do
        local number, item, price, grows = unpack(row)
        goods(write, 300 + number, 4, item, 1, 10, {{row.of or Gold, price, grows or math.min(5, math.ceil(price / 10))}}, {sale = row.sale, always = row.of and true})
        local pack = row.of and 2 or math.ceil(100 / price)
        goods(write, 600 + number, 4, item, pack, nil, {{row.of or Gold, pack * price / 2}})
    end
    for place, badge in ipairs(badges()) do
        local from = {buildinglv = badge.campLevel}
        goods(write, 308 + place, 4, badge.item, 1, 5, {{Gold, badge.isRare and 80 or 30, 5}}, from)
        goods(write, 400 + place, 4, badge.item, 1, 5, {{Soldierium, badge.isRare and 400 or 120, 20}}, from)
    end
    write("shop/barrackshopconfig", {
        {firstDropId = 90000, dayrefresh = 1, shopItem = {101}}, {firstDropId = 91000, dayrefresh = 1, shopItem = {111}},
        {firstDropId = 92000, dayrefresh = 1, shopItem = {121}}})

    -- Badges can be exchanged and dismantled. `page`: the race under which a badge is listed.
    local items = {}
    for place, badge in ipairs(badges()) do
        local rare = badge.isRare
        items[place] = {id = badge.item, page = badge.race, buildinglv = badge.campLevel,
                        price = rare and 500 or 150, decompose = rare and 250 or 75, decomposeType = Soldierium}
    end
    write("barrack/barrackitem", items)

    local show = {[1] = {}, [10] = {}, [25] = {}}
    for level, entries in pairs(show) do
        for _, item in ipairs(items) do
            if level >= 25 or item.page <= (level >= 10 and 4 or 2) then
                table.insert(entries, {tmplId = item.id, power = 2, sort = item.page})  -- all have the same chance
            end
        end
    end
    write("barrack/barrackshow", show)
    write("barrack/barracklv/barracklevel", {
        {level = 1, freecold = 28800, halftime = 3600}, {level = 10, freecold = 21600, halftime = 3600}, {level = 30, freecold = 14400, halftime = 7200}})
end

return function(write)
    write("shoptype/shop", {
        {refreshHour = 5, refreshCost = 20, refreshCostGrow = 10, goods = 8, special = 0},
        {refreshHour = {0, 12, 21}, refreshCost = 20, refreshCostGrow = 10, goods = 9, special = 3},
        {refreshHour = 5, refreshCost = 50, refreshCostGrow = 0, goods = 8, special = 0},
        {refreshHour = {5, 17}, refreshCost = 20, refreshCostGrow = 10, goods = 0, special = 0}})  -- `goods` = 0: the shop offers all its goods
    heroSouls(write)
    countryShop(write)
    warShop(write)
    musterCamp(write)
    write("cdshop/1", {id = 1, dropType = 1, dropParam = Coin, dropAmount = 10000, cost = {{cyType = Gold, cyValue = 20, valueGrow = 0}}, coldTime = 3600})
    write("cdshop/2", {id = 2, dropType = 1, dropParam = Crystal, dropAmount = 1000, cost = {{cyType = Gold, cyValue = 30, valueGrow = 0}}, coldTime = 7200})
end
