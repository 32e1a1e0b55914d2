-- The positions of the city's buildings: cells of a slanted grid on the map of 3690 × 2694 units, y upwards. One step along `a`
-- goes up and to the right, one along `b` up and to the left. Streets run between the cells.
local plots = {width = 3690, height = 2694, wall = {-0.85, 3.65, -3.65, 3.65}}  -- the town's walls: lowest and highest a, lowest and highest b

function plots.point(a, b) return 1293 + 230 * (a - b), 1080 + 115 * (a + b) end

plots.cells = {
    [101] = {0, 0}, [102] = {0, -2}, [103] = {0, -1}, [104] = {2, 0}, [105] = {1, 1}, [106] = {0, 1}, [107] = {1, 0}, [108] = {1, -1},
    [109] = {0, 2}, [110] = {0, 3}, [111] = {2, 1}, [112] = {3, 0}, [113] = {2, 2}, [114] = {3, -1}, [115] = {3, 1}, [116] = {1, 2},
    [117] = {2, -1}, [119] = {3, -2}, [120] = {2, -2}, [127] = {1, -2}, [128] = {1, 3}, [129] = {2, -3}, [130] = {0, -3},
    [126] = {-0.85, -0.5},  -- the gate, over the main road
    -- Fields and mines are outside the walls.
    [121] = {-2, -1}, [122] = {-2, 0}, [123] = {-2, 1}, [124] = {-2, 2}, [125] = {-3, 1}, [301] = {-3, -1}, [302] = {-3, 0},
    [303] = {-3, -2}, [304] = {-2, -3}, [311] = {-2, -2}, [312] = {-4, -1}, [313] = {-3, -3},
}

-- The lowest point of a building's picture.
function plots.foot(id)
    local cell = assert(plots.cells[id], "no place for building " .. id)
    local x, y = plots.point(cell[1], cell[2])
    return x, y - 86
end

return plots
