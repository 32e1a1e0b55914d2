-- A small synthesizer. Voices are added to a track, which is written as a mono 16-bit WAV.
local ffi = require("ffi")
local synth = {}
local rate = 22050
synth.rate = rate

local seed = 1
function synth.seed(value) seed = value % 2147483647 end
function synth.random() -- 0 to 1
    seed = seed * 16807 % 2147483647
    return seed / 2147483647
end

function synth.track(seconds, loops)
    local count = math.floor(seconds * rate)
    return {data = ffi.new("double[?]", count), count = count, loops = loops}
end

-- Voices: overtones, attack and decay in seconds, vibrato.
local voices = {
    pluck = {overtones = {1, 0.5, 0.28, 0.12, 0.06}, attack = 0.004, fall = 5},
    bell = {overtones = {1, 0, 0.45, 0, 0.3, 0, 0.12}, attack = 0.002, fall = 4},
    flute = {overtones = {1, 0.18, 0.08}, attack = 0.06, fall = 0.7, tremble = 0.006},
    pad = {overtones = {1, 0.35, 0.2, 0.1}, attack = 0.35, fall = 0.25},
    horn = {overtones = {1, 0.7, 0.5, 0.3, 0.18, 0.1}, attack = 0.05, fall = 0.9},
    bass = {overtones = {1, 0.4, 0.1}, attack = 0.01, fall = 2.2},
}

-- `note` is half tones from A4; `slide` is the change of pitch until the end, in half tones.
function synth.tone(track, voice, at, length, note, loud, slide)
    local v = voices[voice]
    local first, count = math.floor(at * rate), math.floor(length * rate)
    local frequency, phase = 440 * 2 ^ (note / 12), 0
    for i = 0, count - 1 do
        local t = i / rate
        local bend = slide and 2 ^ (slide * i / count / 12) or 1
        if v.tremble then bend = bend * (1 + v.tremble * math.sin(t * 34)) end
        phase = phase + frequency * bend / rate
        local value = 0
        for n, share in ipairs(v.overtones) do
            if share > 0 and frequency * n < rate * 0.45 then value = value + share * math.sin(2 * math.pi * phase * n) end
        end
        local level = math.min(1, t / v.attack) * math.exp(-v.fall * t) * math.min(1, (count - i) / (0.03 * rate))
        local place = first + i
        if track.loops then place = place % track.count elseif place >= track.count then break end
        track.data[place] = track.data[place] + value * level * loud
    end
end

-- A drum: a falling tone with noise. `noise` is 0 for a deep drum and 1 for a cymbal; `soft` dampens high noise.
function synth.hit(track, at, length, note, loud, noise, soft)
    local first, count, phase, low = math.floor(at * rate), math.floor(length * rate), 0, 0
    local frequency = 440 * 2 ^ (note / 12)
    for i = 0, count - 1 do
        local t = i / count
        phase = phase + frequency * (1 + 2 * math.exp(-18 * t)) / rate
        low = low + ((synth.random() * 2 - 1) - low) * (soft or 0.7)
        local value = (1 - noise) * math.sin(2 * math.pi * phase) + noise * low
        local place = first + i
        if track.loops then place = place % track.count elseif place >= track.count then break end
        track.data[place] = track.data[place] + value * math.exp(-5 * t) * (1 - t) * loud
    end
end

-- The perceived loudness of the loudest tenth of a second on a phone's speaker, where deep tones are hardly heard.
function synth.loudness(track)
    local keeps = math.exp(-2 * math.pi * 700 / rate)
    local deep, power, loudest, window = 0, 0, 0, math.floor(rate / 10)
    local powers = ffi.new("double[?]", track.count)
    for i = 0, track.count - 1 do
        deep = track.data[i] * (1 - keeps) + deep * keeps
        powers[i] = (track.data[i] - deep) ^ 2
        power = power + powers[i] - (i >= window and powers[i - window] or 0)
        loudest = math.max(loudest, power)
    end
    return math.sqrt(loudest / window)
end

return synth
