-- Daily offers: action points at meal times, food for players who are online on the hour, discounted packs.
-- Given: everything. The game server has a copy (docs/data.md).
local drops = require "drops"
local C, I = drops.currency, drops.item

-- Food by player level: {level, food}. Values between two entries are interpolated and rounded down to a multiple of 225. From level 30 on, each
-- level adds the next value of `rises` instead.
local food = {{1, 2025}, {5, 9900}, {10, 36000}, {20, 71550}, {30, 113850}, {50, 188325}, {70, 262800}, {98, 365400}, {99, 368325}}
local rises = {2925, 2925, 5175}
local function foodByLevel()
    local amounts = {food[1][2]}
    for i = 2, #food do
        local from, to = food[i - 1], food[i]
        for level = from[1] + 1, to[1] - 1 do
            local step = level - from[1]
            amounts[level] = from[1] >= 30 and amounts[level - 1] + rises[(step - 1) % 3 + 1]
                or math.floor((from[2] + (to[2] - from[2]) * step / (to[1] - from[1])) / 225) * 225
        end
        amounts[to[1]] = to[2]
    end
    return table.concat(amounts, ",")
end

return function(write)
    write("activity/activitydinner", {{fromhour = 8, tohour = 24, gettimes = 4,
        food = code("function(level) local amounts={" .. foodByLevel() .. "} return amounts[math.max(1,math.min(#amounts,math.floor(level)))] end")}})
    write("activity/acttimedrop/activitytimedrop", {
        {from = 12, to = 14, actpoint = 50, desc = "12:00-14:00"},
        {from = 18, to = 20, actpoint = 50, desc = "18:00-20:00"},
    })

    local packs = {}
    for id, pack in ipairs {{100, 500, 166}, {140, 750, 166}, {180, 1000, 166}, {220, 1250, 167}, {260, 2000, 100}} do
        local price, worth, item = unpack(pack)
        packs[id] = {id = id, worldLevel = 0, desc = T("每日特惠礼包" .. id, "Daily bargain " .. id), cyType = drops.Gold, cyValue = price, showValue = worth,
                     dropId = 1010000 + id * 10,
                     dropList = drops.sure {C(drops.Crystal, 200 + 300 * id), C(drops.Token, 2 + id), C(drops.Achieve, 50), I(item, 1)}}
    end
    write("activity/dailysell/dailysell", packs)

    -- Rewards for a recommendation, an invitation and a shared picture.
    local thanks = {}
    for action = 1, 3 do thanks[action] = {id = action, mail = 81 + action, dropList = {{type = 1, param = drops.Gold, amount = 100}}} end
    write("activity/activityfacebook", thanks)
end
