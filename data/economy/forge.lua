-- The forge: its products, and the hours with a bonus. Better smithies have different bonus hours.
--
-- Chances are in thousandths. `set`: chance of a set piece with three stars; otherwise the piece is plain, with one or two stars by `stars`.
-- In bonus hours, `time` is a factor for the forging time, and `set` is added to the chance.
local function hours(list)
    local rows = {[-1] = {from = -1, to = -1, name = T("暂无加成", "No bonus now")}}
    for number, row in ipairs(list) do rows[number] = {from = row[1], to = row[2], name = T(row[3], row[4]), time = row.time, set = row.set} end
    return {daytime = rows}
end

return function(write)
    local names = {{"老兵装备", "Veteran's gear"}, {"骑士装备", "Knight's gear"}, {"将军装备", "General's gear"}, {"王者装备", "King's gear"}}
    local rows = {}
    for number, name in ipairs(names) do
        rows[number] = {
            icon = "weapon" .. number + 1, name = T(name[1], name[2]), quality = number + 1, smithlevel = 2 * number - 1, time = 900 * (number + 1), set = 80, stars = {250, 100},
            generalforege = {{type = 1, param = 5, value = 1000 * 2 ^ number}, {type = 1, param = 4, value = 800 * 2 ^ number}}}
    end
    write("equipforge/equipforge", rows)

    local noon, evening = {12, 14, "正午炉火：打造速度提升", "Noon fire: faster forging", time = 800}, {20, 22, "夜间炉火：更易获得多星装备", "Night fire: more stars", set = 80}
    write("equipforgedrop/1", hours {noon})
    write("equipforgedrop/2", hours {noon, evening})
    write("equipforgedrop/3", hours {noon, {18, 20, "黄昏炉火：更易获得套装", "Dusk fire: more set pieces", set = 120}, {22, 24, evening[3], evening[4], set = evening.set}})
    for group = 1, 3 do
        local week = {}
        for day = 1, 7 do week[day] = {key = (day == 1 or day == 7) and math.min(3, group + 1) or group} end
        write("equipforgeitem/" .. group, {week = week})
    end
end
