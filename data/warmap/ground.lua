-- Generates the land of a war map around its cities and roads: an island on which each country has its own kind of ground, with
-- mountains between the countries and woods away from roads.
local writer, terrain = require("writer"), require("terrain")
local tile, area = 64, 512

-- For each country: ground, plants, density of woods, rocks.
local lands = {
    {ground = "meadow", plants = {"tree1", "tree3", "bush2"}, woods = 0.26, rocks = "mountain1"},
    {ground = "sand", plants = {"cactus", "bush3", "rock3"}, woods = 0.12, rocks = "mesa"},
    {plants = {"tree1", "tree2", "bush1"}, woods = 0.5, rocks = "mountain1"},
    {ground = "snow", plants = {"snowfir", "snowfir", "rock1"}, woods = 0.34, rocks = "peak"},
    {ground = "meadow", plants = {"tree2", "bush1", "tree1"}, woods = 0.2, rocks = "mountain1", lakes = 0.5},
    {ground = "moor", plants = {"fir1", "rock2", "fir2"}, woods = 0.26, rocks = "mountain2"},
}

local random, reseed = require("chance")(1)
local function noise(x, y) return (math.sin(x / 230 + 1.7 * math.sin(y / 190)) + math.sin(y / 260 + 1.9 * math.sin(x / 330 + 1))) / 2 end
local function toRoad(x, y, a, b)
    local dx, dy = b.x - a.x, b.y - a.y
    local t = math.max(0, math.min(1, ((x - a.x) * dx + (y - a.y) * dy) / (dx * dx + dy * dy)))
    return math.sqrt((x - a.x - t * dx) ^ 2 + (y - a.y - t * dy) ^ 2)
end

return function(land, map, pieces)
    reseed(7 + map.id)
    local width, height = map.width, map.height
    local columns, rows = width / tile, height / tile
    local cities, byId, roads = land.citiesOf(map), {}, {}
    for _, city in ipairs(cities) do byId[city.id] = city.pos end
    for i, pair in ipairs(land.pairsOf(map, land.roads)) do roads[i] = {byId[pair[1]], byId[pair[2]]} end

    local sites, fiefs, castles = {}, land.sitesOf(map)
    for _, castle in ipairs(castles) do sites[#sites + 1] = castle.pos end
    for _, places in pairs(fiefs) do
        for _, place in ipairs(places) do sites[#sites + 1] = place end
    end

    local function clearance(x, y)  -- distance to the next road, city, castle or fief
        local nearest = math.huge
        for _, road in ipairs(roads) do nearest = math.min(nearest, toRoad(x, y, road[1], road[2])) end
        for _, city in ipairs(cities) do nearest = math.min(nearest, math.sqrt((x - city.pos.x) ^ 2 + ((y - city.pos.y) * 1.3) ^ 2) - 90) end
        for _, site in ipairs(sites) do nearest = math.min(nearest, math.sqrt((x - site.x) ^ 2 + ((y - site.y) * 1.3) ^ 2)) end
        return nearest
    end
    -- The country at that point, and the relative distance to the next country's land (0 at the border, 1 in the middle of the sector).
    local function countryAt(x, y)
        local u, v = (width / 2 - x) / width, (y - height / 2) / height
        local turn = (math.atan2(v, u) - math.pi / 2) / (2 * math.pi) * map.countries + 0.12 * noise(x * 1.3, y)
        local country = math.floor(turn + 0.5)
        return country % map.countries + 1, 1 - 2 * math.abs(turn - country), math.sqrt(u * u + v * v) * 2
    end
    local function isSea(x, y)
        local edge = math.min(x, y, width - x, height - y)
        return edge < 100 + 60 * noise(x * 1.9, y * 1.9) + 50 * noise(y * 4, x * 4) and clearance(x, y) > 40
    end
    local function isWater(x, y)
        if isSea(x, y) then return true end
        local country = countryAt(x, y)
        return noise(x * 1.4 + 900, y * 1.6) > 0.92 - (lands[country].lakes or 0) and clearance(x, y) > 90
    end
    local function has(ground)
        return function(x, y)
            local country, _, middle = countryAt(x, y)
            if middle < 0.3 + 0.05 * noise(y, x) then return ground == "earth" end
            return lands[country].ground == ground or ground == "earth" and noise(y * 1.5, x * 1.5) > 0.82
        end
    end

    -- Grass lies everywhere. Each other ground has 16 tiles (terrain.lua), which are chosen by the corners that it covers.
    local names, layers = {"grass", "meadow", "earth", "moor", "sand", "snow", "water"}, {grass = {}}
    for i = 1, columns * rows do layers.grass[i] = terrain.sets.grass + math.floor(random(0, 7.99)) end
    for _, name in ipairs(names) do
        if name ~= "grass" then
            local is, known, layer = name == "water" and isWater or has(name), {}, {}
            local function corner(column, row)
                local at = row * (columns + 1) + column
                if known[at] == nil then known[at] = is(column * tile, height - row * tile) end
                return known[at]
            end
            for row = 0, rows - 1 do
                for column = 0, columns - 1 do
                    local mask = (corner(column, row) and 1 or 0) + (corner(column + 1, row) and 2 or 0) + (corner(column, row + 1) and 4 or 0) + (corner(column + 1, row + 1) and 8 or 0)
                    layer[#layer + 1] = mask > 0 and terrain.sets[name] + mask or 0
                end
            end
            layers[name] = layer
        end
    end
    writer.text("campaignmap/map" .. map.id .. ".tmx", terrain.map(columns, rows, names, layers))

    -- Plants and mountains. A thing belongs to the area of its foot; other areas that it extends into refer to it.
    local entries, templates = {}, {}
    local function placePlant(name, x, y)
        local piece = pieces[name]
        local w, h = piece[1], piece[2]
        templates[name] = {image = {{image = piece.frame, x = -w / 2, y = -piece.foot}}}
        local home = {math.floor((x - w / 2) / area), math.floor(y / area)}
        local key = home[1] .. "_" .. home[2]
        entries[key] = entries[key] or {}
        table.insert(entries[key], {gid = name, x = math.floor(x), y = math.floor(y), width = w, height = h})
        local index = #entries[key]
        for ax = home[1], math.floor((x + w / 2) / area) do
            for ay = home[2], math.floor((y + h) / area) do
                local other = ax .. "_" .. ay
                if other ~= key then
                    entries[other] = entries[other] or {}
                    table.insert(entries[other], {refAreaTag = key, refAreaIdx = index})
                end
            end
        end
    end
    for y = height - 60, 60, -58 do
        for x = 60, width - 60, 76 do
            local px, py = x + random(-28, 28), y + random(-20, 20)
            local free = clearance(px, py + 20)
            if free > 62 and not (isWater(px - 30, py) or isWater(px + 30, py) or isWater(px, py + 30) or isWater(px, py - 30)) then
                local country, inside, middle = countryAt(px, py)
                local theme = lands[country]
                local border = inside < 0.12 and middle > 0.3 or math.abs(middle - 0.3 - 0.03 * noise(px, py)) < 0.035
                if border and free > 100 and clearance(px, py + 110) > 60 and random(0, 1) < 0.62 then
                    placePlant(theme.rocks, px, py)
                elseif random(0, 1) < theme.woods * (0.75 + 0.9 * noise(px * 2.1, py * 2.3 + 300)) then
                    placePlant(theme.plants[1 + math.floor(random(0, 2.99))], px, py)
                end
            end
        end
    end
    writer.text("campaignmap/map" .. map.id .. ".json", writer.json({obsArea = entries, obsTmpl = templates}) .. "\n")

    -- Roads are slightly winding.
    local step, ways, near = 64, {}, {}
    for i, road in ipairs(roads) do
        local a, b = road[1], road[2]
        local length = math.sqrt((b.x - a.x) ^ 2 + (b.y - a.y) ^ 2)
        local count, points, seen = math.floor(length / step + 0.5), {}, {}
        for k = 0, count do
            local t = k / count
            local aside = 9 * math.sin(t * math.pi * 3 + i) * math.sin(t * math.pi)
            local x, y = a.x + (b.x - a.x) * t - (b.y - a.y) / length * aside, a.y + (b.y - a.y) * t + (b.x - a.x) / length * aside
            points[k + 1] = {math.floor(x + 0.5), math.floor(y + 0.5)}
        end
        ways[i] = points
        local function touch(x, y)
            local key = math.floor(x / area) .. "_" .. math.floor(y / area)
            if seen[key] then return end
            seen[key], near[key] = true, near[key] or {}
            table.insert(near[key], i)
        end
        for k, point in ipairs(points) do
            touch(point[1], point[2])
            if k > 1 then touch((point[1] + points[k - 1][1]) / 2, (point[2] + points[k - 1][2]) / 2) end
        end
    end
    writer.text("campaignmap/map" .. map.id .. "_road.json", writer.json({area = near, road = ways}) .. "\n")
end
