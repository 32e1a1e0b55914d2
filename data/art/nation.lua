-- The war map: icons for actions on a city, and the dots of the small map. White dots are tinted with a country's colour.
local draw = require("draw")
local box, circle, path, at = draw.box, draw.circle, draw.path, draw.at

local function sign(d, top, bottom, width) return function() return path(d, nil, "ink", (width or 9) + 8) .. path(d, nil, top or "cream", width or 9) .. (bottom or "") end end
local function solid(d, top, bottom) return function() return path(d, {top, bottom}, "ink", 4) end end
local shield = "M48 8 L82 18 L80 52 C76 72 62 84 48 90 C34 84 20 72 16 52 L14 18 Z"
local swords = "M22 22 L74 74 M74 22 L22 74 M60 80 L80 60 M16 60 L36 80"

local icons = {
    opt_march = function() return path("M26 88 L26 8", nil, "ink", 13) .. path("M26 88 L26 8", nil, "sand", 6) .. solid("M30 12 L86 24 L66 40 L86 58 L30 54 Z", "leaf", "pine")() end,
    opt_atk = sign(swords, "cream"),
    opt_war = function() return path("M48 4 L58 26 L82 14 L74 38 L92 48 L74 58 L82 82 L58 70 L48 92 L38 70 L14 82 L22 58 L4 48 L22 38 L14 14 L38 26 Z", {"gold", "rose"}, "ink", 4) .. at(19, 19, 0.6, sign(swords, "white")()) end,
    opt_def = function() return solid(shield, "sky", "sea")() .. path("M48 20 L48 78 M24 42 L72 42", nil, "white/0.8", 6) end,
    opt_info = function() return circle(48, 48, 40, {"sky", "sea"}, "ink", 4) .. path("M48 44 L48 70 M48 26 L48 27", nil, "white", 12) end,
    opt_trans = sign("M14 34 L78 34 M62 18 L80 34 L62 50 M82 64 L18 64 M34 48 L16 64 L34 80", "gold", nil, 8),
    opt_transstop = sign("M20 20 L76 76 M76 20 L20 76", "rose", nil, 13),
    opt_citypower = function() return path("M12 74 L8 26 L30 44 L48 14 L66 44 L88 26 L84 74 Z", {"gold", "amber"}, "ink", 4) .. box(12, 70, 72, 14, 4, "amber", "ink", 4) .. circle(48, 56, 6, "rose", "ink", 3) end,
    opt_citybuild = function() return '<g transform="rotate(40 48 48)">' .. box(43, 30, 10, 60, 4, "bark", "ink", 4) .. box(20, 10, 56, 26, 6, {"cloud", "iron"}, "ink", 4) .. "</g>" end,
    opt_citytrans = function() return circle(48, 48, 40, {"plum", "grape"}, "ink", 4) .. path("M56 12 L28 52 L46 52 L40 84 L70 42 L52 42 Z", "cream", "ink", 4) end,
    opt_shadow = function() return path("M18 88 L18 44 C18 -2 78 -2 78 44 L78 88 L66 76 L56 88 L48 76 L38 88 L30 76 Z", {"cloud", "plum"}, "ink", 4) .. circle(37, 42, 6, "ink") .. circle(59, 42, 6, "ink") end,
    opt_order = function() return path("M18 18 L70 12 L78 22 L78 70 L26 80 L18 72 Z", {"cream", "sand"}, "ink", 4) .. path("M30 32 L64 28 M30 46 L64 42", nil, "bark", 5) .. circle(62, 70, 15, {"rose", "wine"}, "ink", 4) end,
}

-- The dots of the small map are {size, shapes}. The size of a castle depends on `towers`.
local function castle(towers)
    return {24 + 2 * towers, function()
        local wide = 24 + 2 * towers
        local out = box(3, wide * 0.4, wide - 6, wide * 0.52, 2, "white", "ink", 2)
        for i = 0, 2 do out = out .. box(3 + i * (wide - 12) / 2, wide * 0.2, 6, wide * 0.36, 1, "white", "ink", 2) end
        return out .. box(wide / 2 - 3, wide * 0.66, 6, wide * 0.26, 1, "ink")
    end}
end
local function round(top, bottom, mark) return {30, function() return circle(15, 15, 13, {top, bottom}, "ink", 2) .. at(5, 5, 0.21, mark) end} end
local skull = path("M48 10 C14 10 12 46 22 60 L32 66 L32 84 L64 84 L64 66 L74 60 C84 46 82 10 48 10 Z", "cream", "ink", 5) .. circle(36, 44, 8, "ink") .. circle(60, 44, 8, "ink")

local dots = {
    xiaocheng = {16, function() return circle(8, 8, 6, "white", "ink", 2) end},
    nationtips = {26, function() return circle(13, 13, 10, "white", "ink", 3) end},
    nationattack = {40, function() return circle(20, 20, 15, nil, "white", 5) end},
    nationdots_home = {30, function() return path("M4 15 L15 4 L26 15 L22 15 L22 27 L8 27 L8 15 Z", {"cream", "sand"}, "ink", 2) end},
    nationdots_box = {30, function() return box(4, 8, 22, 18, 3, {"gold", "amber"}, "ink", 2) .. path("M4 16 L26 16", nil, "ink", 2) .. box(13, 13, 4, 7, 1, "cream", "ink", 1.5) end},
    nationdots_collection = {28, function() return path("M10 8 C2 16 2 26 14 26 C26 26 26 16 18 8 Z M9 8 L11 3 L17 3 L19 8 Z", "white", "ink", 2) end},
    nationdots_blessed = round("gold", "amber", path(draw.star, "white", "ink", 5)),
    nationdots_monster = round("iron", "slate", skull), nationdots_monster_b = round("rose", "wine", skull),
    -- Marks of the city that the king has chosen: to be attacked, or to be held.
    dacheng8 = {34, function() return circle(17, 17, 14, "night/0.6", "rose", 4) .. path("M17 2 L17 32 M2 17 L32 17", nil, "rose", 3) end},
    dacheng9 = {34, function() return at(1, 1, 0.33, path(shield, {"sky", "sea"}, "white", 9)) end},
}
for size = 1, 4 do dots["minicity" .. size] = castle(2 * size) end
-- Shown beside the remaining time of an event.
for _, event in ipairs{"blessed", "monster", "monster_b"} do
    local size, shapes = unpack(dots["nationdots_" .. event])
    icons["nationdots_" .. event] = function() return at(0, 0, 96 / size, shapes()) end
end

return {icons = icons, dots = dots}
