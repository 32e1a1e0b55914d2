-- A ranking event around some heroes: its runs, two rewards on the way, and what the final score brings. It comes every fourth week,
-- from Sunday 9:00 to Wednesday 22:00, and is shown until Saturday. Run n lies in week 4 n + 2 since the Sunday of 4 January 1970.
local function rewards(group, id, first, rest)
    local rows = {}
    for place, row in ipairs(rest) do
        rows[place] = {id = place, idx = place, grpId = group, times = row[1], droptype = id, dropparam = row[2] or first, dropamount = row[3]}
    end
    return rows
end

return function(write)
    local hour, day, serverZone = 3600, 86400, 8
    local firstSunday = 3 * day - serverZone * hour
    for run = 725, 886 do  -- of 2025 to 2037
        local sunday = firstSunday + (4 * run + 2) * 7 * day
        write("activity/dslimitedhero/" .. run, {id = run, activityId = run, gropId = run % 5 + 1, fromTime = sunday + 9 * hour, toTime = sunday + 3 * day + 22 * hour,
                                                 showTime = sunday + 6 * day, mintimes = 0, warLevelMin = 1, warLevelMax = 20})
    end
    for group = 1, 5 do
        write("activity/dslimitedheroreward/" .. group, rewards(group, 4, 0, {{300, 193, 1}, {1200, 194, 1}}))
        write("activity/dslimitedherobonus/" .. group, rewards(group, 1, 10, {
            {0, nil, 1000}, {100, nil, 2000}, {200, nil, 3500}, {400, nil, 6000}, {800, nil, 10000}, {1300, nil, 12000}, {1800, nil, 14000}, {2400, nil, 16000}}))
        local ranks = {}
        for rank, ratio in ipairs {200, 120, 120, 60, 60} do ranks[rank] = {id = rank, grpId = group, rank = rank, ratio = ratio} end
        write("activity/dslimitedherobonusrank/" .. group, ranks)
    end
end
