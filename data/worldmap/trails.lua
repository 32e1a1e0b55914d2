-- Footpaths from places to the nearest road or path: for each tile the sides that they lead to.
local tile = 64
-- column, row, side at which the path leaves, side at which it enters the next tile
local steps = {{1, 0, 2, 8}, {-1, 0, 8, 2}, {0, 1, 4, 1}, {0, -1, 1, 4}}
local hidden = {secretdoor = true, simple = true}

return function(land, nature, roads)
    local columns, rows = land.columns, land.rows
    local height = rows * tile
    local taken, trails = {}, {}
    local function tileAt(x, y) return math.floor((height - y) / tile) * columns + math.floor(x / tile) end
    for _, b in ipairs(land.buildings) do  -- paths can't cross houses and rings of rocks
        local x, y = b.x, b.y
        if not b.tiles then for dx = -64, 64, 32 do for dy = 30, 90, 30 do taken[tileAt(x + dx, y + dy)] = true end end end
    end
    for _, ring in ipairs(land.rockRings) do
        for x = ring[1], ring[1] + ring[3], 32 do for y = ring[2] - 40, ring[2] + ring[4], 32 do taken[tileAt(x, y)] = true end end
    end
    for _, place in ipairs(land.treasures) do taken[tileAt(place[1] + 36, place[2] + 20)] = true end
    local function isFree(at) return not taken[at] and not nature.isWall((at % columns + 0.5) * tile, height - (math.floor(at / columns) + 0.5) * tile) end

    local function connect(start)
        local from, queue = {[start] = 0}, {start}
        for _, at in ipairs(queue) do
            if roads[at] or at ~= start and trails[at] then
                while at ~= start do  -- traces the path back to the house
                    local step = from[at]
                    local before = at - step[1] - step[2] * columns
                    trails[at], trails[before] = bit.bor(trails[at] or 0, step[4]), bit.bor(trails[before] or 0, step[3])
                    at = before
                end
                return
            end
            if #queue > 260 then return end  -- no path, because the road is too far away
            for _, step in ipairs(steps) do
                local next = at + step[1] + step[2] * columns
                if not from[next] and (roads[next] or isFree(next)) then
                    from[next] = step
                    queue[#queue + 1] = next
                end
            end
        end
    end
    for _, b in ipairs(land.buildings) do
        if not b.tiles and not hidden[b.kind] then connect(tileAt(b.x, b.y - 6)) end
    end
    return trails
end
