-- luajit generate.lua FOLDER: the names of message tags for data texts, read from those that client and server share.
local here = arg[0]:match("(.*)/") or "."
package.path = here .. "/../economy/?.lua"
local writer = require "writer"
writer.folder = arg[1]

local tags = {}
for file in io.popen("ls " .. here .. "/../../src/native/tags/*.h"):lines() do
    for line in io.lines(file) do
        local name, value = line:match("^    ([%w_]+) = ([%w_ +]+),")
        if name then tags[name] = setfenv(assert(loadstring("return " .. value)), tags)() end
    end
end
writer.table("messagetags", tags)
