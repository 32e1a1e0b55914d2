-- Boards of fights. `marks` draws the middle of a board from its top row down: "t" a tree and "r" a rock that only
-- flying units pass, "m" mud that slows down; other signs are open ground.
package.path = (arg[0]:match("(.*)/") or ".") .. "/../?.lua"
local writer = require "buff.writer"

local kinds = {
    t = {cost = -1, flycost = 10, icon = 1},
    r = {cost = -1, flycost = 10, icon = 2},
    m = {cost = 20, flycost = 10, icon = 3},
}
local open = {".......", ".......", ".......", ".......", ".......", ".......", "......."}
local grove = {".......", "..t....", ".......", "...t...", ".......", "....t..", "......."}
local pass = {"..r.r..", ".......", ".......", "...m...", ".......", ".......", "..r.r.."}
local marsh = {".......", "...m...", "..mm...", ".......", "..mm...", "...m...", "......."}

-- id, background, obstacles. 0 is taken where nobody chose a board.
local maps = {
    {0, 1, open}, {1, 1, open}, {2, 2, pass}, {3, 3, grove}, {4, 4, marsh}, {5, 5, grove}, {6, 6, pass}, {1001, 1, open},
}

local rows, cols, firstCol = 7, 11, 3
local boards = {}
for _, map in ipairs(maps) do
    local id, background, marks = unpack(map)
    local obstacles = {}
    for line, text in ipairs(marks) do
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
