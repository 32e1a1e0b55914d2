-- Generates a land from its list of outposts: adjacent districts, a tree of roads that connects them, a gate on each road, and the places
-- that all lands have.
--
-- Outposts are taken in the order of their level, and then of their number. At regular intervals one of them becomes the gate of the next
-- district. The others are placed in districts that are open by then. So players never meet weaker guards behind stronger ones.
local cutDistricts, findWays = require("districts"), require("ways")
local tile, lands = 64, #require("lands")
local sizes = {{15, 80, 50}, {28, 96, 60}, {37, 112, 70}, {54, 128, 80}}  -- {highest number of outposts, columns, rows}

-- The places of a land other than outposts: kind, first number, count by the land's size. For single places also the share of the districts (0 to 1)
-- that players open before they get there.
local otherPlaces = {
    {"respoint", 20001, {4, 6, 8, 8}}, {"monster", 60001, {2, 4, 4, 6}}, {"bootcamp", 70001, {1, 1, 1, 1}, 0.25}, {"attrschool", 80001, {1, 1, 1, 1}, 0.45},
    {"brush", 90001, {1, 1, 1, 1}, 0.6}, {"plot", 91001, {1, 1, 1, 1}, 0}, {"switch", 92001, {1, 1, 1, 1}, 0.75},
}
local landmark = 99001

local function retryUnless(value, text)  -- fails without a value; the land is then generated again with other random numbers
    if not value then error({why = text}, 0) end
    return value
end

-- Sorts a land's outposts in the order in which players take them: by level, then by number. Among outposts of the same level, one with a story comes
-- last: from the fourth land on, the ruler speaks there. This doesn't apply to the first land, which ends with the toll gate.
local function sortOutposts(land, outposts)
    local order = {}
    for i, outpost in ipairs(outposts) do order[i] = {number = outpost[1], level = outpost[2], story = outpost[3] or false} end
    table.sort(order, function(a, b)
        if a.level ~= b.level then return a.level < b.level end
        if land.id > 1 and a.story ~= b.story then return b.story end
        return a.number < b.number
    end)
    return order
end

-- Opens the districts one after the other, each through a gate on the road to it.
local function openDistricts(land, districts, tileBefore, random)
    local columns, height = land.columns, land.rows * tile
    local function toBorder(d) return math.min(d.x, columns * tile - d.x) + math.min(d.y, height - d.y) end
    local first = districts[math.min(#districts, math.floor(random(1, #districts + 1)))]
    -- prefers a first district near the border
    for _, d in ipairs(districts) do if toBorder(d) < toBorder(first) and random(0, 1) < 0.8 then first = d end end
    first.rank, first.level = 1, land.order[1].level
    land.start, land.opened, land.roads = {first.x, height - first.y}, {first}, {}

    local onRoad, onGate = {}, {}
    for i = 1, #districts - 1 do  -- gates are spread evenly among the outposts; the last outpost is in front of the portal
        local outpost, found = land.order[math.ceil(i * #land.order / (#districts - 1))], {}
        for _, from in ipairs(land.opened) do
            for _, way in ipairs(from.near) do
                local free = not way.to.rank
                for _, t in ipairs(way.border) do free = free and not onRoad[t[2] * columns + t[1]] end
                for at in pairs(way.tiles) do free = free and not onGate[at] end
                for _, gate in ipairs(land.buildings) do free = free and (math.abs(way.border[1][1] - gate.tiles[1][1]) > 3 or math.abs(way.border[1][2] - gate.tiles[1][2]) > 4) end
                if free then found[#found + 1] = way end
            end
        end
        retryUnless(#found > 0, "a district has no way in")
        local way = found[math.max(1, #found - math.floor(random(0, 1) ^ 2 * #found))]  -- prefers ways from the newest districts
        local to, visit = way.to, retryUnless(tileBefore(way), "a gate has no place before it")
        to.rank, to.level, to.gate = #land.opened + 1, outpost.level, outpost.number
        land.opened[to.rank], land.roads[i] = to, way.corners
        for k = 1, #way.corners - 1 do
            local a, b = way.corners[k], way.corners[k + 1]
            for c = math.min(a[1], b[1]), math.max(a[1], b[1]) do for r = math.min(a[2], b[2]), math.max(a[2], b[2]) do onRoad[r * columns + c] = true end end
        end
        for _, t in ipairs(way.border) do onGate[t[2] * columns + t[1]] = true end
        outpost.opens = to
        table.insert(land.buildings, {number = 51000 + outpost.number, kind = "outpost", level = outpost.level, x = math.floor((way.border[1][1] + 0.5) * tile), y = height - (way.border[1][2] + 1) * tile,
            tiles = way.border, visit = {(visit[1] + 0.5) * tile, height - (visit[2] + 0.5) * tile}, district = way.from, opens = to})
    end
    return onRoad
end

-- The distance of each tile from the nearest road, in tiles.
local function distances(land, onRoad)
    local away, queue = {}, {}
    for at in pairs(onRoad) do queue[#queue + 1] = at end
    table.sort(queue)
    for _, at in ipairs(queue) do away[at] = 0 end
    for _, at in ipairs(queue) do
        for _, step in ipairs({1, -1, land.columns, -land.columns}) do
            local next = at + step
            if not away[next] and next >= 0 and next < land.columns * land.rows then away[next], queue[#queue + 1] = away[at] + 1, next end
        end
    end
    return away
end

-- Finds positions inside districts: away from borders, roads and other places, but near a road and with space around them.
local function makePlaceFinder(land, onRoad, wide, high, random)
    local columns, width, height = land.columns, land.columns * tile, land.rows * tile
    local away = distances(land, onRoad)
    local function places(d)
        if d.places then return d.places end
        d.places = {}
        for y = math.max(250, d.y - 1.3 * high), math.min(height - 120, d.y + 1.3 * high), 48 do
            for x = math.max(150, d.x - 1.3 * wide), math.min(width - 150, d.x + 1.3 * wide), 48 do
                local own, edge = land.districtAt(x, y)
                if own == d and edge > land.wall + 190 then
                    local beside, off = land.districtAt(x - 115, y + 10)  -- where visitors stand
                    if beside == d and off > land.wall + 60 then d.places[#d.places + 1] = {x, y, 34 * math.abs(away[math.floor(y / tile) * columns + math.floor(x / tile)] - 2)} end
                end
            end
        end
        return d.places
    end
    -- Returns a position, measured from the land's lower left corner, or nil.
    -- purpose: a "box" needs less space than a building, a "ring" of rocks or "castle" more.
    return function(d, purpose)
        -- smallest distances to the next place, so that hints don't overlap
        local apart = purpose == "box" and {190, 180} or (purpose == "ring" or purpose == "castle") and {230, 330} or {220, 290}
        local best, least
        for _, place in ipairs(places(d)) do
            local x, y, cost, free = place[1], place[2], place[3] + random(0, 60), true
            for column = math.floor((x - 110) / tile), math.floor((x + 110) / tile) do
                for row = math.floor((y - (purpose == "ring" and 170 or 90)) / tile), math.floor((y + 40) / tile) do free = free and not onRoad[row * columns + column] end
            end
            for _, b in ipairs(free and land.buildings or {}) do
                local dx, dy = math.abs(b.x - x), math.abs(height - b.y - y)
                if dx < apart[1] and dy < apart[2] then free = false break end
                cost = cost + math.max(0, 420 - dx - dy)
            end
            for _, t in ipairs(free and land.treasures or {}) do free = free and (math.abs(t[1] - x) > 170 or math.abs(height - t[2] - y) > 150) end
            if free and (not least or cost < least) then best, least = {math.floor(x), math.floor(height - y)}, cost end
        end
        return best
    end
end

local function grow(id, outposts, plan, seed)
    local random = require("chance")(seed)
    for _ = 1, 5 do random(0, 1) end
    local class = 1
    while #outposts > sizes[class][1] do class = class + 1 end
    local land = {id = id, columns = sizes[class][2], rows = sizes[class][3], buildings = {}, treasures = {}, rockRings = {}}
    local height = land.rows * tile
    land.order = sortOutposts(land, outposts)

    local districts, wide, high = cutDistricts(land, plan, random)
    local joined, tileBefore = findWays(land, districts, 2 * math.max(wide, high))
    retryUnless(#joined >= 0.9 * #districts, "the districts fall apart")
    local findPlace = makePlaceFinder(land, openDistricts(land, joined, tileBefore, random), wide, high, random)
    local opened = land.opened
    local function putBuilding(d, number, kind, more)
        local at = findPlace(d, kind == "playerfort" and "castle")
        if not at then return false end
        local building = {number = number, kind = kind, x = at[1], y = at[2], district = d}
        for key, value in pairs(more or {}) do building[key] = value end
        table.insert(land.buildings, building)
        return true
    end
    local function putNear(rank, number, kind)  -- puts a place into the district with that rank, or into the nearest one with space
        for shift = 0, #opened do
            for _, k in ipairs({rank - shift, rank + shift}) do if opened[k] and putBuilding(opened[k], number, kind) then return end end
        end
        retryUnless(false, "no room for " .. kind)
    end

    -- The fog is cleared around the home castle as far as a wide phone shows at the first visit, so that the first outposts are visible.
    if id == 1 then retryUnless(putBuilding(opened[1], 10001, "playerfort", {open = true, radius = 2000}), "no room for the home castle") end
    retryUnless(putBuilding(opened[1], 30001, "transfer"), "no room for the circle")
    if id < lands then retryUnless(putBuilding(opened[#opened], 40000, "portal"), "no room for the portal") end
    if id > 1 then retryUnless(putBuilding(opened[1], 40001, "portal"), "no room for the way back") end
    for _, thing in ipairs(otherPlaces) do
        local kind, number, counts, share = unpack(thing)
        for n = 1, counts[class] do putNear(math.max(1, math.ceil((share or (n - 0.5) / counts[class]) * #opened)), number + n - 1, kind) end
    end
    local newest = 1
    for _, outpost in ipairs(land.order) do
        if outpost.opens then newest = outpost.opens.rank
        else
            local isPlaced = false
            for k = newest, 1, -1 do isPlaced = isPlaced or putBuilding(opened[k], 51000 + outpost.number, "outpost", {level = outpost.level}) end
            retryUnless(isPlaced, "no room for an outpost")
        end
    end

    -- The landmark is in the closed cell nearest to the centre, or else beside the road in a district.
    local centre, nearest = nil, 0.3 * height
    for _, c in ipairs(land.cells) do
        local off = math.max(math.abs(c.x - land.columns * tile / 2) * 0.6, math.abs(c.y - height / 2))
        if c.closed and off < nearest and land.districtAt(c.x, c.y) == c then centre, nearest = c, off end
    end
    if centre then
        local beside = opened[1]
        for _, d in ipairs(opened) do if (d.x - centre.x) ^ 2 + (d.y - centre.y) ^ 2 < (beside.x - centre.x) ^ 2 + (beside.y - centre.y) ^ 2 then beside = d end end
        table.insert(land.buildings, {number = landmark, kind = "simple", x = math.floor(centre.x), y = math.floor(height - centre.y - 60), open = true, district = beside})
    else
        putNear(math.ceil(#opened / 2), landmark, "simple")
    end

    -- One treasure box in each district. Rings of rocks contain better ones: one behind a secret door, one opened by a switch, and in large
    -- lands a third one behind a door.
    for _, d in ipairs(opened) do
        local at = retryUnless(findPlace(d, "box"), "no room for a box")
        land.treasures[#land.treasures + 1] = {at[1] - 36, at[2], district = d, contents = d.rank == #opened and "last" or "common"}
    end
    local rings = {{0.35, "secretdoor"}, {0.6, "simple"}, #opened >= 14 and {0.85, "secretdoor"} or nil}
    for i, ring in ipairs(rings) do
        local d, kind = opened[math.ceil(ring[1] * #opened)], ring[2]
        local inner = retryUnless(findPlace(d, "ring"), "no room for a ring of rock")
        local left, low = math.floor(inner[1] / 32) * 32 - 96, math.floor(inner[2] / 32) * 32 - 32
        land.rockRings[i] = {left, low, 192, 160}
        land.treasures[#land.treasures + 1] = {left + 60, low + 64, district = d, contents = kind == "simple" and "passage" or "door"}
        table.insert(land.buildings, {number = (kind == "simple" and 93000 or 94000) + i, kind = kind, x = left + 96, y = low - 2, gate = {left + 64, low, 64, 32}, district = d, hidden = true})
    end
    if id == 1 then  -- the first view must show the home castle and the first outpost to the east of it
        local castle, outpost
        for _, b in ipairs(land.buildings) do if b.number == 10001 then castle = b elseif b.number == 51001 then outpost = b end end
        retryUnless(outpost.x > castle.x + 100 and (outpost.x - castle.x) ^ 2 + (outpost.y - castle.y) ^ 2 < 500 ^ 2, "the first outpost is far from the home castle")
    end
    return land
end

return function(id, outposts, plan, first)  -- tries again with other random numbers if there isn't enough space
    local reason
    for attempt = first or 0, 60 do
        local isDone, land = pcall(grow, id, outposts, plan, id * 7919 + 5 + attempt * 104729)
        if isDone then return land end
        if type(land) ~= "table" then error(land, 0) end
        reason = land.why
    end
    error("land " .. id .. ": " .. reason)
end
