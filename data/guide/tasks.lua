-- The story's tasks.
local goals = require "goals"
local level, count, toBuilding, toScreen = goals.level, goals.count, goals.toBuilding, goals.toScreen
local label, english = "【主线】", "[Story] "

return function(add)
    local function task(id, name, englishName, goal, englishGoal, fields)
        fields.id = id
        fields.name = T(label .. name, english .. englishName)
        fields.desc = T(label .. "\n" .. goal, english .. "\n" .. englishGoal)
        fields.icon = "task/1"
        add(fields)
    end
    task(10001, "扩建征兵营", "A larger Muster Camp", "将征兵营升到3级", "Raise the Muster Camp to level 3", {
        sort = 1, guide = 10001, autoComplete = true, type = 2, param = level(103).param, value = 3, highlight2 = true, ["goto"] = toBuilding(103),
        reward = {{type = 1, param = 2, value = 2000}, {type = 1, param = 3, value = 1500}},
    })
    task(10002, "四方来客", "Guests from afar", "将酒馆升到4级", "Raise the Tavern to level 4", {
        prevId = 10001, sort = 1, type = 2, param = level(102).param, value = 4, ["goto"] = toBuilding(102),
        reward = {{type = 1, param = 2, value = 3000}, {type = 1, param = 1, value = 50}},
    })
    task(10003, "主城的根基", "The city's foundation", "将主城大厅升到5级", "Raise the Great Hall to level 5", {
        prevId = 10002, sort = 1, type = 2, param = level(101).param, value = 5, ["goto"] = toBuilding(101), highlight1 = true,
        reward = {{type = 1, param = 4, value = 4000}, {type = 1, param = 1, value = 80}},
    })
    task(10101, "精兵之道", "Trained hands", "拥有8种士兵", "Command 8 types of soldiers", {
        sort = 2, type = 2, param = {name = "soldier"}, value = 8, ["goto"] = toScreen "soldier.uisoldierlist",
        reward = {{type = 1, param = 5, value = 3000}},
    })

    -- A new lord's first days, each task behind the one before it and with a guide of its own.
    local previous = 10003
    local line = goals.family(add, label, english)
    local function first(id, text, englishText, goal, value, way)
        line(id, text, englishText, goal, value, {coin = 800, stone = 600}, {prevId = previous, guide = id, sort = 1, ["goto"] = way})
        previous = id
    end
    local function building(id, name, englishName, value)
        local verb, englishVerb = "将" .. name .. "升到" .. value .. "级", "Raise the " .. englishName .. " to level " .. value
        if value == 1 then verb, englishVerb = "建造" .. name, "Build the " .. englishName end
        return verb, englishVerb, level(id), value, toBuilding(id)
    end
    first(50004, "占领荒原上的第一座据点", "Take the first outpost in the wild", count("building", {tmplId = 1051001}), 1, toScreen "worldmap.mapscene")
    first(50005, "部队士兵总数达到2000", "Have 2000 soldiers in your teams", count("teamsoldier", nil, "amount"), 2000, toScreen "team.uiteam")
    first(11001, building(301, "第二座集市", "second Market", 1))
    first(50010, building(302, "第二座农田", "second Farm", 1))
    first(50011, building(101, "主城大厅", "Great Hall", 6))
    first(50012, building(121, "集市", "Market", 3))
    first(50013, building(311, "第三座集市", "third Market", 1))
    first(50014, building(122, "农田", "Farm", 3))
    first(50015, "英雄等级总和达到30", "Hero levels add up to 30", count("hero", nil, "level"), 30, toScreen "hero.uiherolist")
    first(50016, building(106, "兵营", "Barracks", 3))
    line(50023, "将弓箭手升到3级", "Raise the Archers to level 3", count("soldier", {tmplId = 1102}, "level"), 3, {coin = 1000, stone = 750, wood = 500},
        {prevId = 50016, guide = 50023, sort = 1, autoComplete = true, highlight2 = true, icon = "head/1201"})
    previous = 50023
    first(50017, building(127, "募兵所", "Recruiting Office", 2))
    first(50019, "同时升级两座建筑", "Work on two buildings at once", count("homebuilding", {upgradeTime = {opt = ">", value = 0}}), 2, toBuilding(101))
    first(50030, building(303, "第二座采石场", "second Quarry", 1))
    first(50031, building(123, "采石场", "Quarry", 3))
    first(50032, "英雄等级总和达到50", "Hero levels add up to 50", count("hero", nil, "level"), 50, toScreen "hero.uiherolist")
    first(50051, "部队士兵总数达到4000", "Have 4000 soldiers in your teams", count("teamsoldier", nil, "amount"), 4000, toScreen "team.uiteam")
end
