-- luajit generate.lua FOLDER: writes the arena's tables and medals below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../art/?.lua"
local writer = require "writer"
writer.folder = arg[1]
require "tables"(writer.table)
for icon, shapes in ipairs(require "medals") do
    writer.text("icon/arena/" .. icon .. ".svg", require "draw".picture(96, 96, shapes))
end
writer.language("language/__en/arenatables.lua")
