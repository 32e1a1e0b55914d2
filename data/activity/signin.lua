-- Rewards for signing in once a day, by the number of days on which the player has signed in: seven rounds of 30 days.
-- Given: days 1, 10 and 100 to 105. The game server has copies of these (docs/data.md).
local drops = require "drops"
local C, I = drops.currency, drops.item

local days = {  -- by the last digit of the day's number
    [0] = C(drops.Soldierium, 1500), C(drops.Iron, 200000), C(drops.SkillExp, 300), I(174, 1), C(drops.Gold, 100), I(180, 1),
    C(drops.Coin, 200000), I(196, 5), C(drops.Crystal, 5000), I(1001, 20),
}
-- pieces of a gift card, by day of the round; players get them in addition to the day's reward
local pieces = {[8] = I(182, 1), [16] = I(183, 1), [18] = I(184, 1), [23] = I(185, 1)}
local special = {[1] = I(1040001, 1), [2] = I(174, 2), [7] = I(191, 1), [30] = I(192, 1), [60] = I(192, 1), [90] = I(192, 1)}

return function(write)
    local rows = {}
    for id = 1, 210 do
        local reward, piece = special[id] or days[id % 10], pieces[id % 30]
        rows[id] = {id = id, dropId = 600 + id, dropList = drops.sure({reward, piece})}
    end
    write("activity/sign/sign", rows)
end
