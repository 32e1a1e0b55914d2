-- The tavern: who can be recruited, and the smithy's draws that are listed here.
return function(write)
    write("tavern/exhibition", {
        {111, 211, 221, 311, 312, recommend = 0}, {311, 312, 411, 421, 451, recommend = 2},
        {514, 513, 521, 611, 411, 421, 451, recommend = 3}})
    write("tavern/tavernlevel", {
        {tavernLevel = 1, heroLevel = 1}, {tavernLevel = 3, heroLevel = 3}, {tavernLevel = 5, heroLevel = 6}, {tavernLevel = 8, heroLevel = 10}})

    local groups = {{1, 3, "石刻", "Stone Engraving"}, {2, 6, "金刻", "Gold Engraving"}}
    local rows, prizes = {}, {{5101, 5103, 5201, 5202}, {5102, 5104, 5105, 5203, 5204}}
    for _, group in ipairs(groups) do
        local number, level, name, english = unpack(group)
        for press, times in ipairs {1, 10} do
            rows[number * 10 + press] = {
                groupId = number, bkSmithLevel = level, bkName = T(name, english), dropTimes = times, dailyLimit = number,
                dailyLimitCount = 20, cost = {{type = 1, param = 4, value = 8000 * number * times}, {type = 4, param = 2102, value = number * times}},
                hintStr = T("抽取图纸与符文。", "Draws drawings and runes.")}
        end
    end
    write("tavern/extavern", rows)
    write("tavern/exchartequip", prizes)
end
