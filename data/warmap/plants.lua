-- What stands on the war maps' land, in the sheet "campaignobs01": the world map's trees and rocks, and those of other climates.
-- `frame` begins with the number of its layer.
local draw = require("draw")
local scenery = require("scenery")
local circle, path = draw.circle, draw.path

local function shade(x, y, w) return ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.18"/>'):format(x, y, w, w * 0.35) end
local function ridge(w, h, fill, dark, cap)  -- a mountain of other stone
    return {w, h, function()
        local b = h - 6
        local function p(x, y) return ("%.1f %.1f "):format(w * x, b * y) end
        local side = "M" .. p(0.5, 0.06) .. "L" .. p(0.62, 0.24) .. "L" .. p(0.72, 0.4) .. "L" .. p(0.86, 0.56) .. "L" .. p(0.98, 0.97) .. "Q" .. p(0.76, 1.02) .. p(0.58, 0.99) .. "L" .. p(0.52, 0.55) .. "Z"
        return shade(w / 2, b - 2, w * 0.5) .. path("M" .. p(0.02, 0.97) .. "L" .. p(0.14, 0.6) .. "L" .. p(0.3, 0.44) .. "L" .. p(0.5, 0.06) .. "L" .. p(0.72, 0.4) .. "L" .. p(0.86, 0.56) .. "L" .. p(0.98, 0.97) .. "Q" .. p(0.5, 1.06) .. p(0.02, 0.97) .. "Z", fill, "ink", 3)
            .. path(side, dark) .. path("M" .. p(0.3, 0.44) .. "L" .. p(0.36, 0.7) .. "L" .. p(0.28, 0.95), nil, "ink/0.35", 2)
            .. path("M" .. p(0.5, 0.06) .. "L" .. p(0.66, 0.3) .. "L" .. p(0.6, 0.44) .. "L" .. p(0.54, 0.34) .. "L" .. p(0.47, 0.5) .. "L" .. p(0.41, 0.36) .. "L" .. p(0.35, 0.42) .. "Z", cap, "ink", 2)
    end}
end

local plants = {
    cactus = {46, 70, function()
        return shade(23, 64, 18) .. path("M10 24 L10 36 Q10 42 19 42 M36 18 L36 32 Q36 38 27 38", nil, "ink", 12) .. path("M10 24 L10 36 Q10 42 19 42 M36 18 L36 32 Q36 38 27 38", nil, "pine", 7)
            .. path("M16 64 L16 16 C16 6 30 6 30 16 L30 64 Z", {"leaf", "pine"}, "ink", 2.5) .. path("M21 16 L21 58 M26 16 L26 58", nil, "ink/0.2", 1.5) .. circle(23, 9, 3, "rose")
    end},
    snowfir = {60, 92, function()
        local out = shade(30, 86, 21) .. draw.box(26, 74, 8, 13, 2, "bark", "ink", 2)
        for i = 0, 2 do
            local y, half = 78 - i * 21, 25 - i * 5.4
            out = out .. path(("M%g %g Q30 %g %g %g L30 %g Z"):format(30 - half, y, y + 7, 30 + half, y, y - 37), {"pine", "sea"}, "ink", 2)
                .. path(("M30 %g L%g %g Q30 %g %g %g Z"):format(y - 37, 30 + half * 0.55, y - 14, y - 20, 30 - half * 0.55, y - 14), "white/0.92")
        end
        return out
    end},
    bush3 = {52, 36, function()
        local out = shade(26, 30, 20)
        for _, blade in ipairs({{-16, -12}, {-9, -20}, {0, -24}, {9, -20}, {16, -12}}) do out = out .. path(("M24 30 Q%g %g %g %g Q%g %g 28 30 Z"):format(26 + blade[1] * 0.4, 30 + blade[2], 26 + blade[1] * 1.2, 30 + blade[2], 28 + blade[1] * 0.6, 30 + blade[2] * 0.6), {"gold", "amber"}, "ink", 1.5) end
        return out
    end},
    rock3 = {70, 50, function() return shade(35, 44, 30) .. path("M6 44 L12 24 L28 12 L48 16 L62 32 L64 44 Q34 50 6 44 Z", {"sand", "amber"}, "ink", 2.5) .. path("M48 16 L62 32 L64 44 Q50 48 40 46 L38 28 Z", "bark/0.4") end},
    mesa = ridge(196, 150, {"sand", "amber"}, "bark/0.5", {"rose", "amber"}), peak = ridge(200, 186, {"cloud", "mist"}, "iron/0.55", "white"),
}
for _, name in ipairs({"tree1", "tree2", "tree3", "fir1", "fir2", "rock1", "rock2", "mountain1", "mountain2", "bush1", "bush2"}) do plants[name] = scenery[name] end
for name, piece in pairs(plants) do plants[name] = {piece[1], piece[2], piece[3], frame = "1." .. name .. ".png"} end
return plants
