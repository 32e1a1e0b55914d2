-- Boards of fights. A pattern draws the middle of a board from its top row down: only flying units pass "t" a tree, "r" a rock, "w" a wall,
-- "s" stakes, "o" water; "m" is mud that slows down; other signs are open ground.
package.path = (arg[0]:match("(.*)/") or ".") .. "/../?.lua"
local writer = require "buff.writer"

local kinds = {
    t = {cost = -1, flycost = 10, icon = 1},
    r = {cost = -1, flycost = 10, icon = 2},
    m = {cost = 20, flycost = 10, icon = 3},
    w = {cost = -1, flycost = 10, icon = 4},
    s = {cost = -1, flycost = 10, icon = 5},
    o = {cost = -1, flycost = 10, icon = 6},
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

-- id, background, obstacles. 0 is taken where nobody chose a board.
local maps = {
    {0, 1, "open"}, {1, 1, "open"}, {2, 2, "pass"}, {3, 3, "grove"}, {4, 4, "marsh"}, {5, 5, "grove"}, {6, 6, "pass"}, {1001, 1, "open"},
}
-- Those of a new lord's first fights, 301 and on (data/worldmap/guards.lua), each with a background and a pattern of its own.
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
-- Each land has a background and three boards, 10 × land + 1 to 3: two for its places, one for gates and rulers.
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
local boards = {}
for _, map in ipairs(maps) do
    local id, background, pattern = unpack(map)
    local obstacles = {}
    for line, text in ipairs(patterns[pattern] or pattern) do
        for i = 1, #text do
            local kind = kinds[text:sub(i, i)]
            if kind then
                local row, col = rows - line, firstCol + i - 1
                local q = col - math.floor((row + row % 2) / 2)
                table.insert(obstacles, {hex = {q = q, r = row, s = -q - row}, cost = kind.cost, flycost = kind.flycost, icon = kind.icon})
            end
        end
    end
    boards[id] = {
        id = id, cols = cols, rows = rows, hexsize = {x = 55, y = 38}, centeroffset = {x = 0, y = -50},
        obstacles = obstacles, bgimage = background, bgm = (background - 1) % 3,
    }
end
writer.all(arg[1] .. "/config/combatmap", boards, {"id", "cols", "rows"})
