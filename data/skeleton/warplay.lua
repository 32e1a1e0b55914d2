-- The introduction of a season's countries: their flags form a ring, then the player's own flag moves forward.
-- One animation for each country, named by its code.
local Rig = require("rig")
local draw = require("draw")
local icons = require("icons").icons
local codes = {"ASD", "KDY", "LWL", "GRM", "FLL", "STT"}

local function play(name, countries)
    local rig = Rig.new("skeleton/war/" .. name)
    rig:part("glow", 150, 150, function()
        local out = ""
        for r = 72, 6, -3 do out = out .. draw.circle(75, 75, r, "gold/0.07") end
        return out
    end)
    for country = 1, countries do rig:part("flag" .. country, 96, 96, icons["nation/flag" .. country]) end
    rig:bone("root", nil, 0, 0)
    rig:bone("glow", "root", 0, 0)
    rig:slot("glow", "glow", {name = "glow"})
    for country = 1, countries do
        rig:bone("flag" .. country, "root", 0, 0)
        rig:slot("flag" .. country, "flag" .. country, {name = "flag" .. country})
    end
    local gathered, forward, seconds = 0.35 * countries + 0.5, 0.35 * countries + 1.3, 0.35 * countries + 2.8
    for own = 1, countries do
        local bones, slots = {}, {}
        for country = 1, countries do
            local angle, start = math.pi / 2 - (country - 1) * 2 * math.pi / countries, 0.35 * (country - 1)
            local x, y = 250 * math.cos(angle), 165 * math.sin(angle)
            local flag, isOwn = "flag" .. country, country == own
            bones[flag] = {
                at = {{0, x * 1.6, y * 1.6}, {start, x * 1.6, y * 1.6}, {start + 0.5, x, y}, {gathered, x, y}, {forward, isOwn and 0 or x, isOwn and 0 or y}},
                scale = {{gathered, 1.1, 1.1}, {forward, isOwn and 2.6 or 0.8, isOwn and 2.6 or 0.8}},
            }
            slots[flag] = {alpha = {{0, 0}, {start, 0}, {start + 0.4, 1}, {gathered, 1}, {forward, isOwn and 1 or 0.45}}}
        end
        bones.glow = {scale = {{gathered, 0.5, 0.5}, {forward, 3.4, 3.4}, {seconds, 3, 3}}}
        slots.glow = {alpha = {{0, 0}, {gathered, 0}, {forward, 1}}}
        rig:animate(codes[own], seconds, bones, slots)
    end
    rig:write()
end

return function()
    play("warplay", 6)
    play("warplay3", 3)
end
