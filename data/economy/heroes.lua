-- Hero templates. An id begins with the hero's quality. Base values and growth follow from quality and type. Heroes of the same quality and type
-- differ in talents and exclusive skill.
local list = require "herolist"

local soulAmount = {10, 20, 30, 60, 100, 160}
local rolled = {{}, {2}, {3, 9}, {4, 9}, {5, 9}, {5, 9}}  -- groups of the rolled talents after the fixed one, by quality

return function(write)
    local souls = {}
    for order, row in ipairs(list.rows) do
        local id, quality = row.id, math.floor(row.id / 100)
        local hero = {
            tmplid = id, resid = id, icon = id, quality = quality, type = row.kind, exSkill = row.exclusive,
            name = T(row.name, row.english), desc = T(row.desc, row.descEnglish), soulAmount = soulAmount[quality], talent = {},
            soulDesc = T("在酒馆招募或兑换魂石可获得。", "Recruit in the tavern or exchange souls."),
            source = T("酒馆招募", "Recruited in the tavern"),
        }
        for field, value in pairs(list.base[row.kind]) do
            hero[field] = math.floor(value * (4 + quality) / 5)
        end
        for _, skill in ipairs(row.talents) do table.insert(hero.talent, {skill = skill}) end
        for _, group in ipairs(rolled[quality]) do table.insert(hero.talent, {skillGrp = group}) end
        if quality >= 5 then
            local third, fifth = {attack = 10, defence = 10}, {attack = 10, defence = 10, magic = 15, soldiers = 50}
            hero.starAttr = {[3] = third, [4] = third, [5] = fifth, [6] = fifth}  -- a star includes the bonuses of the stars below it
            hero.talentRatio = 0.08
        end
        if id == 521 or id == 611 then hero.spRaceLimit = 1 end  -- their talents promise one more rare soldier type in the team
        write("heros/" .. id, hero)
        if quality >= 3 then souls[id] = {sort = quality * 100 - order} end
    end
    write("hero/herosoullist", souls)

    -- Talents for each rolled place: {weight, talent, ...}. School talents (group 9) come with a second skill, which raises
    -- the skill levels of that school.
    local groups = {
        [2] = {{1, 32101, 32201, 32301, 32401}},
        [3] = {{1, 33101, 33102, 33201, 33202, 33301, 33302, 33401, 33402}},
        [4] = {{2, 34101, 34102, 34201, 34202, 34301, 34302, 34401, 34402}, {1, 34501, 34502, 34503}},
        [5] = {{4, 35611, 35612, 35613, 35614, 35621, 35622, 35623, 35624, 35631, 35632, 35633, 35634},
               {1, 35601, 35602, 35603, 35604}},
        [9] = {{1, 30001, 30011, 30021, 30031, 30041, 30051, 30061, 30071, 30081, 30091}},
    }
    for id, parts in pairs(groups) do
        local rows = {}
        for _, part in ipairs(parts) do
            for place = 2, #part do
                local talent = part[place]
                table.insert(rows, {skillId = talent, weight = part[1], hSkillId = id == 9 and math.max(talent, 30011) + 1 or nil})
            end
        end
        write("herorandskill/" .. id, rows)
    end
end
