-- Turns the shape of the land into the ground's tiles, the cells where one can walk, and what stands where.
local scenery = require("scenery")
local writer = require("writer")
local tile, cell, area = 64, 32, 512

local random = require("chance")(7)
local function toLine(x, y, points)  -- distance to a line through several points
    local nearest = math.huge
    for i = 1, #points - 1 do
        local a, b = points[i], points[i + 1]
        local dx, dy = b[1] - a[1], b[2] - a[2]
        local t = math.max(0, math.min(1, ((x - a[1]) * dx + (y - a[2]) * dy) / (dx * dx + dy * dy)))
        nearest = math.min(nearest, math.sqrt((x - a[1] - t * dx) ^ 2 + (y - a[2] - t * dy) ^ 2))
    end
    return nearest
end
local function noise(x, y) return math.sin(x / 210 + math.sin(y / 170)) + math.sin(y / 240 + 2 * math.sin(x / 310)) end

return function(land, terrain)
    local columns, rows = land.columns, land.rows
    local width, height = columns * tile, rows * tile

    local function isWater(x, y)
        if toLine(x, y, land.river) < land.river.width then return true end
        for _, lake in ipairs(land.lakes) do
            if ((x - lake[1]) / lake[3]) ^ 2 + ((y - lake[2]) / lake[4]) ^ 2 < 1 then return true end
        end
        return false
    end
    local function isEarth(x, y) return toLine(x, y, land.ridge) < land.ridge.width + 60 * noise(y, x) / 2 end
    local function isMeadow(x, y) return noise(x, y) > 0.75 end

    -- Roads, as the sides through which each tile is left.
    local roads = {}
    local function join(column, row, side) roads[row * columns + column] = bit.bor(roads[row * columns + column] or 0, side) end
    for _, corners in ipairs(land.roads) do
        for i = 1, #corners - 1 do
            local column, row = corners[i][1], corners[i][2]
            local dx, dy = corners[i + 1][1] - column, corners[i + 1][2] - row
            dx, dy = dx == 0 and 0 or dx / math.abs(dx), dy == 0 and 0 or dy / math.abs(dy)
            while column ~= corners[i + 1][1] or row ~= corners[i + 1][2] do
                join(column, row, dx > 0 and 2 or dx < 0 and 8 or dy > 0 and 4 or 1)
                column, row = column + dx, row + dy
                join(column, row, dx > 0 and 8 or dx < 0 and 2 or dy > 0 and 1 or 4)
            end
        end
    end

    local function corners(is, column, row)
        local mask = 0
        for i = 0, 3 do if is((column + i % 2) * tile, height - (row + math.floor(i / 2)) * tile) then mask = mask + 2 ^ i end end
        return mask
    end
    local water, layers = {}, {grass = {}, meadow = {}, earth = {}, water = {}, road = {}}
    for row = 0, rows - 1 do
        for column = 0, columns - 1 do
            local at = row * columns + column
            water[at] = corners(isWater, column, row)
            local function put(layer, kind, shape) layers[layer][at + 1] = shape > 0 and terrain.sets[kind] + shape or 0 end
            layers.grass[at + 1] = terrain.sets.grass + math.floor(random(0, 7.99))
            put("meadow", "meadow", corners(isMeadow, column, row))
            put("earth", "earth", corners(isEarth, column, row))
            put("water", "water", water[at])
            put("road", water[at] > 0 and "bridge" or "road", roads[at] or 0)
        end
    end

    writer.text("worldmap/tiledmap/" .. land.id .. ".tmx", terrain.map(columns, rows, {"grass", "meadow", "earth", "water", "road"}, layers))

    -- Where one can walk: the quarter of a tile belongs to its corner; roads and bridges are open.
    local wide, high = width / cell, height / cell
    local open, covered = {}, {}
    for row = 0, high - 1 do
        for column = 0, wide - 1 do
            local at = math.floor(row / 2) * columns + math.floor(column / 2)
            local quarter = 2 ^ (column % 2 + 2 * (row % 2))
            open[row * wide + column] = roads[at] ~= nil or bit.band(water[at], quarter) == 0
        end
    end
    local function cellAt(x, y) return math.floor((height - y) / cell) * wide + math.floor(x / cell) end
    local function toRoad(x, y)
        local column, row = math.floor(x / tile), math.floor((height - y) / tile)
        for dy = -1, 1 do for dx = -1, 1 do if roads[(row + dy) * columns + column + dx] then return true end end end
    end

    -- Buildings. Their front corner is their place.
    local build, order = {}, {}
    for index, building in ipairs(land.buildings) do
        local number, kind, picture, place, gate = building[1], building[2], building[3], building[4], building.gate
        local id, art = land.id * 1000000 + number, scenery[picture]
        local half, top = art[1] * 0.36, art[1] * 0.36
        order[index] = id
        for row = 0, high - 1 do
            for column = 0, wide - 1 do
                local x, y = column * cell + cell / 2 - place[1], height - row * cell - cell / 2 - place[2] - top / 2
                local inGate = gate and x + place[1] > gate[1] and x + place[1] < gate[1] + gate[3] and y + place[2] + top / 2 > gate[2] and y + place[2] + top / 2 < gate[2] + gate[4]
                local at = row * wide + column
                if ((x / half) ^ 2 + (y / (top / 2)) ^ 2 < 1 or inGate) and not building.open and (open[at] or not inGate) then covered[at] = index - 1 end
            end
        end
        local held = (kind == "respoint" or kind == "bootcamp" or kind == "attrschool" or kind == "transfer") and "map1/" .. picture .. "_held.png" or nil
        build[id] = {
            x = place[1], y = place[2], anchorPoint = "0,-2", movetarget = gate and ("0,%d"):format(top / 2) or ("-%d,-10"):format(half + 25),  -- beside its name
            hintposL = ("-%d,40"):format(half), hintposR = ("%d,40"):format(half), hintposT = ("0,%d"):format(art[2] - 20), hintposB = "0,-60",
            radius = building.radius or 300, titleoffsety = 4 - math.floor(art[2] / 2),
            image = {{image = "map1/" .. picture .. ".png", x = -art[1] / 2, y = -scenery.foot, occupyImage = held}},
            skyAnima = kind == "respoint" and "ui1" or nil, hidetitle = kind == "simple" or nil, undiscover = kind == "playerfort" or nil,
            partical = kind == "transfer" and "particles/secret.particle" or nil, soundid = kind == "respoint" and 1 or nil,
        }
    end

    -- Trees and rocks keep off roads, water and buildings.
    local templates, entries = {}, {}
    local function isFree(x, y, room)
        if x < 40 or y < 30 or x > width - 40 or y > height - 60 or toRoad(x, y) or isWater(x - room / 2, y) or isWater(x + room / 2, y) or isWater(x, y + room / 2) or isWater(x, y - room / 2) then return false end
        for _, building in ipairs(land.buildings) do
            if math.abs(x - building[4][1]) < 130 + room / 2 and y - building[4][2] > -70 - room / 4 and y - building[4][2] < 150 then return false end
        end
        for _, place in ipairs(land.treasures) do
            if math.abs(x - place[1] - 36) < 70 and math.abs(y - place[2] - 20) < 60 then return false end
        end
        return math.abs(x - land.start[1]) > 90 or math.abs(y - land.start[2]) > 90
    end
    local function stand(name, x, y)
        local art, scale = scenery[name], 1 / 0.7
        templates[name] = templates[name] or {image = {{image = "map1/" .. name .. ".png", x = -art[1] * scale / 2, y = -scenery.foot * scale}}}
        local key = math.floor(x / area) .. "_" .. math.floor(y / area)
        entries[key] = entries[key] or {}
        table.insert(entries[key], {gid = name, x = math.floor(x), y = math.floor(y)})
        if name:match("^bush") then return end
        local reach = name:match("^mountain") and art[1] * scale * 0.42 or name == "rock2" and 60 or 10
        for dx = -reach, reach, 16 do
            for dy = 0, reach * 0.5, 16 do
                local at = cellAt(x + dx, y + dy)
                if covered[at] == nil and not roads[math.floor((height - y - dy) / tile) * columns + math.floor((x + dx) / tile)] then open[at] = false end
            end
        end
    end
    -- The ridge closes the way from the river to the map's edge.
    for x = land.ridge[1][1], width, 118 do
        for _, step in ipairs({70, 0}) do
            local at, y = x + step * 0.8, 0
            for i = 1, #land.ridge - 1 do
                local a, b = land.ridge[i], land.ridge[i + 1]
                if at >= a[1] and at <= b[1] then y = a[2] + (b[2] - a[2]) * (at - a[1]) / (b[1] - a[1]) end
            end
            local onRoad = false
            for dx = -100, 100, 50 do onRoad = onRoad or toRoad(at + dx, y) end
            if y > 0 and not onRoad then stand(random(0, 1) < 0.5 and "mountain1" or "mountain2", at, y + step - 40 + random(-14, 14)) end
        end
    end
    for y = height - 40, 20, -62 do
        for x = 30, width - 30, 74 do
            local px, py = x + random(-30, 30), y + random(-24, 24)
            local thick = 0
            for _, wood in ipairs(land.woods) do thick = math.max(thick, 1.15 - math.sqrt((px - wood[1]) ^ 2 + (py - wood[2]) ^ 2) / wood[3]) end
            local kind = random(0, 1)
            local north = py > 1400
            if random(0, 1) < math.max(thick, 0.07) and isFree(px, py, 70) then
                if toLine(px, py, land.ridge) < 230 then kind = kind < 0.5 and "rock1" or kind < 0.7 and "rock2" or "fir2"
                elseif thick <= 0.07 then kind = kind < 0.35 and "bush1" or kind < 0.55 and "bush2" or kind < 0.7 and "rock1" or kind < 0.85 and "tree3" or "tree1"
                elseif north then kind = kind < 0.55 and "fir1" or kind < 0.85 and "fir2" or "bush1"
                else kind = kind < 0.45 and "tree1" or kind < 0.8 and "tree2" or kind < 0.9 and "tree3" or "bush2" end
                stand(kind, px, py)
            end
        end
    end
    -- A building belongs to every area that its picture reaches into; the others refer to the first.
    for index, building in ipairs(land.buildings) do
        local art, place, first = scenery[building[3]], building[4], nil
        for ax = math.floor((place[1] - art[1] / 2) / area), math.floor((place[1] + art[1] / 2) / area) do
            for ay = math.floor(place[2] / area), math.floor((place[2] + art[2]) / area) do
                local key = ax .. "_" .. ay
                entries[key] = entries[key] or {}
                table.insert(entries[key], first and {gid = tostring(order[index]), refAreaTag = first[1], refAreaIdx = first[2]} or {gid = tostring(order[index]), x = place[1], y = place[2]})
                first = first or {key, #entries[key]}
            end
        end
    end

    -- Everything can be reached once the gates are open, and what lies behind them only then.
    local function reach(isOpen)
        local queue = {cellAt(land.start[1], land.start[2])}
        local reached = {[queue[1]] = true}
        for _, at in ipairs(queue) do
            for _, step in ipairs({at % wide < wide - 1 and 1 or 0, at % wide > 0 and -1 or 0, wide, -wide}) do
                local next = at + step
                if not reached[next] and isOpen(next) then
                    reached[next] = true
                    queue[#queue + 1] = next
                end
            end
        end
        return reached
    end
    local function isPlain(at) return open[at] and not covered[at] end
    local reached, before = reach(function(at) return open[at] or covered[at] end), reach(isPlain)
    for _, building in ipairs(land.buildings) do assert(reached[cellAt(building[4][1] - scenery[building[3]][1] * 0.36 - 25, building[4][2] - 10)], building[3] .. " " .. building[1] .. " can't be reached") end
    for _, place in ipairs(land.behind) do assert(not before[cellAt(place[1], place[2])], place[1] .. "," .. place[2] .. " can be reached past the gates") end
    local treasure = {}
    for i, place in ipairs(land.treasures) do
        assert(reached[cellAt(place[1] + 36, place[2] + 25)], "treasure " .. i .. " can't be reached")
        treasure[land.id * 1000 + i] = {x = place[1], y = place[2], image = "map1/box.png"}
    end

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
        properties = {startpos = ("%d,%d"):format(math.floor(land.start[1] / cell), math.floor((height - land.start[2]) / cell)), soundid = land.soundid},
        build = build, treasure = treasure, obsArea = entries, obsTmpl = templates, pathminigrid = grid}) .. "\n")
end
