-- Background music. A tune is text: eight tokens are a bar of eighths (six in a slow dance). A number is a step of
-- the song's scale, ' raises it by an octave, "," lowers it, . holds the note, and - is silence. `chords` has a step for each bar.
-- A is the first part, `ends` replaces its last two bars in the repetition, and B is the contrasting part.
local tunes = {
    theme = {
        A = "1 . . . 5 . . . | 6 . 5 . 3 . . . | 2 . . 3 4 . 2 . | 3 . . 2 1 . . . | 1 . . . 5 . . . | 6 . 1' . 6 . 4 . | 3 . . 4 3 . 1 . | 2 . . . . . - -",
        ends = "2 . 3 . 2 . 7, . | 1 . . . . . - -",
        B = "5 . . . 3 . 5 . | 4 . . . 2 . . . | 3 . . . 1 . 3 . | 2 . . . . . - - | 7 . . . 5 . 7 . | 6 . . 7 6 . 4 . | 4 . 5 . 6 . 4 . | 5 . . . . . - -",
    },
    home = {
        A = "3 . 5 . 6 . 5 . | 3 . 2 . . . - - | 1 . 2 3 5 . 3 . | 2 . . . . . - - | 6 . 6 5 6 . 1' . | 5 . 3 . . . 1 2 | 3 . 2 1 6, . 1 . | 2 . . . . . - -",
        ends = "3 . 2 . 5, . 2 . | 1 . . . . . - -",
        B = "6 . . 1' 6 . 5 . | 5 . . 3 . . - - | 4 . 5 6 . . 5 4 | 3 . . . . . - - | 6 . . 1' 2' . 1' . | 7 . . 5 . . - - | 4 . 3 4 6 . 4 . | 5 . . . 2 . . .",
    },
    siege = {
        A = "1 . . 1 3 . 2 . | 1 . . . . . - - | 3 . . 3 5 . 4 . | 4 . 2 . . . - - | 5 . . 5 6 . 5 . | 4 . . 3 4 . - - | 3 . 4 . 3 . 1 . | 2 . . . . . - -",
        ends = "2 . 3 . 2 . 7, . | 1 . . . . . - -",
        B = "1' . . . 7 . 5 . | 6 . . . 5 . 3 . | 4 . . . 6 . 4 . | 5 . . . . . - - | 1' . . . 2' . 1' . | 6 . . . 1' . 6 . | 4 . 6 . 5 . 4 . | 5 . . . . . - -",
    },
    meadow = {
        A = "5 . 3 5 . 6 | 5 . 3 1 . . | 4 . 6 1' . 6 | 5 . . . . - | 5 . 3 5 . 6 | 1' . 6 5 . 3 | 4 . 2 4 . 3 | 2 . . . . -",
        ends = "2 . 3 2 . 7, | 1 . . . . -",
        B = "6 . . 1' . 6 | 5 . . 3 . . | 4 . . 6 . 4 | 3 . . 5 . - | 6 . . 1' . 2' | 1' . 6 4 . 6 | 5 . 4 2 . 4 | 5 . . . . -",
    },
    forest = {
        A = "1 . 3 . 5 . 4 3 | 4 . . 2 . . - - | 1 . 3 . 5 . 6 . | 6 . 5 4 . . - - | 1' . 7 . 5 . 3 . | 4 . 2 . 7, . . . | 1 . 2 . 3 . 5 . | 2 . . . . . - -",
        ends = "4 . 3 . 2 . 7, . | 1 . . . . . - -",
        B = "5 . . . 7 . 5 . | 6 . . . 4 . . . | 5 . 3 . 1 . . . | 2 . . . . . - - | 5 . . . 7 . 1' . | 6 . . . 1' . 6 . | 5 . 4 . 2 . 4 . | 5 . . . . . - -",
    },
    snow = {
        A = "5 . . . 3 . | 6 . . . 3 . | 1' . . 6 . . | 5 . . . . . | 5 . . . 1' . | 7 . . . 5 . | 6 . 5 . 4 . | 2 . . . . .",
        ends = "2 . 3 . 2 . | 1 . . . . .",
        B = "1 . . 2 3 . | 5 . . . . . | 6 . . 5 4 . | 3 . . . . . | 2 . . 4 6 . | 1' . . . 6 . | 5 . . 4 2 . | 5 . . . . .",
    },
    charge = {
        A = "1 . 1 2 3 . 5 . | 6 . 5 . 3 . . . | 4 . 4 3 2 . 4 . | 3 . . 2 1 . . . | 1 . 1 2 3 . 5 . | 1' . 7 . 6 . . . | 7 . 6 5 4 . 2 . | 5 . . . . . - -",
        ends = "4 . 3 . 2 . 7, . | 1 . . . . . - -",
        B = "3 . . . 1 . 3 . | 5 . . . . . 3 . | 4 . . . 2 . 4 . | 5 . . . . . - - | 6 . . . 1' . 6 . | 7 . . . 5 . . . | 6 . 5 . 4 . 6 . | 5 . . . . . . .",
    },
    skirmish = {
        A = "5 . 3 . 1 . 3 5 | 6 . 4 . 1 . 4 6 | 5 . 3 . 5 . 1' . | 7 . . . 4 . . . | 5 . 3 . 1 . 3 5 | 6 . 1' . 6 . 4 . | 7 . 6 5 4 . 2 . | 5 . . . . . - -",
        ends = "4 . 2 . 7, . 2 . | 1 . . . . . - -",
        B = "1' . . 7 5 . . . | 7 . . 6 4 . . . | 6 . . 5 4 . 6 . | 5 . . . . . - - | 1' . . 7 5 . 1' . | 2' . . 1' 7 . . . | 1' . 6 . 4 . 6 . | 5 . . . . . . .",
    },
    horde = {
        A = "1 . . 1 . . 3 . | 2 . . 7, . . . . | 3 . . 3 . . 5 . | 4 . . 2 . . . . | 5 . . 5 . . 6 . | 4 . . 6 . . . . | 4 . . 2 . . 7, . | 2 . . . . . - -",
        ends = "2 . . 7, . . 2 . | 1 . . . . . - -",
        B = "1' . . . . . 6 . | 7 . . . . . 5 . | 6 . . . . . 4 . | 5 . . . . . - - | 1' . . . . . 2' . | 7 . . . . . 5 . | 4 . . 6 . . 4 . | 5 . . . . . . .",
    },
}

local scales = {major = {0, 2, 4, 5, 7, 9, 11}, minor = {0, 2, 3, 5, 7, 8, 10}, dorian = {0, 2, 3, 5, 7, 9, 10}}

-- `tempo` is quarter notes a minute, `root` the first note of the scale. A row of `form` is a part of the tune ("A*": with `ends`), the
-- instrument that plays it, an accompanying instrument, the style of the chords ("arp", "hold", "pulse"), and a bar of drums.
local songs = {
    loading = {tune = "theme", scale = "major", tempo = 76, root = -7, A = {1, 6, 5, 1, 1, 4, 1, 5}, B = {3, 2, 6, 5, 3, 4, 2, 5}, form = {
        {"A", "harp", nil, "hold", "...."}, {"A*", "horn", nil, "arp", "D......."}, {"B", "flute", nil, "hold"}, {"A*", "horn", "strings", "arp", "D......d"}}},
    city = {tune = "home", scale = "major", tempo = 92, root = -2, A = {1, 5, 6, 5, 4, 1, 4, 5}, B = {6, 3, 4, 1, 6, 3, 2, 5}, form = {
        {"A", "lute", nil, "arp", "D...d..."}, {"A*", "lute", "flute", "arp", "D..td.t."}, {"B", "flute", nil, "hold"}, {"A*", "lute", "cello", "arp", "D..td.ts"}}},
    world = {tune = "theme", scale = "minor", tempo = 80, root = -7, A = {1, 6, 7, 1, 1, 4, 6, 7}, B = {3, 7, 6, 5, 3, 4, 4, 5}, form = {
        {"A", "cello", nil, "hold"}, {"A*", "horn", nil, "hold", "D......."}, {"B", "flute", nil, "arp"}, {"A*", "horn", "cello", "arp", "D...d..."}}},
    worldmove = {tune = "theme", scale = "minor", tempo = 104, root = -7, A = {1, 6, 7, 1, 1, 4, 6, 7}, B = {3, 7, 6, 5, 3, 4, 4, 5}, form = {
        {"A", "horn", nil, "pulse", "D..dD.dd"}, {"A*", "horn", "cello", "pulse", "D.tdD.dd"}, {"B", "cello", nil, "hold", "D...d..."}, {"A*", "horn", "strings", "pulse", "D.tdDtdd"}}},
    worldcity = {tune = "siege", scale = "minor", tempo = 112, root = -5, A = {1, 1, 6, 7, 1, 4, 6, 7}, B = {1, 6, 4, 5, 1, 6, 4, 5}, form = {
        {"A", "cello", nil, "pulse", "D..d..D."}, {"A*", "horn", nil, "pulse", "D..d.dD."}, {"B", "strings", nil, "hold", "D......."}, {"A*", "horn", "cello", "pulse", "D.td.dDd"}}},
    worldcitygate = {tune = "siege", scale = "minor", tempo = 124, root = -3, A = {1, 1, 6, 7, 1, 4, 6, 7}, B = {1, 6, 4, 5, 1, 6, 4, 5}, form = {
        {"A", "horn", nil, "pulse", "D.DdD.dd"}, {"A*", "horn", "strings", "pulse", "D.DdDtdd"}, {"B", "cello", nil, "pulse", "D...D..."}, {"A*", "horn", "cello", "pulse", "DtDdDtdd"}}},
    ["map/1"] = {tune = "meadow", scale = "major", tempo = 100, root = 0, A = {1, 1, 4, 5, 1, 6, 2, 5}, B = {6, 3, 4, 1, 6, 4, 5, 5}, form = {
        {"A", "flute", nil, "arp"}, {"A*", "flute", "lute", "arp", "D..t.."}, {"B", "cello", nil, "hold"}, {"A", "lute", nil, "arp", "D..t.s"}, {"A*", "flute", "strings", "arp", "D..t.s"}}},
    ["map/2"] = {tune = "forest", scale = "dorian", tempo = 84, root = -5, A = {1, 7, 1, 4, 1, 7, 1, 5}, B = {3, 4, 1, 7, 3, 4, 5, 5}, form = {
        {"A", "lute", nil, "hold"}, {"A*", "lute", nil, "arp", "D......."}, {"B", "cello", nil, "hold"}, {"A*", "flute", "lute", "arp", "D.....d."}}},
    ["map/3"] = {tune = "snow", scale = "major", tempo = 84, root = 0, A = {1, 6, 4, 5, 1, 3, 4, 5}, B = {6, 3, 4, 1, 2, 6, 5, 5}, form = {
        {"A", "chime", nil, "hold"}, {"A*", "flute", "chime", "arp"}, {"B", "cello", nil, "arp"}, {"A", "chime", nil, "arp"}, {"A*", "flute", "strings", "arp"}}},
    ["combat/0"] = {tune = "charge", scale = "minor", tempo = 126, root = -3, A = {1, 6, 7, 1, 1, 4, 7, 5}, B = {6, 3, 7, 5, 6, 3, 4, 5}, form = {
        {"A", "horn", nil, "pulse", "D.tdDDtd"}, {"A*", "horn", "strings", "pulse", "D.tdDDtd"}, {"B", "cello", nil, "hold", "D...d..."},
        {"A", "strings", nil, "pulse", "D..dD..d"}, {"A*", "horn", "cello", "pulse", "DtddDDtd"}}},
    ["combat/1"] = {tune = "skirmish", scale = "dorian", tempo = 132, root = -5, A = {1, 4, 1, 7, 1, 4, 7, 5}, B = {1, 7, 4, 5, 1, 7, 4, 5}, form = {
        {"A", "lute", nil, "pulse", "D.tsd.ts"}, {"A*", "lute", "flute", "pulse", "D.tsdDts"}, {"B", "strings", nil, "arp", "D...d..."},
        {"A", "cello", nil, "pulse", "D..sd..s"}, {"A*", "flute", "lute", "pulse", "D.tsdDtd"}}},
    ["combat/2"] = {tune = "horde", scale = "minor", tempo = 118, root = -10, A = {1, 7, 6, 7, 1, 4, 7, 5}, B = {6, 3, 4, 5, 6, 3, 4, 5}, form = {
        {"A", "horn", nil, "pulse", "D..D..d."}, {"A*", "horn", "cello", "pulse", "D..D.dd."}, {"B", "strings", nil, "hold", "D..D...."}, {"A*", "horn", "strings", "pulse", "Dt.Dt.dd"}}},
}

local loudness = 0.1 -- mean loudness of all music; the effects are adjusted to it

-- Converts a step of the song's scale to half tones.
local function pitch(song, step)
    local scale = scales[song.scale]
    return song.root + scales[song.scale][(step - 1) % #scale + 1] + 12 * math.floor((step - 1) / #scale)
end
local function inOctaveAbove(note, lowest) return lowest + (note - lowest) % 12 end -- the same note in the octave above `lowest`

-- Converts the text of a tune to notes. `at` and `length` are in eighths. Also returns the number of eighths in a bar.
local function parseTune(text)
    local notes, bar, at = {}, 0, 0
    for token in text:gmatch("%S+") do
        if token == "|" then
            bar, at = bar + 1, 0
        else
            local step, octave = token:match("^(%d)(['" .. ",]?)$")
            if step then notes[#notes + 1] = {bar = bar, at = at, length = 1, step = tonumber(step) + (octave == "'" and 7 or octave == "," and -7 or 0)}
            elseif token == "." and notes[#notes] then notes[#notes].length = notes[#notes].length + 1 end
            at = at + 1
        end
    end
    return notes, at
end

local function melody(tune, half)
    local text = tune[half:sub(1, 1)]
    if half:sub(2) ~= "*" then return parseTune(text) end
    return parseTune(text:match("^(.*)|[^|]*|[^|]*$") .. "| " .. tune.ends)
end

local leads = {harp = 0.85, lute = 1, chime = 0.17, flute = 0.2, horn = 0.2, cello = 0.22, strings = 0.22}

local function chordOf(song, half, bar)
    if half == "A*" and bar == 7 then return song.scale == "major" and 5 or 7 end
    if half == "A*" and bar == 8 then return 1 end
    return song[half:sub(1, 1)][bar]
end
-- The next lower tone of the chord that is at least a third below `step`.
local function lowerChordTone(chord, step)
    local lower, belongs = step - 2, {[0] = true, [2] = true, [4] = true}
    while not belongs[(lower - chord) % 7] do lower = lower - 1 end
    return lower
end

local function playPart(band, track, song, part, start, eighth)
    local half, lead, second, chords, drums = part[1], part[2], part[3], part[4], part[5]
    local notes, beats = melody(tunes[song.tune], half)
    local quiet = half == "B" and 0.8 or 1
    local function randomDelay() return (band.random() - 0.5) * 0.012 end -- small random delays, so that it doesn't sound mechanical
    for _, note in ipairs(notes) do
        local at, length = math.max(0, start + (note.bar * beats + note.at) * eighth + randomDelay()), note.length * eighth * 0.96
        local accent = (note.at == 0 and 1 or 0.86) * quiet
        local low = (lead == "cello" or lead == "horn") and song.root > -4 and -12 or 0
        band.play(track, lead, at, length, pitch(song, note.step) + low, leads[lead] * accent, -0.15)
        if second then band.play(track, second, at, length, pitch(song, lowerChordTone(chordOf(song, half, note.bar + 1), note.step)) + (second == "chime" and 12 or 0), leads[second] * 0.5 * accent, 0.35) end
    end
    for bar = 1, #song[half:sub(1, 1)] do
        local chord, at, long = chordOf(song, half, bar), start + (bar - 1) * beats * eighth, beats * eighth
        local tones = {}  -- a chord consists of thirds in the scale
        for i, above in ipairs({0, 2, 4}) do tones[i] = pitch(song, chord + above) end
        local deep = inOctaveAbove(tones[1], -33)
        band.play(track, "bass", at, long * 0.5, deep, 0.55 * quiet)
        band.play(track, "bass", at + long / 2, long * 0.5, beats == 8 and inOctaveAbove(tones[3], -33) or deep, 0.4 * quiet)
        if chords == "hold" then
            for i, tone in ipairs(tones) do band.play(track, "strings", at, long, inOctaveAbove(tone, -19), 0.075 * quiet, (i - 2) * 0.5) end
        elseif chords == "arp" then
            local harp = {inOctaveAbove(tones[1], -24), inOctaveAbove(tones[3], -19), inOctaveAbove(tones[1], -12), inOctaveAbove(tones[2], -9), inOctaveAbove(tones[3], -7)}
            for i, which in ipairs(beats == 8 and {1, 2, 3, 4, 5, 4, 3, 2} or {1, 2, 3, 4, 3, 2}) do
                band.play(track, "harp", math.max(0, at + (i - 1) * eighth + randomDelay()), 2.5 * eighth, harp[which], (i == 1 and 0.5 or 0.34) * quiet, 0.3)
            end
            if second == "strings" then band.play(track, "strings", at, long, inOctaveAbove(tones[2], -19), 0.1, 0.5) end
        else
            for i = 1, beats do
                local tone = inOctaveAbove(tones[i % 4 == 3 and 3 or i % 4 == 0 and 2 or 1], -24)
                band.play(track, "bows", at + (i - 1) * eighth, eighth * 0.55, tone, (i % 4 == 1 and 0.13 or 0.08) * quiet, 0.3)
            end
            band.play(track, "strings", at, long, inOctaveAbove(tones[2], -14), 0.07, -0.5)
        end
        local fills = bar == 8 and drums and #drums == 8 and drums:find("d")
        for i = 1, drums and #drums or 0 do
            local letter = fills and i > 5 and "d" or drums:sub(i, i)
            if letter ~= "." then band.beat(track, letter, math.max(0, at + (i - 1) * eighth + randomDelay()), (letter == "D" and 0.45 or 0.5) * (i == 1 and 1 or 0.85)) end
        end
        if bar == 1 and drums and #drums == 8 and half == "A*" then band.beat(track, "c", at, 0.22) end
    end
    return start + #song[half:sub(1, 1)] * beats * eighth
end

local function compose(band, song)
    local eighth, seconds = 30 / song.tempo, 0
    for _, part in ipairs(song.form) do
        local _, beats = melody(tunes[song.tune], part[1])
        seconds = seconds + 8 * beats * eighth
    end
    local track, at = band.track(seconds, true), 0
    for _, part in ipairs(song.form) do at = playPart(band, track, song, part, at, eighth) end
    return track
end

-- Music after a fight: a fanfare, then a calm piece. Only the calm piece loops.
local endings = {
    resultwin = {scale = "major", root = -7, tune = "theme", tempo = 72, A = {1, 6, 5, 1, 1, 4, 1, 5}, melody = {-5, -1, 2, 7}, drum = "D"},
    resultlose = {scale = "minor", root = -9, tune = "theme", tempo = 60, A = {1, 6, 7, 1, 1, 4, 6, 7}, melody = {3, 0, -4, -9}, drum = "d"},
}
local function finale(band, song)
    local eighth, calm = 30 / song.tempo, 3.6
    local track = band.track(calm + 64 * eighth + 2)
    for i, note in ipairs(song.melody) do
        local last = i == #song.melody
        band.play(track, "horn", (i - 1) * 0.22, last and 1.7 or 0.2, note, 0.42)
        band.play(track, "strings", (i - 1) * 0.22, last and 1.9 or 0.2, note - 12, 0.35)
        band.beat(track, song.drum, (i - 1) * 0.22, last and 0.7 or 0.4)
    end
    playPart(band, track, song, {"A*", "harp", nil, "hold"}, calm, eighth)
    track.loopStart = calm - 0.01 -- the loop begins shortly before the first note, which can be early (see `randomDelay`)
    return track
end

return function(band, write)
    local function make(name, song, compose)
        band.seed(#name * 7919 + song.tempo)
        local track = compose(band, song)
        band.finish(track, loudness)
        write("music/" .. name, track)
    end
    for name, song in pairs(songs) do make(name, song, compose) end
    for name, song in pairs(endings) do make("combat/" .. name, song, finale) end
end
