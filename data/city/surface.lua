-- The materials of solid shapes' faces, and the light on them.
local draw = require("draw")
local random, reseed = require("chance")(1)
local surface = {random = random, reseed = reseed}

function surface.darker(fill, share) return draw.mix(draw.color(fill), "ink", share) end
function surface.lighter(fill) return draw.mix(draw.color(fill), "cream", 0.16) end

-- {height of a course, length of its pieces, share of joints that are visible between courses, and between pieces}
local courses = {
    masonry = {11, 19, 0.35, 0.35}, planks = {8.5, 40, 1, 0.2}, tiles = {9, 11, 0.9, 0.3}, thatch = {11, 4, 0, 0.7}, slabs = {20, 26, 0.7, 0.6}, rock = {13, 17, 0.4, 0.35},
}
-- The joints of a surface. `on` returns the point for shares of the width and height, `long` the width at a share of the height.
function surface.joints(on, high, long, material, tone)
    local course, piece, below, beside = unpack(courses[material])
    local rows, d = math.floor(high / course + 0.5), ""
    local function line(u, v, toU, toV)
        local x, y = on(u, v)
        d = d .. ("M%.1f %.1fL%.1f %.1f"):format(x, y, on(toU, toV))
    end
    for row = 0, rows - 1 do
        local v, shift = row / rows, row % 2 / 2
        local pieces = long(v) / piece
        for i = 0, pieces + 0.5 do
            local from, to = math.max(0, (i - shift) / pieces), math.min(1, (i + 1 - shift) / pieces)
            if from < to then
                if row > 0 and random(0, 1) < below then line(from, v, to, v) end
                if to < 1 and random(0, 1) < beside then line(to, v, to, (row + 1) / rows) end
            end
        end
    end
    return d ~= "" and draw.path(d, nil, tone, 1.2) or ""
end

-- The corners {x, y} of the shadow on the ground that a body with the corners {x, y, z} casts.
function surface.shadow(corners, reach)
    local points, rim = {}, {}
    for i, p in ipairs(corners) do
        local far = reach * p[3] / (1 + p[3] / 140)  -- limited, so that towers don't darken their neighbours
        points[i] = {p[1] + far, p[2] - 0.6 * far}
    end
    table.sort(points, function(p, q) return p[1] < q[1] or p[1] == q[1] and p[2] < q[2] end)
    local function isInside(a, b, c) return (b[1] - a[1]) * (c[2] - a[2]) <= (b[2] - a[2]) * (c[1] - a[1]) end
    for _, way in ipairs({{1, #points, 1}, {#points, 1, -1}}) do  -- the lower half of the outline forwards, then the upper half backwards
        local first = #rim
        for i = way[1], way[2], way[3] do
            while #rim > first + 1 and isInside(rim[#rim - 1], rim[#rim], points[i]) do rim[#rim] = nil end
            rim[#rim + 1] = points[i]
        end
        rim[#rim] = nil
    end
    return rim
end

return surface
