-- Packs behind gift codes. Only the server knows and checks the codes; they aren't part of the client.
-- Given: packs 1, 12, 32 and 1004, and the ids. The game server has copies of these (docs/data.md).
local drops = require "drops"
local C, I = drops.currency, drops.item

local packs = {
    {"新手礼包", "Newcomer's pack", {C(drops.Coin, 20000), I(174, 1)}},
    {"豪华礼包", "Luxury pack", {C(drops.Gold, 100), C(drops.Coin, 50000), I(174, 2)}},
    {"媒体礼包", "Press pack", {C(drops.Coin, 30000), C(drops.Stone, 30000)}},
    {"公会礼包", "Guild pack", {C(drops.Token, 5), I(177, 1)}},
}
local function add(name, english, drops) table.insert(packs, {name, english, drops}) end
for i = 1, 4 do add("补给礼包" .. i, "Supply pack " .. i, {I(176 + math.min(i, 3), i)}) end
add("兑换礼包", "Exchange pack", {C(drops.Crystal, 3000)})
add("节日礼包", "Holiday pack", {C(drops.Gold, 88), C(drops.Food, 88888)})
add("50元礼包", "50 yuan pack", {C(drops.Gold, 150), C(drops.Coin, 50000)})
add("100元礼包", "100 yuan pack", {C(drops.Gold, 300), C(drops.Coin, 100000), C(drops.Stone, 100000)})
add("军功礼包", "Merit pack", {C(drops.SkillExp, 300)})
add("征兵礼包", "Recruiting pack", {C(drops.Soldierium, 500)})
for i = 1, 3 do add("周末礼包" .. i, "Weekend pack " .. i, {C(drops.Coin, 20000 * i), I(181, i)}) end
for i = 1, 14 do
    local fives = tonumber(string.rep("5", math.floor((i + 5) / 5) + 1))
    add("回馈礼包" .. i, "Thank-you pack " .. i, {C(drops.Gold, fives), C(({drops.Coin, drops.Food, drops.Stone})[i % 3 + 1], fives * 100 + 55)})
end
add("免费礼包", "Free pack", {I(174, 3)})

return function(write)
    local function pack(id, dropId, row)
        write("activity/giftcode/" .. id, {id = id, name = T(row[1], row[2]), takeLimit = 1, dropId = dropId, dropList = drops.sure(row[3])})
    end
    for id, row in ipairs(packs) do pack(id, 1200000 + id, row) end
    pack(1004, 1300003, {"社交礼包", "Social pack", {C(drops.Gold, 188), C(drops.Coin, 80000), drops.hero(451)}})
end
