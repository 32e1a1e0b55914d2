-- The story's tasks. A goal of type 2 counts records, or sums a field of theirs; the server judges it.
local function levelOf(building) return {name = "homebuilding", filter = {tmplId = building}, value = "level"} end
local function toBuilding(building)
    return {{type = 1, param = {"city.uicity"}}, {type = 3, viewName = "city.uicity", funcName = "FocusToBuilding", param = {building, true}}}
end
local main = {"【主线】", "[Story] "}

return function(add)
    local function task(id, name, english, goal, englishGoal, fields)
        fields.id = id
        fields.name = T(main[1] .. name, main[2] .. english)
        fields.desc = T(main[1] .. "\n" .. goal, main[2] .. "\n" .. englishGoal)
        fields.icon = "task/1"
        add(fields)
    end
    task(10001, "扩建征兵营", "A larger Muster Camp", "将征兵营升到3级", "Raise the Muster Camp to level 3", {
        sort = 1, guide = 10001, autoComplete = true, type = 2, param = levelOf(103), value = 3, highlight2 = true, ["goto"] = toBuilding(103),
        reward = {{type = 1, param = 2, value = 2000}, {type = 1, param = 3, value = 1500}},
    })
    task(10002, "四方来客", "Guests from afar", "将酒馆升到4级", "Raise the Tavern to level 4", {
        prevId = 10001, sort = 1, type = 2, param = levelOf(102), value = 4, ["goto"] = toBuilding(102),
        reward = {{type = 1, param = 2, value = 3000}, {type = 1, param = 1, value = 50}},
    })
    task(10003, "主城的根基", "The city's foundation", "将主城大厅升到5级", "Raise the Great Hall to level 5", {
        prevId = 10002, sort = 1, type = 2, param = levelOf(101), value = 5, ["goto"] = toBuilding(101), highlight1 = true,
        reward = {{type = 1, param = 4, value = 4000}, {type = 1, param = 1, value = 80}},
    })
    task(10101, "精兵之道", "Trained hands", "拥有8种士兵", "Command 8 types of soldiers", {
        sort = 2, type = 2, param = {name = "soldier"}, value = 8, ["goto"] = {{type = 1, param = {"soldier.uisoldierlist"}}},
        reward = {{type = 1, param = 5, value = 3000}},
    })
end
