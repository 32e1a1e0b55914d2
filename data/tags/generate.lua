-- luajit generate.lua FOLDER: writes the names of message tags, so that data tables can use them.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/?.lua;" .. here .. "/../economy/?.lua"
local writer = require "writer"
writer.folder = arg[1]
writer.table("messagetags", require "tags")
