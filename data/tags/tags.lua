-- Names and numbers of message tags, read from the sources that client and server share.
local here = debug.getinfo(1, "S").source:match("^@(.*)/") or "."
local tags = {}
for file in io.popen("ls " .. here .. "/../../src/native/tags/*.h"):lines() do
    for line in io.lines(file) do
        local name, value = line:match("^    ([%w_]+) = ([%w_ +]+),")
        if name then tags[name] = setfenv(assert(loadstring("return " .. value)), tags)() end
    end
end
return tags
