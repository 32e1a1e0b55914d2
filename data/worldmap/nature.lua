-- The kind of ground at each point of a land: open ground, water, barriers.
local tile = 64

local function noise(x, y) return math.sin(x / 210 + math.sin(y / 170)) + math.sin(y / 240 + 2 * math.sin(x / 310)) end

-- Moves the landmark from the centre of its closed cell as close to a road as possible, so that it is visible from there.
local function moveNearRoad(land, mark, fits)
    local height = land.rows * tile
    local near, far = nil, math.huge
    for _, corners in ipairs(land.roads) do
        for i = 1, #corners - 1 do
            local a, b = corners[i], corners[i + 1]
            for k = 0, 8 do
                local x, y = (a[1] + (b[1] - a[1]) * k / 8) * tile, height - (a[2] + (b[2] - a[2]) * k / 8) * tile
                local off = (x - mark.x) ^ 2 + 2 * (y - mark.y) ^ 2
                if off < far then near, far = {x, y}, off end
            end
        end
    end
    local dx, dy = (near[1] - mark.x) / 20, (near[2] - mark.y) / 20
    for _ = 1, 18 do if fits(mark.x + dx, mark.y + dy) then mark.x, mark.y = math.floor(mark.x + dx), math.floor(mark.y + dy) end end
end

-- closing: kind of barriers ("ridge", "river", ...); closedContent: content of the closed cells ("water", "void", "wood", ...).
return function(land, style, landmarkWidth, closing, closedContent)
    local isWet = closing == "river" or closing == "sea" or closing == "cleft"
    local isClosedWet = closedContent == "water" or closedContent == "void"
    local height = land.rows * tile

    local closedAt, edges = {}, {}  -- cache; the same points are requested often
    local function edgeAt(x, y)  -- returns whether the cell is closed, and the distance from the border of its district
        local key = x * 65536 + y + 0.5  -- not an integer, so that the table uses only its hash part
        local edge = edges[key]
        if edge then return closedAt[key], edge end
        local own, off = land.districtAt(x, height - y)
        closedAt[key], edges[key] = own.closed or false, off
        return closedAt[key], off
    end
    local function isWall(x, y) local _, edge = edgeAt(x, y) return edge < land.wall end

    -- The ground around the landmark is dry and open.
    local mark
    for _, building in ipairs(land.buildings) do if building.number == 99001 then mark = building end end
    local wide, deep = 0.53 * landmarkWidth, 0.33 * landmarkWidth
    if edgeAt(mark.x, mark.y) then
        local room = isClosedWet and 70 or -40  -- surrounded by water, or at the edge of a wood
        moveNearRoad(land, mark, function(x, y)
            for i = 0, 11 do
                local a = i * math.pi / 6
                local px, py = math.floor(x + math.cos(a) * (wide + room)), math.floor(y + 20 + math.sin(a) * (deep + room))
                if not edgeAt(px, py) and (isClosedWet and not isWet or style.closedWater or not isWall(px, py)) then return false end
            end
            return true
        end)
    end
    local function isIsland(x, y) return ((x - mark.x) / wide) ^ 2 + ((y - mark.y - 20) / deep) ^ 2 < 1 end

    local function isClosedWater(x, y) return edgeAt(x, y) and isClosedWet and not isIsland(x, y) end
    local function isWater(x, y)
        local isClosed, edge = edgeAt(x, y)
        if isClosed then return isClosedWet and not isIsland(x, y) end
        return isWet and edge < land.wall
    end
    local function isFloor(x, y) return isWall(x, y) and not isWater(x, y) and not (isClosedWet and isIsland(x, y)) end
    local function isGlade(x, y)
        if style.terraces then return math.sin(3.4 * noise(x * 0.8, y * 1.1)) > 0.1 end
        return noise(x, y) > 0.75
    end
    return {edgeAt = edgeAt, isWall = isWall, isClosedWater = isClosedWater, isWater = isWater, isFloor = isFloor, isGlade = isGlade, noise = noise}
end
