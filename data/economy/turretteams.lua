-- Teams that a turret adds to the defence of the city, by its level. They beat the teams of players whose hall has only just reached that level.
local enemies = require "enemies"

-- {level of the soldiers, soldiers in a stack}
local soldiers = {{1, 100}, {3, 200}, {5, 300}, {8, 500}, {11, 900}, {16, 1150}, {21, 1550}, {26, 1800}, {31, 2000}, {36, 2300}}

return function(write)
    for level, row in ipairs(soldiers) do
        local rank, count = unpack(row)
        write("combatteam/" .. 9000 + level, {
            name = T("箭塔守军", "Turret Guard"), hero = enemies.hero(211, 3 * level, {{10, 63103}, {25, 63301}}),
            soldiers = enemies.stacks({1101, 1102, 1104, 1103, 1106}, 2 + math.floor(level / 2), 1, rank, math.floor(level / 4), count), weapons = {}})
    end
end
