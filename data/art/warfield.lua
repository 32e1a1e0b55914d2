-- Backgrounds of war battles: tiles of 1024 × 1024 that repeat horizontally without a seam, the wall between the two kinds of ground, and the village
-- of a city without a wall.
local draw = require("draw")
local nature, rampart = require("nature"), require("rampart")
local box, path, at = draw.box, draw.path, draw.at
local random, reseed = nature.random, nature.reseed

local size, horizon = 1024, 372
local depth = size - horizon
local function scaleAt(y) return 0.5 + (y - horizon) / depth end  -- scale of things at that y

-- Repeats shapes that cross the left or right edge at the opposite edge, so that tiles fit together.
local function repeatAcrossEdge(x, reach, shapes)
    return shapes .. (x < reach and at(size, 0, 1, shapes) or "") .. (x > size - reach and at(-size, 0, 1, shapes) or "")
end

-- The sky is the same for all grounds, because two grounds meet at the wall.
local function sky()
    local out = box(0, 0, size, horizon + 60, 0, {"sky", "cream"})
    for i = 0, 3 do out = out .. nature.cloud(130 + i * 250, random(140, horizon - 110), random(0.5, 0.9)) end
    return out .. nature.hills(size, horizon - 46, 20, 2, "mist") .. nature.hills(size, horizon - 18, 12, 3, "iron~mist+1")
end

-- The road on which the armies meet, with the ruts of carts.
local function road(fill, edge)
    local function line(y, swing, waves)
        local d = ("M0 %.1f"):format(y)
        for x = 32, size, 32 do d = d .. (" L%d %.1f"):format(x, y + swing * math.sin(2 * math.pi * waves * x / size) * math.cos(2 * math.pi * x / size)) end
        return d
    end
    local upper, lower = line(570, 5, 5), line(704, 7, 4)
    local back = {}
    for x, y in lower:gmatch("[ML](%S+) (%S+)") do table.insert(back, 1, "L" .. x .. " " .. y) end
    local out = path(upper .. table.concat(back) .. "Z", fill) .. path(upper, nil, edge .. "/0.55", 3) .. path(lower, nil, edge .. "/0.7", 4)
    for _, y in ipairs({608, 654}) do out = out .. path(line(y, 3, 3), nil, edge .. "/0.22", 9) end
    return out
end

local function outside(name)
    return function()
        reseed(1006)
        local land = nature.useLand(name)
        local out = sky() .. box(0, horizon, size, depth, 0, land.field)
        for i = 0, 15 do
            local y = horizon + 30 + (i / 15) ^ 1.4 * (depth - 40)
            local x, wide = random(0, size), random(70, 130) * scaleAt(y)
            out = out .. repeatAcrossEdge(x, wide * 1.2, nature.patch(x, y, wide, i % 3 == 0 and "soildark/0.2" or "glade/0.3"))
        end
        for i = 0, 23 do
            local row = i % 2
            local x, y = i * 43 + random(-12, 12), horizon + 4 + row * 15 + random(0, 5)
            local scale = (0.46 + 0.16 * row) * random(0.85, 1.1)
            out = out .. repeatAcrossEdge(x, 60, nature.plant(land.trees, x, y, scale, i * 7 % 5))
        end
        out = out .. road("lane/0.8", "lanedeep")
        for i = 0, 60 do
            local x, y = random(0, size), horizon + 40 + (i / 60) ^ 1.3 * (depth - 50)
            if y < 556 or y > 716 then out = out .. repeatAcrossEdge(x, 40, i % 9 == 4 and nature.pebbles(x, y, scaleAt(y)) or nature.mark(land, x, y, scaleAt(y))) end
        end
        for i = 1, 4 do out = out .. nature.plant(land.low, i * 255 - 195 + random(0, 80), horizon + 26 + i % 2 * 8, 0.6, i) end
        out = out .. box(0, 740, size, size - 740, 0, {"soildeep/0", "soildeep/0.75"})
        -- Plants near the viewer are dark.
        for i = 0, 7 do
            local x, y, scale = i * 128 + random(0, 44), 884 + i * 5 % 3 * 28, 1.1 + i * 7 % 4 * 0.14
            out = out .. repeatAcrossEdge(x, 90, draw.tint("#747c98", function() return nature.plant(land.low, x, y, scale, i * 2 % 5) end))
        end
        return out
    end
end

-- A cottage with its gable to the front and its long side to the right.
local function cottage(x, y, scale, wall, roof, low)
    local w, h, top, back, rise = 44, low and 26 or 34, 30, 46, 15
    return at(x, y, scale, draw.oval(w * 0.9, -3, 62, 12, "ink/0.2")
        .. path(("M%g 0 L%g %g L%g %g L%g %g Z"):format(w, w + back, -rise, w + back, -rise - h, w, -h), wall .. "-2", "ink", 2.6)
        .. path(("M0 0 L%g 0 L%g %g L%g %g L0 %g Z"):format(w, w, -h, w / 2, -h - top, -h), wall, "ink", 2.6)
        .. path(("M%g %g L%g %g L%g %g L%g %g Z"):format(w / 2, -h - top - 5, w / 2 + back, -h - top - 5 - rise, w + back + 7, -h + 5 - rise, w + 7, -h + 5), {roof, roof .. "-2"}, "ink", 2.6)
        .. path(("M-7 %g L%g %g L%g %g"):format(-h + 5, w / 2, -h - top - 2, w + 7, -h + 5), nil, "ink", 9) .. path(("M-7 %g L%g %g L%g %g"):format(-h + 5, w / 2, -h - top - 2, w + 7, -h + 5), nil, roof .. "+1", 4)
        .. path(("M%g 0 L%g -17 Q%g -24 %g -17 L%g 0 Z"):format(w * 0.34, w * 0.34, w * 0.5, w * 0.66, w * 0.66), "bark", "ink", 2.2) .. box(w + 16, -rise - h * 0.42, 9, 10, 1, "gold", "ink", 2))
end
local walls, roofs = {"cream", "sand", "cream", "sand~cream"}, {"rose", "amber", "wine~rose", "rose"}
local function street(from, to, step, y, scale)
    local out = ""
    for x = from, to, step do
        local i = math.floor(x / step)
        out = out .. cottage(x + i * 37 % 19, y + i * 53 % 12, scale, walls[i % 4 + 1], roofs[i * 5 % 7 % 4 + 1], i % 3 == 0)
    end
    return out
end

local pavement = {"#e2cfa2", "#c8a878", "#93714f"}
-- Slabs of a pavement between x = `first` and `last`. If its left edge is slanted, `begin` returns the x of that edge for a y.
local function paving(first, last, begin)
    local out = ""
    for row = 0, 12 do
        local y, high = horizon + 40 + row * (20 + row * 2.4), 20 + row * 5
        out = out .. path(("M%.0f %.0f L%d %.0f"):format(begin and begin(y) or first, y, last, y), nil, "bark/0.22", 2)
        for i = 0, 15 do
            local x = first + i * 64 + row % 2 * 32 + 8
            if x < last and (not begin or x > begin(y)) then
                if (i * 5 + row * 3) % 7 == 0 and x + 64 < last then out = out .. box(x, y, 64, high, 0, (i + row) % 2 == 0 and "cream/0.16" or "bark/0.1") end
                out = out .. path(("M%d %.0f l0 %.0f"):format(x, y, high), nil, "bark/0.2", 2)
            end
        end
    end
    local function left(y) return begin and begin(y) or first end
    return out .. path(("M%.0f 572 L%d 572 L%d 702 L%.0f 702 Z"):format(left(572), last, last, left(702)), "cream/0.2") .. path(("M%.0f 572 L%d 572 M%.0f 702 L%d 702"):format(left(572), last, left(702), last), nil, "bark/0.5", 3)
        .. path(("M%.0f 740 L%d 740 L%d %d L%.0f %d Z"):format(left(740), last, last, size, left(size), size), {"ink/0", "ink/0.4"})
end
local function inside()
    reseed(1007)
    return sky() .. box(0, horizon - 10, size, depth + 10, 0, pavement) .. paving(0, size)
        .. street(10, size - 110, 112, horizon + 6, 0.95) .. street(40, size - 140, 142, horizon + 40, 1.25)
end

-- The village of a city without a wall. Its foot is the upper edge of the road.
local function village(name)
    return function()
        reseed(1008)
        local land = nature.useLand(name)
        local out = ""
        for _, tree in ipairs({{60, 92, 0.8}, {236, 84, 0.85}, {420, 88, 0.9}, {600, 82, 0.8}, {742, 92, 0.9}}) do out = out .. nature.plant(land.trees, tree[1], tree[2], tree[3]) end
        out = out .. street(90, 700, 150, 112, 1) .. nature.plant(land.trees, 56, 176, 1.05, 0)
        local function fence(from, to, y)
            local rails, posts = path(("M%d %d L%d %d M%d %d L%d %d"):format(from, y - 12, to, y - 12, from, y - 22, to, y - 22), nil, "ink", 8) .. path(("M%d %d L%d %d M%d %d L%d %d"):format(from, y - 12, to, y - 12, from, y - 22, to, y - 22), nil, "amber~bark", 3.5), ""
            for x = from, to, 26 do posts = posts .. box(x - 4, y - 32, 8, 34, 2, "sand~bark", "ink", 2.4) end
            return rails .. posts
        end
        return out .. fence(84, 188, 184) .. street(200, 640, 215, 204, 1.45) .. nature.plant(land.low, 372, 216, 1) .. fence(548, 600, 208) .. nature.plant(land.low, 140, 212, 0.9) .. nature.plant(land.trees, 748, 208, 1.15, 0)
    end
end

local wallTop, wallHeight, wallWidth = 296, 660, 500  -- the part of the tile that is drawn; no screen shows the rest
-- The wall, with pavement and houses up to the edge of the ground inside.
local function wall()
    local edge = rampart.edge
    local function foot(y) return (rampart.at(y, 0, 0.8)) end
    return at(0, -wallTop, 1, path(("M%.1f %d L%d %d L%d %d L%.1f %d Z"):format(foot(horizon - 10), horizon - 10, edge, horizon - 10, edge, size, foot(size), size), pavement)
        .. paving(edge - 320, edge, foot) .. street(84, 270, 96, horizon + 6, 0.95) .. street(140, 220, 130, horizon + 40, 1.25) .. rampart.stretch(horizon, size * 1.2, 1))
end

-- A burning stone that flies to the right.
local function shot()
    return path("M2 9 L34 2 L34 16 Z", "amber/0.45") .. path("M14 9 L36 4 L36 14 Z", "gold/0.7") .. draw.circle(38, 9, 7, {"cloud", "iron"}, "ink", 2)
end

local pictures = {
    {"combat/map/background/trajectory", 48, 18, shot},
    {"combat/map/background/1005", wallWidth, wallHeight, wall},
    {"combat/map/background/1007", size, size, inside},
}
for _, name in ipairs({"meadow", "desert", "snow", "moor"}) do  -- one for each ground of a country (data/war/land.lua)
    table.insert(pictures, {"combat/map/background/1006" .. name, size, size, outside(name)})
    table.insert(pictures, {"combat/map/background/1008" .. name, 820, 226, village(name)})
end
return pictures
