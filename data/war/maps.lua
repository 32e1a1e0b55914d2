-- "config/war/map<id>.json": the positions of a map's cities, fiefs, roads, barriers and clouds.
local function json(value)
    if type(value) == "string" then return '"' .. value .. '"' end
    if type(value) ~= "table" then return string.format("%.14g", value) end
    if value[1] ~= nil or next(value) == nil then
        local items = {}
        for i, item in ipairs(value) do items[i] = json(item) end
        return "[" .. table.concat(items, ",") .. "]"
    end
    local keys, fields = {}, {}
    for key in pairs(value) do keys[#keys + 1] = key end
    table.sort(keys)
    for i, key in ipairs(keys) do fields[i] = '"' .. key .. '":' .. json(value[key]) end
    return "{" .. table.concat(fields, ",\n") .. "}"
end

local function pathKey(a, b) return math.min(a, b) * 4096 + math.max(a, b) end

return function(land, writer)
    local barrierRows = {}
    for _, map in ipairs(land.maps) do
        local config = {width = map.width, height = map.height, cities = {}, cityFarms = {}, paths = {}, area = {["1"] = {}}, cloud = {["1"] = {}}, barrier = {}}
        local behind = {[land.middle.id] = true}
        for country = 1, map.countries do
            for _, number in ipairs(land.behind) do behind[land.idOf(country, number)] = true end
        end
        local fiefs, castles = land.sitesOf(map)
        for _, city in ipairs(land.citiesOf(map)) do
            local picture = land.pictureOf(city)
            local wide, middle = picture[2], picture[4]
            local entry = {tmplid = city.id, pos = city.pos, icon = picture[1], imgoffset = {x = -wide / 2, y = -middle}, anchorT = {x = 0, y = -middle + 6},
                anchorB = {x = 0, y = 0}, flagpos = {x = wide * 0.23, y = middle * 0.4}}
            if city.kind == "lost" then entry.isLost = 1 end
            table.insert(config.cities, entry)
            if city.kind == "big" or city.kind == "capital" then
                local farms = {}
                for i, pos in ipairs(fiefs[city.id]) do
                    farms[i] = {tmplid = city.id * 100 + i, pos = pos, func = "farm", icon = "campaign/farm" .. i .. ".png",
                        imgoffset = {x = -44, y = -30}, upPos = {x = 44, y = -32}}
                end
                config.cityFarms[tostring(city.id)] = farms
            end
            if behind[city.id] then
                table.insert(config.area["1"], city.id)
                -- the cloud is nearer to the map's centre than the city, so that it doesn't cover barriers
                local wide, high = 700, 500
                local x, y = city.pos.x + (map.width / 2 - city.pos.x) * 0.38, city.pos.y + (map.height / 2 - city.pos.y) * 0.38
                table.insert(config.cloud["1"], {x = x - wide / 2, y = y - high / 2, width = wide, height = high, icon = "campaign/cloud" .. 1 + city.id % 3 .. ".png"})
            end
        end
        local icon, wide, _, middle = unpack(land.castle)
        for _, castle in ipairs(castles) do
            table.insert(config.cities, {tmplid = castle.id, type = 1, country = castle.country, pos = castle.pos, icon = icon, imgoffset = {x = -wide / 2, y = -middle},
                anchorT = {x = 0, y = -middle + 7}, anchorB = {x = 0, y = 0}})
        end
        for _, road in ipairs(land.pairsOf(map, land.roads)) do table.insert(config.paths, road[1] .. "," .. road[2]) end
        for i, road in ipairs(land.pairsOf(map, land.barriers)) do
            local key = pathKey(road[1], road[2])
            table.insert(config.barrier, key)
            barrierRows[key] = barrierRows[key] or {cityA = math.min(road[1], road[2]), cityB = math.max(road[1], road[2]), name = T("荆棘路障", "Thorn barrier"),
                -- near a capital, the barrier has the lower picture, which doesn't cover the capital's name
                desc = T("击败守卫即可打通道路", "Beat its guards to open the road"), icon = "pathbreak" .. (road[1] <= map.countries and 1 or 1 + i % 2),
                iconWidth = 70, iconHeight = 58, iconOffsetX = 35, iconOffsetY = 23,
                monsterId = 390000 + (road[1] <= map.countries and 0 or 1 + i % 3), dropList = {{type = 1, param = 13, amount = 300}, {type = 1, param = 5, amount = 2000}}}
        end
        writer.text("config/war/map" .. map.id .. ".json", json(config) .. "\n")
    end
    local rows, keys = {}, {}
    for key in pairs(barrierRows) do keys[#keys + 1] = key end
    table.sort(keys)
    for i, key in ipairs(keys) do rows[i] = barrierRows[key] end
    writer.table("war/warpathbreak", rows)
    for i, level in ipairs {3, 15, 25, 35} do
        local team, soldiers = 12100 + level, {}
        for place, kind in ipairs {1201, 1202, 1206, 1203} do
            if place <= 1 + level / 3 then soldiers[place] = {tmplId = kind, level = level, star = math.floor(level / 20), count = 40 + 6 * level, initpos = place} end
        end
        writer.table("combatteam/" .. team, {name = T("路障守军", "Barrier guards"), hero = {tmplId = 221, star = 0, level = level, soldiers = 100, skills = {}}, soldiers = soldiers, weapons = {}})
        writer.table("worldmap/monster/" .. 389999 + i, {level = level, team1 = team, team2 = i > 1 and team or 0, team3 = 0})
    end
end
