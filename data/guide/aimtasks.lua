-- Goals of a player's first seven days, four a day, all open from the day's beginning.
-- Given: which tasks a day has, and for how long.
local count, requests = require("goals").count, require("goals").requests
local buildings, player = count("homebuilding", nil, "level"), count("player", nil, "level")
local trained, heroes = requests("Soldier_Build", "amount"), count("hero", nil, "level")

-- what each of them pays a day's number of times: coin, food, stone, iron
local pay = {10000, 8000, 6000, 4000}

-- what is counted, the words with the first day's number in place of %d, and the number on each day; the soldiers are for whoever has ten minutes
local goals = {
    {"建筑等级总和达到%d", "Reach a total building level of %d", buildings, {85, 115, 140, 155, 165, 172, 182}},
    {"领主达到%d级", "Reach lord level %d", player, {13, 16, 18, 19, 20, 20, 21}},
    {"今天训练%d名士兵", "Train %d soldiers today", trained, {200, 300, 400, 600, 800, 1000, 1200}},
    {"英雄等级总和达到%d", "Reach a total hero level of %d", heroes, {40, 65, 85, 100, 115, 130, 145}},
}

return function(add, write)
    local days = {}
    for day = 1, 7 do
        days[day] = {tasks = {}, lastTime = 86400}
        for place, goal in ipairs(goals) do
            local id, value = 1000 + day * 100 + place, goal[4][day]
            local name = T(goal[1]:format(value), goal[2]:format(value))
            add {id = id, name = name, desc = name, sort = 100 + place, icon = "task/2", type = goal[3].type, param = goal[3].param, value = value,
                reward = {{type = 1, param = 1, value = 10 * day}, {type = 1, param = 1 + place, value = pay[place] * day}}}
            days[day].tasks[place] = id
        end
    end
    write("aimtask/aimtask", days)
end
