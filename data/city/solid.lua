-- Solid shapes in a slanted view from above. x runs up and to the right, y up and to the left, z upwards; the origin is the
-- front corner of the ground. Light comes from the left. Callers must draw things at the back first.
local draw = require("draw")
local palette = require("palette")
local surface = require("surface")
local path, darker, lighter = draw.path, surface.darker, surface.lighter
local solid = {}
local left, bottom = 0, 0
solid.top = 0  -- upper edge of all shapes since the last `place`, as y of the picture

function solid.place(x, y) left, bottom, solid.top = x, y, y end
function solid.extendTop(y) solid.top = math.min(solid.top, y) end
local extendTop = solid.extendTop

local function at(x, y, z)
    extendTop(bottom - (x + y) / 2 - z)
    return left + x - y, bottom - (x + y) / 2 - z
end
solid.at = at
function solid.hex(name) return assert(palette[name], "no colour " .. name) end

local function outlineOf(points)
    local d = ""
    for i, p in ipairs(points) do d = d .. (i == 1 and "M%.1f %.1f" or "L%.1f %.1f"):format(at(p[1], p[2], p[3] or 0)) end
    return d .. "Z"
end

-- Layers of a thing on the ground, from below: flat shapes, the shadow, the outline around all solid shapes, the solid shapes.
local lying, shadows, rims = {}, {}, {}
solid.width = 2.5  -- width of outlines
function solid.drawWithShadow(make)
    lying, shadows, rims = {}, {}, {}
    surface.reseed(4711)
    local shapes, shade = make(), ""
    for far = 0.36, 0.5, 0.035 do  -- shadows of several lengths, whose common edge is softer far away from the thing
        local d = ""
        for _, corners in ipairs(shadows) do d = d .. outlineOf(surface.shadow(corners, far)) end
        shade = shade .. path(d, "ink/0.07")
    end
    return table.concat(lying) .. shade .. path(table.concat(rims), "ink", "ink", 2 * solid.width) .. shapes
end
solid.margin = 4  -- margin around a picture
function solid.heightOf(house)  -- height of the picture
    draw.picture(0, 0, function()
        solid.place(0, 0)
        return solid.drawWithShadow(house)
    end)
    return math.ceil(2 * solid.margin - solid.top)
end
function solid.addToGround(shapes)
    lying[#lying + 1] = shapes
    return ""
end

local function addShadow(corners) shadows[#shadows + 1] = corners end
local function ring(x, y, z, r)
    local out = {}
    for i = 1, 12 do out[i] = {x + r * 0.7 * math.cos(i * math.pi / 6), y + r * 0.7 * math.sin(i * math.pi / 6), z} end
    return out
end

-- Colours: {left side, right side, top, of = material}
solid.stone = {"cloud+3", "mist+1", "cloud~white", of = "masonry"}
solid.plaster = {"cream", "sand", "cream"}
solid.wood = {"amber", "bark", "sand", of = "planks"}
solid.dark = {"iron", "steel", "mist", of = "masonry"}
solid.red = {"rose", "wine", of = "tiles"}
solid.blue = {"sky", "sea", of = "tiles"}
solid.green = {"leaf", "pine", of = "tiles"}
solid.violet = {"plum", "grape", of = "tiles"}
solid.gold = {"gold", "amber", of = "tiles"}
solid.slate = {"iron", "slate", of = "tiles"}
solid.straw = {"gold", "amber", of = "thatch"}

local function along(p, q, share) return {p[1] + (q[1] - p[1]) * share, p[2] + (q[2] - p[2]) * share, p[3] + (q[3] - p[3]) * share} end
local function distance(p, q) return math.sqrt((p[1] - q[1]) ^ 2 + (p[2] - q[2]) ^ 2 + (p[3] - q[3]) ^ 2) end
local function edge(fill) return darker(fill, 0.4), solid.width * 0.7 end

local function flatJoints(points, material, tone)  -- joints parallel to the edge from the first corner to the second
    local a, b, c, e = points[1], points[2], points[3], points[4] or points[3]
    local function on(u, v)
        local p = along(along(a, b, u), along(e, c, u), v)
        return at(p[1], p[2], p[3])
    end
    return surface.joints(on, distance(along(a, b, 0.5), along(e, c, 0.5)), function(v) return distance(along(a, e, v), along(b, c, v)) end, material, tone)
end
-- Joints around a round body; r(v) is its radius at the share v of its height.
local function roundJoints(cx, cy, h, r, material, tone)
    local function on(u, v) return cx - r(v) * math.cos(math.pi * u), cy - h * v + r(v) / 2 * math.sin(math.pi * u) end
    return surface.joints(on, h, function(v) return r(v) * 2.6 end, material, tone)
end

-- The gradient of an upright face: lighter along the upper edge, darker towards the lower one.
local function lit(fill, points)
    local xs, ys = {}, {}
    for i, p in ipairs(points) do xs[i], ys[i] = at(p[1], p[2], p[3]) end
    local x, y = math.min(unpack(xs)), math.min(unpack(ys))
    local w, h = math.max(unpack(xs)) - x, math.max(unpack(ys)) - y
    local upX, upY = ys[2] - ys[1], xs[1] - xs[2]  -- perpendicular to the lower edge
    if upY > 0 then upX, upY = -upX, -upY end
    local high = 0
    for i = 3, #points do high = math.max(high, ((xs[i] - xs[1]) * upX + (ys[i] - ys[1]) * upY) / (upX * upX + upY * upY)) end
    local fromX, fromY = (xs[1] - x) / w * 100, (ys[1] - y) / h * 100
    return {darker(fill, 0.16), fill, lighter(fill), way = {fromX, fromY, fromX + upX * high / w * 100, fromY + upY * high / h * 100}}
end

-- Draws a face of a body. The first two corners are the lower edge, parallel to the courses of the material. With `line` it draws a flat area
-- instead, with edges of that colour; false: no edges.
function solid.face(points, fill, line, material)
    local d = outlineOf(points)
    if line ~= nil then return path(d, fill, line or nil, solid.width) end
    rims[#rims + 1] = d
    local last = points[#points]
    local isUpright = distance(points[1], last) > 16 and points[1][3] ~= last[3]
    return path(d, isUpright and lit(fill, points) or fill) .. (material and flatJoints(points, material, darker(fill, 0.22)) or "") .. path(d, nil, edge(fill))
end
local face = solid.face

function solid.box(x, y, z, w, d, h, c)
    addShadow({{x, y, z}, {x + w, y, z}, {x, y + d, z}, {x + w, y + d, z}, {x, y, z + h}, {x + w, y, z + h}, {x, y + d, z + h}, {x + w, y + d, z + h}})
    local material = h > 16 and c.of or nil
    return face({{x, y + d, z}, {x, y, z}, {x, y, z + h}, {x, y + d, z + h}}, c[1], nil, material) .. face({{x, y, z}, {x + w, y, z}, {x + w, y, z + h}, {x, y, z + h}}, c[2], nil, material)
        .. (c[3] and face({{x, y, z + h}, {x + w, y, z + h}, {x + w, y + d, z + h}, {x, y + d, z + h}}, c[3]) or "")
end

-- The shadow of a roof on the walls below it.
local function eaves(x, y, z, w, d)
    return face({{x, y + d, z - 13}, {x, y, z - 13}, {x, y, z}, {x, y + d, z}}, "ink/0.14", false) .. face({{x, y, z - 13}, {x + w, y, z - 13}, {x + w, y, z}, {x, y, z}}, "ink/0.14", false)
end
-- A roof with four slopes over a box of that size; `out` is its overhang.
function solid.pyramid(x, y, z, w, d, h, c, out)
    out = out or 6
    local under = eaves(x, y, z, w, d)
    x, y, w, d = x - out, y - out, w + 2 * out, d + 2 * out
    local tip = {x + w / 2, y + d / 2, z + h}
    addShadow({{x, y, z}, {x + w, y, z}, {x, y + d, z}, {x + w, y + d, z}, tip})
    return under .. face({{x, y + d, z}, {x, y, z}, tip}, c[1], nil, c.of) .. face({{x, y, z}, {x + w, y, z}, tip}, c[2], nil, c.of)
end

local thick = 6  -- thickness of roofs
-- A roof with a ridge along x. The left gable has the wall's colours.
function solid.gable(x, y, z, w, d, h, c, wall, out)
    out = out or 6
    local middle, low = y + d / 2, z - 4
    local from, to, front, back = x - out, x + w + out, y - out, y + d + out
    addShadow({{from, front, low}, {to, front, low}, {from, back, low}, {to, back, low}, {from, middle, z + h}, {to, middle, z + h}})
    return face({{x, y + d, z}, {x, y, z}, {x, middle, z + h - 3}}, wall) .. eaves(x, y, z, w, d)
        .. face({{from, front, low}, {to, front, low}, {to, middle, z + h}, {from, middle, z + h}}, c[2], nil, c.of)
        .. face({{from, front, low - thick}, {to, front, low - thick}, {to, front, low}, {from, front, low}}, c[2])
        .. face({{from, back, low - thick}, {from, middle, z + h - thick}, {from, front, low - thick}, {from, front, low}, {from, middle, z + h}, {from, back, low}}, c[1])
end
-- A roof with a ridge along y. The right gable has the wall's colours.
function solid.gableAcross(x, y, z, w, d, h, c, wall, out)
    out = out or 6
    local middle, low = x + w / 2, z - 4
    local from, to, front, back = y - out, y + d + out, x - out, x + w + out
    addShadow({{front, from, low}, {front, to, low}, {back, from, low}, {back, to, low}, {middle, from, z + h}, {middle, to, z + h}})
    return face({{x, y, z}, {x + w, y, z}, {middle, y, z + h - 3}}, wall) .. eaves(x, y, z, w, d)
        .. face({{front, to, low}, {front, from, low}, {middle, from, z + h}, {middle, to, z + h}}, c[1], nil, c.of)
        .. face({{front, to, low - thick}, {front, from, low - thick}, {front, from, low}, {front, to, low}}, c[1])
        .. face({{back, from, low - thick}, {middle, from, z + h - thick}, {front, from, low - thick}, {front, from, low}, {middle, from, z + h}, {back, from, low}}, c[2])
end

-- Round bodies: lit on the left, shaded on the right.
local function body(d, shade, c, marks)
    rims[#rims + 1] = d
    local function falling(fill) return {lighter(fill), fill, darker(fill, 0.16)} end
    return path(d, falling(c[1])) .. path(shade, falling(c[2])) .. marks .. path(d, nil, edge(c[2]))
end
-- A round tower and a pointed or flat roof for it.
function solid.drum(x, y, z, r, h, c, top)
    local cx, cy = at(x, y, z)
    local low, high = ring(x, y, z, r), ring(x, y, z + h, r)
    for i = 1, #low do high[#high + 1] = low[i] end
    addShadow(high)
    local function side(from) return ("M%.1f %.1f L%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f A%.1f %.1f 0 0 1 %.1f %.1f Z"):format(from, cy - h, from, cy + (from > cx and r * 0.49 or 0), r, r / 2, cx + r, cy, cx + r, cy - h, r, r / 2, from, cy - h + (from > cx and r * 0.49 or 0)) end
    local marks = c.of and h > 16 and roundJoints(cx, cy, h, function() return r end, c.of, darker(c[2], 0.16)) or ""
    local lid = ("M%.1f %.1f a%.1f %.1f 0 0 0 %.1f 0 a%.1f %.1f 0 0 0 %.1f 0 Z"):format(cx - r, cy - h, r, r / 2, 2 * r, r, r / 2, -2 * r)
    rims[#rims + 1] = lid
    return body(side(cx - r), side(cx + r * 0.2), c, marks) .. path(lid, top or c[3] or c[1], edge(c[2]))
end
function solid.cone(x, y, z, r, h, c)
    local cx, cy = at(x, y, z)
    extendTop(cy - h)
    local foot = ring(x, y, z, r)
    foot[#foot + 1] = {x, y, z + h}
    addShadow(foot)
    local d = ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx - r, cy, r, r / 2, cx + r, cy, cx, cy - h)
    local shade = ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx + r * 0.15, cy + r * 0.49, r, r / 2, cx + r, cy, cx, cy - h)
    return body(d, shade, c, c.of and roundJoints(cx, cy, h, function(v) return r * (1 - v) end, c.of, darker(c[2], 0.16)) or "")
end
function solid.dome(x, y, z, r, h, c)
    local cx, cy = at(x, y, z)
    extendTop(cy - h)
    local foot = ring(x, y, z, r)
    for _, p in ipairs(ring(x, y, z + h * 0.7, r * 0.7)) do foot[#foot + 1] = p end
    addShadow(foot)
    local function half(from, side) return ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f Z"):format(
        cx + from, cy + side, r, r / 2, cx + r, cy, cx + r, cy - h * 0.7, cx + r * 0.4, cy - h * 0.85, cx, cy - h, cx + from * 0.4, cy - h * 0.85, cx + from, cy - h * 0.7, cx + from, cy + side) end
    return body(half(-r, 0), half(r * 0.2, r * 0.49), c, "")
end

-- A rock or a heap; `size` is the distance from its centre to its sides.
function solid.rock(x, y, size, c, high, z)
    local cx, cy = at(x, y, z or 0)
    high = size * (high or 1)
    extendTop(cy - high * 1.1)
    local foot = ring(x, y, z or 0, size * 0.9)
    foot[#foot + 1] = {x, y, (z or 0) + high}
    addShadow(foot)
    local function shape(...)
        local d = ""
        for i, p in ipairs({...}) do d = d .. (i == 1 and "M%.1f %.1f" or "L%.1f %.1f"):format(cx + p[1] * size, cy + p[2] * (p[2] < 0 and high or size)) end
        return d .. "Z"
    end
    local a, b, tip, e, f, g, h, inner = {-1, 0}, {-0.72, -0.66}, {-0.08, -1.1}, {0.58, -0.72}, {1, 0.02}, {0.42, 0.24}, {-0.5, 0.22}, {0.12, -0.42}
    local whole = shape(a, b, tip, e, f, g, h)
    rims[#rims + 1] = whole
    return path(whole, {lighter(c[1]), c[1]}) .. path(shape(tip, e, f, g, inner), {c[2], darker(c[2], 0.16)}) .. path(shape(b, tip, inner, {-0.4, -0.36}), "white/0.3") .. path(whole, nil, edge(c[2]))
end

local line = "ink"
-- Windows and doors. The names end in R for the right side of a building (the wall along x) and in L for the left side (the wall along y).
function solid.windowR(x, y, z, w, h, fill) return face({{x, y, z}, {x + w, y, z}, {x + w, y, z + h}, {x, y, z + h}}, fill or "gold") end
function solid.windowL(x, y, z, w, h, fill) return face({{x, y, z}, {x, y + w, z}, {x, y + w, z + h}, {x, y, z + h}}, fill or "gold") end
local function arch(ax, ay, bx, by, h, fill)
    local mx, my = (ax + bx) / 2, (ay + by) / 2
    return path(("M%.1f %.1f L%.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f L%.1f %.1f Z"):format(
        ax, ay, ax, ay - h * 0.6, ax, ay - h * 0.9, mx - (mx - ax) * 0.5, my - h, mx, my - h, mx + (bx - mx) * 0.5, my - h, bx, by - h * 0.9, bx, by - h * 0.6, bx, by), fill or "bark", line, solid.width)
end
function solid.doorR(x, y, z, w, h, fill)
    local ax, ay = at(x, y, z)
    local bx, by = at(x + w, y, z)
    return arch(ax, ay, bx, by, h, fill)
end
function solid.doorL(x, y, z, w, h, fill)
    local ax, ay = at(x, y + w, z)
    local bx, by = at(x, y, z)
    return arch(ax, ay, bx, by, h, fill)
end

-- While this is a list, moving parts of a building are added to it instead of the picture: {x, y, motion, shapes around the joint}.
solid.moving = nil
function solid.drawMoving(x, y, motion, shapes)
    if not solid.moving then return draw.at(x, y, 1, shapes) end
    table.insert(solid.moving, {x, y, motion, shapes})
    return ""
end

function solid.beam(from, to, width, fill)
    return draw.rod(outlineOf({from, to}), fill or "amber", width or 4, solid.width * 0.8)
end
function solid.flag(x, y, z, h, fill)
    local px, py = at(x, y, z)
    extendTop(py - h)
    return solid.beam({x, y, z}, {x, y, z + h}, 2)
        .. solid.drawMoving(px, py - h, "wave", path(("M0 0 l%.1f %.1f l%.1f %.1f Z"):format(h * 0.75, h * 0.2, -h * 0.75, h * 0.25), fill or "rose", line, 2))
end
-- Battlements along the two front edges of a flat roof.
function solid.battlements(x, y, z, w, d, c, size)
    size = size or 9
    local out, n = "", math.floor(w / (size * 2))
    local m = math.floor(d / (size * 2))
    for i = m, 0, -1 do out = out .. solid.box(x, y + i * (d - size) / math.max(m, 1), z, size, size, size, c) end
    for i = 1, n do out = out .. solid.box(x + i * (w - size) / n, y, z, size, size, size, c) end
    return out
end
function solid.tree(x, y, size, z)
    local px, py = at(x, y, z or 0)
    local r = size * 0.4
    extendTop(py - size * 1.15)
    addShadow(ring(x, y, (z or 0) + size * 0.5, r * 0.7))
    local crown = draw.bumpy(px, py - size * 0.7, r, r * 0.92, 8)
    rims[#rims + 1] = crown
    return solid.beam({x, y, z or 0}, {x, y, (z or 0) + size * 0.5}, size * 0.09, "bark") .. path(crown, "pine", edge("pine"))
        .. path(draw.bumpy(px - r * 0.1, py - size * 0.7 - r * 0.16, r * 0.84, r * 0.74, 8, 0.2), "leaf~pine") .. path(draw.bumpy(px - r * 0.3, py - size * 0.7 - r * 0.42, r * 0.4, r * 0.3, 6, 0.3), "leaf")
end

-- Copies of a small mark, scattered over the ground.
local function strewn(size, count, fill, mark)
    local d = ""
    for _ = 1, count do
        local x, y = at(surface.random(10, size - 10), surface.random(10, size - 10), 0)
        d = d .. ("M%.1f %.1f"):format(x, y) .. mark
    end
    return path(d, nil, darker(fill, 0.22), 1.6)
end
local covers = {
    sand = function(size) return strewn(size, 26, "sand", "l5 -1m9 5l3 0") end,
    leaf = function(size) return strewn(size, 22, "leaf", "l-3 -5m3 5l0 -7m0 7l3 -5") end,
}
-- The plate under a building, as large as its cell: a low slab, covered with marks or with joints between stones.
function solid.ground(size, fill)
    local low, high = 3, size - 3
    local top = {{low, low, 0}, {high, low, 0}, {high, high, 0}, {low, high, 0}}
    return solid.addToGround(face({{low, high, -3}, {low, low, -3}, {low, low, 0}, {low, high, 0}}, darker(fill, 0.3), false) .. face({{low, low, -3}, {high, low, -3}, {high, low, 0}, {low, low, 0}}, darker(fill, 0.42), false)
        .. face(top, fill, darker(fill, 0.16)) .. (covers[fill] and covers[fill](size) or flatJoints(top, "slabs", darker(fill, 0.12))))
end

return solid
