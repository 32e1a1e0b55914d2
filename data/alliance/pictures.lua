-- Icons of the alliance's screens: medals for the first three places, management, red packets and investments.
local draw = require "draw"
local box, circle, path, at = draw.box, draw.circle, draw.path, draw.at

local function outlined(d, color, width) return path(d, nil, "ink", width + 7) .. path(d, nil, color, width) end
local pen = "M66 10 L86 30 L40 76 L16 82 L20 56 Z"
local function paper(mark) return path("M18 10 L64 10 L80 26 L80 88 L18 88 Z", {"cream", "sand"}, "ink", 4) .. mark end
local lines = path("M30 34 L60 34 M30 48 L68 48 M30 62 L68 62", nil, "bark", 5)
local function man(x, y, size, look)
    return at(x, y, size, circle(24, 16, 13, {"cream", "sand"}, "ink", 4) .. path("M2 64 C2 40 14 34 24 34 C34 34 46 40 46 64 Z", look, "ink", 4))
end
local function plus(x, y) return outlined(("M%d %d L%d %d M%d %d L%d %d"):format(x, y - 12, x, y + 12, x - 12, y, x + 12, y), "leaf", 7) end

local signs = {
    ["alln/m1"] = function() return box(8, 28, 80, 40, 6, {"cream", "sand"}, "ink", 4) .. path("M20 48 L50 48", nil, "bark", 6) .. at(34, 4, 0.62, path(pen, {"gold", "amber"}, "ink", 6)) end,
    ["alln/m2"] = function() return paper(lines) .. at(42, 38, 0.55, path(pen, {"gold", "amber"}, "ink", 7)) end,
    ["alln/m3"] = function() return path("M10 40 L30 40 L74 14 L74 78 L30 54 L10 54 Z", {"rose", "wine"}, "ink", 4) .. path("M26 56 L34 82 L46 80 L40 60", "sand", "ink", 4) .. outlined("M84 34 L84 58", "gold", 5) end,
    ["alln/m4"] = function() return box(16, 6, 8, 84, 3, "bark", "ink", 3) .. path("M24 12 L84 20 L68 36 L84 54 L24 56 Z", {"sky", "sea"}, "ink", 4) end,
    ["alln/m5"] = function() return paper(path("M30 34 L60 34", nil, "bark", 5)) .. outlined("M30 58 L44 72 L70 44", "leaf", 8) end,
    ["alln/m6"] = function() return man(8, 16, 1.1, {"sky", "sea"}) .. plus(76, 34) end,
    ["alln/m7"] = function() return box(8, 22, 80, 54, 6, {"cream", "sand"}, "ink", 4) .. path("M12 28 L48 54 L84 28", nil, "bark", 5) end,
    ["alln/m8"] = function() return path("M10 14 L86 14 L86 66 L46 66 L28 84 L28 66 L10 66 Z", {"leaf", "pine"}, "ink", 4) .. path("M24 32 L72 32 M24 48 L58 48", nil, "cream", 6) end,
    ["alln/m9"] = function() return man(2, 18, 0.9, {"rose", "wine"}) .. man(52, 18, 0.9, {"plum", "grape"}) .. man(24, 26, 1, {"gold", "amber"}) end,
    ["alln/m10"] = function() return box(14, 10, 46, 76, 4, {"bark", "ink"}, "ink", 4) .. path("M22 18 L46 26 L46 92 L22 80 Z", {"sand", "amber"}, "ink", 4) .. outlined("M56 48 L88 48 M76 34 L90 48 L76 62", "rose", 7) end,
    ["other/red"] = function() return box(20, 6, 56, 84, 7, {"rose", "wine"}, "ink", 4) .. path("M20 14 C34 42 62 42 76 14 L76 10 L20 10 Z", "wine", "ink", 3) .. circle(48, 38, 12, {"gold", "amber"}, "ink", 4) end,
    ["other/redpack"] = function()
        return '<g transform="rotate(-12 48 48)">' .. box(22, 8, 52, 80, 7, {"rose", "wine"}, "ink", 4) .. path("M22 16 C36 42 60 42 74 16 L74 12 L22 12 Z", "wine", "ink", 3) .. circle(48, 38, 11, {"gold", "amber"}, "ink", 4) .. "</g>"
            .. circle(74, 76, 14, {"gold", "amber"}, "ink", 4)
    end,
    ["other/invest"] = function()
        local coins = ""
        for i = 0, 3 do coins = coins .. '<ellipse cx="34" cy="' .. 82 - 13 * i .. '" rx="26" ry="9" fill="#f2bb4a" stroke="#161a24" stroke-width="4"/>' end
        return coins .. outlined("M70 84 L70 30 M54 44 L70 26 L86 44", "leaf", 8)
    end,
}
-- Medals for the first three places.
local digits = {"M40 34 L50 26 L50 62", "M36 34 C38 22 60 22 60 36 C60 46 38 52 37 62 L61 62", "M36 28 L60 28 L48 42 C64 42 64 62 48 62 C42 62 38 60 36 57"}
for place, look in ipairs {{"gold", "amber"}, {"cloud", "mist"}, {"sand", "bark"}} do
    signs["alln/n" .. place] = function()
        return path("M26 60 L16 92 L34 84 L46 94 L48 68 L50 94 L62 84 L80 92 L70 60 Z", {"rose", "wine"}, "ink", 4) .. circle(48, 44, 34, look, "ink", 4)
            .. circle(48, 44, 26, nil, "white/0.5", 3) .. path(digits[place], nil, "ink", 8)
    end
end

return function(picture)
    for name, make in pairs(signs) do picture("icon/" .. name, 96, 96, make) end
end
