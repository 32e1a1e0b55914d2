-- Hero templates. An id begins with the hero's quality. `type` is what the hero is for: 1 leads attacks, 2 holds the
-- line, 3 casts magic, 4 leads masses of soldiers.
--
-- Base values and growth per level follow from quality and type; a hero differs by talents and exclusive skill.

-- id, name, type, description, fixed talents, exclusive skill (0: none)
local heroes = {
    {111, "罗恩", "Rowan", 1, "民兵出身的队长，熟悉每一条乡间小路。", "A militia captain who knows every country lane.", {}, 0},
    {211, "艾达", "Ada", 3, "随军的牧师，照料伤员。", "A field priest who tends the wounded.", {32102}, 0},
    {221, "莫格", "Morg", 2, "守着旧日墓园的亡灵卫士。", "An undead guard of an old graveyard.", {32202}, 0},
    {311, "塞琳", "Selene", 1, "百发百中的森林游侠。", "A forest ranger who never misses.", {33301}, 0},
    {312, "莉娅", "Lia", 3, "王都图书馆的年轻术士。", "A young mage of the royal library.", {33102}, 0},
    {411, "伊沃", "Ivo", 3, "通晓四系魔法的远古先知。", "A seer versed in all four schools of magic.", {34302}, 64702},
    {421, "格罗克", "Grok", 1, "部落中最勇猛的战士。", "The fiercest warrior of his tribe.", {34401}, 64901},
    {451, "薇拉", "Vera", 4, "率领步兵方阵的统帅。", "A commander of infantry squares.", {34501}, 64501},
    {513, "雷恩", "Rayne", 2, "持神谕之盾的骑士。", "A knight who bears the oracle's shield.", {35621, 30021}, 65501},
    {514, "卡珊", "Cassan", 1, "追随风声的自然游侠。", "A ranger who follows the wind.", {35613, 30011}, 65801},
    {521, "奥杜尔", "Ordur", 2, "王国首席铁匠，也是老兵。", "The kingdom's first smith and an old soldier.", {35641, 30031}, 65601},
    {611, "伊瑟拉", "Isera", 3, "掌握魔能源流的宗师。", "A grand master of the source of magic.", {35642, 30051}, 65702},
}

local base = {  -- at quality 1; each further quality adds a fifth
    {attack = 14, defence = 8, magic = 5, soldiers = 60, strength = 150, constitution = 90, intelligence = 60, leadership = 8},
    {attack = 8, defence = 14, magic = 6, soldiers = 70, strength = 90, constitution = 150, intelligence = 70, leadership = 9},
    {attack = 6, defence = 7, magic = 14, soldiers = 50, strength = 70, constitution = 80, intelligence = 160, leadership = 7},
    {attack = 9, defence = 9, magic = 6, soldiers = 90, strength = 100, constitution = 100, intelligence = 70, leadership = 12},
}

local soulAmount = {10, 20, 30, 60, 100, 160}
local randomTalents = {0, 0, 1, 1, 1, 1}  -- rolled talents by quality, after the fixed ones

return function(write)
    local souls = {}
    for order, row in ipairs(heroes) do
        local id, name, english, kind, desc, descEnglish, talents, exSkill = unpack(row)
        local quality = math.floor(id / 100)
        local hero = {
            tmplid = id, resid = id, icon = id, quality = quality, type = kind, exSkill = exSkill,
            name = T(name, english), desc = T(desc, descEnglish), soulAmount = soulAmount[quality], talent = {},
            soulDesc = T("在酒馆招募或兑换魂石可获得。", "Recruit in the tavern or exchange souls."),
            source = T("酒馆招募", "Recruited in the tavern"),
        }
        for field, value in pairs(base[kind]) do
            hero[field] = math.floor(value * (4 + quality) / 5)
        end
        for _, skill in ipairs(talents) do table.insert(hero.talent, {skill = skill}) end
        for _ = 1, randomTalents[quality] do table.insert(hero.talent, {skillGrp = math.min(quality, 5)}) end
        if quality >= 5 then
            hero.starAttr = {[3] = {attack = 10, defence = 10}, [5] = {magic = 15, soldiers = 50}}
            hero.talentRatio = 0.08
        end
        if id == 521 or id == 611 then hero.spRaceLimit = 1 end  -- their talents name the extra rare type
        write("heros/" .. id, hero)
        if quality >= 3 then souls[id] = {sort = quality * 100 - order} end
    end
    write("hero/herosoullist", souls)

    -- Talents that a hero's free place may roll.
    write("herorandskill/3", {{skillId = 33101}, {skillId = 33201}, {skillId = 33302}, {skillId = 33402}})
    write("herorandskill/4", {{skillId = 34101}, {skillId = 34201}, {skillId = 34301}, {skillId = 34402}, {skillId = 34502}})
    write("herorandskill/5", {{skillId = 35614}, {skillId = 35622}, {skillId = 35631}, {skillId = 35632}, {skillId = 35634}})
end
