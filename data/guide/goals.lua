-- Goals and rewards of tasks, in the form that tables use.
--
-- Types of goals: 2 counts records or sums one of their fields, 3 counts requests, 5 reads the player's own record or counts records that belong
-- to it. The server checks whether a goal is reached.
local tags = require "tags"
local goals = {}

-- Records and their fields, for checking the names in goals. Players with a task that names an unknown record or field couldn't log in.
local data = debug.getinfo(1, "S").source:match("^@(.*)/") .. "/.."
local schemas = require "schemas" (data .. "/schemas", data .. "/../devserver/schemas.lua")
local function checkRecord(tag, ...)
    local schema = schemas[tag] or error("no record is called " .. tostring(tag), 3)
    for _, field in pairs {...} do
        if not schema.types[field] then error(("the record %s has no field %s"):format(tag, field), 3) end
    end
end

function goals.count(tag, filter, sum)
    checkRecord(tag, sum)
    for field in pairs(filter or {}) do checkRecord(tag, field) end
    return {type = 2, param = {name = tag, filter = filter, value = sum}}
end
function goals.level(building) return goals.count("homebuilding", {tmplId = building}, "level") end
-- Ids of the buildings of each kind of producer: 121 markets, 122 farms, 123 quarries, 124 iron mines. A goal accepts any of them.
local fields = {[121] = {121, 301, 311}, [122] = {122, 302, 312}, [123] = {123, 303, 313}, [124] = {124, 304}}
goals.producersOf = fields
function goals.countProducers(kind, level) return goals.count("homebuilding", {tmplId = fields[kind], level = {opt = ">=", value = level}}) end
function goals.requests(name, amount)
    return {type = 3, param = {msgType = tags[name] or error("no request is called " .. tostring(name), 2), value = amount}}
end
function goals.readOwnField(tag, column, field)
    checkRecord(tag, column, field)
    return {type = 5, param = {name = tag, playerIdColumn = column, value = field}}
end
function goals.countOwned(tag)
    checkRecord(tag)
    return {type = 5, param = {name = "warjoiner", playerIdColumn = "warPlayerId", selname = tag}}
end

local currencies = {coin = 2, wood = 3, stone = 4, honor = 11}
function goals.pay(amounts)
    local reward = {}
    for _, name in ipairs {"coin", "stone", "wood", "honor"} do
        if amounts[name] then table.insert(reward, {type = 1, param = currencies[name], value = amounts[name]}) end
    end
    for _, other in ipairs(amounts) do table.insert(reward, other) end
    return reward
end

-- The number that players read in a task's texts: how many they need, or if one is enough, the level or the stars that it needs.
local function shownNumber(goal, value)
    for _, condition in pairs(value == 1 and goal.param.filter or {}) do
        if type(condition) == "table" and condition.opt == ">=" then return condition.value end
    end
    return value
end

-- Returns a function that adds tasks whose names begin with the label. Its parameters: id, text in both languages (with %d for the number), goal,
-- target, rewards and other fields.
function goals.taskAdder(add, label, englishLabel)
    return function(id, text, english, goal, value, reward, fields)
        local number = shownNumber(goal, value)
        text, english = text:gsub("%%d", number), english:gsub("%%d", number)
        local task = {id = id, name = T(label .. text, englishLabel .. english), desc = T(label .. "\n" .. text, englishLabel .. "\n" .. english),
            type = goal.type, param = goal.param, value = value, reward = goals.pay(reward), icon = "task/2"}
        for field, given in pairs(fields) do task[field] = given end
        add(task)
    end
end

function goals.toBuilding(building)
    return {{type = 1, param = {"city.uicity"}}, {type = 3, viewName = "city.uicity", funcName = "FocusToBuilding", param = {building, true}}}
end
function goals.toScreen(view, ...) return {{type = 1, param = {view, ...}}} end

return goals
