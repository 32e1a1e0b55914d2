-- Pictures of the goods that events and offers sell.
local draw = require "draw"
local box, path, at = draw.box, draw.path, draw.at

local function gem(x, y, size)
    return at(x, y, size, path("M26 18 L70 18 L90 42 L48 86 L6 42 Z", {"gold", "amber"}, "ink", 4) .. path("M26 18 L34 42 L48 86 L62 42 L70 18", nil, "amber", 3)
        .. path("M6 42 L90 42", nil, "amber", 3) .. path("M28 22 L46 22 L40 38 L14 39 Z", "white/0.4"))
end
local function gems(places, around)
    return function()
        local out = ""
        for _, place in ipairs(places) do out = out .. gem(place[1], place[2], place[3] or 0.4) end
        return (around and around() or "") .. out
    end
end
local function sack(light, dark)
    return function() return path("M30 30 C4 50 4 90 48 90 C92 90 92 50 66 30 Z", {light, dark}, "ink", 4) .. path("M28 30 L68 30 L76 14 L20 14 Z", dark, "ink", 4) end
end
local function open(light, dark)  -- an open box that is full of diamonds
    return function() return path("M8 44 L16 16 L80 16 L88 44 Z", dark, "ink", 4) .. box(8, 44, 80, 44, 6, {light, dark}, "ink", 4) .. box(22, 44, 8, 44, 1, "gold", "ink", 2) .. box(66, 44, 8, 44, 1, "gold", "ink", 2) end
end
local row = {{14, 16}, {44, 16}, {29, 4}}
local pile = {{6, 18}, {34, 18}, {56, 18}, {18, 4}, {44, 4}, {31, -8}}

return {
    ["icon/purchase/diamond1"] = gems({{8, 30, 0.5}, {42, 22, 0.5}}),
    ["icon/purchase/diamond2"] = gems({{29, 46}}, sack("sand", "bark")),
    ["icon/purchase/diamond3"] = gems({{14, 36, 0.34}, {46, 36, 0.34}, {30, 54, 0.34}}, sack("rose", "wine")),
    ["icon/purchase/diamond4"] = gems(row, open("sand", "bark")),
    ["icon/purchase/diamond5"] = gems(pile, open("cloud", "iron")),
    ["icon/purchase/diamond6"] = gems(pile, open("plum", "grape")),
    ["icon/purchase/card"] = function()
        return box(6, 20, 84, 58, 8, {"plum", "grape"}, "ink", 4) .. box(12, 26, 72, 46, 5, nil, "gold", 3) .. gem(29, 28, 0.4)
    end,
    ["icon/purchase/plan"] = function()
        return box(10, 62, 18, 26, 3, "leaf", "ink", 4) .. box(36, 44, 18, 44, 3, "sky", "ink", 4) .. box(62, 26, 18, 62, 3, {"gold", "amber"}, "ink", 4)
            .. path("M8 44 L34 26 L46 32 L80 6 M62 6 L82 4 L80 24", nil, "ink", 11) .. path("M8 44 L34 26 L46 32 L80 6 M62 6 L82 4 L80 24", nil, "cream", 5)
    end,
    ["icon/purchase/gift"] = function()
        return box(12, 40, 72, 48, 5, {"rose", "wine"}, "ink", 4) .. box(6, 28, 84, 18, 4, "rose", "ink", 4) .. box(40, 28, 16, 60, 1, {"gold", "amber"}, "ink", 3)
            .. path("M48 28 C20 28 20 4 36 8 C46 11 48 28 48 28 C48 28 50 11 60 8 C76 4 76 28 48 28", nil, "ink", 10) .. path("M48 28 C20 28 20 4 36 8 C46 11 48 28 48 28 C48 28 50 11 60 8 C76 4 76 28 48 28", nil, "gold", 5)
    end,
}
