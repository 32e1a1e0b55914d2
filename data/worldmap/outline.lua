-- The outline of an area as a smooth path. The area is given by the points of a grid.
local function next(corner, points)  -- the weighted mean of a corner and its two neighbours
    local n = #points
    local a, b, c = points[(corner - 2) % n + 1], points[corner], points[corner % n + 1]
    return {(a[1] + 2 * b[1] + c[1]) / 4, (a[2] + 2 * b[2] + c[2]) / 4}
end

-- is(column, row): whether the point belongs to the area; `step` is the distance between points.
return function(columns, rows, step, is)
    -- The sides of the squares around the points, with the area on their right.
    local follows = {}
    local wide = columns + 1
    local function side(x1, y1, x2, y2)
        local from = y1 * wide + x1
        follows[from] = follows[from] or {}
        table.insert(follows[from], y2 * wide + x2)
    end
    local function has(x, y) return x >= 0 and y >= 0 and x < columns and y < rows and is(x, y) end
    local starts = {}
    for y = 0, rows - 1 do
        for x = 0, columns - 1 do
            if is(x, y) then
                if not has(x, y - 1) then side(x, y, x + 1, y) starts[#starts + 1] = y * wide + x end
                if not has(x + 1, y) then side(x + 1, y, x + 1, y + 1) end
                if not has(x, y + 1) then side(x + 1, y + 1, x, y + 1) end
                if not has(x - 1, y) then side(x, y + 1, x, y) end
            end
        end
    end
    local out = {}
    for _, start in ipairs(starts) do
        local points, at = {}, start
        while follows[at] and #follows[at] > 0 do
            points[#points + 1] = {at % wide, math.floor(at / wide)}
            at = table.remove(follows[at])
        end
        if #points > 3 then
            for _ = 1, 2 do
                local smooth = {}
                for i = 1, #points do smooth[i] = next(i, points) end
                points = smooth
            end
            for i = 1, #points, 2 do out[#out + 1] = ("%s%.0f %.0f"):format(i == 1 and "M" or "L", (points[i][1] - 0.5) * step, (points[i][2] - 0.5) * step) end
            out[#out + 1] = "Z"
        end
    end
    return table.concat(out)
end
