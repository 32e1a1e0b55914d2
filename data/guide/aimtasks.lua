-- Goals of a player's first seven days: four a day, all available from the start of the day.
-- Given: the tasks of each day, and the duration. The game server has copies of these (docs/data.md).
local count, requests = require("goals").count, require("goals").requests
local player, works = count("player", nil, "level"), requests("Home_BuildingUpgrade", "amount")
local trained, heroes = requests("Soldier_Build", "amount"), count("hero", nil, "level")

-- rewards of the four goals, multiplied by the number of the day: {diamonds, coin, food, stone or iron}
local pay = {{5, 5000}, {5, 4000}, {5, 3000}, {25, 8000}}

-- text in both languages with %d for the number, goal, and the number for each day. The first three goals need about twenty minutes a day, the last
-- one needs more.
local goals = {
    {"领主达到%d级", "Reach lord level %d", player, {7, 8, 9, 10, 11, 12, 13}},
    {"今天升级建筑%d次", "Begin %d building upgrades today", works, {2, 2, 2, 2, 2, 2, 2}},
    {"今天训练%d名士兵", "Train %d soldiers today", trained, {200, 300, 400, 500, 600, 700, 800}},
    {"英雄等级总和达到%d", "Reach a total hero level of %d", heroes, {40, 60, 80, 95, 110, 120, 130}},
}

return function(add, write)
    local days = {}
    for day = 1, 7 do
        days[day] = {tasks = {}, lastTime = 86400}
        for place, goal in ipairs(goals) do
            local id, value = 1000 + day * 100 + place, goal[4][day]
            local name = T(goal[1]:format(value), goal[2]:format(value))
            add {id = id, name = name, desc = name, sort = 100 + place, icon = "task/2", type = goal[3].type, param = goal[3].param, value = value,
                reward = {{type = 1, param = 1, value = pay[place][1] * day}, {type = 1, param = 1 + place, value = pay[place][2] * day}}}
            days[day].tasks[place] = id
        end
    end
    write("aimtask/aimtask", days)
end
