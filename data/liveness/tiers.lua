-- Rewards for the war's activity score, the contents of the chests, and the daily reward by the country's force. Two victories are enough for the
-- first tier. Fights alone are almost enough for the second to last one.
local tiers = {{30, 1, 1}, {100, 1, 2}, {300, 2, 1}, {500, 2, 2}, {650, 3, 1}, {800, 3, 1}}  -- score, kind of chest, number of chests
local chests = {  -- by kind: type, param and amount. The amount doubles at the world levels 30 and 60.
    {{1, 13, 500}, {1, 2, 5000}, {1, 7, 40}, {1001, 0, 20}},
    {{1, 13, 1500}, {1, 5, 4000}, {1, 7, 60}, {1001, 0, 60}},
    {{1, 13, 4000}, {1, 1, 30}, {1, 7, 80}, {4, 174, 1}, {1001, 0, 150}},
}
local steps = 3
local forces = {{0, 500, 0}, {180, 1000, 5}, {400, 2000, 10}, {800, 4000, 20}, {1600, 8000, 40}}  -- force, silver, diamonds

-- Deeds for the country: {deed, points, daily limit of points, kind}. Deeds of the same kind share the limit.
local deeds = {
    {"win", 20, 600, "fight"}, {"lose", 10, 600, "fight"}, {"city", 30, 150}, {"assassination", 20, 60}, {"barrier", 20, 60}, {"castellan", 20, 60},
    {"donation", 10, 100}, {"box", 30, 90, "treasure"}, {"wish", 30, 90, "treasure"},
}

return function(write)
    local points = {}
    for i, row in ipairs(deeds) do points[i] = {deed = row[1], points = row[2], most = row[3], kind = row[4] or row[1]} end
    write("liveness/livenessdeed", points)

    local rows = {}
    for i, tier in ipairs(tiers) do rows[i] = {liveValue = tier[1], bonusId = tier[2], bonusAmt = tier[3], keyAmt = 0} end
    write("liveness/liveness", rows)
    write("liveness/livenessreward", {})  -- for tiers without a chest; there are none

    local kinds, contents = {}, {}
    for kind, drops in ipairs(chests) do
        kinds[kind] = {critical = 100, dropId = code(("function(worldLv) return %d + (worldLv >= 60 and 3 or worldLv >= 30 and 2 or 1) end"):format(kind * 10))}
        for step = 1, steps do
            local list = {}
            for i, drop in ipairs(drops) do list[i] = {type = drop[1], param = drop[2], amount = drop[3] * 2 ^ (step - 1)} end
            table.insert(contents, {dropId = kind * 10 + step, dropList = list})
        end
    end
    write("liveness/livebonus", kinds)
    write("liveness/livebonusdrop", contents)

    local bonuses = {}
    for i, force in ipairs(forces) do
        bonuses[i] = {force = force[1], dropList = {{type = 1, param = 13, amount = force[2]}}}
        if force[3] > 0 then bonuses[i].dropList[2] = {type = 1, param = 1, amount = force[3]} end
    end
    write("war/forcebonusdrop", bonuses)
    write("war/forcebonustime", {{hour = 20}})
end
