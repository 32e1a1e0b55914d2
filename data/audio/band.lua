-- Plays the background music: instruments add notes to a stereo track, and `finish` adds the reverberation of a hall.
-- Notes are half tones from A4; `at` and `length` are in seconds; `side` is -1 (left) to 1 (right).
local ffi = require("ffi")
local rate = 32000
local band = {rate = rate}

local seed = 1
function band.seed(value) seed = value % 2147483647 end
local function random() -- 0 to 1
    seed = seed * 16807 % 2147483647
    return seed / 2147483647
end
band.random = random

-- Creates an empty track. If it `loops`, sounds that last beyond its end continue at its beginning.
function band.track(seconds, loops)
    local count = math.floor(seconds * rate)
    return {left = ffi.new("double[?]", count), right = ffi.new("double[?]", count), hall = ffi.new("double[?]", count), count = count, loops = loops}
end

-- Adds a sound sample by sample; `reverb` is its share of reverberation.
local function add(track, at, count, loud, side, reverb, sample)
    local left, right, first = loud * math.sqrt(0.5 - side * 0.5), loud * math.sqrt(0.5 + side * 0.5), math.floor(at * rate)
    for i = 0, count - 1 do
        local place = first + i
        if track.loops then place = place % track.count elseif place >= track.count then return end
        local value = sample(i)
        track.left[place] = track.left[place] + value * left
        track.right[place] = track.right[place] + value * right
        track.hall[place] = track.hall[place] + value * loud * reverb
    end
end

local waves, period = {}, 2048 -- cache; number of samples in a period
-- Returns one period of a tone with that many overtones. A higher `fall` makes high overtones quieter.
local function wave(overtones, fall)
    local name = overtones .. "/" .. fall
    if not waves[name] then
        local made = ffi.new("double[?]", period + 1)
        for n = 1, overtones do
            for i = 0, period do made[i] = made[i] + math.sin(2 * math.pi * i * n / period) / n ^ fall end
        end
        waves[name] = made
    end
    return waves[name]
end

-- Wind and bowed instruments. Notes become louder and brighter at first, and long ones have vibrato.
local sustained = {
    flute = {overtones = 5, dull = 3.2, bright = 2, attack = 0.07, release = 0.12, tremble = 0.006, breath = 0.05, reverb = 0.5, players = {0}},
    horn = {overtones = 12, dull = 2.6, bright = 1.25, attack = 0.07, release = 0.16, tremble = 0.002, reverb = 0.6, players = {-0.04, 0.04}},
    strings = {overtones = 14, dull = 1.9, bright = 1.3, attack = 0.35, release = 0.5, tremble = 0.003, reverb = 0.6, players = {-0.09, 0, 0.08}},
    bows = {overtones = 14, dull = 1.7, bright = 1.05, attack = 0.015, release = 0.09, tremble = 0, reverb = 0.35, players = {-0.07, 0.07}}, -- short strokes
    cello = {overtones = 12, dull = 1.9, bright = 1.25, attack = 0.09, release = 0.25, tremble = 0.005, reverb = 0.45, players = {-0.03, 0.03}},
}
local function sing(track, voice, at, length, note, loud, side)
    local v = sustained[voice]
    for player, off in ipairs(v.players) do
        local frequency = 440 * 2 ^ ((note + off) / 12)
        local overtones = math.max(1, math.min(v.overtones, math.floor(rate * 0.42 / frequency)))
        local dull, bright = wave(overtones, v.dull), wave(overtones, v.bright)
        local phase, breath, step, release = random() * period, 0, frequency * period / rate, length + v.release
        local place = side + (player - (#v.players + 1) / 2) * 0.5
        add(track, at, math.floor(release * rate), loud / #v.players, math.max(-0.9, math.min(0.9, place)), v.reverb, function(i)
            local t = i / rate
            local level = math.min(1, t / v.attack) * (t < length and 1 or 1 - (t - length) / v.release)
            local bend = t > 0.25 and 1 + v.tremble * math.min(1, (t - 0.25) * 3) * math.sin(t * 33) or 1
            phase = (phase + step * bend) % period
            local whole = math.floor(phase)
            local part = phase - whole
            local soft, sharp = dull[whole] + (dull[whole + 1] - dull[whole]) * part, bright[whole] + (bright[whole + 1] - bright[whole]) * part
            local value = soft + (sharp - soft) * level * loud * 1.6
            if v.breath then
                breath = breath + (random() * 2 - 1 - breath) * 0.3
                value = value + breath * v.breath
            end
            return value * level * (2 - level)
        end)
    end
end

-- Plucked strings: noise in a delay line that is as long as the tone's period. Each pass smooths the noise.
local plucked = {
    lute = {soft = 0.5, rings = 1.6, edge = 0.5, reverb = 0.3},
    harp = {soft = 0.28, rings = 2.8, edge = 0.42, reverb = 0.55},
    bass = {soft = 0.12, rings = 2.2, edge = 0.5, reverb = 0.12},
}
local function pluck(track, voice, at, length, note, loud, side)
    local v, frequency = plucked[voice], 440 * 2 ^ (note / 12)
    local around = rate / frequency - v.edge
    local whole = math.floor(around)
    local part, size = around - whole, whole + 1
    local line, low, power = ffi.new("double[?]", size), 0, 0
    for i = 0, whole do
        low = low + ((random() * 2 - 1) - low) * v.soft
        line[i] = low
    end
    local struck = math.floor(size * 0.18) + 1
    for i = whole, struck, -1 do line[i] = line[i] - line[i - struck] end -- the string doesn't vibrate at the point where it is plucked
    for i = 0, whole do power = power + line[i] ^ 2 end
    for i = 0, whole do line[i] = line[i] / math.sqrt(power / size) end
    local keeps, place, former, fades = 0.001 ^ (1 / (frequency * v.rings)), 0, 0, 0.6
    add(track, at, math.floor(math.min(v.rings, length + fades) * rate), loud * 0.9, side, v.reverb, function(i)
        local after = place + 1
        if after == size then after = 0 end
        local back = line[after] * (1 - part) + line[place] * part -- interpolated, since a period isn't a whole number of samples
        line[place] = keeps * (back * (1 - v.edge) + former * v.edge)
        former = back
        local value, t = line[place], i / rate
        place = after
        return t > length and value * math.max(0, 1 - (t - length) / fades) or value
    end)
end

local partials = {{1, 1, 1.6}, {2, 0.5, 0.9}, {3.01, 0.28, 0.5}, {5.4, 0.12, 0.18}} -- pitch, loudness, seconds
local function chime(track, at, note, loud, side)
    for _, p in ipairs(partials) do
        local frequency = 440 * 2 ^ (note / 12) * p[1]
        if frequency < rate * 0.42 then
            local step = 2 * math.pi * frequency / rate
            add(track, at, math.floor(p[3] * 2.5 * rate), loud * p[2], side, 0.7, function(i) return math.sin(step * i) * math.exp(-i / rate / p[3] * 2.4) end)
        end
    end
end

function band.play(track, voice, at, length, note, loud, side)
    if sustained[voice] then return sing(track, voice, at, length, note, loud, side or 0) end
    if plucked[voice] then return pluck(track, voice, at, length, note, loud, side or 0) end
    chime(track, at, note, loud, side or 0)
end

-- Drums by letter: a deep drum (D), a hand on its skin (d) and on its edge (t), a cymbal (c), a rattle (s). Columns: pitch, fall of the pitch in half
-- tones, loudness of the tone, loudness and brightness of the noise, seconds, side, reverb.
local drums = {
    D = {-33, 9, 1, 0.25, 0.12, 0.55, 0, 0.35},
    d = {-22, 5, 0.6, 0.3, 0.3, 0.22, -0.25, 0.3},
    t = {-8, 2, 0.15, 0.35, 0.8, 0.09, 0.3, 0.3},
    c = {12, 0, 0, 0.4, 1, 1.1, 0.35, 0.5},
    s = {12, 0, 0, 0.2, 1, 0.07, 0.45, 0.2},
}
function band.beat(track, letter, at, loud)
    local high, falls, tone, skin, bright, seconds, side, reverb = unpack(drums[letter])
    local phase, low, slow = 0, 0, 0
    add(track, at, math.floor(seconds * rate), loud, side, reverb, function(i)
        local t = i / rate
        phase = phase + 440 * 2 ^ ((high + falls * math.exp(-t * 30)) / 12) / rate
        local noise = random() * 2 - 1
        low = low + (noise - low) * bright
        slow = slow + (noise - slow) * 0.25
        local hiss = bright == 1 and noise - slow or low
        return (math.sin(2 * math.pi * phase) * tone + hiss * skin * math.exp(-t * 12 / seconds * 0.5)) * math.exp(-5 * t / seconds) * math.min(1, i / 40) * (1 - t / seconds)
    end)
end

-- Reverberation

local function echoes(hall, count, out, longer, passes)
    local around = {}
    for _, length in ipairs({1116, 1277, 1422, 1557, 1617}) do
        local size = math.floor((length + longer) * rate / 44100)
        around[#around + 1] = {line = ffi.new("double[?]", size), size = size, at = 0, low = 0}
    end
    local turns = {}
    for _, length in ipairs({556, 341}) do
        local size = math.floor((length + longer) * rate / 44100)
        turns[#turns + 1] = {line = ffi.new("double[?]", size), size = size, at = 0}
    end
    local sum = ffi.new("double[?]", count)
    for pass = 1, passes do
        for i = 0, count - 1 do sum[i] = 0 end
        for _, comb in ipairs(around) do
            local line, size, at, low = comb.line, comb.size, comb.at, comb.low
            for i = 0, count - 1 do
                local value = line[at]
                low = value * 0.68 + low * 0.32
                line[at] = hall[i] * 0.1 + low * 0.83
                at = at + 1
                if at == size then at = 0 end
                sum[i] = sum[i] + value
            end
            comb.at, comb.low = at, low
        end
        for _, turn in ipairs(turns) do
            local line, size, at = turn.line, turn.size, turn.at
            for i = 0, count - 1 do
                local late = line[at]
                line[at] = sum[i] + late * 0.5
                sum[i] = late - sum[i]
                at = at + 1
                if at == size then at = 0 end
            end
            turn.at = at
        end
    end
    for i = 0, count - 1 do out[i] = out[i] + sum[i] end
end

-- Soft clipping: no sample exceeds 0.9.
function band.limit(value)
    local size = math.abs(value)
    if size < 0.5 then return value end
    return (value < 0 and -1 or 1) * (0.5 + 0.4 * (1 - math.exp(-(size - 0.5) / 0.4)))
end

-- Adds the reverberation and scales the track to a mean loudness.
function band.finish(track, loudness)
    local passes = track.loops and 2 or 1 -- in the second pass the reverberation of the end is heard at the beginning
    echoes(track.hall, track.count, track.left, 0, passes)
    echoes(track.hall, track.count, track.right, 23, passes)
    local sum = 0
    for i = 0, track.count - 1 do sum = sum + track.left[i] ^ 2 + track.right[i] ^ 2 end
    local gain = loudness / math.sqrt(sum / track.count / 2)
    for i = 0, track.count - 1 do
        track.left[i], track.right[i] = band.limit(track.left[i] * gain), band.limit(track.right[i] * gain)
    end
end

return band
