-- luajit generate.lua FOLDER: writes the config tables and pictures of events and offers below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../art/?.lua"
local writer = require "writer"
writer.folder = arg[1]
for _, family in ipairs {"recharge", "signin", "wheel", "daily", "offers", "giftcodes", "limitedhero"} do
    require(family)(writer.table)
end
for name, shapes in pairs(require "pictures") do
    writer.text(name .. ".svg", require "draw".picture(96, 96, shapes))
end
writer.language("language/__en/activity.lua")
