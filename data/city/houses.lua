-- The buildings of the city, each on a plate of 138 × 138 and drawn from back to front. A picture is 300 wide; its lowest
-- point is the plate's front corner.
local draw = require("draw")
local s = require("solid")
local box, gable, across, pyramid, drum, cone, dome = s.box, s.gable, s.gableAcross, s.pyramid, s.drum, s.cone, s.dome
local doorR, doorL, windowR, windowL, flag, tree, face, heap, beam = s.doorR, s.doorL, s.windowR, s.windowL, s.flag, s.tree, s.face, s.rock, s.beam

local brick = {"rose", "wine", "ink", of = "masonry"}
local rock = {"cloud+6", "sand~mist", "cream", of = "rock"}
local yard, grass, paved = "sand", "leaf", "cloud~sand"
local function lawn(fill) return s.ground(138, fill or yard) end
-- A house with a door on the right side and windows on both.
local function house(x, y, w, d, h, roof, wall, high)
    return box(x, y, 0, w, d, h, wall or s.plaster) .. doorR(x + w * 0.36, y, 0, 18, 30) .. windowR(x + 8, y, h * 0.5, 11, 14) .. windowR(x + w - 19, y, h * 0.5, 11, 14)
        .. windowL(x, y + d * 0.25, h * 0.5, 12, 14) .. windowL(x, y + d * 0.62, h * 0.5, 12, 14) .. gable(x, y, h, w, d, high or 38, roof, (wall or s.plaster)[1])
end
local function tower(x, y, r, h, roof, wall, high)
    return drum(x, y, 0, r, h, wall or s.stone) .. cone(x, y, h, r + 6, high or r * 2.2, roof)
end
local function slit(x, y, z, dx, w, h, fill)  -- a narrow window in a round wall, `dx` from the wall's centre
    local px, py = s.at(x, y, z)
    return draw.box(px + dx - w / 2, py - h, w, h, w * 0.45, fill or "ink", "ink", 2)
end
local function orb(x, y, z)
    local px, py = s.at(x, y, z)
    s.extendTop(py - 15)
    return draw.circle(px, py, 13, {"white", "sky"}, "ink", 2.5)
end
local function smoke(x, y, z)
    local px, py = s.at(x, y, z)
    s.extendTop(py - 26)
    return s.drawMoving(px, py, "smoke", draw.circle(2, 0, 12, "cloud/0.7") .. draw.circle(14, -14, 9, "cloud/0.5"))
end
local function crate(x, y, size) return box(x, y, 0, size, size, size * 0.8, s.wood) end
local function sign(x, y, z, mark)  -- a round board over a door
    local cx, cy = s.at(x, y, z)
    return draw.circle(cx, cy, 14, {"cream", "sand"}, "ink", 2.5) .. draw.at(cx - 10, cy - 10, 1, mark)
end
local function fence(x, y, w, d)
    local out = ""
    for i = 5, 0, -1 do out = out .. box(x, y + i * d / 6, 0, 4, 4, 15, s.wood) end
    for i = 1, 6 do out = out .. box(x + i * w / 6 - 4, y, 0, 4, 4, 15, s.wood) end
    return out .. face({{x, y, 9}, {x, y + d, 9}, {x, y + d, 13}, {x, y, 13}}, "amber") .. face({{x, y, 9}, {x + w, y, 9}, {x + w, y, 13}, {x, y, 13}}, "bark")
end
local function shard(x, y, h, c)
    local px, py = s.at(x, y, 0)
    s.extendTop(py - h)
    local w = h * 0.2
    local function facet(fill, ...) return draw.path(("M%g %g L%g %g L%g %g L%g %g Z"):format(...), fill) end
    local rim = ("M%g %g L%g %g L%g %g L%g %g L%g %g L%g %g Z"):format(px - w, py - 2, px - w * 1.2, py - h * 0.66, px - w * 0.1, py - h, px + w * 1.2, py - h * 0.72, px + w, py - 2, px, py + w * 0.5)
    return draw.path(rim, c[1], "ink", 4.5) .. facet(c[2], px, py + w * 0.5, px + w * 0.2, py - h * 0.6, px + w * 1.2, py - h * 0.72, px + w, py - 2) .. facet("white/0.45", px - w * 1.2, py - h * 0.66, px - w * 0.1, py - h, px + w * 1.2, py - h * 0.72, px + w * 0.2, py - h * 0.6)
        .. facet("white/0.25", px - w, py - 2, px - w * 1.2, py - h * 0.66, px - w * 0.7, py - h * 0.64, px - w * 0.6, py)
end
-- A school: a hall with a yard in front. The things in the yard distinguish the schools.
local function school(roof, things)
    return function() return lawn() .. flag(110, 124, 0, 100, roof[1]) .. house(24, 66, 94, 56, 48, roof) .. things() end
end
local function target(x, y)
    local px, py = s.at(x, y, 24)
    return box(x, y, 0, 4, 4, 22, s.wood) .. draw.circle(px, py, 14, "cream", "ink", 2.5) .. draw.circle(px, py, 8, "rose") .. draw.circle(px, py, 3, "cream")
end
local function dummy(x, y)
    local px, py = s.at(x, y, 0)
    return draw.path(("M%g %g l0 -38 M%g %g l24 -6"):format(px, py, px - 12, py - 22), nil, "ink", 8) .. draw.path(("M%g %g l0 -38 M%g %g l24 -6"):format(px, py, px - 12, py - 22), nil, "amber", 4) .. draw.circle(px, py - 40, 8, "sand", "ink", 2.5)
end
local function rows(ripe, soil)  -- a field with plants in its furrows
    local out = s.addToGround(face({{8, 8, 0}, {130, 8, 0}, {130, 130, 0}, {8, 130, 0}}, soil, false))
    for i = 6, 0, -1 do
        local x, y = s.at(14, 14 + i * 17, 4)
        out = out .. draw.path(("M%g %gl0 -6"):format(x, y) .. ("a5 7 0 0 1 8 -4"):rep(14) .. "l0 6Z", {ripe, ripe .. "~" .. soil}, "bark", 1.6)
    end
    return out
end

return {
    hall = function()
        return lawn(paved) .. box(20, 20, 0, 100, 100, 16, s.stone) .. box(58, 14, 0, 30, 6, 11, s.stone) .. box(58, 8, 0, 30, 6, 6, s.stone) .. tower(108, 108, 17, 118, s.blue) .. box(34, 34, 16, 76, 76, 66, s.plaster) .. s.battlements(34, 34, 82, 76, 76, s.stone, 8)
            .. box(50, 50, 82, 46, 46, 40, s.plaster) .. windowR(62, 50, 94, 8, 16) .. windowR(78, 50, 94, 8, 16) .. windowL(50, 62, 94, 8, 16) .. windowL(50, 78, 94, 8, 16) .. pyramid(50, 50, 122, 46, 46, 52, s.red)
            .. flag(73, 73, 172, 44, "gold") .. doorR(58, 34, 16, 30, 46) .. windowR(40, 34, 46, 10, 18) .. windowR(94, 34, 46, 10, 18) .. windowL(34, 46, 46, 10, 18) .. windowL(34, 68, 46, 10, 18) .. windowL(34, 90, 46, 10, 18)
            .. tower(24, 108, 16, 92, s.blue) .. tower(108, 24, 16, 92, s.blue) .. tower(24, 24, 17, 84, s.blue) .. slit(24, 24, 44, 0, 7, 16)
    end,
    tavern = function()
        return lawn() .. box(92, 92, 0, 16, 16, 130, s.stone) .. smoke(100, 100, 136) .. house(26, 40, 92, 78, 58, s.red, s.wood, 46) .. across(26, 40, 58, 36, 50, 34, s.red, "sand") .. windowR(36, 40, 62, 14, 14)
            .. sign(92, 34, 46, draw.path("M4 5 L13 5 L13 17 L4 17 Z M13 8 L17 8 L17 14 L13 14", "gold", "ink", 2)) .. drum(16, 26, 0, 10, 20, s.wood) .. drum(34, 12, 0, 10, 20, s.wood) .. drum(12, 8, 0, 10, 20, s.wood)
    end,
    camp = function()
        local function tent(x, y, size, c) return box(x, y, 0, size, size, 14, {"cream", "sand"}) .. pyramid(x, y, 14, size, size, size * 1.05, c, 4) .. doorR(x + size * 0.34, y, 0, size * 0.34, size * 0.5, "ink") end
        return lawn(grass) .. flag(116, 116, 0, 104, "gold") .. tent(70, 70, 50, s.blue) .. tent(12, 76, 42, s.red) .. tent(78, 14, 42, s.red) .. crate(30, 34, 14) .. crate(46, 24, 14)
    end,
    heroes = function()
        local out = lawn(paved) .. box(14, 14, 0, 110, 110, 12, s.stone) .. box(22, 22, 12, 94, 94, 10, s.stone) .. box(40, 40, 22, 64, 64, 62, {"sand", "amber", "cream"}) .. doorR(58, 40, 22, 26, 46)
        for i = 3, 0, -1 do out = out .. drum(30, 34 + i * 25, 22, 6, 60, s.stone) end
        for i = 1, 3 do out = out .. drum(30 + i * 25, 30, 22, 6, 60, s.stone) end
        return out .. box(22, 22, 84, 94, 94, 12, s.stone) .. pyramid(22, 22, 96, 94, 94, 44, s.gold, 2) .. flag(69, 69, 136, 40)
    end,
    academy = function()
        return lawn(grass) .. house(50, 56, 74, 66, 60, s.violet) .. drum(34, 34, 0, 28, 92, s.plaster) .. dome(34, 34, 92, 30, 42, s.blue) .. flag(34, 34, 130, 34, "gold")
            .. slit(34, 34, 44, -8, 12, 22, "gold") .. slit(34, 34, 44, 12, 10, 20, "gold") .. slit(34, 34, -12, 0, 18, 32, "bark") .. tree(112, 22, 44) .. tree(14, 118, 44)
    end,
    barracks = function()
        return lawn() .. box(24, 50, 0, 96, 70, 54, s.stone) .. s.battlements(24, 50, 54, 96, 70, s.stone) .. box(48, 74, 54, 48, 34, 28, s.stone) .. pyramid(48, 74, 82, 48, 34, 30, s.red) .. doorR(58, 50, 0, 28, 38)
            .. windowL(24, 64, 26, 8, 16) .. windowL(24, 92, 26, 8, 16) .. flag(30, 116, 54, 56) .. flag(112, 54, 54, 56) .. dummy(34, 18) .. dummy(78, 16) .. crate(8, 40, 16)
    end,
    drill = function()
        return lawn() .. face({{14, 14, 0}, {124, 14, 0}, {124, 124, 0}, {14, 124, 0}}, "amber/0.5", "ink/0.4") .. box(74, 92, 0, 48, 30, 30, s.wood) .. across(74, 92, 30, 48, 30, 24, s.green, "amber") .. target(34, 112) .. target(58, 112)
            .. dummy(110, 60) .. dummy(90, 36) .. dummy(62, 62) .. flag(16, 120, 0, 78, "sky") .. flag(100, 20, 0, 78, "sky") .. fence(10, 10, 118, 118)
    end,
    storage = function()
        return lawn() .. box(28, 48, 0, 92, 70, 50, s.wood) .. doorR(52, 48, 0, 40, 40, "ink") .. gable(28, 48, 50, 92, 70, 44, s.green, "amber") .. windowL(28, 74, 46, 16, 16, "ink") .. crate(14, 66, 22) .. crate(14, 40, 18) .. crate(38, 14, 24)
            .. crate(66, 12, 18) .. drum(102, 22, 0, 12, 22, s.wood)
    end,
    headquarters = function()
        return lawn(paved) .. box(20, 20, 0, 98, 98, 62, s.stone) .. s.battlements(20, 20, 62, 98, 98, s.stone) .. box(46, 46, 62, 48, 48, 50, s.stone) .. s.battlements(46, 46, 112, 48, 48, s.stone, 7) .. flag(70, 70, 112, 66) .. doorR(54, 20, 0, 32, 44)
            .. windowR(28, 20, 30, 9, 18) .. windowR(100, 20, 30, 9, 18) .. windowL(20, 40, 30, 9, 18) .. windowL(20, 66, 30, 9, 18) .. windowL(20, 92, 30, 9, 18) .. windowR(56, 46, 84, 9, 14) .. windowR(76, 46, 84, 9, 14) .. windowL(46, 66, 84, 9, 14)
    end,
    church = function()
        return lawn(grass) .. house(48, 44, 80, 56, 60, s.blue, s.plaster, 50) .. box(16, 52, 0, 38, 40, 96, s.plaster) .. windowR(28, 52, 62, 12, 22) .. windowL(16, 66, 62, 12, 22) .. doorL(16, 60, 0, 22, 40) .. pyramid(16, 52, 96, 38, 40, 74, s.blue, 4)
            .. tree(26, 16, 40) .. tree(100, 16, 44)
    end,
    school1 = school(s.red, function() return dummy(28, 34) .. dummy(64, 26) .. dummy(100, 20) .. crate(10, 56, 14) end),
    school2 = school(s.green, function() return target(36, 30) .. target(70, 22) .. target(104, 14) end),
    school3 = school(s.violet, function()
        return drum(34, 32, 0, 18, 70, s.wood) .. drum(34, 32, 70, 22, 8, s.wood) .. flag(34, 32, 78, 36, "plum") .. drum(96, 24, 0, 14, 40, s.wood) .. drum(96, 24, 40, 18, 7, s.wood)
    end),
    bank = function()
        return lawn(paved) .. box(30, 40, 0, 88, 78, 70, s.plaster) .. pyramid(30, 40, 70, 88, 78, 40, s.gold) .. doorR(60, 40, 0, 28, 44) .. windowR(38, 40, 36, 12, 20) .. windowR(98, 40, 36, 12, 20) .. windowL(30, 60, 36, 12, 20) .. windowL(30, 90, 36, 12, 20)
            .. sign(74, 36, 62, draw.circle(10, 10, 7, "gold", "ink", 2)) .. crate(12, 20, 18) .. heap(50, 14, 14, s.gold)
    end,
    mill = function()
        local x, y = s.at(62, 30, 118)
        local blades = ""
        for i = 0, 3 do
            blades = blades .. ('<g transform="rotate(%d)">%s</g>'):format(24 + i * 90, draw.path("M-3 0 L-3 -70 L3 -70 L3 0 Z", "bark", "ink", 2) .. draw.path("M3 -18 L20 -22 L20 -68 L3 -68 Z", "cream", "ink", 2.5) .. draw.path("M3 -34 L20 -36 M3 -52 L20 -53", nil, "bark", 1.5))
        end
        return lawn(grass) .. tree(122, 110, 40) .. drum(70, 66, 0, 40, 18, s.stone) .. drum(70, 66, 18, 34, 84, s.plaster) .. cone(70, 66, 100, 42, 52, s.red) .. slit(70, 66, -18, 0, 22, 36, "bark") .. slit(70, 66, 30, -18, 11, 17, "gold") .. slit(70, 66, 26, 14, 11, 17, "gold") .. s.drawMoving(x, y, "turn", blades) .. draw.circle(x, y, 6, "amber", "ink", 2.5) .. crate(12, 78, 16)
            .. heap(112, 22, 16, s.gold)
    end,
    mason = function()
        return lawn() .. house(44, 66, 78, 54, 46, s.dark and s.slate, s.stone) .. box(12, 70, 0, 26, 26, 26, s.stone) .. box(14, 34, 0, 24, 24, 18, s.stone) .. box(52, 16, 0, 30, 24, 22, s.stone) .. box(56, 20, 22, 20, 16, 14, s.stone) .. heap(104, 22, 16, {"cloud", "mist"})
    end,
    foundry = function()
        return lawn() .. box(88, 92, 0, 22, 22, 132, brick) .. smoke(99, 103, 140) .. box(36, 46, 0, 82, 72, 52, brick) .. gable(36, 46, 52, 82, 72, 34, s.slate, "rose")
            .. doorR(60, 46, 0, 34, 36, "gold") .. windowL(36, 64, 22, 14, 16) .. windowL(36, 92, 22, 14, 16) .. heap(24, 26, 16, s.slate) .. box(60, 14, 0, 30, 14, 10, s.dark) .. box(96, 14, 0, 24, 14, 10, s.dark)
    end,
    embassy = function()
        return lawn(grass) .. box(30, 34, 0, 88, 84, 60, s.plaster) .. box(30, 34, 60, 88, 84, 8, s.stone) .. dome(74, 76, 76, 32, 46, s.green) .. flag(74, 76, 118, 36, "gold") .. doorR(60, 34, 0, 28, 44) .. windowR(38, 34, 30, 12, 18) .. windowR(98, 34, 30, 12, 18)
            .. windowL(30, 52, 30, 12, 18) .. windowL(30, 86, 30, 12, 18) .. flag(20, 108, 0, 70, "rose") .. flag(20, 64, 0, 70, "sky") .. flag(20, 20, 0, 70, "gold") .. flag(64, 18, 0, 70, "leaf") .. flag(108, 18, 0, 70, "plum")
    end,
    vault = function()
        return lawn(grass) .. heap(104, 104, 44, s.green) .. box(30, 30, 0, 84, 84, 34, s.stone) .. box(38, 38, 34, 68, 68, 12, s.dark) .. dome(72, 72, 50, 34, 30, s.slate) .. face({{52, 30, 0}, {92, 30, 0}, {92, 30, 30}, {52, 30, 30}}, "iron")
            .. sign(72, 28, 16, draw.circle(10, 10, 5, "gold", "ink", 2)) .. tree(14, 118, 36) .. tree(118, 14, 36)
    end,
    wall = function()  -- the road passes below it, along x
        local function post(y)
            return box(34, y, 0, 28, 28, 94, s.stone) .. s.battlements(34, y, 94, 28, 28, s.stone, 8) .. windowL(34, y + 9, 58, 10, 18, "ink") .. windowR(43, y, 58, 10, 18, "ink") .. flag(48, y + 14, 102, 40)
        end
        return post(106) .. box(40, 32, 54, 16, 74, 24, s.stone) .. s.battlements(40, 32, 78, 16, 74, s.stone, 7) .. windowL(40, 56, 59, 28, 13, "rose") .. post(4)
    end,
    recruit = function()
        return lawn() .. house(36, 60, 80, 58, 46, s.blue, s.wood) .. box(18, 24, 0, 34, 18, 16, s.wood) .. face({{14, 20, 36}, {56, 20, 36}, {56, 46, 44}, {14, 46, 44}}, "rose") .. dummy(76, 22) .. dummy(100, 18) .. flag(20, 114, 0, 84, "sky")
    end,
    magictower = function()
        return lawn(grass) .. drum(70, 70, 0, 46, 20, s.stone) .. drum(70, 70, 20, 30, 112, {"plum", "grape", "mist"}) .. drum(70, 70, 132, 38, 12, s.stone) .. cone(70, 70, 144, 36, 58, s.violet) .. slit(70, 70, 66, -8, 12, 24, "sky") .. slit(70, 70, 66, 12, 10, 22, "sky") .. slit(70, 70, 100, 2, 12, 18, "sky")
            .. slit(70, 70, 6, 0, 20, 34, "bark") .. orb(70, 70, 212) .. shard(14, 92, 38, s.blue) .. shard(96, 14, 38, s.blue) .. shard(24, 24, 30, s.violet)
    end,
    smithy = function()
        return lawn() .. box(90, 94, 0, 20, 20, 108, s.stone) .. smoke(100, 104, 114) .. box(38, 50, 0, 80, 68, 46, s.stone) .. gable(38, 50, 46, 80, 68, 38, s.slate, s.stone[1]) .. face({{52, 50, 0}, {104, 50, 0}, {104, 50, 32}, {52, 50, 32}}, "amber") .. face({{60, 50, 0}, {96, 50, 0}, {96, 50, 18}, {60, 50, 18}}, "gold")
            .. box(46, 18, 0, 18, 18, 14, s.wood) .. box(40, 16, 14, 32, 20, 10, s.dark) .. drum(100, 22, 0, 12, 18, s.wood) .. windowL(38, 72, 22, 16, 16) .. crate(12, 60, 18)
    end,
    turret = function()
        return lawn(grass) .. drum(70, 70, 0, 40, 24, s.stone) .. drum(70, 70, 24, 30, 90, s.stone) .. drum(70, 70, 114, 40, 22, s.wood) .. cone(70, 70, 136, 44, 46, s.red) .. slit(70, 70, 100, -16, 12, 12) .. slit(70, 70, 98, 6, 12, 12) .. slit(70, 70, 50, -6, 9, 22)
            .. flag(70, 70, 180, 30, "gold") .. crate(18, 30, 18) .. crate(40, 14, 18)
    end,
    market = function()
        local function stall(x, y, c, goods)
            local out = beam({x, y + 30, 0}, {x, y + 30, 44}, 3) .. beam({x + 46, y + 30, 0}, {x + 46, y + 30, 44}, 3) .. box(x, y, 0, 46, 26, 15, s.wood)
            for i = 0, 2 do out = out .. heap(x + 10 + i * 13, y + 12, 7, i == 1 and s.red or goods, 1, 15) end
            out = out .. beam({x, y - 2, 0}, {x, y - 2, 36}, 3) .. beam({x + 46, y - 2, 0}, {x + 46, y - 2, 36}, 3)
            for i = 0, 4 do  -- the awning and its valance
                local from, to, lit = x - 4 + i * 11, x + 7 + i * 11, i % 2 == 0
                out = out .. face({{from, y - 6, 36}, {to, y - 6, 36}, {to, y + 34, 50}, {from, y + 34, 50}}, lit and c[1] or "cream") .. face({{from, y - 6, 29}, {to, y - 6, 29}, {to, y - 6, 36}, {from, y - 6, 36}}, lit and c[2] or "sand")
            end
            return out
        end
        return lawn() .. stall(80, 88, s.red, s.gold) .. stall(20, 92, s.blue, s.red) .. crate(100, 50, 16) .. stall(72, 24, s.gold, s.green) .. stall(14, 30, s.green, s.gold) .. heap(60, 12, 11, s.gold)
    end,
    farm = function()
        return lawn(grass) .. rows("gold", "amber") .. house(74, 80, 46, 40, 30, s.red, s.wood, 28) .. heap(28, 112, 16, s.gold) .. fence(6, 6, 126, 126)
    end,
    quarry = function()  -- cut into a hill; the turf remains at the edge
        local function cliff(x, y, w, d, h) return box(x, y, 0, w, d, h, rock) .. box(x, y, h, w, d, 5, {"leaf", "pine", "leaf"}) end
        local function block(x, y, size, z) return box(x, y, z or 0, size, size * 0.8, size * 0.7, rock) end
        return lawn() .. cliff(84, 98, 50, 36, 78) .. tree(122, 122, 38, 83) .. cliff(40, 106, 44, 28, 50) .. cliff(106, 42, 28, 56, 58) .. tree(122, 66, 34, 63)
            .. box(14, 112, 0, 26, 22, 24, rock) .. box(112, 14, 0, 22, 28, 26, rock) .. box(82, 76, 0, 24, 22, 36, rock) .. box(58, 86, 0, 24, 20, 18, rock) .. box(90, 50, 0, 16, 26, 16, rock)
            .. beam({40, 78, 0}, {46, 62, 70}) .. beam({62, 60, 0}, {46, 62, 70}) .. beam({34, 84, 50}, {72, 24, 86}, 5) .. beam({34, 50, 0}, {46, 62, 70}) .. beam({70, 27, 84}, {70, 27, 36}, 1, "cream") .. block(62, 20, 17, 22)
            .. block(26, 26, 19) .. block(16, 52, 15) .. block(96, 10, 16) .. heap(48, 16, 10, rock) .. heap(18, 84, 11, rock) .. heap(12, 16, 7, rock)
    end,
    ironmine = function()
        return lawn() .. heap(96, 96, 66, s.slate) .. heap(50, 112, 34, s.slate) .. heap(112, 50, 34, s.slate) .. doorR(48, 44, 0, 38, 44, "ink") .. box(44, 40, 0, 7, 7, 44, s.wood) .. box(84, 40, 0, 7, 7, 44, s.wood) .. box(42, 40, 42, 52, 7, 8, s.wood)
            .. box(52, 14, 6, 30, 18, 16, s.dark) .. heap(66, 24, 10, {"sky", "iron"}) .. drum(56, 12, 0, 5, 2, s.dark) .. drum(78, 12, 0, 5, 2, s.dark) .. heap(18, 50, 14, {"mist", "iron"})
    end,
    crystalmine = function()
        return lawn() .. heap(104, 104, 44, s.slate) .. shard(104, 90, 100, s.violet) .. shard(82, 112, 74, s.blue) .. heap(64, 108, 24, s.slate) .. heap(110, 62, 26, s.slate) .. shard(112, 70, 66, s.blue) .. shard(78, 76, 84, s.violet) .. shard(46, 96, 50, s.violet) .. heap(70, 66, 20, s.slate)
            .. shard(94, 36, 52, s.blue) .. shard(54, 56, 48, s.blue) .. heap(40, 74, 12, s.slate) .. heap(76, 34, 13, s.slate) .. heap(24, 26, 10, s.violet) .. heap(46, 18, 7, s.blue)
    end,
    construct = function()  -- an empty building site: earth, four pegs and a board with a plus sign
        local out = lawn(grass) .. face({{18, 18, 0}, {120, 18, 0}, {120, 120, 0}, {18, 120, 0}}, "sand")
        for _, p in ipairs({{114, 114}, {18, 114}, {114, 18}, {18, 18}}) do out = out .. box(p[1], p[2], 0, 5, 5, 10, s.wood) end
        out = out .. box(66, 66, 0, 6, 6, 40, s.wood)
        local px, py = s.at(69, 69, 44)
        s.extendTop(py - 20)
        return out .. draw.circle(px, py, 18, {"cream", "sand"}, "ink", 2.5) .. draw.path(("M%g %g l0 18 M%g %g l18 0"):format(px, py - 9, px - 9, py), nil, "leaf", 5)
    end,
    banner = function() return box(-5, -5, 0, 10, 10, 8, s.stone) .. flag(0, 0, 8, 96, "rose") end,
}
