-- The enemy's outposts in all lands. "4x3" means three outposts of level 4, in the order of their numbers.
-- Given: everything, and the fields of an outpost's row (tables.lua). The game server has copies of these (docs/data.md).
local levels = {
    "1x2 2x1 3x2 4x2",
    "4x4 5x4 6x3 8x1 7x3",
    "8x5 9x1 8x1 9x5 10x3 11x1 9x3 12x2 10x1 9x3 10x1",
    "11x2 12x1 11x3 12x3 13x4 12x1 13x2 12x1 13x1 14x1 11x2 13x1 11x3 13x1",
    "14x6 15x5 16x8 17x7 16x1",
    "17x10 18x9 19x9 20x2 17x1 19x2",
    "20x9 21x7 22x7 23x5",
    "23x8 24x10 25x8 26x5",
    "26x8 27x4 26x3 27x7 28x5 29x5 26x2 29x1",
    "29x10 30x8 31x10 32x7",
    "32x14 33x11 34x10 35x9",
    "35x9 36x12 37x7 38x9",
    "38x9 39x9 40x13 41x6",
    "41x12 42x12 43x17 44x7",
    "44x12 45x9 46x19 47x8",
    "47x17 48x12 49x14 50x9",
    "50x14 51x14 52x21 53x5",
    "53x12 54x11 55x15 56x11",
    "56x18 57x10 58x12 59x11",
    "59x17 60x13 61x10 62x14",
    "62x12 63x17 64x11 65x9",
    "65x15 66x17 67x10 68x11",
    "68x16 69x15 70x11 71x11",
    "71x9 72x15 73x18 74x11",
    "74x9 75x16 76x18 77x10",
    "77x9 78x21 79x14 80x9",
}
-- Outposts with a story that is shown on arrival, before the fight.
local stories = {
    {1, 2, 3, 4, 5, 6}, {2, 3, 5, 7, 9, 14}, {13, 15, 16, 17}, {19}, {26}, {30}, {28}, {30}, {35}, {35}, {44}, {37}, {37}, {48}, {48}, {52}, {54}, {49},
    {51}, {54}, {49}, {53}, {53}, {53}, {53}, {53},
}

return function(add)  -- calls `add` with the map, the outpost's number, its level, and whether it has a story
    for map, text in ipairs(levels) do
        local number, hasStory = 0, {}
        for _, at in ipairs(stories[map]) do hasStory[at] = true end
        for level, count in text:gmatch("(%d+)x(%d+)") do
            for _ = 1, count do
                number = number + 1
                add(map, number, tonumber(level), hasStory[number])
            end
        end
    end
end
