-- What moves over the home city's map, around its middle: clouds with their shadows; gulls and glints over the sea.
local Rig = require("rig")
local draw = require("draw")
local path = draw.path

local function clouds()
    local rig = Rig.new("skeleton/ui/citycloud")
    rig:part("cloud", 300, 130, function()
        local out = ""
        for i, puff in ipairs({{80, 80, 62, 34}, {150, 62, 74, 48}, {220, 80, 62, 32}, {150, 92, 120, 28}}) do
            out = out .. ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#ffffff" fill-opacity="0.55"/>'):format(unpack(puff))
        end
        return out
    end)
    rig:part("shade", 300, 90, function() return '<ellipse cx="150" cy="45" rx="140" ry="34" fill="#161a24" fill-opacity="0.14"/>' end)
    rig:bone("root", nil, 0, 0)
    local seconds, bones, slots = 80, {}, {}
    for i, place in ipairs({{-1500, 700, 1.6}, {-700, -500, 1.2}, {100, 900, 2}, {700, 100, 1.3}, {1300, -700, 1.7}, {-200, -1100, 1.5}}) do
        local name = "cloud" .. i
        rig:bone(name, "root", place[1], place[2])
        rig:slot(name, "shade", {name = "shade" .. i, at = {60, -260}, scale = {place[3], place[3]}})
        rig:slot(name, "cloud", {name = "cloud" .. i, scale = {place[3], place[3]}})
        local start = i * 0.6
        bones[name] = {at = {{0, -420, 60, "line"}, {seconds, 420, -60}}}
        local fade = {{0, 0}, {6 + start, 1}, {seconds - 6 - start, 1}, {seconds, 0}}
        slots["cloud" .. i], slots["shade" .. i] = {alpha = fade}, {alpha = fade}
    end
    rig:animate("animation", seconds, bones, slots)
    rig:write()
end

local function surface()
    local rig = Rig.new("skeleton/ui/citysurface")
    rig:part("gull", 64, 30, function() return path("M4 18 C14 4 26 6 32 18 C38 6 50 4 60 18 C50 12 40 14 32 24 C24 14 14 12 4 18 Z", "white", "ink", 2) end)
    rig:part("glint", 60, 16, function() return path("M4 8 q13 -8 26 0 q13 8 26 0", nil, "white/0.8", 3) end)
    rig:bone("root", nil, 0, 0)
    local seconds, bones, slots = 16, {}, {}
    for i, place in ipairs({{900, -900, 220}, {1250, -620, 300}, {1500, -1000, 180}}) do
        local name, r = "gull" .. i, place[3]
        rig:bone(name, "root", place[1], place[2])
        rig:slot(name, "gull", {name = name})
        bones[name] = {at = {{0, -r, 0}, {4, 0, r * 0.5}, {8, r, 0}, {12, 0, -r * 0.5}, {16, -r, 0}},
                       scale = {{0, 1, 1}, {0.4, 1, 0.7}, {0.8, 1, 1}, {1.2, 1, 0.7}, {1.6, 1, 1}, {16, 1, 1}}}
    end
    for i, place in ipairs({{600, -1180}, {980, -1090}, {1320, -960}, {1600, -760}, {1180, -1230}, {1660, -1120}}) do
        local name, from = "glint" .. i, i * 2
        rig:bone(name, "root", place[1], place[2])
        rig:slot(name, "glint", {name = name})
        slots[name] = {alpha = {{0, 0}, {from, 0}, {from + 1, 1}, {from + 2, 0}, {16, 0}}}
    end
    rig:animate("animation", seconds, bones, slots)
    rig:write()
end

return function()
    clouds()
    surface()
end
