-- A ranking event around some heroes: its runs, two rewards for scores during the event, and the rewards for the final score.
-- Given: runs 1 to 5, and the rewards of group 5. The game server has copies of these (docs/data.md).
local function rewards(group, id, first, rest)
    local rows = {}
    for place, row in ipairs(rest) do
        rows[place] = {id = place, idx = place, grpId = group, times = row[1], droptype = id, dropparam = row[2] or first, dropamount = row[3]}
    end
    return rows
end

return function(write)
    local function run(id, activity, group, from, to, levels)
        write("activity/dslimitedhero/" .. id, {id = id, activityId = activity, gropId = group, fromTime = from, toTime = to, showTime = to + 50 * 3600,
                                                mintimes = 0, warLevelMin = levels[1], warLevelMax = levels[2]})
    end
    -- The first runs. Two events have separate runs for beginners of the war.
    local summer, autumn, finish = 1533171600, 1535329800, 1535637600
    run(1, 1, 1, summer, finish, {1, 2})
    run(2, 1, 2, summer, finish, {3, 20})
    run(3, 2, 3, autumn, finish, {1, 2})
    run(4, 2, 4, autumn, finish, {3, 20})
    run(5, 3, 5, autumn, finish, {1, 20})
    -- Later runs are every fourth week, from Sunday 9:00 to Wednesday 22:00. Run n is in week 4 n + 2 after Sunday, 4 January 1970.
    local hour, day, serverZone = 3600, 86400, 8
    local firstSunday = 3 * day - serverZone * hour
    for id = 725, 886 do  -- years 2025 to 2037
        local sunday = firstSunday + (4 * id + 2) * 7 * day
        run(id, id, id % 5 + 1, sunday + 9 * hour, sunday + 3 * day + 22 * hour, {1, 20})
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
