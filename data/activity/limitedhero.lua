-- A ranking event around some heroes: its runs, two rewards on the way, and what the final score brings.
local function rewards(group, id, first, rest)
    local rows = {}
    for place, row in ipairs(rest) do
        rows[place] = {id = place, idx = place, grpId = group, times = row[1], droptype = id, dropparam = row[2] or first, dropamount = row[3]}
    end
    return rows
end

return function(write)
    local ends, shown = 1535637600, 1535817600
    for id, run in ipairs {{1, 1533171600, 1, 2}, {1, 1533171600, 3, 20}, {2, 1535329800, 1, 2}, {2, 1535329800, 3, 20}, {3, 1535329800, 1, 20}} do
        write("activity/dslimitedhero/" .. id, {id = id, activityId = run[1], gropId = id, fromTime = run[2], toTime = ends, showTime = shown,
                                                mintimes = 0, warLevelMin = run[3], warLevelMax = run[4]})
    end
    -- Always runs: for the development server.
    write("activity/dslimitedhero/6", {id = 6, activityId = 4, gropId = 5, fromTime = 1500000000, toTime = 2145916800, showTime = 2145916800,
                                       mintimes = 0, warLevelMin = 1, warLevelMax = 20})
    for group = 1, 5 do
        write("activity/dslimitedheroreward/" .. group, rewards(group, 4, 0, {{300, 193, 1}, {1200, 194, 1}}))
        write("activity/dslimitedherobonus/" .. group, rewards(group, 1, 10, {
            {0, nil, 1000}, {100, nil, 2000}, {200, nil, 3500}, {400, nil, 6000}, {800, nil, 10000}, {1300, nil, 12000}, {1800, nil, 14000}, {2400, nil, 16000}}))
        local ranks = {}
        for rank, ratio in ipairs {200, 120, 120, 60, 60} do ranks[rank] = {id = rank, grpId = group, rank = rank, ratio = ratio} end
        write("activity/dslimitedherobonusrank/" .. group, ranks)
    end
end
