-- Solid shapes seen from above at a slant. x runs up and to the right, y up and to the left, z upwards; the origin is the
-- front corner of the ground. Light falls from the left. Whoever draws puts what lies behind first.
local draw = require("draw")
local path = draw.path
local solid = {}
local left, bottom = 0, 0
solid.top = 0  -- how high the shapes have come since the last `place`

function solid.place(x, y) left, bottom, solid.top = x, y, y end
function solid.reach(y) solid.top = math.min(solid.top, y) end
local reach = solid.reach

local function at(x, y, z)
    reach(bottom - (x + y) / 2 - z)
    return left + x - y, bottom - (x + y) / 2 - z
end
solid.at = at

local line = "ink"
solid.width = 2.5  -- of outlines
function solid.face(points, fill, edge)
    local d = ""
    for i, p in ipairs(points) do
        local x, y = at(p[1], p[2], p[3])
        d = d .. (i == 1 and "M" or "L") .. ("%.1f %.1f"):format(x, y)
    end
    return path(d .. " Z", fill, edge == nil and line or edge or nil, solid.width)
end
local face = solid.face

-- colours: {left side, right side, top}
solid.stone = {"cloud", "mist", "white"}
solid.plaster = {"cream", "sand", "cream"}
solid.wood = {"amber", "bark", "sand"}
solid.dark = {"iron", "steel", "mist"}
solid.red = {"rose", "wine"}
solid.blue = {"sky", "sea"}
solid.green = {"leaf", "pine"}
solid.violet = {"plum", "grape"}
solid.gold = {"gold", "amber"}
solid.slate = {"iron", "slate"}

function solid.box(x, y, z, w, d, h, c)
    return face({{x, y, z}, {x, y + d, z}, {x, y + d, z + h}, {x, y, z + h}}, c[1]) .. face({{x, y, z}, {x + w, y, z}, {x + w, y, z + h}, {x, y, z + h}}, c[2])
        .. (c[3] and face({{x, y, z + h}, {x + w, y, z + h}, {x + w, y + d, z + h}, {x, y + d, z + h}}, c[3]) or "")
end

-- A roof of four slopes over a box of that size; `out` is how far it hangs over.
function solid.pyramid(x, y, z, w, d, h, c, out)
    out = out or 6
    x, y, w, d = x - out, y - out, w + 2 * out, d + 2 * out
    local tip = {x + w / 2, y + d / 2, z + h}
    return face({{x, y, z}, {x, y + d, z}, tip}, c[1]) .. face({{x, y, z}, {x + w, y, z}, tip}, c[2])
end

-- A roof with a ridge along x; the gable on the left is filled like the wall.
function solid.gable(x, y, z, w, d, h, c, wall, out)
    out = out or 6
    local a, b = {x - out, y + d / 2, z + h}, {x + w + out, y + d / 2, z + h}
    return face({{x, y, z}, {x, y + d, z}, {x, y + d / 2, z + h - 3}}, wall)
        .. face({{x - out, y - out, z - 4}, {x + w + out, y - out, z - 4}, b, a}, c[2])
        .. face({{x - out, y + d + out, z - 4}, {x - out, y + d + out, z + 2}, {x - out, y + d / 2, z + h + 4}, {x - out, y + d / 2, z + h - 3}}, c[1])
end
-- The same with the ridge along y and the gable on the right.
function solid.gableAcross(x, y, z, w, d, h, c, wall, out)
    out = out or 6
    local a, b = {x + w / 2, y - out, z + h}, {x + w / 2, y + d + out, z + h}
    return face({{x, y, z}, {x + w, y, z}, {x + w / 2, y, z + h - 3}}, wall)
        .. face({{x - out, y - out, z - 4}, {x - out, y + d + out, z - 4}, b, a}, c[1])
        .. face({{x + w + out, y - out, z - 4}, {x + w + out, y - out, z + 2}, {x + w / 2, y - out, z + h + 4}, {x + w / 2, y - out, z + h - 3}}, c[2])
end

-- A round tower and a pointed or flat roof for it.
function solid.drum(x, y, z, r, h, c, top)
    local cx, cy = at(x, y, z)
    local side = ("M%.1f %.1f L%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx - r, cy - h, cx - r, cy, r, r / 2, cx + r, cy, cx + r, cy - h)
    local shade = ("M%.1f %.1f L%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx + r * 0.2, cy - h + r / 2, cx + r * 0.2, cy + r * 0.49, r, r / 2, cx + r, cy, cx + r, cy - h)
    return path(side, c[1]) .. path(shade, c[2]) .. path(side, nil, line, solid.width)
        .. ('<ellipse cx="%.1f" cy="%.1f" rx="%.1f" ry="%.1f" fill="%s" stroke="%s" stroke-width="%g"/>'):format(cx, cy - h, r, r / 2, solid.hex(top or c[3] or c[1]), solid.hex(line), solid.width)
end
function solid.cone(x, y, z, r, h, c)
    local cx, cy = at(x, y, z)
    reach(cy - h)
    local d = ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx - r, cy, r, r / 2, cx + r, cy, cx, cy - h)
    local shade = ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f L%.1f %.1f Z"):format(cx + r * 0.15, cy + r * 0.49, r, r / 2, cx + r, cy, cx, cy - h)
    return path(d, c[1]) .. path(shade, c[2]) .. path(d, nil, line, solid.width)
end
function solid.dome(x, y, z, r, h, c)
    local cx, cy = at(x, y, z)
    reach(cy - h)
    local d = ("M%.1f %.1f A%.1f %.1f 0 0 0 %.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f C%.1f %.1f %.1f %.1f %.1f %.1f Z"):format(
        cx - r, cy, r, r / 2, cx + r, cy, cx + r, cy - h * 0.7, cx + r * 0.4, cy - h * 0.85, cx, cy - h, cx - r * 0.4, cy - h * 0.85, cx - r, cy - h * 0.7, cx - r, cy)
    return path(d, {c[1], c[2]}, line, solid.width)
end

-- Openings: on the right side (along x, at the wall y) and on the left side (along y, at the wall x).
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

-- What moves on a building is left out of its picture while this is a list: rows of {x, y, motion, shapes around the joint}.
solid.moving = nil
function solid.moves(x, y, motion, shapes)
    if not solid.moving then return draw.at(x, y, 1, shapes) end
    table.insert(solid.moving, {x, y, motion, shapes})
    return ""
end

function solid.flag(x, y, z, h, fill)
    local px, py = at(x, y, z)
    reach(py - h)
    return path(("M%.1f %.1f L%.1f %.1f"):format(px, py, px, py - h), nil, line, 3)
        .. solid.moves(px, py - h, "wave", path(("M0 0 l%.1f %.1f l%.1f %.1f Z"):format(h * 0.75, h * 0.2, -h * 0.75, h * 0.25), fill or "rose", line, 2))
end
-- Battlements along the two front edges of a flat roof.
function solid.teeth(x, y, z, w, d, c, size)
    size = size or 9
    local out, n = "", math.floor(w / (size * 2))
    local m = math.floor(d / (size * 2))
    for i = m, 0, -1 do out = out .. solid.box(x, y + i * (d - size) / math.max(m, 1), z, size, size, size, c) end
    for i = 1, n do out = out .. solid.box(x + i * (w - size) / n, y, z, size, size, size, c) end
    return out
end
function solid.tree(x, y, size, c)
    local px, py = at(x, y, 0)
    c = c or solid.green
    return draw.box(px - size * 0.08, py - size * 0.4, size * 0.16, size * 0.42, 1, "bark", line, 2)
        .. draw.circle(px, py - size * 0.7, size * 0.36, {c[1], c[2]}, line, 2.5) .. draw.circle(px - size * 0.1, py - size * 0.8, size * 0.12, "white/0.25")
end

-- The plate under a building, as large as its cell.
function solid.ground(size, fill)
    return face({{0, 0, 0}, {size, 0, 0}, {size, size, 0}, {0, size, 0}}, fill, "ink/0.25")
end
local palette = require("palette")
function solid.hex(name) return assert(palette[name], "no colour " .. name) end

return solid
