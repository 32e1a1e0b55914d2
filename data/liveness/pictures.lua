-- The kinds of chests, and icons of the war's events.
local draw = require "draw"
local box, circle, path = draw.box, draw.circle, draw.path

local function chest(light, dark)
    return function()
        return path("M10 42 C10 20 20 14 48 14 C76 14 86 20 86 42 Z", {light, dark}, "ink", 4) .. box(10, 42, 76, 40, 5, {light, dark}, "ink", 4)
            .. box(20, 16, 9, 66, 2, "gold", "ink", 3) .. box(67, 16, 9, 66, 2, "gold", "ink", 3) .. box(38, 34, 20, 22, 4, "gold", "ink", 3) .. circle(48, 45, 4, "ink")
    end
end
local function tower(wall, extra)
    return function()
        return path("M20 88 L20 34 L20 20 L32 20 L32 28 L42 28 L42 20 L54 20 L54 28 L64 28 L64 20 L76 20 L76 88 Z", wall, "ink", 4)
            .. path("M38 88 L38 66 C38 54 58 54 58 66 L58 88 Z", "night", "ink", 3) .. extra()
    end
end

return {
    ["spritesheets/mainmenu/mainmenu/baoxiang_1"] = chest("sand", "bark"),
    ["spritesheets/mainmenu/mainmenu/baoxiang_2"] = chest("cloud", "iron"),
    ["spritesheets/mainmenu/mainmenu/baoxiang_3"] = chest("plum", "slate"),
    ["icon/liveness/baoxiang"] = chest("rose", "bark"),
    ["icon/liveness/baoxiang_open"] = function()  -- empty, with an open lid
        return path("M14 34 L8 8 C30 -2 66 -2 88 8 L82 34 Z", {"bark", "ink"}, "ink", 4) .. box(14, 32, 68, 16, 2, "night", "ink", 4)
            .. box(10, 46, 76, 36, 5, {"rose", "bark"}, "ink", 4) .. box(20, 46, 9, 36, 2, "gold", "ink", 3) .. box(67, 46, 9, 36, 2, "gold", "ink", 3) .. box(40, 46, 16, 16, 4, "gold", "ink", 3)
    end,
    ["icon/liveness/guaiwugongcheng"] = tower({"mist", "iron"}, function()
        return path("M50 58 L66 30 L74 42 L88 28 L90 60 C90 78 56 78 50 58 Z", "rose", "ink", 4) .. circle(65, 54, 4, "cream") .. circle(79, 54, 4, "cream")
    end),
    ["icon/liveness/shengyouzhicheng"] = tower({"cream", "sand"}, function()
        return '<ellipse cx="48" cy="12" rx="28" ry="7" fill="none" stroke="#f2bb4a" stroke-width="5"/>'
    end),
    ["icon/liveness/lixingxunluo"] = function()
        return path("M48 8 L82 20 L78 58 C74 74 60 84 48 90 C36 84 22 74 18 58 L14 20 Z", {"sky", "steel"}, "ink", 4) .. path("M32 48 L44 60 L66 34", nil, "cream", 8)
    end,
    ["icon/liveness/btn_break"] = function()
        return path("M20 8 L20 90", nil, "ink", 11) .. path("M20 8 L20 90", nil, "sand", 5) .. path("M24 12 L84 20 L68 36 L84 54 L24 52 Z", {"gold", "amber"}, "ink", 4)
    end,
    ["icon/liveness/abyss"] = function()
        return path("M10 90 L10 46 C10 -4 86 -4 86 46 L86 90 Z", {"mist", "iron"}, "ink", 4) .. path("M26 90 L26 48 C26 16 70 16 70 48 L70 90 Z", {"plum", "night"}, "ink", 4)
            .. path("M34 90 L42 70 L54 70 L62 90 Z", "slate", "ink", 3) .. circle(48, 12, 7, "gold", "ink", 3)
    end,
}
