-- Writes the season's rewards by rank.

-- Rows for groups of ranks with the same reward. `lasts` has the last rank of each group.
local function places(lasts, drops)
    local rows = {}
    for i, last in ipairs(lasts) do rows[last] = {rank = last, dropList = drops(i, 1), secdropList = drops(i, 2)} end
    return rows
end

return function(_, write)
    for level = 1, 13 do
        local total = places({1, 2, 3, 10, 50, 1000}, function(i, stage)
            return {{type = 1, param = 1, amount = 50 * (7 - i) * stage}, {type = 1, param = 13, amount = 800 * (7 - i) * level}}
        end)
        for rank = 31, 1, -1 do total[rank] = total[rank] or {rank = rank, dropList = (total[rank + 1] or total[50]).dropList, secdropList = (total[rank + 1] or total[50]).secdropList} end
        write("war/wartotaldevoterank/" .. level, total)
        write("war/wardaydevoterank/" .. level, places({1, 2, 3, 10, 50, 100}, function(i, stage) return {{type = 1, param = 13, amount = 100 * (7 - i) * level * stage}} end))
    end
    local additions = {}
    for rank = 1, 6 do additions[rank] = {rewardAddition = 60 - 10 * rank} end
    write("war/warcountryrank", additions)
    write("war/wartargetpreoverrank", {{rank = 1, dropList = {{type = 1, param = 1, amount = 300}}}, {rank = 2, dropList = {{type = 1, param = 1, amount = 200}}},
        {rank = 3, dropList = {{type = 1, param = 1, amount = 100}}}})
end
