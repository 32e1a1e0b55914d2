-- Writes the maps and tables of the country war: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../economy/?.lua;" .. here .. "../art/?.lua;" .. package.path
local writer = require("writer")
writer.folder, writer.resources = arg[1], here .. "../../res/"

local land = require("land")
require("maps")(land, writer)
require("minimap")(land, writer)
for _, family in ipairs {"cities", "buildings", "seasons", "ranks", "events", "offices", "lessons"} do require(family)(land, writer.table) end
writer.language("language/__en/war.lua")
