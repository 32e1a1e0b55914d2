-- The war map's cities, each on a square of ground with its front corner at the bottom: {size of the square, scale, shapes}.
local draw = require("draw")
local s = require("solid")
local box, drum, cone, pyramid, gable, across, face = s.box, s.drum, s.cone, s.pyramid, s.gable, s.gableAcross, s.face

local function ground(size, fill)
    local x, y = s.at(size / 2, size / 2, 0)
    return s.addToGround(draw.oval(x, y, size * 1.04, size * 0.54, "bark/0.28") .. face({{0, 0, 0}, {size, 0, 0}, {size, size, 0}, {0, size, 0}}, fill, false))
end
local function house(x, y, w, d, h, roof, wall)
    wall = wall or s.plaster
    return box(x, y, 0, w, d, h, wall) .. s.windowR(x + w * 0.3, y, h * 0.35, w * 0.22, h * 0.35) .. s.windowL(x, y + d * 0.35, h * 0.35, d * 0.2, h * 0.35) .. gable(x, y, h, w, d, h * 0.9, roof, wall[1], 4)
end
local function hut(x, y, w, d, h, roof, wall)  -- a house with its ridge in the other direction
    wall = wall or s.plaster
    return box(x, y, 0, w, d, h, wall) .. s.windowR(x + w * 0.35, y, h * 0.3, w * 0.3, h * 0.4) .. across(x, y, h, w, d, h * 0.9, roof, wall[2], 4)
end
local function tower(x, y, r, h, roof, wall) return drum(x, y, 0, r, h, wall or s.stone) .. cone(x, y, h, r + 5, r * 1.9, roof) end
local function keep(x, y, size, h, wall, roof)
    local inset = size * 0.2
    return box(x, y, 0, size, size, h, wall) .. s.windowR(x + size * 0.25, y, h * 0.5, 8, 14) .. s.windowR(x + size * 0.62, y, h * 0.5, 8, 14) .. s.windowL(x, y + size * 0.25, h * 0.5, 8, 14) .. s.windowL(x, y + size * 0.62, h * 0.5, 8, 14)
        .. s.battlements(x, y, h, size, size, wall, 7) .. box(x + inset, y + inset, h, size - 2 * inset, size - 2 * inset, h * 0.45, wall) .. pyramid(x + inset, y + inset, h * 1.45, size - 2 * inset, size - 2 * inset, size * 0.6, roof, 5)
end

-- Walls around the square with a gate on the right. `inside` is drawn between the back and the front walls.
local function walled(size, height, wall, corner, inside, fill)
    local thick = 9
    return function()
        local function side(x, y, w, d) return box(x, y, 0, w, d, height, wall) .. s.battlements(x, y, height, w, d, wall, 6) end
        return ground(size, fill or "sand") .. side(0, size - thick, size, thick) .. side(size - thick, 0, thick, size) .. corner(size - 4, size - 4)
            .. inside(size) .. corner(4, size - 4) .. corner(size - 4, 4)
            .. side(0, 0, thick, size) .. side(0, 0, size, thick)
            .. box(size * 0.36, -6, 0, size * 0.28, 16, height + 14, wall) .. s.doorR(size * 0.42, -6, 0, size * 0.16, height * 0.95, "ink") .. s.battlements(size * 0.36, -6, height + 14, size * 0.28, 16, wall, 6)
            .. corner(4, 4)
    end
end
local function corner(r, h, roof, wall) return function(x, y) return tower(x, y, r, h, roof, wall) end end

local function hamlet()
    local out = ground(120, "leaf/0.5") .. s.tree(110, 112, 44) .. house(58, 70, 46, 36, 26, s.red) .. s.tree(16, 116, 38) .. hut(14, 62, 32, 40, 24, s.straw, s.wood) .. hut(72, 14, 34, 38, 26, s.red, s.wood)
    for i = 5, 0, -1 do out = out .. box(0, i * 20 + 4, 0, 4, 4, 18, s.wood) end
    for i = 0, 2 do out = out .. box(i * 18, 0, 0, 4, 4, 18, s.wood) .. box(84 + i * 16, 0, 0, 4, 4, 18, s.wood) end
    return out .. face({{0, 0, 10}, {0, 110, 10}, {0, 110, 15}, {0, 0, 15}}, "amber") .. face({{0, 0, 10}, {40, 0, 10}, {40, 0, 15}, {0, 0, 15}}, "bark") .. face({{84, 0, 10}, {120, 0, 10}, {120, 0, 15}, {84, 0, 15}}, "bark")
end
local function town(size)
    return house(74, 84, 50, 36, 26, s.red) .. hut(22, 84, 34, 44, 26, s.straw, s.wood) .. s.tree(122, 60, 34) .. house(70, 38, 46, 30, 24, s.gold) .. hut(24, 26, 32, 42, 24, s.red)
end
local function fort(size)
    return keep(72, 72, 72, 66, s.stone, s.red) .. hut(22, 112, 34, 40, 26, s.straw, s.wood) .. hut(20, 52, 32, 42, 26, s.red) .. house(112, 24, 44, 32, 26, s.red) .. house(56, 22, 44, 30, 24, s.straw, s.wood)
end
local function castle(size)
    return house(128, 150, 46, 34, 28, s.red) .. hut(30, 152, 34, 42, 28, s.red) .. tower(150, 150, 14, 120, s.blue) .. keep(78, 78, 86, 84, s.plaster, s.blue) .. tower(78, 166, 13, 96, s.blue) .. tower(166, 78, 13, 96, s.blue)
        .. hut(24, 92, 32, 44, 28, s.straw, s.wood) .. hut(24, 32, 34, 44, 26, s.red) .. house(82, 28, 46, 34, 26, s.red) .. house(142, 24, 46, 32, 28, s.gold)
end
local function citadel(size)
    return house(166, 190, 46, 34, 28, s.violet) .. hut(30, 186, 36, 44, 30, s.red) .. tower(186, 186, 16, 150, s.violet) .. box(78, 78, 0, 120, 120, 26, s.stone) .. s.battlements(78, 78, 26, 120, 120, s.stone, 7)
        .. tower(92, 184, 15, 124, s.violet) .. keep(92, 92, 92, 112, s.plaster, s.gold) .. s.flag(138, 138, 214, 46, "gold") .. tower(184, 92, 15, 124, s.violet) .. tower(92, 92, 14, 84, s.violet)
        .. hut(24, 116, 34, 46, 28, s.red) .. hut(26, 40, 36, 46, 28, s.straw, s.wood) .. house(88, 28, 48, 34, 28, s.red) .. house(156, 28, 50, 36, 28, s.violet)
end

local function ruins()
    local function stump(x, y, w, d, h) return box(x, y, 0, w, d, h, s.dark) end
    local x, y = s.at(84, 84, 40)
    s.at(158, 158, 90)
    return ground(170, "steel/0.55") .. stump(20, 152, 60, 10, 34) .. stump(110, 152, 50, 10, 50) .. stump(152, 30, 10, 44, 40) .. stump(152, 100, 10, 40, 24) .. drum(158, 158, 0, 14, 76, s.dark)
        .. drum(84, 84, 0, 34, 12, s.dark) .. ('<ellipse cx="%g" cy="%g" rx="20" ry="10" fill="#a678dd" fill-opacity="0.6"/>'):format(x, y + 28) .. draw.path(("M%g %g l13 -30 l-13 -30 l-13 30 Z"):format(x, y + 22), {"white", "plum"}, "ink", 2.5)
        .. drum(10, 158, 0, 13, 50, s.dark) .. drum(158, 10, 0, 13, 60, s.dark) .. stump(0, 96, 10, 52, 30) .. stump(0, 24, 10, 40, 18) .. stump(26, 0, 40, 10, 22) .. stump(106, 0, 44, 10, 34) .. drum(6, 6, 0, 14, 40, s.dark)
end
-- Castles that can be raided: one picture for other players, one for the player's own castle.
local function manor(roof, banner)
    return function()
        return ground(118, "mist/0.7") .. tower(104, 104, 12, 84, roof) .. keep(34, 34, 56, 54, s.stone, roof) .. s.flag(62, 62, 110, 36, banner) .. tower(14, 104, 11, 60, roof) .. tower(104, 14, 11, 60, roof)
            .. box(8, 8, 0, 8, 90, 20, s.stone) .. box(8, 8, 0, 90, 8, 20, s.stone) .. s.doorR(44, 8, 0, 22, 18, "ink") .. tower(12, 12, 11, 46, roof)
    end
end

s.ground = function(size)  -- replaces the plates below the home city's houses
    local x, y = s.at(size / 2, size / 2, 0)
    return s.addToGround(draw.oval(x, y, size * 0.98, size * 0.52, "bark/0.22"))
end
local houses = require("houses")
return {
    -- public and private buildings, by kind
    build1 = {138, 0.5, houses.barracks}, build2 = {138, 0.5, houses.headquarters}, build3 = {138, 0.5, houses.market}, build4 = {138, 0.5, houses.drill}, build5 = {138, 0.5, houses.heroes},
    ["500"] = {120, 0.62, hamlet}, ["501"] = {140, 0.74, walled(140, 26, s.wood, corner(9, 40, s.red, s.wood), town)}, ["502"] = {172, 0.78, walled(172, 32, s.stone, corner(12, 54, s.red), fort)},
    ["503"] = {206, 0.8, walled(206, 38, s.stone, corner(14, 66, s.blue), castle)}, ["504"] = {236, 0.86, walled(236, 44, s.stone, corner(16, 80, s.violet), citadel, "cream")},
    ["505"] = {170, 0.72, ruins}, castle = {118, 0.5, manor(s.red, "rose")},
}
