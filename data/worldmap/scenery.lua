-- What stands on the map: {width, height, shapes}; the middle of the lower edge, `foot` above it, is its place.
local draw = require("draw")
local solid = require("solid")
local box, circle, path = draw.box, draw.circle, draw.path
solid.ground = function(size)  -- the city's houses without their plates
    local x, y = solid.at(size / 2, size / 2, 0)
    return ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#6b4b32" fill-opacity="0.22"/>'):format(x, y, size * 0.98, size * 0.52)
end
local houses = require("houses")
local foot = 6

local function shade(x, y, w) return ('<ellipse cx="%g" cy="%g" rx="%g" ry="%g" fill="#161a24" fill-opacity="0.18"/>'):format(x, y, w, w * 0.35) end
local function leafy(w, h, c, light)
    return {w, h, function()
        local m, r = w / 2, w * 0.27
        return shade(m, h - foot, w * 0.36) .. path(("M%g %g L%g %g L%g %g L%g %g Z"):format(m - 5, h - foot, m - 3, h * 0.55, m + 3, h * 0.55, m + 5, h - foot), "bark", "ink", 2)
            .. circle(m - w * 0.19, h * 0.52, r, c, "ink", 2) .. circle(m + w * 0.19, h * 0.54, r * 0.94, c, "ink", 2) .. circle(m, h * 0.34, r * 1.1, c, "ink", 2)
            .. circle(m - w * 0.02, h * 0.5, r * 0.95, c[1]) .. circle(m - w * 0.1, h * 0.28, r * 0.42, light) .. circle(m - w * 0.24, h * 0.46, r * 0.3, light)
    end}
end
local function fir(w, h)
    return {w, h, function()
        local m, out = w / 2, shade(w / 2, h - foot, w * 0.36) .. box(w / 2 - 4, h - 18, 8, 13, 2, "bark", "ink", 2)
        for i = 0, 2 do
            local y, half = h - 14 - i * h * 0.23, w * (0.42 - i * 0.09)
            out = out .. path(("M%g %g Q%g %g %g %g L%g %g Z"):format(m - half, y, m, y + 7, m + half, y, m, y - h * 0.4), {"leaf", "pine"}, "ink", 2)
        end
        return out
    end}
end
local function rock(w, h, snow)
    return {w, h, function()
        local b = h - foot
        local function p(x, y) return ("%g %g "):format(w * x, b * y) end
        local out = shade(w / 2, b - 2, w * 0.5) .. path("M" .. p(0.02, 0.98) .. "L" .. p(0.16, 0.55) .. "L" .. p(0.28, 0.5) .. "L" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.7, 0.42) .. "L" .. p(0.84, 0.5) .. "L" .. p(0.98, 0.97) .. "Q" .. p(0.5, 1.04) .. p(0.02, 0.98) .. "Z", {"mist", "iron"}, "ink", 2.5)
            .. path("M" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.7, 0.42) .. "L" .. p(0.84, 0.5) .. "L" .. p(0.97, 0.96) .. "L" .. p(0.6, 0.99) .. "L" .. p(0.52, 0.55) .. "Z", "steel/0.45")
            .. path("M" .. p(0.28, 0.5) .. "L" .. p(0.36, 0.7) .. "L" .. p(0.3, 0.96), nil, "ink/0.4", 2)
        if snow then out = out .. path("M" .. p(0.47, 0.05) .. "L" .. p(0.6, 0.2) .. "L" .. p(0.63, 0.29) .. "L" .. p(0.55, 0.25) .. "L" .. p(0.49, 0.36) .. "L" .. p(0.43, 0.26) .. "L" .. p(0.37, 0.31) .. "Z", "white", "ink", 2) end
        return out
    end}
end
local function bush(c, berries)
    return {56, 40, function()
        local out = shade(28, 33, 24) .. circle(17, 25, 11, c, "ink", 2) .. circle(39, 26, 10, c, "ink", 2) .. circle(28, 19, 13, c, "ink", 2) .. circle(28, 25, 10, c[1])
        for _, at in ipairs(berries and {{18, 22}, {30, 16}, {38, 26}, {26, 28}} or {}) do out = out .. circle(at[1], at[2], 2.5, berries) end
        return out
    end}
end

-- A building of the city's kind, drawn smaller; its lowest point is its front corner.
local function house(make, scale, width)
    local height
    width = width or 300
    draw.picture(0, 0, function()
        solid.place(0, 0)
        local shapes = make()
        height = math.ceil((8 - solid.top) * scale)
        return shapes
    end)
    return {width * scale, height + foot, function()
        solid.place(width / 2, height / scale - 4)
        return draw.at(0, 0, scale, make())
    end}
end
local function held(piece) piece.held = true return piece end
local s = solid
local function palisade(level)  -- a gate tower of the enemy; stronger ones are built of stone
    return function()
        local wall = level > 1 and s.dark or s.wood
        local out = s.ground(150) .. s.box(112, 20, 0, 22, 22, 64, wall) .. s.pyramid(112, 20, 64, 22, 22, 26, s.slate, 4) .. s.box(20, 112, 0, 22, 22, 64, wall) .. s.pyramid(20, 112, 64, 22, 22, 26, s.slate, 4)
            .. s.box(40, 40, 0, 66, 66, 60, wall) .. s.teeth(40, 40, 60, 66, 66, wall, 8) .. s.doorR(56, 40, 0, 30, 42, "ink") .. s.windowL(40, 60, 30, 10, 16, "rose") .. s.windowL(40, 84, 30, 10, 16, "rose")
            .. s.box(54, 54, 60, 36, 36, 34, wall) .. s.pyramid(54, 54, 94, 36, 36, 34, s.red, 6) .. s.flag(72, 72, 124, 56, "rose")
        return out .. s.flag(20, 20, 0, 70, "wine") .. (level > 1 and s.flag(112, 14, 0, 60, "wine") or "")
    end
end
local function den()  -- a cave with bones before it
    local x, y = s.at(70, 70, 0)
    s.reach(y - 110)
    local out = s.ground(138) .. path(("M%g %g C%g %g %g %g %g %g C%g %g %g %g %g %g Q%g %g %g %g Z"):format(x - 110, y + 24, x - 100, y - 60, x - 50, y - 118, x + 6, y - 106, x + 70, y - 96, x + 100, y - 30, x + 112, y + 24, x, y + 56, x - 110, y + 24), {"iron", "slate"}, "ink", 3)
        .. path(("M%g %g C%g %g %g %g %g %g Q%g %g %g %g Z"):format(x - 42, y + 34, x - 40, y - 50, x + 44, y - 50, x + 46, y + 34, x, y + 44, x - 42, y + 34), "ink", "ink", 3)
    for _, eye in ipairs({-14, 14}) do out = out .. path(("M%g %g l10 -5 l2 8 Z"):format(x + eye - 6, y + 2), "rose") end
    for _, at in ipairs({{-76, 40}, {70, 42}, {-54, 50}}) do out = out .. path(("M%g %g l22 -7"):format(x + at[1], y + at[2]), nil, "ink", 8) .. path(("M%g %g l22 -7"):format(x + at[1], y + at[2]), nil, "cream", 4) end
    return out
end
local function circleOfStones()
    local x, y = s.at(70, 70, 0)
    local out = s.ground(138) .. ('<ellipse cx="%g" cy="%g" rx="78" ry="38" fill="#a678dd" fill-opacity="0.45" stroke="#161a24" stroke-width="2.5"/>'):format(x, y)
    for _, at in ipairs({{118, 118}, {60, 122}, {122, 60}}) do out = out .. s.box(at[1], at[2], 0, 14, 14, 62, s.stone) end
    out = out .. s.drum(70, 70, 0, 16, 12, s.stone)
    local cx, cy = s.at(70, 70, 26)
    out = out .. path(("M%g %g l16 -34 l-16 -34 l-16 34 Z"):format(cx, cy), {"white", "plum"}, "ink", 2.5)
    for _, at in ipairs({{10, 70}, {70, 10}}) do out = out .. s.box(at[1], at[2], 0, 14, 14, 50, s.stone) end
    return out
end

return {
    foot = foot,  -- `held`: there is a second picture, with the player's flag
    tree1 = leafy(68, 84, {"leaf", "pine"}, "white/0.25"), tree2 = leafy(84, 96, {"leaf", "pine"}, "gold/0.3"), tree3 = leafy(62, 78, {"gold", "amber"}, "white/0.3"),
    fir1 = fir(60, 92), fir2 = fir(48, 72),
    rock1 = rock(70, 54), rock2 = rock(110, 90), mountain1 = rock(190, 176, true), mountain2 = rock(230, 204, true),
    bush1 = bush({"leaf", "pine"}), bush2 = bush({"leaf", "pine"}, "rose"),
    castle = house(houses.hall, 0.82), outpost = house(palisade(1), 0.72), fortress = house(palisade(2), 0.78),
    farm = held(house(houses.market, 0.66)), lumber = held(house(houses.storage, 0.66)), quarry = held(house(houses.quarry, 0.66)), ironmine = held(house(houses.ironmine, 0.66)),
    den = house(den, 0.7), camp = held(house(houses.camp, 0.72)), school = held(house(houses.school3, 0.7)), transfer = held(house(circleOfStones, 0.72)), mill = house(houses.mill, 0.6),
    tower = held(house(houses.school3, 0.78)), hermit = house(houses.mill, 0.5), lever = house(circleOfStones, 0.5), portal = house(circleOfStones, 0.8),
    box = {72, 62, function()
        return shade(36, 54, 32) .. box(8, 26, 56, 28, 4, {"amber", "bark"}, "ink", 3) .. path("M8 28 C8 10 64 10 64 28 Z", {"gold", "amber"}, "ink", 3) .. box(30, 22, 12, 14, 3, {"cream", "gold"}, "ink", 2.5) .. box(14, 14, 5, 40, 1, "ink/0.3") .. box(53, 14, 5, 40, 1, "ink/0.3")
    end},
}
