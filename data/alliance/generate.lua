-- luajit generate.lua FOLDER: writes the tables and pictures of alliances below FOLDER.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua;" .. here .. "/../art/?.lua"
local writer, draw = require "writer", require "draw"
writer.folder = arg[1]
local function picture(name, w, h, make) writer.text(name .. ".svg", draw.picture(w, h, make)) end
require "levels"(writer.table)
require "flags"(picture)
require "pictures"(picture)
