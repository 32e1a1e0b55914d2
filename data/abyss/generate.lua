-- luajit generate.lua FOLDER: writes the tiers of the abyss, their layers with the guards, and their pictures below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../art/?.lua"
local writer = require "writer"
writer.folder = arg[1]
require "tiers"(writer.table)
for rank, shapes in pairs(require "pictures") do
    writer.text("icon/abyss/" .. rank .. ".svg", require "draw".picture(220, 300, shapes))
end
writer.language("language/__en/abysstables.lua")
