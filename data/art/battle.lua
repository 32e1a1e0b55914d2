-- Pictures for battles other than units and obstacles (data/combatmap): {name, width, height, shapes}.
local draw, nature, hex, grounds = require("draw"), require("nature"), require("hex"), require("grounds")
local box, circle, path = draw.box, draw.circle, draw.path

local function chevrons(count)
    return function()
        local out = circle(28, 28, 26, {"steel", "slate"}, "ink", 3) .. circle(28, 28, 22.5, nil, "gold/0.6", 1.5)
        for i = 1, count do
            local x = 28 + (i - (count + 1) / 2) * 11
            out = out .. path(("M%g 18 L%g 28 L%g 38 Z"):format(x - 5, x + 6, x - 5), count > 1 and "gold" or "cream", "ink", 2)
        end
        return out
    end
end
local function round(top, bottom, mark)
    return function() return circle(28, 28, 26, {top, bottom}, "ink", 3) .. circle(28, 28, 22.5, nil, "white/0.25", 1.5) .. mark() end
end
-- An icon that is shown beside a number rising over a unit. `make` returns its shapes.
local function sign(make) return function() return draw.at(0, 0, 1, make()) end end

-- The marked ground below a unit. Its colour shows to which side the unit belongs.
local function foot(fill)
    return function()
        local out = ""
        for i = 0, 3 do out = out .. ('<ellipse cx="40" cy="16" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.14"/>'):format(38 - i * 4, 15 - i * 2) end
        return draw.at(0, 0, 1.09, out .. ('<g transform="translate(40 16) scale(1 0.38)">%s</g>'):format(circle(0, 0, 33, fill .. "/0.35", fill, 5)))
    end
end
-- The background of a hero's picture, in the colour of the hero's quality.
local function ground(color)
    return function() return box(2, 2, 92, 92, 12, {color, "night"}, "ink", 4) .. box(6, 6, 84, 84, 9, nil, color, 3) end
end

-- The backgrounds of boards. Most screens show only the middle; wider ones show more on all sides.
local width, height, horizon = 1520, 852, 246
-- Plants near the viewer, in the lower corners.
local function growth(land)
    local out = draw.at(60, 0, {1, 0.43}, circle(0, 0, 460, {"ink/0.5", "ink/0.32", "ink/0.1", "ink/0", way = "round"}))
    return out .. draw.tint("#6d7590", function()
        local plants = ""
        for i, place in ipairs {{320, -4, 1.15, 1}, {266, 4, 1.55, 2}, {206, 4, 1.9, 0}, {128, 4, 1.7, 1}, {70, 4, 2, 2}, {10, 4, 1.9, 0}, {300, 104, 0.8, 1}, {240, 108, 1, 0}, {180, 108, 1.1, 2}, {110, 108, 1.1, 1}, {40, 108, 1.2, 0}} do
            plants = plants .. nature.plant(land.low, unpack(place))
        end
        return plants
    end)
end
local function field(number)
    return function()
        nature.reseed(number * 7919)
        local random, land = nature.random, nature.useLand(grounds[number])
        local above, below = 106, 746  -- upper and lower edge of the middle part
        local function scaleAt(y) return 0.55 + (y - horizon) / 500 * 0.9 end
        local out = box(0, 0, width, above + 1, 0, land.sky[1]) .. box(0, above, width, 200, 0, land.sky)
        for i = 0, 4 do out = out .. nature.cloud(180 + i * 290, above + random(50, 92), random(0.45, 0.8)) end
        out = out .. nature.hills(width, horizon - 40, 16, 3, land.far[1]) .. nature.hills(width, horizon - 14, 9, 4, land.far[2])
            .. box(0, horizon, width, below - horizon, 0, land.field) .. box(0, below - 1, width, height - below + 1, 0, land.field[3])
        for i = 0, 19 do
            local y = horizon + 26 + (i / 17) ^ 1.3 * 460
            out = out .. nature.patch(random(0, width), y, random(60, 120) * scaleAt(y), i % 3 == 0 and "soildark/0.22" or "glade/0.26")
        end
        for i = 0, 19 do  -- beside the board, so that no plant hides a unit
            local left, row = i % 2 == 0, math.floor(i / 2)
            local x = 60 + random(20, 390 - row * 14)
            out = out .. nature.plant(land.trees, left and x or width - x, horizon + 6 + row * 6, 0.5 + row * 0.045, i * 3 % 7)
        end
        for i = 0, 56 do
            local y = horizon + 34 + (i / 46) ^ 1.2 * 456
            local x = random(0, width)
            out = out .. (i % 8 == 5 and nature.pebbles(x, y, scaleAt(y)) or nature.mark(land, x, y, scaleAt(y)))
        end
        out = out .. box(0, below - 210, width, 210, 0, {"soildeep/0", "soildeep/0.6"}) .. box(0, below, width, height - below, 0, "soildeep/0.6")
        return out .. draw.at(0, below, 1, growth(land)) .. draw.at(width, below, {-1, 1}, growth(land))
    end
end

local sheet = "spritesheets/uicombat/uicombat/"
local heads = "spritesheets/uipreparecombat/uipreparecombat/iconbg"
local pictures = {
    {heads .. "1", 96, 96, ground("mist")}, {heads .. "2", 96, 96, ground("leaf")}, {heads .. "3", 96, 96, ground("sky")},
    {heads .. "4", 96, 96, ground("plum")}, {heads .. "5", 96, 96, ground("gold")}, {heads .. "6", 96, 96, ground("rose")},
    {sheet .. "foot_atk", 87, 35, foot("sky")}, {sheet .. "foot_def", 87, 35, foot("rose")},
    {sheet .. "dust", 84, 34, function()  -- dust at the feet of a unit that is hit
        local out = ""
        for _, puff in ipairs({{14, 22, 9}, {70, 22, 9}, {26, 18, 12}, {58, 18, 12}, {42, 22, 11}}) do out = out .. circle(puff[1], puff[2], puff[3], {"cream/0.85", "sand/0.35"}) end
        return out
    end},
    {sheet .. "bg", 96, 88, function() return hex(2, "ink/0.07", "cream/0.2", 1.5) end},
    {sheet .. "bg_green", 96, 88, function() return hex(5, "white/0.22", "white/0.85", 3) end},  -- white, to be tinted
    {sheet .. "bg_over", 96, 88, function() return hex(4, "gold/0.35", "gold", 5) end},
    {sheet .. "bg_grey", 72, 84, function() return box(2, 2, 68, 80, 12, "white") end},  -- the part of a unit's card behind the unit's head
    {sheet .. "btn_play_1", 56, 56, chevrons(1)}, {sheet .. "btn_play_2", 56, 56, chevrons(2)}, {sheet .. "btn_play_4", 56, 56, chevrons(3)},
    {sheet .. "pause", 56, 56, round("steel", "slate", function() return box(18, 17, 7, 22, 2, "cream", "ink", 2) .. box(31, 17, 7, 22, 2, "cream", "ink", 2) end)},
    {sheet .. "giveup", 56, 56, round("rose", "wine", function() return path("M19 14 L19 43", nil, "ink", 7) .. path("M19 14 L19 43", nil, "sand", 3) .. path("M21 15 L41 18 L34 24 L41 31 L21 30 Z", "cream", "ink", 2) end)},
    -- Backgrounds of names and numbers in the colours of both sides.
    {sheet .. "atk", 64, 32, function() return path("M2 2 L62 2 L54 30 L2 30 Z", {"sky", "sea"}, "ink", 2) end},
    {sheet .. "def", 64, 32, function() return path("M2 2 L62 2 L62 30 L10 30 Z", {"rose", "wine"}, "ink", 2) end},
    {sheet .. "arrow", 96, 64, function() return path("M4 24 L56 24 L56 6 L92 32 L56 58 L56 40 L4 40 Z", {"gold", "amber"}, "ink", 4) end},
    {sheet .. "vs", 96, 72, function() return path("M10 10 L26 58 L44 10", nil, "ink", 16) .. path("M10 10 L26 58 L44 10", nil, "sky", 8) .. path("M84 14 C66 6 56 22 70 32 C88 40 80 62 56 54", nil, "ink", 16) .. path("M84 14 C66 6 56 22 70 32 C88 40 80 62 56 54", nil, "rose", 8) end},

    -- Shown above units.
    {"icon/combat/speek", 136, 32, function() return path("M8 2 L128 2 C132 2 134 5 134 8 L134 20 C134 24 132 26 128 26 L73 26 L68 31 L63 26 L8 26 C4 26 2 24 2 20 L2 8 C2 5 4 2 8 2 Z", {"steel", "night"}, "gold", 2) end},
    {"icon/combat/unattack", 132, 52, function() return path("M12 26 L26 6 L106 6 L120 26 L106 46 L26 46 Z", "cloud/0.92", "ink", 3) end},
    {"icon/combat/critical", 96, 80, function()
        return path("M48 2 L56 22 L76 8 L72 28 L94 30 L76 42 L92 60 L68 56 L66 78 L50 60 L34 78 L32 58 L6 64 L22 44 L2 32 L24 28 L20 8 L40 22 Z", {"gold", "rose"}, "ink", 3)
    end},
    {"icon/combat/die", 36, 36, sign(function()
        return path("M18 3 C8 3 4 10 4 17 C4 22 7 25 10 26 L10 32 L26 32 L26 26 C29 25 32 22 32 17 C32 10 28 3 18 3 Z", "cream", "ink", 3) .. circle(12.5, 17, 4, "ink") .. circle(23.5, 17, 4, "ink") .. path("M15 32 L15 27 M21 32 L21 27", nil, "ink", 2)
    end)},
    {"icon/combat/heal", 36, 36, sign(function() return path("M13 4 L23 4 L23 13 L32 13 L32 23 L23 23 L23 32 L13 32 L13 23 L4 23 L4 13 L13 13 Z", {"leaf", "pine"}, "ink", 3) end)},
}
for number in ipairs(grounds) do table.insert(pictures, {"combat/map/background/" .. number, width, height, field(number)}) end
return pictures
