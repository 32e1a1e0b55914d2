-- Generates the game's music and sounds: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. package.path
local ffi = require("ffi")

local made, written, packed = {}, {}, {}
local function open(name)
    local path = arg[1] .. "/audio/" .. name .. ".wav"
    local folder = path:match("^(.*)/")
    if not made[folder] then
        os.execute("mkdir -p '" .. folder .. "'")
        made[folder] = true
    end
    return path, assert(io.open(path, "wb"))
end

-- Writes 16-bit samples; `count` is the number of samples for each channel.
local function write(name, samples, count, rate, channels)
    local function u32(n) return string.char(n % 256, math.floor(n / 256) % 256, math.floor(n / 65536) % 256, math.floor(n / 16777216)) end
    local bytes, path, file = count * 2, open(name)
    file:write("RIFF", u32(36 + bytes), "WAVEfmt ", u32(16), "\1\0", string.char(channels), "\0", u32(rate), u32(rate * 2 * channels),
        string.char(2 * channels), "\0\16\0data", u32(bytes))
    file:write(ffi.string(samples, bytes))
    file:close()
    return path
end

local band, synth = require("band"), require("synth")
require("effects")(synth, function(name, track, loudness)
    local gain, samples = loudness / synth.loudness(track), ffi.new("int16_t[?]", track.count)
    local highest = 32767 / 2  -- leaves headroom for several sounds and the music at once
    for i = 0, track.count - 1 do samples[i] = band.limit(track.data[i] * gain) * highest end
    write("sound/" .. name, samples, track.count, synth.rate, 1)
end)

-- Music is compressed. The game jumps from LOOPEND to LOOPSTART if a track has these tags.
require("music")(band, function(name, track)
    local samples = ffi.new("int16_t[?]", track.count * 2)
    for i = 0, track.count - 1 do samples[2 * i], samples[2 * i + 1] = track.left[i] * 32767, track.right[i] * 32767 end
    local path = write(name, samples, track.count * 2, band.rate, 2)
    local loopTags = track.loopStart and (" -c LOOPSTART=%d -c LOOPEND=%d"):format(track.loopStart * band.rate, track.count) or ""
    packed[#packed + 1] = path
    written[#written + 1] = ("oggenc -Q -q 1 -s 1%s '%s' && rm '%s'"):format(loopTags, path, path)
end)
local left = io.popen("xargs -P 4 -I{} sh -c '{}'", "w")
for _, command in ipairs(written) do left:write('"' .. command:gsub("'", "") .. '"\n') end
left:close()
for _, path in ipairs(packed) do
    if io.open(path) then error(path .. " can't be packed") end
end
