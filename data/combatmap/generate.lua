-- Boards of fights. A pattern draws the middle of a board from its top row down. "t" (tree), "r" (rock), "w" (wall), "s" (stakes) and "o" (water)
-- can be crossed only by flying units. "m" is mud, which slows units down. All other characters are open ground.
local data = (arg[0]:match("(.*)/") or ".") .. "/../"
for _, folder in ipairs {"", "combatmap/", "art/", "worldmap/"} do package.path = package.path .. ";" .. data .. folder .. "?.lua" end
local writer, draw, obstacles, grounds = require("buff.writer"), require("draw"), require("obstacles"), require("grounds")

-- Obstacles by their letter in a pattern. icon: number of the picture; own: number among the pictures of the board's ground.
local kinds = {
    t = {cost = -1, flycost = 10, own = 1},
    r = {cost = -1, flycost = 10, own = 2},
    m = {cost = 20, flycost = 10, own = 3},
    w = {cost = -1, flycost = 10, icon = 4},
    s = {cost = -1, flycost = 10, icon = 5},
    o = {cost = -1, flycost = 10},
}
local patterns = {
    open = {".......", ".......", ".......", ".......", ".......", ".......", "......."},
    grove = {".......", "..t....", ".......", "...t...", ".......", "....t..", "......."},
    pass = {"..r.r..", ".......", ".......", "...m...", ".......", ".......", "..r.r.."},
    marsh = {".......", "...m...", "..mm...", ".......", "..mm...", "...m...", "......."},
    ruins = {"..r....", ".......", "....r..", ".......", ".r.....", ".......", "....r.."},
    ford = {"...m...", "...m...", ".......", "...m...", ".......", "...m...", "...m..."},
    thicket = {".t...t.", ".......", "...t...", ".......", "...t...", ".......", ".t...t."},
}

-- id, background, obstacles. 0 is the default board.
local maps = {
    {0, 1, "open"}, {1, 1, "open"}, {2, 2, "pass"}, {3, 3, "grove"}, {4, 4, "marsh"}, {5, 5, "grove"}, {6, 6, "pass"}, {1001, 1, "open"},
}
-- Boards of a new player's first fights, from 301 on (data/worldmap/guards.lua), each with its own background and pattern.
local firsts = {
    {1},
    {1, "..w....", "..w....", "..w....", "..w....", ".......", "..w....", "..w...."},
    {1, ".......", "...oo..", "...oo..", "...oo..", "...oo..", "...oo..", "...oo.."},
    {5, "t......", ".......", "t......", "t......", "t......", ".......", "t......"},
    {6, "r......", "r......", ".......", "r......", "r......", "r......", "r......"},
    {1, ".t.....", ".t.....", ".t.....", ".t.....", ".......", ".t.....", ".t....."},
    {4, "..s....", "..s....", "..s....", "..s....", ".......", "..s....", "..s...."},
    {7, ".o.....", ".o.....", ".o.....", ".o.....", ".o.....", ".o.....", "......."},
    {2, "r......", "r......", ".......", "r......", "r......", "r......", "r......"},
    {7, "w......", "w......", ".......", "w......", "w......", "w......", "w......"},
    {4, "...r...", ".......", "...r...", "...r...", "...r...", "...r...", "...r..."},
}
for number, row in ipairs(firsts) do
    table.insert(maps, {300 + number, row[1], {unpack(row, 2)}})
end
-- Each land has a background and three boards with the ids 10 × land + 1 to 3: two for its places, one for gates and rulers.
local lands = {
    "1 open grove pass", "1 open grove ford", "5 grove thicket marsh", "6 ford grove pass", "2 open ford ruins", "5 marsh ford grove", "4 open pass ruins",
    "2 open pass ruins", "2 pass ruins ford", "1 thicket grove marsh", "3 grove thicket pass", "3 open pass ford", "4 pass ruins thicket", "4 open ruins marsh",
    "4 marsh ruins pass", "5 ruins pass open", "6 grove ford open", "5 thicket marsh grove", "6 open ruins thicket", "1 ruins ford marsh", "1 pass ford grove",
    "2 open ruins pass", "5 thicket grove ruins", "6 grove ruins pass", "5 ruins open pass", "4 marsh pass ruins",
}
for land, row in ipairs(lands) do
    local background, boards = row:match("(%d) (.+)")
    local number = 10 * land
    for board in boards:gmatch("%a+") do
        number = number + 1
        table.insert(maps, {number, tonumber(background), board})
    end
end

local rows, cols, firstCol = 7, 11, 3
local size = {x = 55, y = 44}  -- distance from a tile's centre to its corners: data/art/hex.lua
-- Scales of the figures by the number of stacks in the fight. The last one is for ten and more.
local figures = {1.12, 1.12, 1.12, 1.12, 1.07, 1.02, 0.97, 0.92, 0.87, 0.82}

-- All water of a board is one picture. It belongs to the tile nearest to the centre of the water.
local function addLake(id, ground, water)
    local x, y = 0, 0
    for _, tile in ipairs(water) do x, y = x + tile.x / #water, y + tile.y / #water end
    local function away(tile) return (tile.x - x) ^ 2 + (tile.y - y) ^ 2 end
    local middle = water[1]
    for _, tile in ipairs(water) do if away(tile) < away(middle) then middle = tile end end
    local places = {}
    for i, tile in ipairs(water) do places[i] = {tile.x - middle.x, tile.y - middle.y} end
    middle.obstacle.icon = 10 * id + 6
    obstacles.lake(middle.obstacle.icon, ground, places)
end

local boards = {}
for _, map in ipairs(maps) do
    local id, background, pattern = unpack(map)
    local inTheWay, water = {}, {}
    for line, text in ipairs(patterns[pattern] or pattern) do
        for i = 1, #text do
            local kind = kinds[text:sub(i, i)]
            if kind then
                local row, col = rows - line, firstCol + i - 1
                local q = col - math.floor((row + row % 2) / 2)
                local icon = kind.own and 10 * background + kind.own or kind.icon or 0
                local obstacle = {hex = {q = q, r = row, s = -q - row}, cost = kind.cost, flycost = kind.flycost, icon = icon}
                table.insert(inTheWay, obstacle)
                if kind == kinds.o then table.insert(water, {obstacle = obstacle, x = math.sqrt(3) * size.x * (q + row / 2), y = 1.5 * size.y * row}) end
            end
        end
    end
    if #water > 0 then addLake(id, grounds[background], water) end
    boards[id] = {
        id = id, cols = cols, rows = rows, hexsize = size, centeroffset = {x = 0, y = -58}, figurescale = figures,
        obstacles = inTheWay, bgimage = background, bgm = (background - 1) % 3,
    }
end
writer.all(arg[1] .. "/config/combatmap", boards, {"id", "cols", "rows"})
os.execute(("mkdir -p '%s/combat/map/obstacle'"):format(arg[1]))
for _, piece in ipairs(obstacles) do
    local file = assert(io.open(("%s/combat/map/obstacle/%d.svg"):format(arg[1], piece[1]), "w"))
    file:write(draw.picture(piece[2], piece[3], piece[4]))
    file:close()
end
