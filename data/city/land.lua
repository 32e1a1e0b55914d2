-- The ground of the city map: land, sea, mountains, the town with its streets and walls. It is drawn once in map units and cut into
-- tiles. A small picture of the whole map is shown below them until they are loaded.
local draw = require("draw")
local plots = require("plots")
local solid = require("solid")
local hues, plants = require("hues"), require("plants")
local path = draw.path
hues.setColours({"#6cbf74", "#8ccf7e", "#5aa6d6", "#4d9a58"})

local size, scale, tile = {plots.width, plots.height}, 0.76, 1024
local things = {}  -- {left, top, right, bottom, shapes}, in pixels from the picture's upper left corner

local function put(x, y, reachX, reachY, shapes) things[#things + 1] = {x - reachX, y - reachY, x + reachX, y + reachY, shapes} end
local function everywhere(shapes) put(0, 0, 1e6, 1e6, shapes) end
local function px(x, y) return x * scale, (size[2] - y) * scale end

local random, reseed = require("chance")(20011)

local function outline(points)
    local d = ""
    for i, p in ipairs(points) do d = d .. (i == 1 and "M" or "L") .. ("%.0f %.0f "):format(px(p[1], p[2])) end
    return d .. "Z"
end
-- A closed, smooth line through the points.
local function blob(points)
    local n, d = #points, ""
    for i = 1, n do
        local p, q = points[i], points[i % n + 1]
        local mx, my = px((p[1] + q[1]) / 2, (p[2] + q[2]) / 2)
        if i == 1 then
            local o = points[n]
            d = ("M%.0f %.0f"):format(px((o[1] + p[1]) / 2, (o[2] + p[2]) / 2))
        end
        local cx, cy = px(p[1], p[2])
        d = d .. (" Q%.0f %.0f %.0f %.0f"):format(cx, cy, mx, my)
    end
    return d .. " Z"
end
-- A rectangle of the slanted grid.
local function block(a1, a2, b1, b2, fill, line, width)
    return path(outline({{plots.point(a1, b1)}, {plots.point(a2, b1)}, {plots.point(a2, b2)}, {plots.point(a1, b2)}}), fill, line, width)
end
local function cell(x, y)  -- converts a point of the map to its a and b on the slanted grid
    local middleX, middleY = plots.point(0, 0)
    local sum, difference = (y - middleY) / 115, (x - middleX) / 230
    return (sum + difference) / 2, (sum - difference) / 2
end

local function compose(isSmall)
    things = {}
    reseed(20011)
    -- Land
    everywhere(draw.box(0, 0, size[1] * scale, size[2] * scale, 0, "leaf"))
    for _ = 1, 70 do
        local x, y = px(random(0, size[1]), random(0, size[2]))
        local w = random(90, 260)
        put(x, y, w, w, ('<ellipse cx="%.0f" cy="%.0f" rx="%.0f" ry="%.0f" fill="%s" fill-opacity="0.1"/>'):format(x, y, w, w * 0.45, solid.hex(random(0, 1) < 0.6 and "pine" or "gold")))
    end

    -- The sea in the lower right, with its beach
    local function coast(out)
        return {{3900, 1330 + out}, {3560 - out * 0.4, 1130 + out}, {3420 - out, 900 + out}, {3080 - out, 780 + out}, {2860 - out, 560 + out}, {2480 - out, 470 + out}, {2260 - out, 250 + out}, {1960 - out, 130 + out}, {1800 - out, -200}, {3900, -200}}
    end
    local sea = coast(0)
    everywhere(path(blob(coast(60)), "sand") .. path(blob(coast(22)), "cream/0.8") .. path(blob(sea), {"sky", "sea"}) .. path(blob(coast(-60)), "sea/0.25") .. path(blob(coast(-160)), "sea/0.3"))
    local function atSea(x, y)
        for _, p in ipairs(sea) do if p[1] < 3800 and x > p[1] - 70 and y < p[2] + 90 then return true end end
        return x > 3420 and y < 1280
    end
    for _ = 1, 90 do
        local x, y = random(2100, 3690), random(0, 1000)
        if y < (x - 2100) * 0.62 - 60 then
            local sx, sy = px(x, y)
            put(sx, sy, 30, 10, path(("M%.0f %.0f q7 -6 14 0 q7 6 14 0"):format(sx, sy), nil, "white/0.45", 2.5))
        end
    end

    -- Roads: the main one through the gate, streets between the houses
    local left, right, low, high = unpack(plots.wall)
    everywhere(block(left, right, low, high, "soillight"))
    local roads = {{-9, right, -0.63, -0.37}, {-2.6, -2.44, -5.05, 4}}
    for a = 0.5, 2.5 do roads[#roads + 1] = {a - 0.07, a + 0.07, low, high} end
    for b = -2.5, 2.5 do roads[#roads + 1] = {left, right, b - 0.07, b + 0.07} end
    for _, look in ipairs({{"amber~sand", 7}, {"sand+3", 1}}) do  -- all edges before all fillings, so that crossing roads merge
        for _, road in ipairs(roads) do everywhere(block(road[1], road[2], road[3], road[4], look[1], look[1], look[2])) end
    end
    for _ = 1, 150 do  -- stones of the main road
        local x, y = px(plots.point(random(-8, right), random(-0.6, -0.4)))
        put(x, y, 12, 8, ('<ellipse cx="%.0f" cy="%.0f" rx="%.1f" ry="%.1f" fill="%s" fill-opacity="0.35"/>'):format(x, y, random(3, 8), random(2, 4), solid.hex("amber")))
    end

    -- Mountains along the upper edge
    local function mountain(x, y, w, h)
        local sx, sy = px(x, y)
        local function line(...)
            local d = ""
            for i, p in ipairs({...}) do d = d .. (i == 1 and "M%.0f %.0f" or "L%.0f %.0f"):format(sx + w * scale * p[1], sy - h * scale * p[2]) end
            return d
        end
        local foot, end1, tip, a, b, c, d, end2 = {-1, -0.1}, {-0.5, 0.44}, {0, 1}, {0.15, 0.8}, {0.3, 0.7}, {0.5, 0.4}, {0.76, 0.27}, {1, -0.1}
        local ridge = line(foot, {-0.74, 0.3}, end1, {-0.3, 0.74}, {-0.13, 0.8}, tip, a, b, c, d, end2)
        put(sx, sy - h * scale / 2, w * scale, h * scale, path(ridge .. "Z", {"cloud~mist", "mist", "mist~iron", "pine"}) .. path(line(tip, a, b, c, d, end2, {0.3, -0.1}, {0.2, 0.28}, {-0.05, 0.46}, {0.07, 0.72}) .. "Z", {"iron~mist", "iron", "iron", "pine-2"})
            .. path(line(end1, {-0.36, 0.3}, {-0.42, 0.08}) .. line(c, {0.42, 0.26}, {0.52, 0.1}), nil, "iron-2", 2.5) .. path(line(tip, {-0.13, 0.8}, {-0.24, 0.76}, {-0.16, 0.62}, {-0.08, 0.7}, {0, 0.58}, {0.07, 0.72}, {0.14, 0.62}, {0.2, 0.77}, a) .. "Z", "white") .. path(line(tip, {0.07, 0.72}, {0.14, 0.62}, {0.2, 0.77}, a) .. "Z", "cloud")
            .. path(ridge, nil, "ink", 3))
    end
    everywhere(draw.box(0, 0, size[1] * scale, 190, 0, "iron~mist"))
    for row = 2, 0, -1 do
        for i = 0, 13 do mountain(i * 300 + row % 2 * 150 + random(-60, 60), 2320 + row * 130 + random(-40, 30) - (i < 3 and 120 or 0), random(200, 280), random(230, 380)) end
    end

    -- Trees, flowers and rocks on free ground, from back to front
    local spots = {}
    local function isFree(x, y)
        local a, b = cell(x, y)
        if a > left - 0.45 and a < right + 0.25 and b > low - 0.3 and b < high + 0.3 then return false end
        if b > -0.85 and b < -0.15 and a < 0 or a > -2.8 and a < -2.25 and b > -5.2 and b < 4.2 then return false end
        for _, plot in pairs(plots.cells) do if math.abs(a - plot[1]) < 0.55 and math.abs(b - plot[2]) < 0.55 then return false end end
        return not atSea(x, y) and y < (x < 900 and 2180 or 2290)
    end
    for _ = 1, 900 do
        local x, y = random(20, 3670), random(20, 2330)
        if isFree(x, y) then spots[#spots + 1] = {x, y, random(0, 1)} end
    end
    for a = 0, 3 do  -- groves where no house has been built yet; the plate of a new house hides them
        for b = -3, 3 do
            for _ = 1, 3 do
                local x, y = plots.point(a + random(-0.16, 0.16), b + random(-0.16, 0.16))
                spots[#spots + 1] = {x, y - 24, random(0, 1.1), 0.62}
            end
        end
    end
    table.sort(spots, function(p, q) return p[2] > q[2] end)
    local kinds = {{0.3, plants.fir("crown")}, {0.45, plants.poplar("crown")}, {0.78, plants.leafy("crown")}, {0.84, plants.blossom("crown")}}
    for _, spot in ipairs(spots) do
        local x, y = px(spot[1], spot[2])
        local kind, size = spot[3], random(0.75, 1.1) * (spot[4] or 1)
        local plant
        for _, row in ipairs(kinds) do plant = plant or kind < row[1] and row[2] end
        if plant then
            put(x, y - 40, 60, 80, draw.at(x, y, size, isSmall and draw.oval(0, -44, 26, 34, "crowndark") or plant[3]()))
        elseif kind < 0.9 then
            put(x, y, 30, 24, path(("M%.0f %.0f l8 -18 l16 -4 l12 14 l2 8 Z"):format(x - 18, y), {"cloud", "mist"}, "ink", 2.5))
        else
            local flowers = ""
            for i = 0, 4 do flowers = flowers .. draw.circle(x + random(-22, 22), y + random(-10, 10), 3.4, i % 2 == 0 and "cream" or "rose") end
            put(x, y, 30, 16, flowers)
        end
    end

    -- The town's walls, in the scale of the buildings
    local unit = 230 / 1.25
    local function wall(a, b, lengthA, lengthB)
        local x, y = px(plots.point(a, b))
        solid.place(0, 0)
        local thick, w, d = 12, lengthA * unit, lengthB * unit
        put(x, y, 1400, 1000, draw.at(x, y, 1.25 * scale, solid.drawWithShadow(function()
            local shapes = solid.box(0, 0, 0, math.max(w, thick), math.max(d, thick), 30, solid.stone)
            for i = math.floor((w + d) / 24), 0, -1 do
                local at = w > 0 and math.floor(w / 24) - i or i
                shapes = shapes .. solid.box(w > 0 and at * 24 or 0, d > 0 and at * 24 or 0, 30, 11, 11, 9, solid.stone)
            end
            return shapes
        end)))
    end
    local function tower(a, b)
        local x, y = px(plots.point(a, b))
        solid.place(0, 0)
        put(x, y - 60, 60, 130, draw.at(x, y, 1.25 * scale, solid.drawWithShadow(function() return solid.drum(6, 6, 0, 24, 62, solid.stone) .. solid.cone(6, 6, 62, 30, 42, solid.blue) end)))
    end
    wall(right, low, 0, high - low)
    wall(left, high, right - left, 0)
    tower(right, high)
    tower(left, high)
    tower(right, low)
    wall(left, -0.2, 0, high + 0.2)
    wall(left, low, 0, -0.82 - low)
    wall(left, low, right - left, 0)
    tower(left, low)
end

-- A part of the whole map, from the top left, in another scale.
local function part(x, y, w, h, shrink)
    local text = draw.picture(w * shrink, h * shrink, function()
        compose(shrink < 1)
        local shapes = {}
        for _, thing in ipairs(things) do
            if thing[1] < x + w and thing[3] > x and thing[2] < y + h and thing[4] > y then shapes[#shapes + 1] = thing[5] end
        end
        return draw.at(-x * shrink, -y * shrink, shrink, table.concat(shapes))
    end)
    return (text:gsub("<svg ", '<svg data-density="1" ', 1))
end

local width, height = size[1] * scale, size[2] * scale
local pictures = {["icon/city/minibg"] = part(0, 0, width, height, 1 / 8)}
for column = 0, math.ceil(width / tile) - 1 do
    for row = 0, math.ceil(height / tile) - 1 do  -- rows count upwards
        pictures[("icon/city/bg_%d_%d"):format(column, row)] = part(column * tile, height - (row + 1) * tile, tile, tile, 1)
    end
end
return pictures
