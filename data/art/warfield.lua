-- Grounds of war battles: tiles of 1024 × 1024 that go on sideways without a seam, and the rampart where the two kinds meet.
local draw = require("draw")
local box, circle, path = draw.box, draw.circle, draw.path

local size, horizon = 1024, 372
local random, reseed = require("chance")(1)

-- Ridges of whole waves: they end as high as they began.
local function ridge(y, swing, waves, fill)
    local d = ("M0 %d L0 %.1f"):format(size, y)
    for x = 32, size, 32 do
        local turn = 2 * math.pi * x / size
        d = d .. (" L%d %.1f"):format(x, y + swing * math.sin(turn * waves) + swing * 0.4 * math.sin(turn * (waves + 2)))
    end
    return path(d .. (" L%d %d Z"):format(size, size), fill)
end

local function sky()
    local out = box(0, 0, size, horizon + 60, 0, {"sky", "cream"})
    for i = 0, 3 do
        local x, y = 90 + i * 250, random(130, horizon - 110)
        for k = 0, 3 do out = out .. ('<ellipse cx="%.0f" cy="%.0f" rx="%d" ry="%d" fill="#ffffff" fill-opacity="0.2"/>'):format(x + k * 30, y + k % 2 * 7, 42 - k * 5, 14 - k) end
    end
    return out
end

-- The way on which the armies meet.
local function road(fill, line)
    return path(("M0 566 L%d 566 L%d 706 L0 706 Z"):format(size, size), fill) .. path(("M0 566 L%d 566 M0 706 L%d 706"):format(size, size), nil, line, 4)
end

local function outside()
    reseed(1006)
    local out = sky() .. ridge(horizon - 46, 20, 2, "mist") .. ridge(horizon - 18, 12, 3, "leaf/0.7") .. box(0, horizon, size, size - horizon, 0, {"leaf", "pine"})
    for i = 0, 20 do
        local x, y, h = 24 + i * 48 + random(-8, 8), horizon + 8 + random(0, 16), random(34, 56)
        out = out .. box(x - 3, y - h * 0.3, 6, h * 0.3, 1, "bark") .. path(("M%.0f %.0f l%.0f %.0f l%.0f 0 Z"):format(x, y - h, h * 0.34, h * 0.75, -h * 0.68), {"leaf", "pine"})
    end
    out = out .. road("sand/0.55", "bark/0.35")
    for _ = 0, 70 do out = out .. path(("M%.0f %.0f l5 -9 l5 9"):format(random(6, size - 16), random(horizon + 50, size - 10)), nil, "ink/0.16", 2) end
    return out
end

local function house(x, y, w, h, wall, roof)
    return box(x, y - h, w, h, 0, wall, "ink/0.5", 2) .. path(("M%.0f %.0f l%.0f %.0f l%.0f %.0f Z"):format(x - 6, y - h, w / 2 + 6, -h * 0.6, w / 2 + 6, h * 0.6), roof, "ink/0.5", 2)
        .. box(x + w * 0.4, y - h * 0.6, w * 0.2, h * 0.25, 2, "gold/0.8")
end

local function inside()
    reseed(1007)
    local out = sky() .. ridge(horizon - 46, 20, 2, "mist") .. box(0, horizon - 10, size, size - horizon + 10, 0, {"sand", "bark"})
    for row = 0, 1 do
        for i = 0, 7 do
            out = out .. house(16 + i * 126 + row * 40 % 60, horizon + 10 + row * 18, random(62, 92), random(44, 76), i % 2 == 0 and "cream" or "sand", (i + row) % 3 == 0 and {"rose", "wine"} or {"amber", "bark"})
        end
    end
    for row = 0, 11 do
        local y = horizon + 52 + row * (24 + row * 3)
        out = out .. path(("M0 %d L%d %d"):format(y, size, y), nil, "ink/0.14", 2)
        for i = 0, 15 do out = out .. path(("M%d %d l0 %d"):format(i * 64 + row % 2 * 32 + 8, y, 24 + row * 3), nil, "ink/0.14", 2) end
    end
    return out .. road("cream/0.3", "bark/0.4")
end

-- A wall that comes from the horizon towards the player: 240 × 1024, its outer side on the left.
local function rampart()
    local top, bottom = horizon - 26, size
    local function edge(t, from, to) return from + (to - from) * t end
    local out = path(("M96 %d L150 %d L232 %d L8 %d Z"):format(top, top, bottom, bottom), {"mist", "iron"}, "ink", 4)
    out = out .. path(("M112 %d L150 %d L232 %d L84 %d Z"):format(top, top, bottom, bottom), {"cloud", "mist"}, "ink/0.6", 3)
    for i = 0, 11 do
        local t = (i / 12) ^ 1.5
        local y, wide = edge(t, top, bottom), edge(t, 12, 40)
        out = out .. box(edge(t, 94, 10), y - wide * 0.7, wide, wide, 2, {"cloud", "iron"}, "ink", 3)
        out = out .. box(edge(t, 142, 200), y - wide * 0.5, wide * 0.7, wide * 0.7, 2, {"mist", "iron"}, "ink", 3)
    end
    return out
end

-- A burning stone on its way to the right.
local function shot()
    return path("M2 9 L34 2 L34 16 Z", "amber/0.45") .. path("M14 9 L36 4 L36 14 Z", "gold/0.7") .. circle(38, 9, 7, {"cloud", "iron"}, "ink", 2)
end

return {
    {"combat/map/background/trajectory", 48, 18, shot},
    {"combat/map/background/1005", 240, size, rampart},
    {"combat/map/background/1006", size, size, outside},
    {"combat/map/background/1007", size, size, inside},
}
