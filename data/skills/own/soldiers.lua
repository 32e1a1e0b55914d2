-- Skills of soldier type 1RSS: 2RSS0 to 2RSS6. Number 0 is the normal attack. Number 1 and its stronger form 5 are used actively in
-- battle. Number 2 gives a bonus against a kind of troops, 3 and 4 are training, and 6 is typical of the soldier type.
local rules, columns = require "buff.rules", require "columns"

-- Parameters of an active skill: usage, target with its parameters, range, damage rate.
local function way(usage, target, enemynum, reach, rate)
    return {usage = {type = usage, params = usage == 5 and {dmgtimes = {10000, 8000}} or {}},
            target = {type = target, params = enemynum and {enemynum = enemynum, range = 1} or {}},
                range = reach, rate = rate}
end
local one, far = way(2, 1, nil, 1, 14000), way(2, 6, nil, 8, 13000)
local two, three, random = way(5, 2, 2, 1, 12000), way(5, 2, 3, 1, 11000), way(2, 3, 1, 6, 11000)

-- how, name: the active skill. known: the typical one, which summoned creatures lack.
local types = columns("id how:t name:s english:s known:s knownEnglish:s", {
    {1003, one, "缠绕", "Entangle", "", ""},
    {1101, one, "盾击", "Shield Bash", "战地包扎", "Field Dressing"},
    {1102, random, "箭雨", "Rain of Arrows", "精准射击", "Marksmanship"},
    {1103, far, "俯冲", "Dive", "凌空号令", "Call from Above"},
    {1104, one, "冲锋", "Charge", "骑枪突刺", "Couched Lance"},
    {1105, one, "圣光斩", "Holy Cut", "虔诚", "Piety"},
    {1106, random, "远射", "Long Shot", "弩炮", "Ballista"},
    {1107, random, "奥术飞弹", "Arcane Missiles", "重生祷言", "Prayer of Return"},
    {1108, far, "天降神罚", "Judgement from Above", "召集民兵", "Call to Arms"},
    {1201, one, "腐骨斩", "Rotten Cut", "剧毒", "Virulence"},
    {1202, random, "碎骨箭", "Splinter Arrows", "窃取魔力", "Theft of Magic"},
    {1203, one, "腐蚀之爪", "Corroding Claws", "石化诅咒", "Curse of Stone"},
    {1204, one, "瘟疫之触", "Touch of Plague", "瘟疫之源", "Source of Plague"},
    {1205, two, "死亡收割", "Reaping", "嗜魂", "Soul Hunger"},
    {1206, one, "撕咬", "Maul", "尸群", "Horde"},
    {1207, random, "毒雾", "Poison Mist", "幽影", "Shade"},
    {1208, far, "龙息", "Dragon Breath", "枯萎反噬", "Withering Riposte"},
    {1301, two, "剑舞", "Blade Dance", "反击架势", "Riposte Stance"},
    {1302, random, "连珠箭", "Volley", "自然庇护", "Shelter of Nature"},
    {1303, far, "鹰击", "Hawk Strike", "致命一击", "Deadly Blow"},
    {1304, one, "独角突刺", "Horn Thrust", "乘胜追击", "Press On"},
    {1305, random, "荆棘术", "Thorns", "召唤树人", "Summon Treants"},
    {1306, one, "精灵之尘", "Fairy Dust", "吸血反击", "Draining Riposte"},
    {1307, random, "月光箭", "Moonlight Arrows", "月神祝福", "Blessing of the Moon"},
    {1308, far, "翠绿吐息", "Emerald Breath", "翠绿鳞甲", "Emerald Scales"},
    {1401, one, "撕裂", "Rend", "嗜血", "Bloodthirst"},
    {1402, random, "贯穿投矛", "Piercing Spears", "灵巧闪避", "Nimble"},
    {1403, two, "毒刺", "Venom Sting", "扑杀", "Pounce"},
    {1404, three, "旋风斩", "Whirlwind", "一鼓作气", "First Fury"},
    {1405, one, "重锤", "Heavy Hammer", "血仇", "Blood Feud"},
    {1406, one, "狼袭", "Wolf Raid", "狼群", "Wolf Pack"},
    {1407, random, "闪电链", "Chain Lightning", "先祖之力", "Strength of Ancestors"},
    {1408, far, "雷鸣", "Thunderclap", "遗志", "Last Wish"},
    {1501, three, "圣光吐息", "Breath of Light", "圣龙光环", "Dragon Aura"},
    {1502, three, "大地震击", "Earthshock", "王者光环", "Royal Aura"},
    {1503, random, "雷霆之怒", "Wrath of Thunder", "泰坦之力", "Might of Titans"},
    {1504, one, "烈焰吐息", "Breath of Flames", "烈焰光环", "Burning Aura"},
    {1505, two, "灵魂撕裂", "Rend Souls", "死亡盛宴", "Feast of Death"},
    {1506, random, "寒冰风暴", "Ice Storm", "霜寒之力", "Might of Frost"},
})

local prey = {{"破阵", "Line Breaker"}, {"破弓", "Archer Hunter"}, {"猎空", "Sky Hunter"}}
local soldiers = {own = 1, life = -1}
local spirit = {  -- skill 3, by the first two digits of the skill's id (the race)
    [21] = {"愈战愈勇", "Battle Spirit", function(id) arm("self", {id + 1}) end},
    [22] = {"落井下石", "Merciless", function(id) arm("self", {id + 1}) end},
    [23] = {"鹰眼", "Eagle Eye", function(id) param(id, "BASE_SKILL_CRITICALPROB", "300*level", soldiers) end},
    [24] = {"威吓", "Intimidate", function(id) arm("onefoe", {id + 1}) end},
    [25] = {"王者之势", "Royal Bearing", function(id) changeDamage(id, "add", 1, 30, "300*level", soldiers) end},
}
local training = {  -- skill 4, which the types of a race have in turn
    {"体魄", "Sturdy", function(id) attr(id, "hp", "percent", "500*level", soldiers) end},
    {"锐利", "Keen Edge", function(id) changeBaseDamage(id, "percent", "500*level", soldiers) end},
    {"迅捷", "Swift", function(id) attr(id, "dodge", "absolute", "300*level", soldiers) end},
    {"厚甲", "Thick Armour", function(id) changeDamage(id, "multiply", 2, 30, "-400*level", soldiers) end},
}

-- Splits the effects of an active skill. Effects that are set up at the start of a fight apply to the skill's owner, all others to its target.
local function split(id)
    local onTarget, onSelf = {}, {}
    for _, effect in ipairs(effectsOf(id)) do
        local t = rules.effects[effect]
        local stays = t.type == 42 or t.type == 2 and t.params.type == 0 and not t.params.sourceType
        table.insert(stays and onSelf or onTarget, effect)
    end
    return onTarget, #onSelf > 0 and onSelf or nil
end

-- Skills for the additional strike of a pursuing unit: one for each projectile, and the first one for strikes without a projectile. The unit's normal
-- attack defines which one is used. Effects that only increase the chance of a pursuit have no skill id.
for projectile = 0, 4 do
    local id = 30 + projectile
    strike(id * 10, projectile > 0 and 2 or 1, 10000)
    effect(id * 10 + 1, 42, soldiers, {prob = 0, skillid = id})
    skill(id, {"追击", "Pursuit"}, {"再次攻击目标", "Strikes the target once more"}, {
        type = 0, quality = 1, projectile = projectile > 0 and projectile or nil, usage = {type = 2, params = {}}, bufflist = {id * 10}})
end

for _, row in ipairs(types) do
    local tmplId, how = row.id, row.how
    local first = (tmplId + 1000) * 10
    local race, ranged = math.floor(first / 1000), how == random
    local icon = 21000 + race % 10 * 10
    local projectile = ranged and ({[21] = 1, [24] = 2, [25] = 4})[race] or ranged and 3 or nil

    strike(first * 10, ranged and 2 or 1, 10000)
    skill(first, {"普通攻击", "Attack"}, {"攻击最近的敌军", "Attacks the nearest enemy"}, {
        type = 256, quality = 1, range = ranged and 6 or 1, atkcold = 1000, projectile = projectile, bufflist = {first * 10},
        spebufflist = {301 + 10 * (projectile or 0)}})

    local function used(step, place, part)
        local id = first + step
        local at = rules.effects[id * 10] and id * 10 + 9 or id * 10
        strike(at, ranged and 8 or 4, grow(how.rate * part, how.rate / 20))
        local onTarget, onSelf = split(id)
        if tmplId == 1204 then table.insert(onTarget, 220461) end  -- the plague of skill 6 also strikes this skill's target
        skill(id, place == 1 and {row.name, row.english} or {"强化" .. row.name, "Greater " .. row.english}, nil, {
            type = 0, quality = 1 + place, icon = icon + step, priority = 1 + place, useprob = 3000, atkcold = 15000, range = how.range,
            projectile = projectile, usage = how.usage, target = how.target, bufflist = onTarget, spebufflist = onSelf})
    end
    local function passive(step, title, make)
        local id = first + step
        if make then make(id * 10) end
        skill(id, title, nil, {quality = 2, icon = icon + step, bufflist = tmplId == 1204 and step == 6 and {220460} or effectsOf(id)})
    end

    -- Not all types have skill 1. 21011 is the editor's first test skill.
    local hasFirst = #effectsOf(first + 1) > 0
    if tmplId <= 1101 or hasFirst then used(1, 1, 1) end
    if tmplId > 1100 then
        used(5, 2, hasFirst and 1.2 or 1)
        passive(2, prey[rules.effects[first * 10 + 22].params.filter.type], function(id) arm("self", {id + 1}) end)
        passive(3, spirit[race], spirit[race][3])
        local number = training[(tmplId - 1) % 4 + 1]
        passive(4, number, number[3])
        passive(6, {row.known, row.knownEnglish})
    end
end

-- A skill that no soldier type uses yet.
skill(20011, {"重击", "Heavy Blow"}, nil, {quality = 2, icon = 21001, bufflist = effectsOf(20011)})
skill(20021, {"破甲", "Sunder"}, nil, {quality = 2, icon = 21002, bufflist = effectsOf(20021)})
skill(20, {"临终反击", "Dying Riposte"}, nil, {quality = 2, icon = 21003, bufflist = effectsOf(20)})
skill(21, {"士气", "Morale"}, nil, {quality = 2, icon = 21004, bufflist = effectsOf(21)})
