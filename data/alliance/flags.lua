-- Flags of alliances: the cloth, which the game tints, its trimming, and the emblems. Number 0 is for players without an alliance.
local draw = require "draw"
local box, circle, path, at = draw.box, draw.circle, draw.path, draw.at

local cloths = {
    [0] = "M16 12 L112 12 L112 128 L16 128 Z",
    "M16 12 L112 12 L112 134 L64 108 L16 134 Z",
    "M16 12 L112 12 L112 104 L64 136 L16 104 Z",
    "M14 14 L114 14 L114 70 C114 104 90 126 64 136 C38 126 14 104 14 70 Z",
    "M16 12 L112 12 L112 130 L88 112 L64 136 L40 112 L16 130 Z",
    "M64 8 L116 38 L116 106 L64 138 L12 106 L12 38 Z",
    "M16 16 C40 4 88 28 112 16 L112 124 C88 136 40 112 16 124 Z",
    "M64 8 C100 8 118 36 118 72 C118 108 100 136 64 136 C28 136 10 108 10 72 C10 36 28 8 64 8 Z",
    "M16 12 L112 12 L100 72 L112 132 L64 120 L16 132 L28 72 Z",
}
local patterns = {
    [0] = "", "M16 12 L112 12 L112 34 L16 34 Z", "M52 12 L76 12 L76 128 L64 136 L52 128 Z", "M14 14 L64 14 L64 136 C38 126 14 104 14 70 Z",
    "M16 12 L40 12 L40 112 L16 130 Z M88 12 L112 12 L112 130 L88 112 Z", "M12 38 L64 8 L116 38 L116 52 L64 24 L12 52 Z",
    "M16 56 C40 44 88 68 112 56 L112 86 C88 98 40 74 16 86 Z", "M10 72 L118 72 C118 108 100 136 64 136 C28 136 10 108 10 72 Z",
    "M16 12 L34 12 L112 128 L112 132 L94 128 L16 20 Z",
}

local swords = "M24 16 L70 68 M72 16 L26 68"
local emblems = {
    [0] = function() return circle(48, 48, 20, nil, "white/0.3", 6) end,
    function() return path("M48 8 L59 36 L89 38 L66 57 L74 87 L48 70 L22 87 L30 57 L7 38 L37 36 Z", {"cream", "gold"}, "ink", 5) end,
    function() return path("M14 78 L8 28 L31 48 L48 14 L65 48 L88 28 L82 78 Z", {"gold", "amber"}, "ink", 5) .. circle(48, 62, 7, "rose", "ink", 3) end,
    function() return path(swords, nil, "ink", 19) .. path(swords, nil, "cloud", 9) .. path("M56 82 L84 56 M40 82 L12 56", nil, "ink", 15) .. path("M56 82 L84 56 M40 82 L12 56", nil, "gold", 6) end,
    function() return path("M22 88 L22 42 L14 42 L14 16 L28 16 L28 26 L40 26 L40 16 L56 16 L56 26 L68 26 L68 16 L82 16 L82 42 L74 42 L74 88 Z", {"cloud", "mist"}, "ink", 5) .. path("M38 88 L38 66 C38 54 58 54 58 66 L58 88 Z", "night", "ink", 3) end,
    function()
        local rays = ""
        for i = 0, 7 do rays = rays .. ('<g transform="rotate(%d 48 48)">'):format(i * 45) .. path("M40 22 L48 2 L56 22 Z", "gold", "ink", 4) .. "</g>" end
        return rays .. circle(48, 48, 22, {"cream", "gold"}, "ink", 5)
    end,
    function() return path("M62 10 C26 10 10 36 16 60 C22 84 52 94 74 78 C46 78 34 40 62 10 Z", {"cream", "sand"}, "ink", 5) .. at(52, 26, 0.36, path("M48 8 L59 36 L89 38 L66 57 L74 87 L48 70 L22 87 L30 57 L7 38 L37 36 Z", "gold", "ink", 10)) end,
    function() return path("M50 4 C58 28 86 38 82 64 C78 86 60 92 48 92 C34 92 14 84 14 60 C14 44 26 38 28 24 C36 30 38 38 38 44 C48 34 52 20 50 4 Z", {"gold", "rose"}, "ink", 5) .. path("M48 54 C58 64 62 80 48 84 C34 80 38 64 48 54 Z", "cream") end,
    function() return box(42, 58, 12, 32, 2, "bark", "ink", 4) .. path("M48 6 L76 36 L64 36 L84 64 L12 64 L32 36 L20 36 Z", {"leaf", "pine"}, "ink", 5) end,
    function() return path("M56 4 L16 54 L42 54 L34 92 L80 38 L52 38 Z", {"cream", "gold"}, "ink", 5) end,
    function() return path("M48 30 C40 8 14 10 4 18 C8 44 26 60 44 62 L40 84 L48 92 L56 84 L52 62 C70 60 88 44 92 18 C82 10 56 8 48 30 Z", {"cloud", "iron"}, "ink", 5) .. path("M14 24 C24 40 34 46 44 48 M82 24 C72 40 62 46 52 48", nil, "ink/0.5", 4) end,
    function() return circle(48, 48, 38, nil, "ink", 18) .. path("M48 12 L48 84 M12 48 L84 48 M22 22 L74 74 M74 22 L22 74", nil, "ink", 12) .. path("M48 12 L48 84 M12 48 L84 48 M22 22 L74 74 M74 22 L22 74", nil, "sand", 5) .. circle(48, 48, 38, nil, "sand", 9) .. circle(48, 48, 9, "gold", "ink", 4) end,
    function() return path("M48 88 C8 58 10 20 34 20 C44 20 48 30 48 34 C48 30 52 20 62 20 C86 20 88 58 48 88 Z", {"rose", "wine"}, "ink", 5) .. path("M26 40 C26 32 30 29 35 28", nil, "white/0.6", 5) end,
}

return function(picture)
    for number = 0, #cloths do
        picture("icon/allnflag/flag_color_" .. number, 128, 144, function() return path(cloths[number], {"cloud", "mist"}) end)
        picture("icon/allnflag/flag_bg_" .. number, 128, 144, function()
            return (patterns[number] == "" and "" or path(patterns[number], "white/0.32")) .. path(cloths[number], nil, "ink", 8) .. path(cloths[number], nil, number == 0 and "iron" or "gold", 3)
        end)
    end
    for number = 0, #emblems do
        picture("icon/allnflag/emblem_" .. number, 64, 64, function() return at(3.2, 3.2, 0.6, emblems[number]()) end)
    end
end
