-- Skills that heroes learn or have from the start, talents that aren't in ../given/, and skills from equipment and the arena.
local function passive(id, name, english, fields)
    fields.bufflist = effectsOf(id)
    return skill(id, {name, english}, nil, fields)
end

-- Magic. Heroes try to cast it every two seconds, in the order of their skills.
local function spell(id, name, english, target, number, school, fields)
    fields.type, fields.school, fields.useprob, fields.atkcold, fields.range = 0, school, 3000, 8000, 20
    fields.prereq, fields.usage = {type = 0, params = {}}, {type = 4, params = {}}
    fields.target = {type = target, params = {enemynum = number, range = 1}}
    return passive(id, name, english, fields)
end
local Enemies, MostHurt = 3, 7
local spells = require "spells"

-- Exclusive skills of heroes, by group: {name of the passive skill, its school, {name of the spell, its target}}.
local exclusive = {
    [5] = {"守护光环", "Guardian Aura", 32, {"圣疗术", "Holy Healing", MostHurt}},
    [6] = {"攻势光环", "Assault Aura", 16, {"致盲之光", "Blinding Light", Enemies}},
    [7] = {"会心光环", "Precision Aura", 256, {"陨光", "Falling Light", Enemies}},
    [8] = {"追猎光环", "Hunter's Aura", 16, {"破晓", "Daybreak", Enemies}},
}
local marches = {{1, "战争鼓舞", "Drums of War", 128}, {2, "并肩作战", "Shoulder to Shoulder", 16}, {3, "灵巧步伐", "Light Feet", 32},
                 {4, "魔法屏障", "Magic Barrier", 64}, {11, "怒火", "Wrath", 16}, {12, "灵感", "Insight", 64}}

for quality = 2, 5 do
    local q = 60000 + quality * 1000
    local function fields(group, number, learnt)
        return {quality = quality, icon = 60000 + group * 100 + number, groupid = 60000 + group * 100 + number, book = learnt and q + group * 100 + number or 0,
                talentSkillId = learnt and group < 5 and (quality == 5 and 35630 + group or 30000 + quality * 1000 + group * 100 + 2) or 0}
    end
    if quality > 2 then
        for school, rows in ipairs(spells) do
            for number, row in ipairs(rows) do
                spell(q + school * 100 + number, row[1], row[2], row[3], row[4], 2 ^ (school - 1), fields(school, number, true))
            end
        end
    end
    for group, row in pairs(exclusive) do
        local aura = fields(group, 1)
        aura.school = row[3]
        passive(q + group * 100 + 1, row[1], row[2], aura)
        spell(q + group * 100 + 2, row[4][1], row[4][2], row[4][3], 1, 1, fields(group, 2, quality == 2 and group < 7))
    end
    for _, row in ipairs(marches) do
        if #effectsOf(q + 900 + row[1]) > 0 then
            local march = fields(9, row[1])
            march.school = row[4]
            passive(q + 900 + row[1], row[2], row[3], march)
        end
    end
end

-- Graded skills, by school: attack, defence, command, destiny, magic.
local graded = {
    {16, {"凌厉攻势", "Fierce Attacks"}, {"精湛技艺", "Mastery"}, {"以强凌弱", "Upper Hand"}, {"蓄势", "Gathered Force"}},
    {32, {"铁甲", "Iron Plates"}, {"魔甲", "Warded Plates"}, {"固若金汤", "Unshaken"}, {"坚守", "Stand Fast"}},
    {128, {"连击号令", "Order of Streaks"}, {"追击令", "Order of Pursuit"}, {"急行军", "Forced March"}, {"临机应变", "Quick Wits"}},
    {256, {"天命一击", "Fated Blow"}, {"天命技艺", "Fated Skill"}, {"天命之怒", "Fated Wrath"}, {"命运捉弄", "Twist of Fate"}},
    {64, {"魔力涌动", "Surge of Magic"}, {"魔力会心", "Magic Precision"}, {"魔力压制", "Magic Supremacy"}},
}
for grade = 3, 5 do
    for group, row in ipairs(graded) do
        for number = 1, #row - 1 do
            local id = 50000 + grade * 1000 + group * 100 + number
            passive(id, row[number + 1][1], row[number + 1][2], {
                school = row[1], quality = grade, icon = 50000 + group * 100 + number, groupid = 50000 + group * 100 + number, book = 0, talentSkillId = 0})
        end
    end
end
for number, row in ipairs {{"闪转", "Sidestep"}, {"精准", "Accuracy"}, {"反击", "Riposte"}, {"强力反击", "Strong Riposte"}} do
    passive(54000 + number, row[1], row[2], {school = 16, quality = 4, icon = 50000 + number})
end

-- Strikes with a hero's whole army. Each ruler of a land has one.
local function strike(id, name, english) spell(id, name, english, Enemies, 1, 1, {quality = 5, icon = 60701}) end
for id = 70011, 70031, 10 do strike(id, "天罚", "Wrath of Heaven") end
local enemies, names = require "enemies", {}
for _, hero in ipairs(require("herolist").rows) do names[hero.id] = {hero.name, hero.english} end
for land, row in ipairs(enemies.lands) do
    local name, english = unpack(names[row[2]])
    strike(enemies.strike(land), name .. "的天罚", "Wrath of " .. english:gsub("^Coffin", "the %0"):gsub("^Bloodmoon", "the %0"))
end

local tiers = {
    [11] = {"复仇誓言", "Oath of Revenge"}, [12] = {"攻城术", "Siegecraft"}, [13] = {"绝境反击", "Last Stand"},
    [25] = {"打乱节奏", "Broken Rhythm"},
    [26] = {"断其追兵", "Cut Off"}, [27] = {"迟钝", "Sluggish"}, [28] = {"扰乱", "Disruption"}, [35] = {"瞄准", "Aim"},
    [36] = {"束手", "Tied Hands"},
    [37] = {"拖延", "Delay"}, [38] = {"封魔", "Silence"}, [45] = {"重伤", "Grievous Wounds"}, [46] = {"迟滞", "Hindrance"},
    [47] = {"遮蔽光明", "Veiled Light"},
    [55] = {"疲惫", "Weariness"}, [56] = {"专注", "Focus"}, [57] = {"驱散黑暗", "Dispelled Dark"},
    [65] = {"魔蚀", "Magic Corrosion"}, [66] = {"破绽", "Exposed"},
    [67] = {"断绝元素", "Severed Elements"}, [75] = {"打断连击", "Interrupt"}, [76] = {"阻截", "Interception"},
    [77] = {"压制元素", "Subdued Elements"},
}
for tier, set in ipairs {71000, 73000, 75000} do
    for member, name in pairs(tiers) do
        if #effectsOf(set + member) > 0 then passive(set + member, name[1], name[2], {quality = 2 + tier, icon = 70000 + member}) end
    end
    skill(set + 19, {"歼灭", "Annihilate"}, nil, {type = 0, quality = 2 + tier, icon = 70019, atkcold = 20000, usage = {type = 2, params = {}}, bufflist = effectsOf(set + 19)})
end

-- Skills from equipment, soldier skills in three strengths, and bonuses at the start of a round and for the arena: first and last
-- id, name.
for _, row in ipairs {
    {90001, 90001, "薪火", "Legacy"}, {90101, 90101, "哀兵", "Grief"}, {90201, 90203, "会心", "Precision"},
    {90204, 90206, "扰心", "Distraction"},
    {90301, 90301, "娴熟", "Practice"}, {90302, 90302, "追击", "Pursuit"}, {90303, 90303, "连击", "Streak"},
    {90304, 90305, "先声夺人", "Head Start"},
    {90306, 90309, "压制", "Suppression"}, {90310, 90310, "疾行", "Haste"}, {90401, 90405, "锋锐", "Sharpness"},
    {90501, 90504, "魔法增幅", "Amplified Magic"},
    {90601, 90605, "强壮", "Vigour"}, {92001, 92001, "力量", "Strength"}, {92002, 92002, "体力", "Stamina"},
    {92003, 92003, "魔力", "Magic"},
    {92004, 92004, "守护", "Protection"}, {92201, 92201, "利刃", "Sharp Blades"}, {92202, 92202, "魔典", "Grimoire"},
    {93101, 93101, "狂暴战鼓", "Drums of Rage"}, {93102, 93102, "生命战旗", "Banner of Life"},
    {93103, 93103, "魔力水晶", "Magic Crystal"}, {93104, 93104, "守护圣像", "Guardian Idol"},
    {93201, 93204, "种族盟约", "Pact of Races"}, {94005, 94008, "种族体魄", "Racial Vigour"},
    {94009, 94012, "种族锋锐", "Racial Sharpness"},
    {94013, 94016, "魔法专精", "School of Magic"}, {94017, 94017, "利刃", "Sharp Blades"}, {94018, 94018, "体魄", "Sturdy"},
    {94024, 94027, "种族之力", "Racial Strength"},
    {94028, 94031, "种族战意", "Racial Fervour"}, {94032, 94035, "魔法精通", "Mastery of Magic"}, {94036, 94036, "战意", "Fervour"},
    {94037, 94037, "坚韧", "Toughness"},
    {94039, 94039, "精准", "Accuracy"}, {94040, 94040, "闪避", "Evasion"}, {94041, 94041, "反击", "Riposte"},
    {94042, 94042, "追击", "Pursuit"},
    {94043, 94043, "连击", "Streak"}, {94044, 94044, "娴熟", "Practice"}, {94045, 94045, "疾行", "Haste"},
    {94046, 94048, "威压", "Overawe"},
} do
    for id = row[1], row[2] do passive(id, row[3], row[4], {quality = 4, icon = row[1], groupid = 0, book = 0, talentSkillId = 0}) end
end
local members = {
    {"锋锐", "Sharpness"}, {"不屈", "Resilience"}, {"强壮", "Vigour"}, {"会心", "Precision"}, {"重创", "Crushing Blows"},
    {"闪避", "Evasion"}, {"荆棘", "Thorns"}, {"吸血", "Leech"},
    {"魔力共鸣", "Resonance"}, {"魔力会心", "Magic Precision"}, {"追击", "Pursuit"}, {"攻城", "Siege"}, {"借势", "Borrowed Strength"},
    {"反击", "Riposte"}, {"连击", "Streak"},
}
for tier = 1, 3 do
    for number, name in ipairs(members) do
        passive(91000 + tier * 100 + number, name[1], name[2], {quality = 2 + tier, icon = 91100 + number})
    end
end

-- Siege engines, operated by the garrison.
for id, row in pairs {[80001] = {"投石机", "Catapult", 12000, 1}, [80002] = {"床弩", "Siege Ballista", 7000, 2}} do
    skill(id, {row[1], row[2]}, {"击杀敌军一部分士兵", "Kills part of an enemy stack"}, {type = 0, quality = 4, icon = 70012, atkcold = row[3], range = 20, prereq = {type = 0, params = {}},
        usage = {type = 6, params = {}}, target = {type = 3, params = {enemynum = row[4], range = 1}}, bufflist = {800010}})
end

-- A country's inspiration. The level is the number of active inspirations.
skill(10003, {"全国鼓舞", "Inspiration"}, {"部队伤害和生命、英雄魔法+${1#20*lv}%", "Damage and life of troops, magic of the hero +${1#20*lv}%"}, {quality = 4, icon = 10003, bufflist = {100030}})
