-- Teams that a turret sends into the defence of the city, by its level: three of them withstand a lord whose hall has just reached it.
local enemies = require "enemies"

return function(write)
    for level = 1, 10 do
        write("combatteam/" .. 9000 + level, {
            name = T("箭塔守军", "Turret Guard"), hero = enemies.hero(211, 3 * level, {{10, 63103}, {25, 63301}}),
            soldiers = enemies.stacks({1101, 1102, 1104, 1103, 1106}, 2 + math.floor(level / 3), 1, 5 * level - 4, math.floor(level / 4), 60 * level),
            weapons = {}})
    end
end
