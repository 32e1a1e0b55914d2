-- Converts the shape of a land to the tiles of the ground, the walkable cells, and the positions of all things.
local tiles, places, writer, navgrid = require("tiles"), require("places"), require("writer"), require("navgrid")
local tile, cell, area = 64, 32, 512
local artScale = 1 / 0.7  -- the game enlarges trees and rocks by this factor: their pictures are drawn for the camera's default distance

-- The picture of each kind of place; fields have one for each resource.
local pictures = {outpost = "outpost", playerfort = "castle", monster = "lair", transfer = "circle", bootcamp = "camp", attrschool = "school", brush = "tower", plot = "hermit",
    switch = "pillar", portal = "portal", secretdoor = "rocks_glitter"}
local fields = {"market", "granary", "quarry", "ironmine"}
local opened = {outpost = "outpost_open", fortress = "fortress_open", gatehouse = "gatehouse_open", hermit = "hermit_open", pillar = "pillar_lit"}
local function pictureOf(building)
    -- "gatehouse" if the road is vertical
    if building.tiles then return math.abs(building.visit[1] - building.x) < tile / 2 and "gatehouse" or "fortress" end
    if building.kind == "respoint" then return fields[(building.number - 20001) % 4 + 1] end
    if building.kind == "simple" then return building.hidden and "rocks" or "landmark" end
    return pictures[building.kind]
end

-- row: from `lands.lua`; pieces: the pictures of this land.
return function(land, row, style, pieces)
    local random = require("chance")(land.id * 31 + 7)
    local columns, width, height = land.columns, land.columns * tile, land.rows * tile
    local sheet = "map" .. land.id .. "/"
    local nature = require("nature")(land, style, pieces.landmark[1], row.between, row.closed)
    local edgeAt, isWall, isWater, isFloor, noise = nature.edgeAt, nature.isWall, nature.isWater, nature.isFloor, nature.noise
    local names, layers, roads, trails = require("layers")(land, style, nature)

    -- Walkable cells. Roads and bridges are always open.
    local wide, high = width / cell, height / cell
    local open, covered = {}, {}
    for line = 0, high - 1 do
        for column = 0, wide - 1 do
            open[line * wide + column] = roads[math.floor(line / 2) * columns + math.floor(column / 2)] ~= nil or not isWall(column * cell + cell / 2, height - line * cell - cell / 2)
        end
    end
    local function cellAt(x, y) return math.floor((height - y) / cell) * wide + math.floor(x / cell) end
    local function tileAt(x, y) return math.floor((height - y) / tile) * columns + math.floor(x / tile) end
    local function isBesideRoad(x, y)
        local at = tileAt(x, y)
        for dy = -columns, columns, columns do for dx = -1, 1 do if roads[at + dy + dx] then return true end end end
    end
    local function isOnTrail(x, y)
        for dx = -30, 30, 30 do if trails[tileAt(x + dx, y + 8)] then return true end end
    end

    -- Buildings. Their position is the front corner. Gates cover the road, other buildings the ground below their walls.
    local build, order, arts = {}, {}, {}
    local function cover(building, index, half)
        for _, t in ipairs(building.tiles or {}) do for k = 0, 3 do covered[(2 * t[2] + math.floor(k / 2)) * wide + 2 * t[1] + k % 2] = index - 1 end end
        if building.tiles or building.open then return end
        local gate = building.gate or {building.x - half, building.y, 2 * half, half}
        for x = math.floor(gate[1] / cell) * cell + cell / 2, gate[1] + gate[3], cell do
            for y = math.floor(gate[2] / cell) * cell + cell / 2, gate[2] + gate[4], cell do
                local isInside = ((x - building.x) / half) ^ 2 + ((y - building.y - half / 2) / (half / 2)) ^ 2 < 1
                if x > gate[1] and y > gate[2] and (building.gate or isInside) then covered[cellAt(x, y)] = index - 1 end
            end
        end
    end
    local clearing = 3  -- radius of the cleared fog around a place in relation to its picture's height, so that the roof is visible as well
    for index, building in ipairs(land.buildings) do
        local picture = pictureOf(building)
        local isLandmark = picture == "landmark"
        local art, folder = isLandmark and pieces.landmark or places[picture], isLandmark and sheet or "places/"
        local half, id = art[1] * 0.36, land.id * 1000000 + building.number
        order[index], arts[index] = id, {art = art, name = picture}
        cover(building, index, half)
        local visit = {-half - 25, -10}  -- players stop beside the place's name
        if building.visit then visit = {building.visit[1] - building.x, building.visit[2] - building.y} elseif building.gate then visit = {0, half / 2} end
        -- The game draws particles to the right of a building's position, by half the distance from hintposL to hintposR. So buildings with particles
        -- have their position at the left corner.
        local left = (building.kind == "transfer" or building.kind == "secretdoor") and math.floor(half) or 0
        local function at(x, y) return ("%d,%d"):format(left + x, y) end
        build[id] = {
            x = building.x - left, y = building.y, anchorPoint = at(0, -2), movetarget = at(visit[1], visit[2]),
            hintposL = at(-math.floor(half), 40), hintposR = at(math.floor(half), 40), hintposT = at(0, art[2] - 20), hintposB = at(0, -60),
            radius = building.radius or clearing * art[2] + left, titleoffsety = 4 - math.floor(art[2] / 2),
            image = {{image = folder .. picture .. ".png", x = left - art[1] / 2, y = -(art[4] or places.foot), occupyImage = art.hasFlagPicture and folder .. picture .. "_held.png" or nil, alterimage = opened[picture] and folder .. opened[picture] .. ".png" or nil}},
            skyAnima = building.kind == "respoint" and "ui1" or nil, hidetitle = building.kind == "simple" or nil, undiscover = (building.kind == "playerfort" or building.hidden) or nil,
            partical = building.kind == "transfer" and "particles/secret.particle" or nil, soundid = building.kind == "respoint" and 1 or nil,
        }
    end

    -- Trees and rocks keep a distance from roads, water and buildings.
    local templates, entries = {}, {}
    local function isFree(x, y, room)
        if x < 40 or y < 30 or x > width - 40 or y > height - 60 or isBesideRoad(x, y) or isOnTrail(x, y) then return false end
        if isWater(x - room / 2, y) or isWater(x + room / 2, y) or isWater(x, y + room / 2) or isWater(x, y - room / 2) then return false end
        for index, building in ipairs(land.buildings) do
            if math.abs(x - building.x) < arts[index].art[1] / 2 + room / 2 and y - building.y > -130 and y - building.y < 150 then return false end
        end
        for _, place in ipairs(land.treasures) do
            if math.abs(x - place[1] - 36) < 70 and math.abs(y - place[2] - 20) < 60 then return false end
        end
        for _, ring in ipairs(land.rockRings) do
            if x > ring[1] - 60 and x < ring[1] + ring[3] + 60 and y > ring[2] - 60 and y < ring[2] + ring[4] + 40 then return false end
        end
        return math.abs(x - land.start[1]) > 90 or math.abs(y - land.start[2]) > 90
    end
    local function placePlant(name, x, y)
        local art = pieces[name]
        x, y = math.floor(x), math.floor(y)
        templates[name] = templates[name] or {image = {{image = sheet .. name .. ".png", x = -art[1] * artScale / 2, y = -art[4] * artScale}}}
        local key = math.floor(x / area) .. "_" .. math.floor(y / area)
        entries[key] = entries[key] or {}
        table.insert(entries[key], {gid = name, x = x, y = y})
        if name == "bush" then return end
        for dx = -10, 10, 10 do
            if covered[cellAt(x + dx, y)] == nil and not roads[tileAt(x + dx, y)] then open[cellAt(x + dx, y)] = false end
        end
    end

    for _, ring in ipairs(land.rockRings) do  -- a ring of rocks around a treasure box; its door is a building
        for x = ring[1] + 16, ring[1] + ring[3], cell do for y = ring[2] + 16, ring[2] + ring[4], cell do
            local isEdge = x < ring[1] + cell or y < ring[2] + cell or x > ring[1] + ring[3] - cell or y > ring[2] + ring[4] - cell
            if isEdge and not covered[cellAt(x, y)] then
                open[cellAt(x, y)] = false
                if (x + y) % 64 < 32 then placePlant("rock", x, y - 10) end
            end
        end end
    end

    -- Barriers. Large ones aren't placed near a border, because they would extend into the district.
    local stepX, stepY, jitter, every = style.walls[3], style.walls[4], style.walls[5] or 0.2, style.walls[6] or 1
    local tall = pieces.wall1[2] * artScale
    for y = stepY / 2, height - stepY / 2, stepY do
        for x = stepX / 2, width - stepX / 2, stepX do
            local px, py = x + random(-jitter, jitter) * stepX, y + random(-jitter, jitter) * stepY
            if isFloor(px, py) and not isBesideRoad(px, py) then
                local isClosed, edge = edgeAt(px, py)
                local isClear = not isClosed or math.floor(y / stepY) % every == 0
                for index, building in ipairs(land.buildings) do  -- barriers must not hide places
                    local dx, dy = math.abs(px - building.x), py - building.y
                    if dx < arts[index].art[1] * 0.45 + 40 and dy < 50 and dy > (arts[index].name == "landmark" and -0.95 or -0.7) * tall then isClear = false end
                end
                local isDeep, kind = isClosed or edge < land.wall - 110, random(0, 1)
                if isClear then placePlant(isClosed and kind > 0.88 and "tree2" or isDeep and (kind < 0.6 or every > 1) and "wall1" or "wall2", px, py) end
            end
        end
    end
    for y = 80, height - 80, 130 do  -- floating things
        for x = 90, width - 90, 170 do
            local px, py, isWide = x + random(-60, 60), y + random(-40, 40), random(0, 1) < 0.4
            for _, off in ipairs({{0, 0}, {-110, 0}, {110, 0}, {0, -70}, {0, 80}}) do isWide = isWide and isWater(px + off[1], py + off[2]) end
            if isWide and not isBesideRoad(px, py) then placePlant("afloat", px, py) end
        end
    end
    for y = height - 40, 20, -62 do
        for x = 30, width - 30, 74 do
            local px, py, kind = x + random(-30, 30), y + random(-24, 24), random(0, 1)
            local isWood = noise(px * 1.7, py * 1.7) > 1.1
            if random(0, 1) < (isWood and 0.5 or 0.09) and isFree(px, py, 70) and not isWall(px, py) then
                if isWood then placePlant(kind < 0.55 and "tree1" or kind < 0.85 and "tree2" or "bush", px, py)
                else placePlant(kind < 0.4 and "bush" or kind < 0.58 and "rock" or kind < 0.82 and "tree2" or "tree1", px, py) end
            end
        end
    end

    -- Each area that a building's picture extends into has an entry for the building. All but the first of these entries refer to the first one.
    for index, building in ipairs(land.buildings) do
        local art, first = arts[index].art, nil
        for ax = math.floor((building.x - art[1] / 2) / area), math.floor((building.x + art[1] / 2) / area) do
            for ay = math.floor(building.y / area), math.floor((building.y + art[2]) / area) do
                local key = ax .. "_" .. ay
                entries[key] = entries[key] or {}
                table.insert(entries[key], first and {gid = tostring(order[index]), refAreaTag = first[1], refAreaIdx = first[2]} or {gid = tostring(order[index]), x = building.x, y = building.y})
                first = first or {key, #entries[key]}
            end
        end
    end

    local treasure = {}
    for i, place in ipairs(land.treasures) do treasure[land.id * 1000 + i] = {x = place[1], y = place[2], image = "places/box.png"} end

    local obstacles = navgrid(wide, high, function(column, line) local at = line * wide + column return open[at] or covered[at] end)
    writer.text("worldmap/tiledmap/" .. land.id .. ".tmx", tiles.map(land, names, layers, obstacles))

    local digits, grid = {}, {obsid = order}
    for i = 0, wide * high - 1, 4 do
        local digit = 0
        for k = 0, 3 do digit = digit * 2 + (open[i + k] and 1 or 0) end
        digits[#digits + 1] = ("%X"):format(digit)
    end
    grid.data = table.concat(digits)
    for at, index in pairs(covered) do grid[at] = index end
    writer.text("worldmap/tiledmap/" .. land.id .. ".json", writer.json({
        width = width, height = height, tilewidth = cell, tileheight = cell, splitwidth = area, splitheight = area,
        properties = {startpos = ("%d,%d"):format(math.floor(land.start[1] / cell), math.floor((height - land.start[2]) / cell)), soundid = (land.id - 1) % 3 + 1},
        build = build, treasure = treasure, obsArea = entries, obsTmpl = templates, pathminigrid = grid}) .. "\n")
    return nature
end
