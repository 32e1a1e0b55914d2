-- The tavern: the heroes that can be recruited, and the smithy's draws, which use the same tables.

-- Returns all heroes of a range of qualities. Recommended heroes come first.
local function heroes(lowest, highest, first)
    local list, known = {recommend = #first, unpack(first)}, {}
    for _, hero in ipairs(first) do known[hero] = true end
    for hero = 100 * lowest, 100 * highest + 99 do
        if not known[hero] and GetWritten("heros/" .. hero) then table.insert(list, hero) end
    end
    return list
end

return function(write)
    write("tavern/exhibition", {heroes(1, 4, {}), heroes(4, 4, {411, 421}), heroes(5, 6, {514, 513, 521})})

    -- Results of a draw, by kind of recruitment: {quality, 2 for a hero or 23 for souls, amount, weight}.
    local function draws(rows)
        for i, row in ipairs(rows) do rows[i] = {quality = row[1], kind = row[2], amount = row[3], weight = row[4]} end
        return rows
    end
    write("tavern/draw", {
        [2] = draws {{1, 2, 1, 12}, {2, 2, 1, 28}, {3, 2, 1, 30}, {4, 23, 5, 20}, {4, 2, 1, 10}},
        [3] = draws {{4, 2, 1, 30}, {4, 23, 10, 30}, {5, 23, 10, 28}, {5, 2, 1, 9}, {6, 23, 8, 2}, {6, 2, 1, 1}}})
    local recruits = {}  -- by the hall's level; each upgrade raises them
    for hall, level in ipairs {1, 2, 3, 4, 6, 7, 8, 10, 11, 12} do recruits[hall] = {tavernLevel = hall, heroLevel = level} end
    write("tavern/tavernlevel", recruits)

    local groups = {{1, 3, "石刻", "Stone Engraving"}, {2, 6, "精刻", "Fine Engraving"}}
    local rows, prizes = {}, {{5101, 5103, 5121, 5122, 5123, 5201, 5202}, {5102, 5104, 5105, 5124, 5125, 5126, 5111, 5112, 5113, 5114, 5203, 5204}}
    for _, group in ipairs(groups) do
        local number, level, name, english = unpack(group)
        for press, times in ipairs {1, 10} do
            rows[number * 10 + press] = {
                groupId = number, bkSmithLevel = level, bkName = T(name, english), dropTimes = times, dailyLimit = number,
                dailyLimitCount = 20, cost = {{type = 1, param = 4, value = 8000 * number * times}, {type = 4, param = 2102, value = number * times}},
                hintStr = T("抽取图纸与符文。", "Gives drawings and runes.")}
        end
    end
    write("tavern/extavern", rows)
    write("tavern/exchartequip", prizes)
end
