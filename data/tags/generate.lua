-- luajit generate.lua FOLDER: writes the names of message tags, for texts in data tables.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua"
local writer = require "writer"
writer.folder = arg[1]
writer.table("messagetags", require "tags")
