-- The war maps. This file defines one sector. Each country gets a copy of it, rotated around the map's centre, so that no country has better land.
-- Positions are {distance from the centre, direction}. The distance is a share of half the map's size. The direction is a share of the sector's
-- angle, with 0 in the middle of the sector.
local land = {}

land.countries = {
    {"阿斯顿", "Aston", "晨曦", "Dawn"}, {"卡德雅", "Kadria", "赤砂", "Redsand"}, {"洛文兰", "Lovenland", "翠林", "Greenwood"},
    {"格兰姆", "Gramm", "霜原", "Frost"}, {"法洛林", "Faroline", "海岬", "Cape"}, {"圣塔特", "Santat", "雷山", "Thunder"},
}
-- The ground of each country's battlefields (data/art/warfield.lua).
land.grounds = {"meadow", "desert", "meadow", "snow", "meadow", "moor"}

-- Cities of a sector: {kind, level, distance, direction, name}. The capital is number 0.
land.cities = {
    [0] = {"capital", 5, 0.80, 0, {"王城", "Capital"}},
    {"big", 3, 0.60, 0, {"要塞", "Stronghold"}},
    {"big", 2, 0.78, -0.24, {"石堡", "Stone Keep"}},
    {"big", 2, 0.78, 0.24, {"鹰堡", "Hawk Keep"}},
    {"small", 1, 0.95, -0.13, {"渔村", "Fishery"}},
    {"small", 1, 0.95, 0.13, {"渡口", "Ferry"}},
    {"small", 1, 0.71, -0.11, {"麦田", "Wheatfield"}},
    {"small", 1, 0.71, 0.11, {"磨坊", "Mill"}},
    {"small", 2, 0.60, -0.27, {"林场", "Woodyard"}},
    {"small", 2, 0.60, 0.27, {"矿场", "Mine"}},
    {"small", 2, 0.46, -0.17, {"驿站", "Post House"}},
    {"small", 2, 0.46, 0.17, {"集市", "Market"}},
    {"big", 4, 0.40, 0.5, {"关城", "Pass"}},
    {"small", 3, 0.68, 0.5, {"哨所", "Outpost"}},
    {"small", 3, 0.26, 0, {"圣泉", "Spring"}},
    {"big", 6, 0.94, 0.5, {"旧都", "Old Capital"}},
    {"lost", 4, 0.20, 0.5, {"遗迹", "Ruins"}},
}
land.middle = {id = 900, level = 7, name = {"永恒之城", "The Eternal City"}}

-- Roads between cities, by their number in the sector. "last" means that the second city is in the neighbouring sector, "middle" is the city in the
-- centre. Guides lead to the first road of the capital.
land.roads = {
    {0, 4}, {0, 1}, {0, 5}, {0, 6}, {0, 7}, {4, 2}, {5, 3}, {2, 8}, {3, 9}, {6, 1}, {7, 1}, {6, 8}, {7, 9}, {8, 10}, {9, 11}, {1, 10}, {1, 11},
    {10, 14}, {11, 14}, {11, 12}, {10, 12, "last"}, {9, 13}, {8, 13, "last"}, {13, 15}, {12, 16}, {13, 12}, {14, "middle"}, {16, "middle"},
}
-- Roads that are closed until a player breaks through. The land behind them is covered by clouds. The capital's barrier is for beginners;
-- a road leads around it.
land.barriers = {{0, 4}, {10, 14}, {11, 14}, {11, 12}, {10, 12, "last"}, {13, 12}}
land.behind = {12, 14, 16}

land.maps = {
    {id = 1, countries = 3, width = 4096, height = 2816},
    {id = 2, countries = 6, width = 6144, height = 4096},
}

-- A capital has the id of its country. The other cities of country 2 are 201, 202, ...
function land.idOf(country, number) return number == 0 and country or country * 100 + number end

local function placeOf(map, country, city)
    local angle = math.pi / 2 + 2 * math.pi * (country - 1 - city[4]) / map.countries
    local wide, high = map.width / 2 - 260, map.height / 2 - 230
    return {x = math.floor(map.width / 2 - wide * city[3] * math.cos(angle) + 0.5), y = math.floor(map.height / 2 + high * city[3] * math.sin(angle) + 0.5)}
end

-- Returns pairs of city ids for a list of roads or barriers like those above, in all sectors of the map.
function land.pairsOf(map, rows)
    local list = {}
    for country = 1, map.countries do
        for _, row in ipairs(rows) do
            local other = row[3] == "last" and country % map.countries + 1 or country
            list[#list + 1] = {land.idOf(country, row[1]), row[2] == "middle" and land.middle.id or land.idOf(other, row[2])}
        end
    end
    return list
end

-- Pictures in the sheet "campaign": {frame, width, height, height of the ground's centre} (data/warmap/cities.lua).
local pictures = {{"campaign/500.png", 205, 117, 45}, {"campaign/501.png", 274, 162, 61}, {"campaign/502.png", 339, 212, 76}, {"campaign/503.png", 402, 257, 92}, {"campaign/504.png", 484, 363, 112}}
local ruins = {"campaign/505.png", 310, 197, 70}
function land.pictureOf(city)
    if city.kind == "lost" then return ruins end
    if city.kind == "small" then return pictures[1] end
    return pictures[city.level >= 7 and 5 or city.kind == "capital" and 4 or city.level >= 4 and 3 or 2]
end

-- ---- boxes {x and y of the centre, width, height}: tappable areas with some space around them

local function cityBox(city)  -- the city's picture, and its name below
    local picture = land.pictureOf(city)
    return {city.pos.x, city.pos.y + picture[3] / 2 - picture[4] - 17, math.max(picture[2], 280) + 12, picture[3] + 46}
end
local function barrierBox(from, to) return {(from.x + to.x) / 2, (from.y + to.y) / 2 + 10, 130, 100} end

-- Returns how far box `a` must move until it no longer overlaps box `b`, in the direction of the shorter distance. Returns nothing if they don't
-- overlap.
local function findSeparation(a, b)
    local dx, dy = a[1] - b[1], a[2] - b[2]
    local x, y = (a[3] + b[3]) / 2 - math.abs(dx), (a[4] + b[4]) / 2 - math.abs(dy)
    if x <= 0 or y <= 0 then return end
    if x < y then return dx < 0 and -x - 1 or x + 1, 0 end
    return 0, dy < 0 and -y - 1 or y + 1
end

-- Moves cities away from each other and from barriers until each can be tapped.
local function spread(map, cities)
    local byId = {}
    for _, city in ipairs(cities) do byId[city.id] = city end
    local function shift(city, x, y)
        if city.id == land.middle.id then return end
        city.pos.x, city.pos.y = math.max(190, math.min(map.width - 190, city.pos.x + x)), math.max(170, math.min(map.height - 220, city.pos.y + y))
    end
    for _ = 1, 1000 do
        local isDone = true
        for i, city in ipairs(cities) do
            for j = 1, i - 1 do
                local x, y = findSeparation(cityBox(city), cityBox(cities[j]))
                if x then
                    isDone = false
                    shift(city, x * 0.6, y * 0.6)
                    shift(cities[j], -x * 0.6, -y * 0.6)
                end
            end
            for _, road in ipairs(land.pairsOf(map, land.barriers)) do
                local from, to = byId[road[1]], byId[road[2]]
                local x, y = findSeparation(cityBox(city), barrierBox(from.pos, to.pos))
                if x then
                    isDone = false
                    shift(city, x, y)
                    for _, other in ipairs {from, to} do if other ~= city then shift(other, -x / 2, -y / 2) end end
                end
            end
        end
        if isDone then break end
    end
    for _, city in ipairs(cities) do city.pos.x, city.pos.y = math.floor(city.pos.x + 0.5), math.floor(city.pos.y + 0.5) end
end

-- All cities of a map, sorted by country: {id, kind, level, pos, name, country}.
local placed = {}
function land.citiesOf(map)
    if placed[map.id] then return placed[map.id] end
    local list = {}
    for country = 1, map.countries do
        for number = 0, #land.cities do
            local city = land.cities[number]
            local theme = land.countries[country]
            local first = number == 0 and 1 or 3
            list[#list + 1] = {id = land.idOf(country, number), number = number, country = country, kind = city[1], level = city[2], pos = placeOf(map, country, city),
                name = T(theme[first] .. city[5][1], theme[first + 1] .. " " .. city[5][2])}
        end
    end
    local middle = land.middle
    list[#list + 1] = {id = middle.id, kind = "big", level = middle.level, pos = {x = map.width / 2, y = map.height / 2}, name = T(middle.name[1], middle.name[2])}
    spread(map, list)
    placed[map.id] = list
    return list
end

-- Castles with their name plate: {frame, width, height, height of the ground's centre}.
land.castle = {"campaign/castle.png", 163, 121, 36}
local function castleOf(city)  -- id of the castle near a city: the player's own near the capital, castles for raids near some villages
    if city.kind == "capital" then return 10000000 + city.id end
    return city.number and city.number >= 4 and city.number <= 9 and 3000 + city.id or nil
end

-- Returns the places that can be tapped besides cities: the four fiefs of large cities by city id, and castles {id, pos, country}. They are as near
-- to their city as possible without covering pictures, names or barriers. They cover roads only if there is no other space nearby.
function land.sitesOf(map)
    local cities, taken, roads, at, fiefs, castles = land.citiesOf(map), {}, {}, {}, {}, {}
    local function take(box) taken[#taken + 1] = box end
    local function isClear(box, others)
        for _, other in ipairs(others) do
            if findSeparation(box, other) then return false end
        end
        return true
    end
    for _, city in ipairs(cities) do
        at[city.id] = city.pos
        take(cityBox(city))
    end
    for _, road in ipairs(land.pairsOf(map, land.barriers)) do take(barrierBox(at[road[1]], at[road[2]])) end
    for _, road in ipairs(land.pairsOf(map, land.roads)) do
        local from, to = at[road[1]], at[road[2]]
        for share = 0, 1, 0.05 do roads[#roads + 1] = {from.x + (to.x - from.x) * share, from.y + (to.y - from.y) * share, 20, 20} end
    end
    -- Returns a free position near `pos` for a box whose centre is `up` above its position. It isn't near the map's upper edge, where panels would
    -- cover the box.
    local function findSite(pos, wide, high, up)
        for _, search in ipairs {{350, roads}, {1500, {}}} do
            for far = 100, search[1], 10 do
                for turn = 0, 350, 10 do
                    local x, y = math.floor(pos.x + far * math.cos(math.rad(turn))), math.floor(pos.y + far * 0.75 * math.sin(math.rad(turn)))
                    local box, isInside = {x, y + up, wide, high}, x > 200 and x < map.width - 200 and y > 150 and y < map.height - 260
                    if isInside and isClear(box, taken) and isClear(box, search[2]) then
                        take(box)
                        return {x = x, y = y}
                    end
                end
            end
        end
        error("no room for what belongs to a city at " .. pos.x .. ", " .. pos.y)
    end
    for _, city in ipairs(cities) do
        local castle = castleOf(city)
        if castle then castles[#castles + 1] = {id = castle, pos = findSite(city.pos, 236, 156, 9), country = city.kind ~= "capital" and city.country or nil} end
    end
    for _, city in ipairs(cities) do
        if city.kind == "big" or city.kind == "capital" then
            fiefs[city.id] = {}
            for place = 1, 4 do fiefs[city.id][place] = findSite(city.pos, 96, 76, 0) end
        end
    end
    return fiefs, castles
end

return land
