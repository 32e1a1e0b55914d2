-- Sound effects. A tone is {voice, at, length, note, loudness, slide}, a hit {"hit", at, length, note, loudness, noise, soft}.
local effects = {
    ["base/click_button"] = {0.12, {"hit", 0, 0.05, 2, 0.5, 0.35, 0.5}, {"pluck", 0, 0.1, 10, 0.5}},
    ["base/float_suc"] = {0.6, {"bell", 0, 0.4, 7, 0.5}, {"bell", 0.1, 0.5, 14, 0.6}},
    ["base/float_err"] = {0.4, {"horn", 0, 0.16, -10, 0.5}, {"horn", 0.14, 0.25, -14, 0.5}},
    ["base/underattackwarning"] = {1.5, {"horn", 0, 0.45, -5, 0.5, 5}, {"horn", 0.5, 0.45, -5, 0.5, 5}, {"horn", 1, 0.45, -5, 0.5, 5}},
    ["base/getsoldier"] = {0.9, {"horn", 0, 0.18, -5, 0.5}, {"horn", 0.16, 0.6, 2, 0.6}, {"hit", 0, 0.3, -30, 0.6, 0.2}},
    ["base/plot_talk"] = {0.15, {"pluck", 0, 0.12, 3, 0.4}},
    ["base/occupy"] = {1.4, {"hit", 0, 0.6, -34, 0.8, 0.15}, {"horn", 0.1, 0.4, -5, 0.4}, {"horn", 0.4, 0.9, 2, 0.5}},
    ["base/reward"] = {1, {"bell", 0, 0.3, 7, 0.4}, {"bell", 0.1, 0.3, 11, 0.4}, {"bell", 0.2, 0.8, 14, 0.5}, {"hit", 0, 0.15, -26, 0.5, 0.3}},
    ["base/pop"] = {0.18, {"pluck", 0, 0.16, 12, 0.5, 5}},
    ["base/lvup"] = {1.4, {"bell", 0, 0.5, 0, 0.4}, {"bell", 0.12, 0.5, 4, 0.4}, {"bell", 0.24, 0.5, 7, 0.4}, {"bell", 0.36, 1, 12, 0.6}},
    ["world/blast"] = {1, {"hit", 0, 1, -34, 0.8, 0.6, 0.25}, {"hit", 0, 0.12, 4, 0.7, 0.9, 0.6}, {"hit", 0.12, 0.7, -8, 0.45, 0.95, 0.5}},
    ["world/critblast"] = {1.5, {"hit", 0, 0.3, -12, 0.8, 0.85, 0.6}, {"hit", 0.1, 1.4, -36, 0.8, 0.55, 0.2}, {"hit", 0.2, 1.1, -8, 0.5, 0.95, 0.5}},
    ["tavern/normal"] = {1, {"pluck", 0, 0.5, 3, 0.4}, {"pluck", 0.12, 0.8, 10, 0.5}},
    ["tavern/hero"] = {1.8, {"bell", 0, 0.8, 3, 0.4}, {"bell", 0.15, 0.8, 10, 0.4}, {"bell", 0.3, 1.4, 15, 0.6}, {"pad", 0, 1.8, -9, 0.4}},
    ["switch/door_open"] = {0.8, {"hit", 0, 0.7, -36, 0.4, 0.7, 0.1}, {"hit", 0, 0.12, -8, 0.7, 0.4, 0.5}, {"horn", 0.1, 0.5, -13, 0.22, 5}},
    ["switch/door_close"] = {0.8, {"horn", 0, 0.4, -8, 0.18, -5}, {"hit", 0.45, 0.3, -32, 0.6, 0.3, 0.3}, {"hit", 0.45, 0.15, -6, 0.9, 0.4, 0.5}},
    ["soldier/upstar"] = {1.2, {"bell", 0, 0.5, 7, 0.5, 5}, {"bell", 0.2, 1, 19, 0.5}},
    ["outside/mist_explore"] = {1.2, {"flute", 0, 1.1, 0, 0.3, 7}, {"hit", 0, 1.2, 0, 0.3, 1, 0.1}},
    ["outside/horse1"] = {0.6, {"hit", 0, 0.08, -14, 0.7, 0.4, 0.3}, {"hit", 0.12, 0.08, -16, 0.6, 0.4, 0.3}, {"hit", 0.3, 0.08, -14, 0.7, 0.4, 0.3}, {"hit", 0.42, 0.08, -16, 0.6, 0.4, 0.3}},
    -- Played by events of skeletons, which contain these names.
    ["combat/soldier/sword"] = {0.35, {"hit", 0, 0.2, 20, 0.5, 0.9, 0.6}, {"bell", 0.05, 0.3, 22, 0.3}},
    ["combat/soldier/bow"] = {0.35, {"pluck", 0, 0.15, -8, 0.6, -5}, {"hit", 0.03, 0.3, 10, 0.4, 1, 0.5}},
    ["combat/soldier/horse"] = {0.5, {"hit", 0, 0.1, -14, 0.7, 0.4, 0.3}, {"hit", 0.14, 0.1, -16, 0.7, 0.4, 0.3}, {"hit", 0.28, 0.1, -14, 0.7, 0.4, 0.3}},
    ["combat/soldier/throw"] = {0.7, {"pluck", 0, 0.12, -20, 0.5, -4}, {"hit", 0, 0.15, -16, 0.7, 0.5, 0.5}, {"hit", 0.08, 0.6, -6, 0.4, 0.95, 0.2}},
    ["combat/soldier/dead"] = {0.6, {"hit", 0.1, 0.4, -30, 0.8, 0.4, 0.2}, {"horn", 0, 0.3, -12, 0.3, -6}},
    ["combat/effect/hit"] = {0.3, {"hit", 0, 0.28, -20, 0.9, 0.5, 0.4}},
    ["combat/effect/fire"] = {1, {"hit", 0, 1, -20, 0.8, 0.95, 0.15}},
    ["combat/effect/thunder"] = {1.3, {"hit", 0, 0.2, 20, 0.7, 1, 0.9}, {"hit", 0.08, 1.2, -40, 1, 0.6, 0.1}},
    ["combat/effect/heal"] = {1, {"bell", 0, 0.6, 12, 0.3}, {"bell", 0.15, 0.8, 16, 0.3}, {"pad", 0, 1, 0, 0.3}},
    ["combat/effect/shield"] = {0.8, {"bell", 0, 0.7, -5, 0.5}, {"hit", 0, 0.1, 0, 0.4, 0.5}},
    ["combat/effect/magic"] = {1, {"flute", 0, 0.9, 0, 0.4, 12}, {"bell", 0.5, 0.5, 14, 0.4}},
}
-- Each currency has a sound for being picked up and one for arriving.
for place, name in ipairs({"gold", "coin", "wood", "stone", "iron", "crystal", "xp", "silver", "honor", "soldierium", "skillExp", "achieve", "token", "actionpt", "challengeNum"}) do
    local index = (place - 1) % 7 + 1
    local wooden = name == "wood" or name == "stone"
    local voice, note = wooden and "pluck" or "bell", wooden and index - 12 or index + 8
    effects["base/currency_" .. name .. "_collect"] = {0.3, {voice, 0, 0.12, note, 0.4}, {voice, 0.07, 0.2, note + 3, 0.4}}
    effects["base/currency_" .. name .. "_ding"] = {0.25, {voice, 0, 0.24, note + 7, 0.4}}
end
local function higher(sound, by)
    local copy = {sound[1]}
    for i = 2, #sound do
        copy[i] = {unpack(sound[i])}
        copy[i][4] = copy[i][4] + by
    end
    return copy
end
effects["outside/horse2"] = higher(effects["outside/horse1"], 3)
effects["outside/horse3"] = higher(effects["outside/horse1"], -3)
-- Frequent sounds have variants, which are played in turn.
local often = {["combat/soldier/sword"] = 2, ["combat/soldier/bow"] = 2, ["combat/soldier/horse"] = 2, ["combat/effect/hit"] = 3, ["combat/soldier/dead"] = 2}
for i = 1, 3 do often["outside/horse" .. i] = 2 end
for name in pairs(effects) do
    if name:find("_ding$") then often[name] = 2 end
end
for name, by in pairs(often) do
    effects[name .. "-2"], effects[name .. "-3"] = higher(effects[name], by), higher(effects[name], name:find("_ding$") and 2 * by or -by)
end

local loudness = 0.16 -- perceived loudness, relative to the music
local quiet = {["outside/horse"] = 0.5, ["base/plot_talk"] = 0.7, ["base/click_"] = 0.7} -- factors for sounds that repeat often

return function(synth, write)
    for name, parts in pairs(effects) do
        synth.seed(#name * 104729)
        local track = synth.track(parts[1])
        for i = 2, #parts do
            local p = parts[i]
            if p[1] == "hit" then synth.hit(track, p[2], p[3], p[4], p[5], p[6], p[7])
            else synth.tone(track, p[1], p[2], p[3], p[4], p[5], p[6]) end
        end
        local loud = loudness
        for beginning, share in pairs(quiet) do
            if name:find(beginning, 1, true) == 1 then loud = loudness * share end
        end
        write(name, track, loud)
    end
end
