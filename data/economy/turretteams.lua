-- Teams that a turret sends into the defence of the city, by its level.
return function(write)
    for level = 1, 10 do
        local soldiers = {}
        for place, id in ipairs {1101, 1102, 1104, 1103, 1102} do
            if place <= 2 + level / 3 then
                soldiers[place] = {tmplId = id, level = 1 + 6 * (level - 1), star = math.floor(level / 3), count = 60 * level, initpos = place}
            end
        end
        write("combatteam/" .. 9000 + level, {
            name = T("箭塔守军", "Turret Guard"), hero = {tmplId = 111, star = 0, level = 5 * level, soldiers = 100 * level, skills = {}},
            soldiers = soldiers, weapons = {}})
    end
end
