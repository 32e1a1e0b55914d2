-- Outlines of the ground that nobody can walk on, for triangle meshes. They are coarse, because each corner costs time. Meshes start at the
-- map's border. Therefore a strip along the border stays free, and open areas that closed ground surrounds get a passage to the ground outside.
--
-- wide, high: number of cells; isOpen(column, line), from the top. Returns lists of points in tiles, clockwise on the screen.
local smallest, loosest = 4, 0.4  -- minimum size of an obstacle in tiles; maximum deviation of an outline from its tiles

return function(wide, high, isOpen)
    local columns, lines = wide / 2, high / 2
    local closed = {}
    local function at(x, y) return y * columns + x end
    for y = 1, lines - 2 do
        for x = 1, columns - 2 do
            local shut = 0
            for k = 0, 3 do if not isOpen(2 * x + k % 2, 2 * y + math.floor(k / 2)) then shut = shut + 1 end end
            closed[at(x, y)] = shut >= 3 or nil
        end
    end

    local steps = {1, -1, columns, -columns}
    -- All tiles that can be reached from a tile over tiles for which `goes` is true, in the order of their distance, and the previous tile of each.
    local function reachableFrom(start, goes, stops)
        local found, from = {start}, {[start] = start}
        for i = 1, math.huge do
            local tile = found[i]
            if not tile or stops and stops(tile) then return found, from, tile end
            for _, step in ipairs(steps) do
                local next = tile + step
                if next >= 0 and next < columns * lines and not from[next] and math.abs(next % columns - tile % columns) < 2 and goes(next) then
                    from[next], found[#found + 1] = tile, next
                end
            end
        end
    end
    local function isFree(tile) return not closed[tile] end
    local _, reached = reachableFrom(0, isFree)
    for tile = 0, columns * lines - 1 do
        if isFree(tile) and not reached[tile] then
            local pocket = reachableFrom(tile, isFree)
            if #pocket < smallest then
                for _, inner in ipairs(pocket) do closed[inner] = true end
            else
                local _, from, way = reachableFrom(tile, function() return true end, function(other) return reached[other] end)
                while way ~= tile do closed[way], way = nil, from[way] end
                _, reached = reachableFrom(0, isFree)
            end
        end
    end

    -- Follows the edge of a piece, with the piece on the right, from the middle of one tile's side to the next.
    local ahead = {[0] = {1, 0}, {0, 1}, {-1, 0}, {0, -1}}
    local function isClosedAt(x, y) return closed[at(x, y)] end
    local function trace(x, y)
        local points, startX, startY, way = {}, x, y, 0
        repeat
            local dx, dy = ahead[way][1], ahead[way][2]
            points[#points + 1] = {x + dx / 2, y + dy / 2}
            x, y = x + dx, y + dy
            local cornerX, cornerY = x + (dx - 1) / 2, y + (dy - 1) / 2  -- the corner between the next two tiles
            local right = isClosedAt(cornerX - dy / 2, cornerY + dx / 2)
            if not right then way = (way + 1) % 4 elseif isClosedAt(cornerX + dy / 2, cornerY - dx / 2) then way = (way + 3) % 4 end
        until x == startX and y == startY and way == 0
        return points
    end
    local function straighten(points, first, last, kept)
        local a, b, farthest, far = points[first], points[last], nil, loosest
        local dx, dy = b[1] - a[1], b[2] - a[2]
        local length = math.sqrt(dx * dx + dy * dy)
        for i = first + 1, last - 1 do
            local px, py = points[i][1] - a[1], points[i][2] - a[2]
            local off = length > 0 and math.abs(px * dy - py * dx) / length or math.sqrt(px * px + py * py)
            if off > far then farthest, far = i, off end
        end
        if not farthest then return end
        straighten(points, first, farthest, kept)
        kept[#kept + 1] = points[farthest]
        straighten(points, farthest, last, kept)
    end

    local outlines, known = {}, {}
    for tile = 0, columns * lines - 1 do
        if closed[tile] and not known[tile] then
            local piece = reachableFrom(tile, function(other) return closed[other] end)
            for _, inner in ipairs(piece) do known[inner] = true end
            if #piece >= smallest then
                local points = trace(tile % columns, math.floor(tile / columns))
                points[#points + 1] = points[1]
                local kept = {points[1]}
                straighten(points, 1, #points, kept)
                if #kept > 2 then outlines[#outlines + 1] = kept end
            end
        end
    end
    return outlines
end
