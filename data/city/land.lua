-- The ground of the city map: land, sea, mountains, the town with its streets and walls. It is drawn once in points of the
-- map and cut into tiles; a small one of the whole lies below them until they are loaded.
local draw = require("draw")
local plots = require("plots")
local solid = require("solid")
local path = draw.path

local size, scale, tile = {plots.width, plots.height}, 0.76, 1024
local things = {}  -- {left, top, right, bottom, shapes}, in the picture's points, from the top

local function put(x, y, reachX, reachY, shapes) things[#things + 1] = {x - reachX, y - reachY, x + reachX, y + reachY, shapes} end
local function everywhere(shapes) put(0, 0, 1e6, 1e6, shapes) end
local function px(x, y) return x * scale, (size[2] - y) * scale end

local random, reseed = require("chance")(20011)

local function outline(points)
    local d = ""
    for i, p in ipairs(points) do d = d .. (i == 1 and "M" or "L") .. ("%.0f %.0f "):format(px(p[1], p[2])) end
    return d .. "Z"
end
-- A soft closed line through the points.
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
-- A stretch of the slanted grid.
local function block(a1, a2, b1, b2, fill, line, width)
    return path(outline({{plots.point(a1, b1)}, {plots.point(a2, b1)}, {plots.point(a2, b2)}, {plots.point(a1, b2)}}), fill, line, width)
end
local function cell(x, y)  -- the way back
    local sum, difference = (y - 1184) / 115, (x - 1500) / 230
    return (sum + difference) / 2, (sum - difference) / 2
end

local function compose()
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
    everywhere(block(left, right, low, high, "sand/0.55", "amber/0.3", 3))
    local function road(a1, a2, b1, b2) return block(a1, a2, b1, b2, "sand", "amber/0.55", 3) end
    for a = left + 0.5, right - 0.5 do everywhere(block(a - 0.07, a + 0.07, low, high, "cream/0.6")) end
    for b = -2.5, 3.5 do everywhere(block(left, right, b - 0.07, b + 0.07, "cream/0.6")) end
    everywhere(road(-9, right, -0.63, -0.37) .. road(-2.6, -2.44, -4.4, 3) .. road(0.42, 0.58, low, high))
    for _ = 1, 150 do  -- stones of the main road
        local x, y = px(plots.point(random(-8, right), random(-0.6, -0.4)))
        put(x, y, 12, 8, ('<ellipse cx="%.0f" cy="%.0f" rx="%.1f" ry="%.1f" fill="%s" fill-opacity="0.5"/>'):format(x, y, random(3, 8), random(2, 4), solid.hex("amber")))
    end

    -- Mountains along the upper edge
    local function mountain(x, y, w, h)
        local sx, sy = px(x, y)
        w, h = w * scale, h * scale
        put(sx, sy - h / 2, w, h, path(("M%.0f %.0f L%.0f %.0f L%.0f %.0f L%.0f %.0f L%.0f %.0f Z"):format(sx - w, sy, sx - w * 0.45, sy - h * 0.55, sx, sy - h, sx + w * 0.4, sy - h * 0.5, sx + w, sy), {"mist", "iron"}, "ink", 3)
            .. path(("M%.0f %.0f L%.0f %.0f L%.0f %.0f L%.0f %.0f L%.0f %.0f Z"):format(sx, sy - h, sx + w * 0.4, sy - h * 0.5, sx + w, sy, sx + w * 0.2, sy, sx - w * 0.06, sy - h * 0.5), "slate/0.45")
            .. path(("M%.0f %.0f L%.0f %.0f l%.0f %.0f l%.0f %.0f l%.0f %.0f l%.0f %.0f Z"):format(sx, sy - h, sx - w * 0.24, sy - h * 0.76, w * 0.12, h * 0.04, w * 0.1, -h * 0.05, w * 0.1, h * 0.06, w * 0.1, -h * 0.09), "white"))
    end
    everywhere(draw.box(0, 0, size[1] * scale, 190, 0, "iron"))
    for row = 2, 0, -1 do
        for i = 0, 13 do mountain(i * 300 + row % 2 * 150 + random(-60, 60), 2320 + row * 130 + random(-40, 30) - (i < 3 and 120 or 0), random(200, 280), random(230, 380)) end
    end

    -- Trees, flowers and rocks where nothing else stands, from behind to the front
    local spots = {}
    local function isFree(x, y)
        local a, b = cell(x, y)
        if a > left - 0.3 and a < right + 0.25 and b > low - 0.3 and b < high + 0.3 then return false end
        if b > -0.85 and b < -0.15 and a < 0 or a > -2.8 and a < -2.25 and b > -4.6 and b < 3.2 then return false end
        for _, plot in pairs(plots.cells) do if math.abs(a - plot[1]) < 0.55 and math.abs(b - plot[2]) < 0.55 then return false end end
        return not atSea(x, y) and y < (x < 900 and 2180 or 2290)
    end
    for _ = 1, 900 do
        local x, y = random(20, 3670), random(20, 2330)
        if isFree(x, y) then spots[#spots + 1] = {x, y, random(0, 1)} end
    end
    table.sort(spots, function(p, q) return p[2] > q[2] end)
    for _, spot in ipairs(spots) do
        local x, y = px(spot[1], spot[2])
        local kind, s = spot[3], random(26, 44)
        if kind < 0.52 then
            put(x, y - s, s, s * 1.6, ('<ellipse cx="%.0f" cy="%.0f" rx="%.0f" ry="%.0f" fill="#161a24" fill-opacity="0.18"/>'):format(x + 4, y, s * 0.6, s * 0.22) .. path(("M%.0f %.0f l0 %.0f"):format(x, y, -s * 0.5), nil, "bark", 6)
                .. path(("M%.0f %.0f l%.0f %.0f l%.0f 0 Z"):format(x, y - s * 1.7, s * 0.62, s * 1.35, -s * 1.24), {"leaf", "pine"}, "ink", 2.5))
        elseif kind < 0.82 then
            put(x, y - s, s, s * 1.6, ('<ellipse cx="%.0f" cy="%.0f" rx="%.0f" ry="%.0f" fill="#161a24" fill-opacity="0.18"/>'):format(x + 4, y, s * 0.6, s * 0.22) .. path(("M%.0f %.0f l0 %.0f"):format(x, y, -s * 0.7), nil, "bark", 6)
                .. draw.circle(x, y - s, s * 0.56, {"leaf", "pine"}, "ink", 2.5) .. draw.circle(x - s * 0.16, y - s * 1.2, s * 0.16, "white/0.2"))
        elseif kind < 0.9 then
            put(x, y, 30, 24, path(("M%.0f %.0f l8 -18 l16 -4 l12 14 l2 8 Z"):format(x - 18, y), {"cloud", "mist"}, "ink", 2.5))
        else
            local flowers = ""
            for i = 0, 4 do flowers = flowers .. draw.circle(x + random(-22, 22), y + random(-10, 10), 3.4, i % 2 == 0 and "cream" or "rose") end
            put(x, y, 30, 16, flowers)
        end
    end

    -- The town's walls, drawn in the buildings' measure
    local unit = 230 / 1.25
    local function wall(a, b, lengthA, lengthB)
        local x, y = px(plots.point(a, b))
        solid.place(0, 0)
        local thick, w, d = 12, lengthA * unit, lengthB * unit
        local shapes = solid.box(0, 0, 0, math.max(w, thick), math.max(d, thick), 30, solid.stone)
        for i = math.floor((w + d) / 24), 0, -1 do
            local at = w > 0 and math.floor(w / 24) - i or i
            shapes = shapes .. solid.box(w > 0 and at * 24 or 0, d > 0 and at * 24 or 0, 30, 11, 11, 9, solid.stone)
        end
        put(x, y, 1200, 1000, draw.at(x, y, 1.25 * scale, shapes))
    end
    local function tower(a, b)
        local x, y = px(plots.point(a, b))
        solid.place(0, 0)
        put(x, y - 60, 60, 130, draw.at(x, y, 1.25 * scale, solid.drum(6, 6, 0, 24, 62, solid.stone) .. solid.cone(6, 6, 62, 30, 42, solid.blue)))
    end
    tower(right, high)
    wall(right, low, 0, high - low)
    wall(left, high, right - left, 0)
    tower(left, high)
    tower(right, low)
    wall(left, -0.2, 0, high + 0.2)
    wall(left, low, 0, -0.82 - low)
    wall(left, low, right - left, 0)
    tower(left, low)
end

-- A part of the whole, from the top left, drawn at another measure.
local function part(x, y, w, h, shrink)
    local text = draw.picture(w * shrink, h * shrink, function()
        compose()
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
