-- The big wheel: its runs, 14 slots, and chests for a number of spins.
-- Given: everything except for the slots' order, the amounts of slots other than 1, 8 and 14, and the items in the chests.
-- The game server has copies of these (docs/data.md).
local drops = require "drops"

-- {currency, amount, weight}
local slots = {
    {drops.Gold, 100, 1}, {drops.Crystal, 1000, 5}, {drops.SkillExp, 50, 4}, {drops.Token, 5, 3}, {drops.Soldierium, 200, 4},
    {drops.Gold, 20, 3}, {drops.Crystal, 2000, 4}, {drops.Crystal, 4000, 2}, {drops.SkillExp, 100, 3}, {drops.Soldierium, 400, 3},
    {drops.Gold, 10, 5}, {drops.Token, 3, 5}, {drops.SkillExp, 30, 4}, {drops.Token, 2, 6},
}
-- groups: {lowest player level, reward group}
local runs = {
    {groups = {{1, 1}, {51, 1}}, times = 100, chests = {50, 120, 200, 300}},
    {groups = {{1, 20}, {36, 21}}, times = 50, chests = {50, 120, 200, 300}},
    {groups = {{1, 30}, {41, 31}, {71, 32}}, times = 100, chests = {80, 180, 300, 450}},
}
local dates = {  -- start, end, index in `runs`
    {"2018-04-30 08:30:00", "2018-05-02 23:59:59", 1}, {"2018-05-07 00:00:00", "2018-05-13 23:59:59", 2}, {"2018-05-21 00:00:00", "2018-05-27 23:59:59", 2},
    {"2018-06-04 00:00:00", "2018-06-10 23:59:59", 2}, {"2018-06-16 00:00:00", "2018-06-21 23:59:59", 3},
}

return function(write)
    local activities = {}
    for id, date in ipairs(dates) do
        activities[id] = {id = id, name = T("夺宝奇兵", "Treasure hunters"), starttime = date[1], endtime = date[2], rewardgrpId = date[3],
                          wheelTimes = runs[date[3]].times, wheelCost = 50}
    end
    write("activity/bigwheel/bigwheelactivity", activities)

    local number, written = 0, {}
    for run, rule in ipairs(runs) do
        local bands = {}
        for place, band in ipairs(rule.groups) do
            local from, group = unpack(band)
            local after = rule.groups[place + 1]
            bands[place] = {gid = run, fromlevel = from, torlevel = after and after[1] - 1 or 1000000, rewardGrpId = group}
            if not written[group] then
                written[group] = true
                local wheel, chests = {}, {}
                for slot, reward in ipairs(slots) do
                    wheel[slot] = {gid = group, posId = slot, type = 1, param = reward[1], amount = reward[2], weight = reward[3]}
                end
                local contents = {drops.currency(drops.Honor, 5000 + 450 * number), drops.item(174, 2), drops.item(1002, 10 + number), drops.currency(drops.Honor, 18000 + number * 500)}
                for place, times in ipairs(rule.chests) do
                    number = number + 1
                    chests[place] = {gid = group, id = number, times = times, dropId = 5400000 + (group > 1 and group * 10 or 0) + place, dropList = {contents[place]}}
                end
                write("activity/bigwheel/bigwheelupreward/" .. group, wheel)
                write("activity/bigwheel/bigwheeldownreward/" .. group, chests)
            end
        end
        if run == 1 then bands[2].rewardGrpId = 1 end
        write("activity/bigwheel/bigwheelup/" .. run, bands)
    end
end
