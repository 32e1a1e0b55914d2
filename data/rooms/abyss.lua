-- A cave deep below: a gate of light over a chasm, crystals and chains.
local draw = require("draw")
local stage = require("stage")
local things = require("things")
local circle, path = draw.circle, draw.path
local solid, flat, face = stage.box, stage.flat, stage.face

local stone = {"iron~grape-3", "night~grape-1", "iron~grape-1"}

local function cave()
    local out = stage.ceiling(440, {"night~grape-5", "night~grape-4"}) .. stage.wall(440, {"night~grape-3", "slate~grape-1"}) .. stage.floor({"slate~grape-3", "slate~grape-1"})
    for i = -6, 6 do  -- cracks in the floor
        out = out .. stage.line(i * 150 + 30, 0, 0, i * 165 - 20, 0, 520, "ink/0.3", 2)
    end
    for k = 1, 4 do out = out .. stage.line(-900, 0, k * 110, 900, 0, k * 110 + 20, "ink/0.3", 2) end
    return out
end

-- Spikes of rock that hang from the ceiling (`way` -1) or rise from the ground.
local function tooth(x, y, z, w, h, way)
    return flat(x, y, z, path(("M%g 0 C%g %g %g %g 0 %g C%g %g %g %g %g 0 Z"):format(-w, -w * 0.5, -way * h * 0.3, -w * 0.3, -way * h * 0.7, -way * h, w * 0.2, -way * h * 0.7, w * 0.6, -way * h * 0.3, w), {stone[3], stone[2], way = "across"}, "ink", 2.5))
end
local function crystal(x, z, size, fill)
    return flat(x, 0, z, draw.at(0, 0, size, path("M-14 0 L-20 -46 L-8 -70 L4 -44 L6 0 Z", {fill .. "+2", fill}, "ink", 2.5) .. path("M4 0 L8 -32 L20 -50 L28 -28 L24 0 Z", {fill .. "+1", fill .. "-2"}, "ink", 2.5)
        .. path("M-26 0 L-32 -20 L-24 -34 L-14 -18 L-12 0 Z", {fill, fill .. "-3"}, "ink", 2.5) .. path("M-8 -64 L-6 -8", nil, "white/0.5", 2.5)))
end

local function gate()
    local out = path("M-150 0 L-150 -190 C-150 -290 -80 -330 0 -330 C80 -330 150 -290 150 -190 L150 0 L104 0 L104 -184 C104 -250 60 -284 0 -284 C-60 -284 -104 -250 -104 -184 L-104 0 Z", {stone[3], stone[1]}, "ink", 3)
        .. path("M-104 0 L-104 -184 C-104 -250 -60 -284 0 -284 C60 -284 104 -250 104 -184 L104 0 Z", {"plum+3", "plum-1", "grape-2", way = "round"}, "ink", 3)
    for turn = 0, 1 do  -- the vortex in the gate
        local d = ""
        for i = 0, 30 do
            local a, r = i * 0.3 + turn * math.pi, 8 + i * 2.6
            d = d .. ("%s%.1f %.1f "):format(i == 0 and "M" or "L", r * math.cos(a), -140 + 1.2 * r * math.sin(a))
        end
        out = out .. path(d, nil, "cream/0.4", 5)
    end
    for i = -3, 3 do  -- runes on the arch
        local a = math.pi / 2 + i * 0.42
        out = out .. circle(127 * math.cos(a), -186 - 118 * math.sin(a), 7, "plum+2", "ink", 2.5)
    end
    return out .. circle(0, -308, 14, {"rose+1", "wine"}, "ink", 2.5)
end

local moving = {{"candle", -216, 118, 150, 1.4}, {"candle", 216, 118, 150, 1.4}}
return {
    moving = moving,
    draw = function()
        local out = cave()
        for i, x in ipairs({-640, -470, -330, -250, 260, 350, 500, 660}) do out = out .. tooth(x, 440, 30 + i % 3 * 40, 34 + i % 2 * 16, 90 + i * 37 % 80, -1) end
        for side = -1, 1, 2 do out = out .. tooth(side * 430, 0, 40, 60, 190, 1) .. tooth(side * 560, 0, 110, 70, 250, 1) end
        out = out .. solid(-210, 0, 20, 420, 18, 130, stone) .. solid(-180, 18, 20, 360, 18, 90, stone) .. flat(0, 36, 60, gate())
        out = out .. face({{-80, 0, 150}, {80, 0, 150}, {130, 0, 570}, {-130, 0, 570}}, {"grape~night", "grape~night+2"})
        for side = -1, 1, 2 do
            out = out .. solid(side * 216 - 16, 0, 134, 32, 84, 32, stone) .. flat(side * 216, 84, 150, things.candle(30))
                .. crystal(side * 330, 170, 1.3, "plum") .. crystal(side * 400, 240, 1.7, "sky") .. stage.light(side * 360, 40, 200, 200, "plum", 0.3)
        end
        return out .. stage.light(0, 180, 60, 330, "plum", 0.4) .. stage.darkenCorners(0.34)
    end,
}
