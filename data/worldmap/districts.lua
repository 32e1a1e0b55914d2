-- Divides a land into districts. land.districtAt(x, y) returns the district of a point and its distance from the border. The origin is the
-- upper left corner.
local plans = require("plans")
local tile = 64

-- Distance functions: round cells, cells with straight sides, cells like cut stones.
local distanceFunctions = {
    round = function(x, y) return math.sqrt(x * x + y * y) end,
    square = function(x, y) return math.max(math.abs(x), math.abs(y)) + 0.15 * math.min(math.abs(x), math.abs(y)) end,
    cut = function(x, y) return math.abs(x) + 0.55 * math.abs(y) + 0.35 * math.abs(x - y) end,
}

-- The two cells nearest to a point, and the distances of the nearest three. A separate function, so that it is compiled once for all lands.
local function nearest(cells, distance, x, y)
    local a, b, c, one, two = math.huge, math.huge, math.huge, nil, nil
    for i = 1, #cells do
        local d = cells[i]
        local off = distance(x - d.x, y - d.y) + d.addedDistance
        if off < a then a, b, c, one, two = off, a, b, d, one elseif off < b then b, c, two = off, b, d elseif off < c then c = off end
    end
    return a, b, c, one, two
end

return function(land, plan, random)
    local width, height = land.columns * tile, land.rows * tile
    local kind, first, second, wall, winding, form = unpack(plan)
    local distance = distanceFunctions[form or "round"]
    local phase = {random(0, 6), random(0, 6), random(0, 6)}
    local centres, closed = plans[kind](first, second, random)
    local districts, cells = {}, {}
    for i, p in ipairs(centres) do
        local d = {column = math.floor(p[1] * height / tile), row = math.floor(p[2] * height / tile), addedDistance = 0, near = {}}
        d.x, d.y = (d.column + 0.5) * tile, (d.row + 0.5) * tile
        districts[i], cells[i] = d, d
    end
    for _, p in ipairs(closed) do cells[#cells + 1] = {x = p[1] * height, y = p[2] * height, closed = true, addedDistance = (p[3] or 0) * height} end

    land.cells, land.wall = cells, 2 * wall
    -- Returns the district of a point, the distance from its border, the next district, and the distance from the third one. Closed cells consist of
    -- border only: the distance is never above 0 there.
    function land.districtAt(x, y)
        local px = x + winding * (math.sin(y / 150 + phase[1]) + 0.4 * math.sin(y / 57))
        local py = y + winding * (math.sin(x / 170 + phase[2]) + 0.4 * math.sin(x / 61))
        local a, b, c, one, two = nearest(cells, distance, px, py)
        if one.closed then return one, (two.closed and 0 or math.min(0, a - b + land.wall)), two, 0 end
        local swell = wall * math.max(0, math.sin(x / 330 + phase[3]) + math.sin(y / 270 + phase[1]))  -- makes the border wider in some places
        return one, b - a - swell, two, c - a - swell
    end

    -- Also returns the average width and height of a district.
    if kind == "rows" then return districts, width / first, height / second end
    local side = math.sqrt(width * height / #cells)
    return districts, side, side
end
