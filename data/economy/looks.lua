-- Looks of heroes and soldier types, shared by their portraits and figures: a race, a headgear by what the unit does, a tone.
local looks = {}

local ink = "#2b2118"
local function path(d, fill, width)
    return string.format('<path d="%s" fill="%s" stroke="%s" stroke-width="%g" stroke-linejoin="round"/>', d, fill, ink, width or 3)
end
local function circle(x, y, r, fill, width)
    return string.format('<circle cx="%g" cy="%g" r="%g" fill="%s" stroke="%s" stroke-width="%g"/>', x, y, r, fill, ink, width or 3)
end

-- By race: ground, skin, cloth.
looks.races = {
    {"#4a6f94", "#f2c9a1", "#c94f4f"}, {"#4d4466", "#d5dccb", "#5a5f73"}, {"#3f7350", "#f6dcbb", "#5fae6b"},
    {"#7d4b2f", "#8fb56a", "#8a5a34"}, {"#8a6a1f", "#ffe1a0", "#e2a72e"},
}
local ears = {[3] = "M22 44 L8 32 L26 34 Z M74 44 L88 32 L70 34 Z"}
looks.wings = "M20 92 L2 58 L4 30 L24 62 Z M76 92 L94 58 L92 30 L72 62 Z"
local tusks = "M40 62 L38 52 L44 60 Z M56 62 L58 52 L52 60 Z"

-- Headgear by what the unit does.
looks.gear = {
    sword = function(tone) return path("M24 40 C24 18 36 10 48 10 C60 10 72 18 72 40 L64 40 L64 34 L32 34 L32 40 Z", tone) .. path("M45 4 L51 4 L52 34 L44 34 Z", "#d8dee4", 2) end,
    bow = function(tone) return path("M22 56 C16 22 32 8 48 8 C64 8 80 22 74 56 L68 40 C62 28 34 28 28 40 Z", tone) end,
    wings = function(tone) return path("M24 38 C24 18 36 12 48 12 C60 12 72 18 72 38 Z", tone) .. path("M24 32 L10 12 L34 20 Z M72 32 L86 12 L62 20 Z", "#f1f3f5", 2) end,
    magic = function(tone) return path("M18 38 L48 2 L78 38 C60 30 36 30 18 38 Z", tone) .. path("M48 14 L51 21 L58 22 L53 27 L54 34 L48 30 L42 34 L43 27 L38 22 L45 21 Z", "#f6c64f", 1) end,
    crown = function(tone) return path("M24 36 L20 10 L36 24 L48 6 L60 24 L76 10 L72 36 C60 30 36 30 24 36 Z", "#f6c64f") .. circle(48, 24, 3, tone, 1) end,
}

looks.heroes = {
    [111] = {1, "sword", "#9c8468"}, [211] = {1, "magic", "#e8e2d0"}, [221] = {2, "sword"}, [311] = {3, "bow"}, [312] = {1, "magic", "#4f6fb5"},
    [411] = {3, "magic", "#7a4fb0"}, [421] = {4, "sword"}, [451] = {1, "crown", "#a33c4a"}, [513] = {1, "sword", "#e0b84a"},
    [514] = {3, "bow", "#2f8f83"}, [521] = {1, "sword", "#54606b"}, [611] = {3, "crown", "#c04fb0"},
}
looks.soldiers = {
    [1003] = {3, "bow", "#6b8f3c"}, [1101] = {1, "sword"}, [1102] = {1, "bow"}, [1103] = {1, "wings", nil, true}, [1104] = {1, "sword", "#7d8c99"},
    [1201] = {2, "sword"}, [1202] = {2, "bow"}, [1203] = {2, "wings", "#7d7f86", true}, [1206] = {2, "bow", "#7a3f4a"},
    [1301] = {3, "sword"}, [1302] = {3, "bow"}, [1303] = {3, "wings", nil, true}, [1305] = {3, "magic", "#5b7a2e"},
    [1401] = {4, "sword"}, [1402] = {4, "bow"}, [1403] = {4, "wings", nil, true}, [1404] = {4, "wings", "#5d3a23"},
    [1501] = {5, "wings", nil, true}, [1503] = {5, "crown", "#5f87c4"},
}

-- Face and headgear in a box of 96 × 96, without shoulders.
function looks.head(race, wear, tone)
    local _, skin, cloth = unpack(looks.races[race])
    local eyes = race == 2 and "#5ff0c8" or ink
    return (ears[race] and path(ears[race], skin, 2) or "") .. path("M26 40 C26 24 36 18 48 18 C60 18 70 24 70 40 C70 60 60 72 48 72 C36 72 26 60 26 40 Z", skin)
        .. circle(39, 47, 3, eyes, 0) .. circle(57, 47, 3, eyes, 0) .. (race == 4 and path(tusks, "#fff8e6", 1) or path("M42 60 C46 63 50 63 54 60", "none", 2))
        .. looks.gear[wear](tone or cloth)
end

looks.path, looks.circle = path, circle
return looks
