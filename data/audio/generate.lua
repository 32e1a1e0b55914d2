-- Makes the game's music and sounds: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. package.path
local synth = require("synth")

local made = {}
local function write(name, track, loudness)
    local path = arg[1] .. "/audio/" .. name .. ".wav"
    local folder = path:match("^(.*)/")
    if not made[folder] then
        os.execute("mkdir -p '" .. folder .. "'")
        made[folder] = true
    end
    synth.write(track, path, loudness)
end
require("music")(synth, write)
require("effects")(synth, write)
