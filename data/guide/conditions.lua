-- Conditions under which a story comes instead of what the player wanted. Outposts name one each, by their own id; these
-- hold none of their own yet and never step in.
local outposts = {  -- by map
    {1, 2, 3, 4, 5, 6}, {2, 3, 5, 7, 9, 14}, {13, 15, 16, 17}, {19}, {26}, {30}, {28}, {30}, {35}, {35}, {44}, {37}, {37}, {48}, {48}, {52}, {54}, {49},
    {51}, {54}, {49}, {53}, {53}, {53}, {53}, {53},
}

return function(write)
    for map, numbers in ipairs(outposts) do
        for _, number in ipairs(numbers) do write(("condition/%d"):format(map * 1000000 + 51000 + number), {}) end
    end
end
