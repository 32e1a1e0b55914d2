-- Ways between neighbouring districts. They follow the tiles with few bends, across the common border and away from all other borders. A way has
-- lists of its corners, of all its tiles, and of the tiles on the border, where a gate closes it. Districts that can't be connected stay closed.
local tile = 64

local function reversed(list)
    local out = {}
    for i = #list, 1, -1 do out[#out + 1] = list[i] end
    return out
end

return function(land, districts, reach)
    local columns, rows = land.columns, land.rows
    local grid = {}  -- for each tile its district, and the next district if the tile is on the border
    for row = 1, rows - 2 do
        for column = 1, columns - 2 do
            local own, edge, other, third = land.districtAt((column + 0.5) * tile, (row + 0.5) * tile)
            local inside = edge >= land.wall + 60
            if not own.closed and (inside or third >= land.wall + 150) then grid[row * columns + column] = {own, not inside and other} end
        end
    end
    local steps = {1, columns, -1, -columns}

    local function traced(came, state, from, to)
        local corners, tiles, border, turn = {}, {}, {}, nil
        while state do
            local at, heading = math.floor(state / 5), state % 5
            local place = {at % columns, math.floor(at / columns)}
            tiles[at] = true
            if grid[at][2] then border[#border + 1] = place end
            if heading ~= turn then corners[#corners + 1] = place end
            state, turn = came[state], heading
        end
        return {corners = reversed(corners), tiles = tiles, border = reversed(border), from = from, to = to}
    end
    local function way(from, to)
        local start, goal = from.row * columns + from.column, to.row * columns + to.column
        local cost, came, queue = {[start * 5] = 0}, {}, {[0] = {start * 5}}  -- a state is a tile and the direction from which it was entered
        for price = 0, 400 do
            for _, state in ipairs(queue[price] or {}) do
                local at, heading = math.floor(state / 5), state % 5
                if at == goal then return traced(came, state, from, to) end
                for turn, step in ipairs(cost[state] == price and steps or {}) do
                    local next, cell = at + step, grid[at + step]
                    if cell and (cell[1] == from or cell[1] == to) and (not cell[2] or cell[2] == from or cell[2] == to) then
                        local sum, key = price + 1 + (cell[2] and 4 or 0) + (heading ~= 0 and heading ~= turn and 3 or 0), next * 5 + turn
                        if not cost[key] or sum < cost[key] then
                            cost[key], came[key] = sum, state
                            queue[sum] = queue[sum] or {}
                            table.insert(queue[sum], key)
                        end
                    end
                end
            end
        end
    end

    local function isOpen(d)
        local cell = grid[d.row * columns + d.column]
        return cell and not cell[2]
    end
    for i, d in ipairs(districts) do
        for k = i + 1, #districts do
            local other = districts[k]
            local isNear = (d.x - other.x) ^ 2 + (d.y - other.y) ^ 2 < reach ^ 2
            local found = isNear and isOpen(d) and isOpen(other) and way(d, other)
            if found and #found.border > 0 then
                table.insert(d.near, found)
                table.insert(other.near, {corners = reversed(found.corners), tiles = found.tiles, border = reversed(found.border), from = other, to = d})
            end
        end
    end

    local known, largest = {}, {}
    for _, d in ipairs(districts) do
        local group = {}
        if not known[d] then known[d], group[1] = true, d end
        for _, at in ipairs(group) do
            for _, found in ipairs(at.near) do if not known[found.to] then known[found.to] = true group[#group + 1] = found.to end end
        end
        if #group > #largest then largest = group end
    end
    for _, d in ipairs(districts) do d.closed = true end
    for _, d in ipairs(largest) do d.closed = nil end

    -- The last tile of a way before the border.
    local function before(found)
        local front = found.border[1]
        for _, step in ipairs(steps) do
            local at = front[2] * columns + front[1] + step
            if found.tiles[at] and grid[at][1] == found.from and not grid[at][2] then return {at % columns, math.floor(at / columns)} end
        end
    end
    return largest, before
end
