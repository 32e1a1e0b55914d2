-- Moving scenery of the home city's map, relative to its centre: clouds with shadows, and gulls and glints over the sea.
local Rig = require("rig")
local draw = require("draw")
local plots = require("plots")
local path = draw.path

local function clouds()
    local rig = Rig.new("skeleton/ui/citycloud")
    rig:part("cloud", 300, 130, function() return draw.at(150, 118, 1.1, draw.cloud({"white/0.9", "white/0.4"}, "white/0.3")) end)
    rig:part("shade", 300, 130, function() return draw.at(150, 100, {1.1, 0.7}, draw.cloud("ink/0.07", "ink/0.06")) end)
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

-- People who walk along the road in front of the gate and back.
local function walkers(rig, seconds, bones, slots)
    local colors = {{"rose", "bark"}, {"sky", "bark"}, {"leaf", "wine"}, {"gold", "night"}}
    for i, look in ipairs(colors) do
        rig:part("walker" .. i, 26, 44, function()
            return path("M9 28 L8 41 M17 28 L18 41", nil, "ink", 6) .. path("M9 28 L8 40 M17 28 L18 40", nil, look[2], 3)
                .. path("M5 31 C4 18 8 15 13 15 C18 15 22 18 21 31 Z", look[1], "ink", 2.5) .. draw.circle(13, 9, 6.5, "sand", "ink", 2.5) .. path("M6 8 C7 0 19 0 20 8 Z", look[2], "ink", 2)
        end)
        local out = i % 2 == 0  -- away from the town
        local ax, ay = plots.point(plots.wall[1] - 0.35, -0.5 - (out and 0.05 or -0.05))
        local bx, by = plots.point(-4.4, -0.5 - (out and 0.05 or -0.05))
        if not out then ax, ay, bx, by = bx, by, ax, ay end
        local middleX, middleY, name, start = plots.width / 2, plots.height / 2, "walker" .. i, (i - 1) * seconds / 4
        local function place(share) return ax + (bx - ax) * share - middleX, ay + (by - ay) * share - middleY end
        -- The share of the road that the walker has covered when the animation ends. When it starts again, the walker
        -- continues from there.
        local left = (seconds - start) / seconds
        local ex, ey = place(left)
        local sx, sy = place(0)
        local fx, fy = place(1)
        rig:bone(name, "root", 0, 0)
        rig:slot(name, name, {name = name, scale = {out and -1 or 1, 1}})
        if i == 1 then
            bones[name] = {at = {{0, sx, sy, "line"}, {seconds, fx, fy}}}
            slots[name] = {alpha = {{0, 0}, {1, 1}, {seconds - 1, 1}, {seconds, 0}}}
        else
            bones[name] = {at = {{0, ex, ey, "line"}, {start - 0.02, fx, fy, "hold"}, {start, sx, sy, "line"}, {seconds, ex, ey}}}
            slots[name] = {alpha = {{0, 1}, {start - 1, 1}, {start - 0.1, 0}, {start, 0}, {start + 1, 1}, {seconds, 1}}}
        end
        local steps = {}
        for k = 0, seconds * 2 do steps[#steps + 1] = {k / 2, k % 2 == 0 and -5 or 5} end
        bones[name].turn = steps
    end
end

local function surface()
    local rig = Rig.new("skeleton/ui/citysurface")
    rig:part("gull", 64, 30, function() return path("M4 18 C14 4 26 6 32 18 C38 6 50 4 60 18 C50 12 40 14 32 24 C24 14 14 12 4 18 Z", "white", "ink", 2) end)
    rig:part("glint", 60, 16, function() return path("M4 8 q13 -8 26 0 q13 8 26 0", nil, "white/0.8", 3) end)
    rig:bone("root", nil, 0, 0)
    local seconds, bones, slots = 32, {}, {}
    for i, place in ipairs({{900, -900, 220}, {1250, -620, 300}, {1500, -1000, 180}}) do
        local name, r = "gull" .. i, place[3]
        rig:bone(name, "root", place[1], place[2])
        rig:slot(name, "gull", {name = name})
        bones[name] = {at = {{0, -r, 0}, {4, 0, r * 0.5}, {8, r, 0}, {12, 0, -r * 0.5}, {16, -r, 0}, {20, 0, r * 0.5}, {24, r, 0}, {28, 0, -r * 0.5}, {32, -r, 0}},
                       scale = {{0, 1, 1}, {0.4, 1, 0.7}, {0.8, 1, 1}, {1.2, 1, 0.7}, {1.6, 1, 1}, {32, 1, 1}}}
    end
    for i, place in ipairs({{600, -1180}, {980, -1090}, {1320, -960}, {1600, -760}, {1180, -1230}, {1660, -1120}}) do
        local name, from = "glint" .. i, i * 2
        rig:bone(name, "root", place[1], place[2])
        rig:slot(name, "glint", {name = name})
        slots[name] = {alpha = {{0, 0}, {from, 0}, {from + 1, 1}, {from + 2, 0}, {from + 16, 0}, {from + 17, 1}, {from + 18, 0}, {32, 0}}}
    end
    walkers(rig, seconds, bones, slots)
    rig:animate("animation", seconds, bones, slots)
    rig:write()
end

-- Moving flags, smoke and sails of the city's buildings, relative to the front corner of their ground.
local motions = {
    wave = function(start) return {scale = {{0, 1, 1}, {0.5 + start, 0.84, 1.05}, {1.1 + start, 1, 0.96}, {1.6 + start, 0.9, 1.03}, {2.4, 1, 1}}} end,
    turn = function() return {turn = {{0, 0, "line"}, {2.4, -90}}} end,  -- the four sails are equal, so a quarter turn is enough
    smoke = function() return {at = {{0, 0, -6, "line"}, {2.4, 16, 44}}, scale = {{0, 0.4, 0.4, "line"}, {2.4, 1.5, 1.5}}}, {alpha = {{0, 0}, {0.5, 1}, {1.4, 0.7}, {2.4, 0}}} end,
}
local function buildings()
    local solid = require("solid")
    for name, house in pairs(require("houses")) do
        solid.moving = {}
        draw.picture(0, 0, function()
            solid.place(0, 0)
            return house()
        end)
        local rig, bones, slots = Rig.new("skeleton/city/" .. name), {}, {}
        rig:bone("root", nil, 0, 0)
        for i, part in ipairs(solid.moving) do
            local x, y, motion, shapes = unpack(part)
            local id = motion .. i
            rig:piece(id, function() return shapes end)
            rig:bone(id, "root", x, -y)
            rig:slot(id, id, {name = id})
            bones[id], slots[id] = motions[motion](i % 4 * 0.1)
        end
        rig:animate("animation", 2.4, bones, slots)
        if #solid.moving > 0 then rig:write() end
    end
    solid.moving = nil
end

-- Barriers on roads of the war map: a fence of stakes, or a rockfall.
local function barriers()
    local function stakes()
        local out = '<ellipse cx="60" cy="84" rx="56" ry="13" fill="#161a24" fill-opacity="0.2"/>'
        for i, lean in ipairs({-12, 7, -5, 10, -8, 6, 12}) do
            local x = 2 + i * 14.5
            out = out .. path(("M%g 88 L%g 30 L%g 16 L%g 30 L%g 88 Z"):format(x - 6, x - 6 + lean, x + lean, x + 6 + lean, x + 6), {"amber", "bark"}, "ink", 2.5)
        end
        out = out .. path("M6 66 L114 58 M8 46 L112 50", nil, "ink", 10) .. path("M6 66 L114 58 M8 46 L112 50", nil, "sand", 5)
        for i = 0, 7 do out = out .. path(("M%g %g l4 -9 l4 9 Z"):format(10 + i * 13, 65 - i), "pine", "ink", 1.5) end
        return out
    end
    local function rocks()
        local function rock(x, y, w, h, fill) return path(("M%g %g l%g %g l%g %g l%g %g l%g %g l%g %g Z"):format(x, y, w * 0.15, -h * 0.6, w * 0.3, -h * 0.4, w * 0.3, h * 0.15, w * 0.2, h * 0.45, w * 0.05, h * 0.4), fill, "ink", 2.5) end
        return '<ellipse cx="60" cy="84" rx="56" ry="13" fill="#161a24" fill-opacity="0.2"/>' .. rock(34, 66, 56, 52, {"mist", "iron"}) .. rock(6, 86, 50, 40, {"cloud", "iron"}) .. rock(62, 86, 52, 44, {"mist", "steel"}) .. rock(38, 92, 42, 26, {"cloud", "mist"})
    end
    for name, make in pairs({pathbreak1 = stakes, pathbreak2 = rocks}) do
        local rig = Rig.new("skeleton/war/" .. name)
        rig:part("wall", 120, 100, make)
        rig:part("banner", 40, 34, function() return path("M4 2 L36 7 L28 16 L36 26 L4 30 Z", {"iron", "slate"}, "ink", 2.5) end)
        rig:part("pole", 8, 70, function() return path("M4 2 L4 68", nil, "ink", 6) .. path("M4 3 L4 67", nil, "sand", 2.5) end)
        rig:bone("root", nil, 0, 0) rig:bone("banner", "root", 2, 62)
        rig:slot("root", "pole", {name = "pole", at = {0, 42}})
        rig:slot("banner", "banner", {anchor = {0.08, 0.5}})
        rig:slot("root", "wall", {name = "wall", at = {0, 10}})
        rig:animate("idle", 1.6, {banner = {scale = {{0, 1, 1}, {0.4, 0.86, 1.04}, {0.8, 1, 0.97}, {1.2, 0.9, 1.03}, {1.6, 1, 1}}}})
        rig:write()
    end
end

return function()
    buildings()
    clouds()
    barriers()
    surface()
end
