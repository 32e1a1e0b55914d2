-- luajit generate.lua FOLDER: writes every config table of the economy and the armies below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../city/?.lua"
local writer = require "writer"
writer.folder = arg[1]

for _, family in ipairs {
    "heroes", "herotables", "soldiers", "soldiertables", "buildings", "citylevels", "items", "equipment", "itemsource", "forge",
    "shops", "tavern", "actpoints", "payments", "turretteams", "icons", "heads", "playerlevels",
} do
    require(family)(writer.table)
end
writer.language("language/__en/economy.lua")
