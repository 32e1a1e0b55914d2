-- Background music: loops on a scale of five tones, each from a few lines of rules.
--   beats a minute, the lowest note, chords as steps of the scale (one a bar), the voices, and how the drum goes
--   (one letter an eighth: D deep, d light, c cymbal).
local songs = {
    loading = {tempo = 84, root = -12, chords = {1, 4, 2, 5}, lead = "flute", drum = "........"},
    city = {tempo = 96, root = -9, chords = {1, 3, 4, 1, 2, 4, 5, 1}, lead = "pluck", drum = "D..d...d"},
    world = {tempo = 88, root = -10, chords = {1, 2, 4, 1, 5, 4, 2, 1}, lead = "flute", drum = "D...D..."},
    worldmove = {tempo = 112, root = -10, chords = {1, 2, 4, 5}, lead = "horn", drum = "D.dDD.dd"},
    worldcity = {tempo = 120, root = -12, chords = {1, 1, 4, 5}, lead = "horn", drum = "D.dcD.dc"},
    worldcitygate = {tempo = 126, root = -14, chords = {1, 4, 1, 5}, lead = "horn", drum = "DddcDddc"},
    ["map/1"] = {tempo = 80, root = -9, chords = {1, 4, 2, 1, 3, 4, 5, 1}, lead = "flute", drum = "........"},
    ["map/2"] = {tempo = 92, root = -14, chords = {1, 2, 1, 4}, lead = "pluck", drum = "D......."},
    ["map/3"] = {tempo = 76, root = -7, chords = {1, 5, 4, 2}, lead = "bell", drum = "........"},
    ["combat/0"] = {tempo = 132, root = -12, chords = {1, 1, 4, 4, 2, 2, 5, 5}, lead = "horn", drum = "D.dcDDdc"},
    ["combat/1"] = {tempo = 138, root = -10, chords = {1, 4, 5, 1}, lead = "pluck", drum = "DddcD.dc"},
    ["combat/2"] = {tempo = 124, root = -15, chords = {1, 2, 4, 5}, lead = "horn", drum = "D.DcD.dd"},
}
local steps = {0, 3, 5, 7, 10}

local function note(root, step)
    return root + steps[(step - 1) % 5 + 1] + 12 * math.floor((step - 1) / 5)
end

return function(synth, write)
    local names = {}
    for name in pairs(songs) do names[#names + 1] = name end
    table.sort(names)
    for index, name in ipairs(names) do
        local song = songs[name]
        synth.seed(index * 7919)
        local eighth = 30 / song.tempo
        local bars = #song.chords * (#song.chords < 8 and 2 or 1)
        local track = synth.track(bars * 8 * eighth, true)
        local step = 6
        for bar = 0, bars - 1 do
            local chord, start = song.chords[bar % #song.chords + 1], bar * 8 * eighth
            for _, above in ipairs({0, 2, 4}) do
                synth.tone(track, "pad", start, 9 * eighth, note(song.root, chord + above), 0.16)
            end
            synth.tone(track, "bass", start, 4 * eighth, note(song.root - 12, chord), 0.4)
            synth.tone(track, "bass", start + 4 * eighth, 4 * eighth, note(song.root - 12, chord), 0.3)
            local at = 0
            while at < 8 do
                local length = ({1, 1, 2, 2, 3})[math.floor(synth.random() * 5) + 1]
                step = math.max(4, math.min(12, step + math.floor(synth.random() * 5) - 2))
                if at == 0 then step = chord + 5 end
                if synth.random() < 0.8 then
                    synth.tone(track, song.lead, start + at * eighth, length * eighth * 1.3, note(song.root, step), 0.3)
                end
                at = at + length
            end
            for i = 1, 8 do
                local drum, when = song.drum:sub(i, i), start + (i - 1) * eighth
                if drum == "D" then synth.hit(track, when, 0.35, -36, 0.6, 0.06) end
                if drum == "d" then synth.hit(track, when, 0.18, -26, 0.3, 0.25) end
                if drum == "c" then synth.hit(track, when, 0.14, 0, 0.16, 1) end
            end
        end
        write("music/" .. name, track, 0.55)
    end

    local function ending(name, melody, drumNote)
        local track = synth.track(3.2)
        for i, tone in ipairs(melody) do
            local last = i == #melody
            synth.tone(track, "horn", (i - 1) * 0.22, last and 2.2 or 0.3, tone, 0.4)
            synth.tone(track, "pad", (i - 1) * 0.22, last and 2.2 or 0.4, tone - 12, 0.3)
        end
        synth.hit(track, (#melody - 1) * 0.22, 0.9, drumNote, 0.6, 0.2)
        write("music/combat/" .. name, track, 0.7)
    end
    ending("resultwin", {-5, -1, 2, 7}, -30)
    ending("resultlose", {3, 0, -4, -9}, -38)
end
