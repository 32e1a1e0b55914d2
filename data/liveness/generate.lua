-- luajit generate.lua FOLDER: writes the tables and pictures of the war's activity score below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../art/?.lua"
local writer = require "writer"
writer.folder = arg[1]
require "tiers"(writer.table)
require "events"(writer.table)
for name, shapes in pairs(require "pictures") do
    writer.text(name .. ".svg", require "draw".picture(96, 96, shapes))
end
writer.language("language/__en/liveness.lua")
