-- The ground's tiles, 64 × 64 with a border of 2 pixels in their own colours, so that neighbouring tiles never bleed through.
--
-- Areas (meadow, earth, water) have 16 tiles by the corners that they cover: upper left 1, upper right 2, lower left 4, lower right 8.
-- Roads and bridges have 16 tiles by the sides that they reach: up 1, right 2, down 4, left 8.
local draw = require("draw")
local palette = require("palette")
local tile, margin, columns = 64, 2, 8
local low, high = -margin, tile + margin

local random, reseed = require("chance")(1)

local function band(d, color, width)  -- a line that ends at the tile's edge
    local name, opacity = color:match("^(%w+)/?([%d.]*)$")
    return ('<path d="%s" fill="none" stroke="%s" stroke-width="%g" stroke-opacity="%s"/>'):format(d, palette[name], width, opacity ~= "" and opacity or "1")
end
local function tufts(count, color, wide)
    local out = ""
    for _ = 1, count do out = out .. draw.path(("M%.0f %.0f l%g -6 l%g 5"):format(random(6, 54), random(14, 58), wide or 2, wide or 3), nil, color, 2) end
    return out
end
local function pebbles(count, color, size)
    local out = ""
    for _ = 1, count do out = out .. draw.circle(random(8, 56), random(8, 56), random(size * 0.6, size), color) end
    return out
end

-- Shapes of an area, by the corners of the tile that it covers: {shape, its outline inside the tile}. 6 and 9 are drawn as two single corners.
local rounded = {
    [1] = {"M-2 -2 L32 -2 L32 0 Q32 32 0 32 L-2 32 Z", "M32 -2 L32 0 Q32 32 0 32 L-2 32"},
    [2] = {"M66 -2 L32 -2 L32 0 Q32 32 64 32 L66 32 Z", "M32 -2 L32 0 Q32 32 64 32 L66 32"},
    [4] = {"M-2 66 L32 66 L32 64 Q32 32 0 32 L-2 32 Z", "M32 66 L32 64 Q32 32 0 32 L-2 32"},
    [8] = {"M66 66 L32 66 L32 64 Q32 32 64 32 L66 32 Z", "M32 66 L32 64 Q32 32 64 32 L66 32"},
    [3] = {"M-2 -2 L66 -2 L66 32 L64 32 C46 38 20 26 0 32 L-2 32 Z", "M66 32 L64 32 C46 38 20 26 0 32 L-2 32"},
    [12] = {"M-2 66 L66 66 L66 32 L64 32 C46 38 20 26 0 32 L-2 32 Z", "M66 32 L64 32 C46 38 20 26 0 32 L-2 32"},
    [5] = {"M-2 -2 L-2 66 L32 66 L32 64 C26 46 38 20 32 0 L32 -2 Z", "M32 66 L32 64 C26 46 38 20 32 0 L32 -2"},
    [10] = {"M66 -2 L66 66 L32 66 L32 64 C26 46 38 20 32 0 L32 -2 Z", "M32 66 L32 64 C26 46 38 20 32 0 L32 -2"},
    [14] = {"M66 -2 L32 -2 L32 0 Q32 32 0 32 L-2 32 L-2 66 L66 66 Z", "M32 -2 L32 0 Q32 32 0 32 L-2 32"},
    [13] = {"M-2 -2 L32 -2 L32 0 Q32 32 64 32 L66 32 L66 66 L-2 66 Z", "M32 -2 L32 0 Q32 32 64 32 L66 32"},
    [11] = {"M-2 -2 L66 -2 L66 66 L32 66 L32 64 Q32 32 0 32 L-2 32 Z", "M32 66 L32 64 Q32 32 0 32 L-2 32"},
    [7] = {"M-2 -2 L66 -2 L66 32 L64 32 Q32 32 32 64 L32 66 L-2 66 Z", "M32 66 L32 64 Q32 32 64 32 L66 32"},
}
local function area(corners, fills, shore, inside)
    if corners == 0 then return "" end
    local parts = corners == 6 and {rounded[2], rounded[4]} or corners == 9 and {rounded[1], rounded[8]} or {rounded[corners]}
    local out = ""
    for _, line in ipairs(shore) do for _, part in ipairs(parts) do out = out .. band(part[2], line[1], line[2]) end end
    for _, fill in ipairs(fills) do
        if corners == 15 then out = out .. draw.box(low, low, high - low, high - low, 0, fill) end
        for _, part in ipairs(parts) do out = out .. draw.path(part[1], fill) end
    end
    return out .. (corners == 15 and inside() or "")
end

-- The lines of a road that reaches these sides: each leads from the middle of one side to the middle of another.
local function lanes(sides)
    local has = {sides % 2 >= 1, sides % 4 >= 2, sides % 8 >= 4, sides >= 8}
    local list = {}
    local function add(a, b, d) if has[a] and has[b] then list[#list + 1] = d end end
    add(1, 3, "M32 -2 L32 66") add(2, 4, "M-2 32 L66 32")
    add(1, 2, "M32 -2 L32 0 Q32 32 64 32 L66 32") add(2, 3, "M32 66 L32 64 Q32 32 64 32 L66 32")
    add(3, 4, "M32 66 L32 64 Q32 32 0 32 L-2 32") add(4, 1, "M32 -2 L32 0 Q32 32 0 32 L-2 32")
    if #list == 0 then
        for side, d in ipairs({"M32 -2 L32 34", "M66 32 L30 32", "M32 66 L32 30", "M-2 32 L34 32"}) do add(side, side, d) end
    end
    return list
end
local function road(sides)
    local out, ways = "", lanes(sides)
    local isEnd = sides == 1 or sides == 2 or sides == 4 or sides == 8
    for _, look in ipairs({{"bark", 40}, {"sand", 33}, #ways == 1 and {"cream/0.35", 18} or nil}) do
        if isEnd then out = out .. draw.circle(32, 32, look[2] / 2, look[1]) end
        for _, d in ipairs(ways) do out = out .. band(d, look[1], look[2]) end
    end
    return out .. (sides > 0 and draw.circle(random(24, 40), random(24, 40), 2.5, "bark/0.3") or "")
end
local function bridge(sides)
    if sides == 0 then return "" end
    local across = sides % 2 == 0 and sides % 8 < 4  -- the bridge leads from left to right
    local out = ""
    for i = 0, 8 do  -- planks
        local at = i * 8 - 2
        out = out .. (across and draw.box(at, 10, 7, 44, 1, i % 2 == 0 and "amber" or "sand", "bark", 1.5) or draw.box(10, at, 44, 7, 1, i % 2 == 0 and "amber" or "sand", "bark", 1.5))
    end
    for _, side in ipairs({8, 56}) do
        local d = across and ("M-2 %g L66 %g"):format(side, side) or ("M%g -2 L%g 66"):format(side, side)
        out = out .. band(d, "ink", 8) .. band(d, "bark", 5)
    end
    return out
end

local tiles = {}
local sets = {}  -- the first tile number of each set
local function set(name, count, make)
    sets[name] = #tiles + 1
    for i = 0, count - 1 do
        reseed(#tiles * 1013 + 17)
        tiles[#tiles + 1] = make(i)
    end
end
set("grass", 8, function(i)
    return draw.box(low, low, high - low, high - low, 0, "leaf") .. draw.box(low, low, high - low, high - low, 0, "pine/0.38") .. tufts(i % 4, "pine/0.55") .. (i > 5 and pebbles(2, "cloud/0.5", 3) or "")
end)
set("meadow", 16, function(i)
    return area(i, {"leaf/0.55", "gold/0.12"}, {{"leaf/0.25", 16}}, function() return tufts(2, "pine/0.4") .. pebbles(2, "cream/0.9", 2.5) .. pebbles(1, "gold", 2.5) end)
end)
set("earth", 16, function(i)
    return area(i, {"sand/0.6", "bark/0.25"}, {{"bark/0.18", 18}}, function() return pebbles(4, "bark/0.35", 4) .. tufts(1, "bark/0.4") end)
end)
set("water", 16, function(i)
    return area(i, {"sky", "sea/0.45"}, {{"bark/0.35", 30}, {"sand", 24}, {"white/0.6", 8}}, function() return draw.path(("M%.0f %.0f q7 -5 14 0 q7 5 14 0"):format(random(6, 30), random(12, 56)), nil, "white/0.35", 2.5) end)
end)
set("road", 16, road)
set("bridge", 16, bridge)
set("sand", 16, function(i)
    return area(i, {"sand", "amber/0.22"}, {{"amber/0.25", 20}}, function() return draw.path(("M%.0f %.0f q12 -8 26 0"):format(random(4, 30), random(14, 56)), nil, "bark/0.22", 2.5) .. pebbles(1, "bark/0.25", 3) end)
end)
set("snow", 16, function(i)
    return area(i, {"cloud", "white/0.55"}, {{"white/0.45", 20}}, function() return draw.path(("M%.0f %.0f q10 -7 22 0"):format(random(4, 34), random(14, 56)), nil, "mist/0.4", 2.5) end)
end)
set("moor", 16, function(i)  -- bare uplands
    return area(i, {"iron/0.62", "bark/0.3"}, {{"iron/0.25", 20}}, function() return pebbles(3, "ink/0.22", 4) .. pebbles(1, "cloud/0.4", 3) end)
end)

local size = tile + 2 * margin
local terrain = {tile = tile, margin = margin, columns = columns, sets = sets, count = #tiles, width = columns * size, height = math.ceil(#tiles / columns) * size}
function terrain.draw()
    local out = ""
    for i, shapes in ipairs(tiles) do
        out = out .. draw.at((i - 1) % columns * size + margin, math.floor((i - 1) / columns) * size + margin, 1, shapes)
    end
    return out
end
-- The text of a map: its layers by name, each a list of tile numbers, row by row from the top.
function terrain.map(columns, rows, names, layers)
    local out = {('<?xml version="1.0" encoding="UTF-8"?>\n<map version="1.0" orientation="orthogonal" width="%d" height="%d" tilewidth="%d" tileheight="%d">'):format(columns, rows, tile, tile),
        (' <tileset firstgid="1" name="terrain" tilewidth="%d" tileheight="%d" spacing="%d" margin="%d" tilecount="%d" columns="%d">\n  <image source="terrain.png" width="%d" height="%d"/>\n </tileset>')
            :format(tile, tile, 2 * margin, margin, terrain.count, terrain.columns, terrain.width, terrain.height)}
    for _, name in ipairs(names) do
        out[#out + 1] = (' <layer name="%s" width="%d" height="%d">\n  <data encoding="csv">\n%s\n  </data>\n </layer>'):format(name, columns, rows, table.concat(layers[name], ","))
    end
    return table.concat(out, "\n") .. "\n</map>\n"
end
return terrain
