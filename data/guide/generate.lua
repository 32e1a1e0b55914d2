-- luajit generate.lua FOLDER: writes tasks, their guides, chapters and stories below FOLDER. Lists of steps, conditions and triggers
-- in res/config/ are written by hand.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../worldmap/?.lua;" .. here .. "/../war/?.lua;" .. here .. "/../tags/?.lua;" .. here .. "/../../tools/?.lua"
local writer = require "writer"
writer.folder = arg[1]

local tasks = {}
local function addTask(task)
    assert(not tasks[task.id], "two tasks " .. task.id)
    tasks[task.id] = task
end
local lines, others = require "tasks"(addTask, writer.table)  -- tasks that belong to chapters, and other tasks
local countryTasks = require "wartasks"(addTask)
require "aimtasks"(addTask, writer.table)
for id, task in pairs(tasks) do
    task.level, task.prevId, task.autoComplete = -1, task.prevId or 0, task.autoComplete or false
    writer.table("tasks/" .. id, task)
end
require "chapters"(tasks, lines, countryTasks, others, writer.table)
require "plots"(writer.table)
require "landstories"(writer.table)
for _, due in ipairs(GetWritten "plot/due") do
    if not GetWritten("plots/" .. due.plot) then error(("data/guide/tasks.lua: task %d tells the story %d, which data/guide/ doesn't have"):format(due.task, due.plot), 0) end
end
writer.language("language/__en/guide.lua")
