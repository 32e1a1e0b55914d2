-- Panels, buttons, bars and slots: "art/<name>.png". {width, height, slice, shapes}; a slice is the width of the border
-- that keeps its size when the piece is stretched.
local draw = require("draw")
local box, circle, path = draw.box, draw.circle, draw.path

local function panel(fill, line, light)
    return function()
        return box(1.5, 1.5, 61, 61, 11, fill, "ink", 3) .. box(4, 4, 56, 56, 9, nil, line, 2) .. box(7, 6, 50, 1.5, 0.7, light)
    end
end
local function button(top, bottom, edge)
    return function()
        return box(1.5, 3.5, 69, 51, 13, edge, "ink", 3) .. box(3, 3, 66, 46, 11, {top, bottom}) .. box(9, 5, 54, 2, 1, "white/0.45")
    end
end
local function bar(top, bottom)
    return function() return box(0, 0, 24, 16, 6, {top, bottom}) .. box(4, 2.5, 16, 2, 1, "white/0.4") end
end
local function round(top, bottom, mark)
    return function() return circle(28, 28, 26, {top, bottom}, "ink", 3) .. circle(28, 28, 22.5, nil, "white/0.25", 1.5) .. mark() end
end
local function tab(fill, line, bright)
    return function()
        return path("M2 46 L2 14 C2 6 6 2 14 2 L50 2 C58 2 62 6 62 14 L62 46 Z", fill, "ink", 3)
            .. path("M5 46 L5 14 C5 8 8 5 14 5 L50 5 C56 5 59 8 59 14 L59 46", nil, line, 1.5) .. (bright and box(14, 42, 36, 4, 2, "gold") or "")
    end
end
local function arrow(points) return function() return path(points, nil, "ink", 12) .. path(points, nil, "cream", 6) end end

return {
    -- Grounds
    {"panel", 64, 64, 20, panel({"slate", "night"}, "iron", "white/0.12")},
    {"board", 48, 48, 14, function() return box(1, 1, 46, 46, 8, "night/0.75", "ink/0.6", 2) .. box(8, 45, 32, 1, 0.5, "white/0.1") end},
    {"paper", 64, 64, 20, panel({"cream", "sand"}, "bark/0.35", "white/0.7")},
    {"hint", 48, 48, 14, function() return box(1, 1, 46, 46, 8, "ink/0.94", "gold/0.7", 2) end},
    {"hintarrow", 24, 32, 0, function() return path("M24 3 L3 16 L24 29 Z", "ink/0.94") .. path("M23 3 L3 16 L23 29", nil, "gold/0.7", 2) end},
    {"title", 96, 56, 30, function()
        return path("M3 4 L93 4 L84 28 L93 52 L3 52 L12 28 Z", {"steel", "slate"}, "ink", 3) .. path("M10 9 L86 9", nil, "gold", 2) .. path("M10 47 L86 47", nil, "amber", 2)
    end},
    {"row", 48, 48, 14, function() return box(1, 1, 46, 46, 7, {"steel", "slate"}, "ink/0.7", 2) .. box(8, 3, 32, 1.5, 0.7, "white/0.12") end},
    {"rowchosen", 48, 48, 14, function() return box(1.5, 1.5, 45, 45, 7, {"sea", "slate"}, "gold", 3) end},
    {"line", 64, 4, 0, function() return path("M2 2 L62 2", nil, "iron", 2) end},
    {"glow", 64, 64, 0, function()  -- rings, for lack of a soft edge
        local out = ""
        for r = 32, 4, -2 do out = out .. circle(32, 32, r, "white/0.07") end
        return out
    end},
    {"shadow", 96, 40, 0, function()
        local out = ""
        for r = 0, 5 do out = out .. ('<ellipse cx="48" cy="20" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.12"/>'):format(46 - r * 5, 19 - r * 2.4) end
        return out
    end},
    {"door", 568, 640, 0, function()  -- the left half; mirrored it is the right one
        local out = box(0, 0, 568, 640, 0, {"steel", "night"})
        for x = 0, 3 do out = out .. path(("M%g 0 L%g 640"):format(x * 142 + 142, x * 142 + 142), nil, "ink", 6) end
        for y = 0, 2 do out = out .. box(-20, 90 + y * 220, 588, 34, 4, {"iron", "steel"}, "ink", 4) end
        for y = 0, 2 do for x = 0, 3 do out = out .. circle(71 + x * 142, 107 + y * 220, 8, "gold", "ink", 3) end end
        return out .. box(548, 0, 20, 640, 0, "ink") .. circle(568, 320, 64, {"gold", "amber"}, "ink", 6) .. circle(568, 320, 42, "slate", "ink", 4)
    end},

    -- Buttons: what the player should do, what he may do, what he might regret
    {"button", 72, 56, 22, button("gold", "amber", "amber")},
    {"button2", 72, 56, 22, button("sky", "sea", "sea")},
    {"button3", 72, 56, 22, button("rose", "wine", "wine")},
    {"close", 56, 56, 0, round("rose", "wine", function() return path("M20 20 L36 36 M36 20 L20 36", nil, "cream", 5) end)},
    {"back", 56, 56, 0, round("steel", "slate", function() return path("M33 16 L21 28 L33 40", nil, "cream", 5) end)},
    {"help", 56, 56, 0, round("sky", "sea", function() return path("M21 22 C21 12 36 12 36 21 C36 27 28 27 28 33 M28 40 L28 40.5", nil, "cream", 5) end)},
    {"plus", 56, 56, 0, round("leaf", "pine", function() return path("M28 17 L28 39 M17 28 L39 28", nil, "cream", 5) end)},
    {"minus", 56, 56, 0, round("rose", "wine", function() return path("M17 28 L39 28", nil, "cream", 5) end)},
    {"round", 56, 56, 0, round("steel", "slate", function() return "" end)},

    -- Tabs, fields, switches
    {"tab", 64, 48, 18, tab("slate", "iron/0.6")},
    {"tabchosen", 64, 48, 18, tab({"steel", "slate"}, "gold/0.8", true)},
    {"field", 48, 48, 14, function() return box(1.5, 1.5, 45, 45, 7, "ink", "iron", 2) end},
    {"check", 44, 44, 0, function() return box(2, 2, 40, 40, 8, "ink", "iron", 3) end},
    {"checked", 44, 44, 0, function() return box(2, 2, 40, 40, 8, "ink", "gold", 3) .. path("M11 22 L19 31 L33 13", nil, "leaf", 6) end},
    {"knob", 40, 40, 0, function() return circle(20, 20, 17, {"cream", "sand"}, "ink", 3) .. circle(20, 20, 6, "bark/0.5") end},

    -- Bars: the ground, and fillings as high as its inside
    {"bar", 28, 20, 9, function() return box(1, 1, 26, 18, 8, "ink", "iron", 2) end},
    {"bargold", 24, 16, 7, bar("gold", "amber")},
    {"barblue", 24, 16, 7, bar("sky", "sea")},
    {"barred", 24, 16, 7, bar("rose", "wine")},
    {"bargreen", 24, 16, 7, bar("leaf", "pine")},
    {"scroll", 8, 24, 3, function() return box(0, 0, 8, 24, 4, "cloud/0.5") end},

    -- Slots of 96 × 96: the ground below an icon, and frames over it. The white one takes the colour of a quality.
    {"slot", 96, 96, 16, function() return box(2, 2, 92, 92, 12, {"night", "steel"}, "ink", 4) end},
    {"slotframe", 96, 96, 16, function() return box(3, 3, 90, 90, 11, nil, "white", 6) .. box(7, 7, 82, 82, 8, nil, "ink/0.6", 2) end},
    {"slotchosen", 96, 96, 16, function() return box(3, 3, 90, 90, 12, nil, "ink", 6) .. box(3, 3, 90, 90, 12, nil, "gold", 4) end},

    -- Bubbles over buildings and carriages, white to be tinted, and the plate of a level
    {"bubble", 76, 84, 0, function() return path("M38 80 L28 66 C12 62 4 52 4 36 C4 16 18 4 38 4 C58 4 72 16 72 36 C72 52 64 62 48 66 Z", "white", "ink", 4) .. circle(38, 35, 26, nil, "ink/0.15", 2) end},
    {"ring", 76, 76, 0, function() return circle(38, 38, 34, nil, "white", 6) end},  -- how far a round bar has come
    {"level", 48, 30, 14, function() return box(1.5, 1.5, 45, 27, 9, {"steel", "night"}, "ink", 3) .. box(4, 4, 40, 22, 7, nil, "gold", 2) end},

    -- Marks
    {"dot", 24, 24, 0, function() return circle(12, 12, 10, {"rose", "wine"}, "cream", 2) end},
    {"ribbon", 64, 32, 12, function() return path("M2 2 L62 2 L54 16 L62 30 L2 30 Z", {"rose", "wine"}, "ink", 2) end},
    {"light", 64, 64, 18, function()  -- the bright place of a dimmed screen, dark at its corners
        return path("M0 0 L64 0 L64 64 L0 64 Z M14 2 C6 2 2 6 2 14 L2 50 C2 58 6 62 14 62 L50 62 C58 62 62 58 62 50 L62 14 C62 6 58 2 50 2 Z", "ink/0.66")
            .. box(2, 2, 60, 60, 12, nil, "ink", 4) .. box(2, 2, 60, 60, 12, nil, "gold", 3)
    end},
    {"hand", 72, 88, 0, function()  -- points down at what the player should tap
        local skin = {"cream", "sand"}
        return box(21, 2, 36, 16, 5, {"sky", "steel"}, "ink", 3) .. path("M18 20 C6 26 5 42 14 50 L24 40 Z", skin, "ink", 3)
            .. box(52, 24, 11, 26, 5.5, skin, "ink", 3) .. box(42, 24, 12, 32, 6, skin, "ink", 3) .. box(32, 24, 12, 34, 6, skin, "ink", 3)
            .. box(18, 20, 15, 64, 7.5, skin, "ink", 3) .. path("M17 14 L61 14 L61 36 L17 36 Z", "cream")
            .. path("M18 36 L18 20 C18 15 21 13 25 13 L55 13 C60 13 63 16 63 21 L63 34", nil, "ink", 3)
    end},
    {"arrow", 48, 48, 0, arrow("M18 10 L32 24 L18 38")},
    {"spinner", 64, 64, 0, function()
        local out = ""
        for i = 0, 7 do out = out .. circle(32 + 24 * math.sin(i * math.pi / 4), 32 - 24 * math.cos(i * math.pi / 4), 3 + i * 0.4, "cream/" .. (0.2 + i * 0.1)) end
        return out
    end},
}
