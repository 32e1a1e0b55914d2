-- Monuments, and the talents of heroes.
local races = {{"人类", "Human"}, {"亡灵", "Undead"}, {"精灵", "Elf"}, {"兽人", "Orc"}}

for race, name in ipairs(races) do
    skill(100 + race * 10, say("{1}丰碑", "{1} Monument", name), say(
        "{1}兵种伤害和生命+{2}%\n稀有兵种伤害和生命+{3}%", "{1} troops: damage and life +{2}%\nRare troops: damage and life +{3}%", name,
        shown(value(1, "lv")), shown(value(2, "0.5*lv"))),
        {school = 1, quality = 2, icon = 35620 + race, bufflist = {1020 + race * 100}})
end

local function amber(text) return "<font color='#FFB43F'>" .. text .. "</font>" end
skill(22077, {"[噩梦降临]强化", "[Nightmare] Enhanced"}, {
    amber("伤害率+${1#35}%，并附加虚弱效果：伤害-${2#10}%，持续${3#20}秒，可叠加"),
    amber("Damage rate +${1#35}%, and weakens the target: damage -${2#10}% for ${3#20} s (stacks)")},
    {school = 1, quality = 2, icon = 21010})

for _, row in ipairs {
    {30001, "敏捷天赋", "Agility Talent", 16, {300010}, "所率部队移动速度", "Move speed of troops", "0.5+0.5*(lv-1)"},
    {30011, "进攻天赋", "Attack Talent", 16, {300110}, "所率部队伤害", "Damage of troops"},
    {30021, "防御天赋", "Defence Talent", 32, {300210}, "所率部队生命", "Life of troops"},
    {30031, "指挥天赋", "Command Talent", 128, {}, "英雄带兵数量", "Soldiers led", "2*lv-1"},
    {30041, "天命天赋", "Destiny Talent", 256, {300410, 300414}, "部队和英雄的暴击率", "Critical chance of troops and hero"},
    {30051, "魔能天赋", "Magic Talent", 64, {300510}, "英雄魔法伤害", "Magic damage of the hero"},
    {30061, "光明天赋", "Light Talent", 1, {300610}, "光明系魔法释放概率", "Cast chance of light magic"},
    {30071, "黑暗天赋", "Dark Talent", 2, {300710}, "黑暗系魔法释放概率", "Cast chance of dark magic"},
    {30081, "元素天赋", "Element Talent", 4, {300810}, "元素系魔法释放概率", "Cast chance of elemental magic"},
    {30091, "精神天赋", "Spirit Talent", 8, {300910}, "精神系魔法释放概率", "Cast chance of spirit magic"},
} do
    local id, name, english, school, bufflist, bonus, bonusEnglish, amount = unpack(row)
    local what = id < 30061 and {"技能", "skills"} or {"魔法", "magic"}
    local schools = {[1] = {"光明系", "light"}, [2] = {"黑暗系", "dark"}, [4] = {"元素系", "elemental"}, [8] = {"精神系", "spirit"}, [16] = {"进攻系", "attack"},
                     [32] = {"防御系", "defence"}, [64] = {"魔抗系", "magic resistance"}, [128] = {"指挥系", "command"}, [256] = {"天命系", "destiny"}}
    skill(id, {name, english}, say("{1}+{2}%\n{3}{4}等级+{5}", "{1} +{2}%\nLevels of {3} {4} +{5}",
        {bonus, bonusEnglish}, shown(value(1, amount or "1+(lv-1)")), schools[school], what, shown(value(2, "2+2*(lv-1)"))),
        {school = school, quality = 3, icon = id, bufflist = bufflist, type = (id == 30031 or id == 30091) and 3 or 1,
         param = id == 30031 and code "function(level) local percent=({1,3,5,7})[level] return percent and {soldiersPercent=percent} end" or 0})
end

-- Talents that depend on the number of matching stacks. These functions define which stacks match.
local function counts(condition) return code("function(soldierTmpl, level, star) return " .. condition .. " end") end
local function race(number) return counts(("soldierTmpl.race==%d or soldierTmpl.race==5"):format(number)) end
local function kind(number) return counts(("soldierTmpl.type==%d or soldierTmpl.race==5"):format(number)) end
local same, oneMore = code "function(level) return level end", code "function(level) return level+1 end"
local hp, dmg, magic = {"所率部队生命", "life of troops"}, {"所率部队伤害", "damage of troops"}, {"英雄魔力", "the hero's magic"}
local higher = {[dmg] = {"攻击", "attack"}, [hp] = {"防御", "defence"}, [magic] = {"魔力", "magic"}}

local function talent(id, name, icon, troops, match, cap, bonuses, extra)
    local most = cap == same and "lv" or "(1+lv)"
    local parts, label = {}, 1
    for _, bonus in ipairs(bonuses) do
        table.insert(parts, say("{1}+{2}%（最多{3}）", "{1} +{2}% (at most {3})", bonus[1], value(label, bonus[2]),
                                shown("+" .. value(label + 1, most .. "*" .. bonus[2]) .. "%")))
        label = label + 2
    end
    local text = #parts == 1 and parts[1] or say("{1}，{2}", "{1}, {2}", unpack(parts))
    if extra == "stronger" then
        text = say("{1}，英雄{2}高于敌方英雄时额外+{3}%", "{1}, and {3}% more while the hero's {2} is above the enemy hero's", text,
                   higher[bonuses[1][1]], value(3, bonuses[1][2]))
    elseif extra then
        text = say("{1}\n（不超过所带{2}兵种的数量）", "{1}\n(As many of them count as there are {2} troops)", text, extra)
    end
    if id > 35640 then text = say("{1}\n可额外上阵{2}个稀有兵种", "{1}\n{2} more rare troop may be fielded", text, value(3, 1)) end
    skill(id, name, say("英雄每带一个{1}兵种，{2}\n（提升英雄星级，可提高上限）", "For each {1} troop led: {2}\n(A higher star raises the limit)", {troops[1], troops[2]:lower()}, text),
          {school = 1, quality = id == 35604 and 4 or math.floor(id / 1000) % 10, icon = icon, bufflist = {id * 10},
          soldierMatch = match, soldierMatchMax = cap})
end

local names = {
    {"圣殿骑士", "Templar"}, {"神圣牧师", "Holy Priest"}, {"恐怖骑士", "Dread Knight"}, {"死灵术士", "Necromancer"},
    {"森林游侠", "Forest Ranger"}, {"远古先知", "Ancient Seer"}, {"狂暴战士", "Berserker"}, {"通灵萨满", "Spirit Shaman"},
}
for quality, per in pairs {[2] = 4, [3] = 6, [4] = 8} do
    for number = 1, 4 do
        local troops = say("{1}或稀有", "{1} or rare", races[number])
        local id = 30000 + quality * 1000 + number * 100 + 1
        local cap = quality == 2 and same or oneMore
        local first = number == 1 and {{hp, per}} or number == 4 and {{dmg, per / 2}} or {{hp, per / 2}, {dmg, per / 4}}
        if quality > 2 or number == 1 or number == 4 then
            talent(id, names[number * 2 - 1], 34001 + number * 100, troops, race(number), cap, first)
        end
        talent(id + 1, names[number * 2], 34002 + number * 100, troops, race(number), cap, {{magic, per}})
    end
end

-- Talents with one condition for the talent's level and another one for the stacks that are counted. The lower number determines the bonus.
local orcs, humans = {"兽人或稀有", "Orc or rare"}, {"人类或稀有", "Human or rare"}
talent(34501, {"地面统帅", "Ground Commander"}, 34501, orcs, kind(1), same, {{hp, 4}, {dmg, 2}}, {"地面或稀有", "ground or rare"})
talent(34502, {"远程统帅", "Ranged Commander"}, 34502, orcs, kind(2), same, {{dmg, 4}}, {"远程或稀有", "ranged or rare"})
talent(34503, {"飞行统帅", "Air Commander"}, 34503, orcs, kind(3), same, {{hp, 4}, {dmg, 2}}, {"飞行或稀有", "flying or rare"})

skill(35604, {"新兵元帅", "Recruit Marshal"}, say(
    "{1}级以下兵种生命+{2}%，伤害+{3}%\n其他兵种效果减半\n（天赋等级不超过46级以下兵种的数量）",
    "Troops below level {1}: life +{2}%, damage +{3}%\nOther troops gain half of it\n(The talent's level counts up to the number of troops below level 46)",
    value(1, "select(lv,15,24,34,46)"), shown(value(2, "10+4*(lv-1)")), shown(value(3, "5+2*(lv-1)"))),
    {school = 1, quality = 4, icon = 34501, bufflist = {356040, 356044},
    soldierMatch = counts "level<46", soldierMatchMax = same})

for _, row in ipairs {
    {35613, "自然游侠", "Wild Ranger", 3, dmg, 6}, {35614, "毁灭战士", "Destroyer", 4, dmg, 6},
    {35621, "神谕骑士", "Oracle Knight", 1, hp, 12}, {35622, "地狱骑士", "Hell Knight", 2, hp, 12},
    {35631, "超凡牧师", "Exalted Priest", 1, magic, 12}, {35632, "恶魔术士", "Warlock", 2, magic, 12},
    {35633, "启世先知", "Prophet", 3, magic, 12}, {35634, "创世萨满", "Creation Shaman", 4, magic, 12},
} do
    local id, name, english, number, bonus, per = unpack(row)
    talent(id, {name, english}, id, say("{1}或稀有", "{1} or rare", races[number]), race(number), oneMore, {{bonus, per}}, "stronger")
end
talent(35641, {"奕剑大师", "Sword Master"}, 35641, humans, counts "soldierTmpl.grade>1", oneMore, {{dmg, 6}}, {"精英或稀有", "elite or rare"})
talent(35642, {"魔能宗师", "Magic Grandmaster"}, 35642, humans, counts "soldierTmpl.race>1", oneMore, {{magic, 12}}, {"非人类", "non-human"})

return {talent = talent, races = races, race = race, oneMore = oneMore, same = same, hp = hp, dmg = dmg, magic = magic}
