-- Soldier types. An id is 1000 + 100 × race + number; race 0 is for creatures that skills summon during a battle. The
-- skills of type 1R0S are 2R0S0 (its normal attack) and 2R0S1 to 2R0S6.
--
-- kind: 1 on foot, 2 ranged, 3 flying. grade: 1 common, 2 elite, 3 rare.

local ranks, columns = require "soldierranks", require "columns"

-- speed: 5 is one tile a second. hp, damage, attack and defence: 100 is common. stars: their bonuses (see feats).
local soldiers = columns("id name:s english:s kind grade speed hp damage attack defence stars:t desc:s descEnglish:s", {
    {1003, "树人", "Treant", 1, 1, 3, 15, 25, 90, 120, {0, 0, 0, 0}, "行走的古树。", "An old tree that walks."},
    {1101, "步兵", "Footman", 1, 1, 5, 105, 91, 95, 115, {12, 6, 6, 1}, "手持长剑与盾牌，稳守阵线。", "Sword and shield, steady in the line."},
    {1102, "弓箭手", "Archer", 2, 1, 4, 84, 129, 110, 80, {6, 4, 1, 19}, "敌人还没近身，箭雨已经落下。", "Rains arrows before the enemy is near."},
    {1103, "狮鹫骑士", "Gryphon Rider", 3, 2, 8, 94, 104, 105, 100, {13, 6, 18, 20}, "越过前排，直取敌后。", "Flies over the front to strike the rear."},
    {1104, "重甲骑士", "Knight", 1, 2, 7, 113, 102, 110, 110, {15, 4, 6, 10}, "披甲冲锋的贵族骑士。", "Armoured nobles on the charge."},
    {1105, "十字军", "Crusader", 1, 2, 5, 117, 99, 100, 120, {10, 5, 11, 19}, "身披白袍的圣战者，越打越坚定。", "A holy warrior in white who grows firmer with each blow."},
    {1106, "弩炮手", "Ballista Crew", 2, 2, 3, 71, 108, 115, 85, {6, 6, 1, 11}, "三人推动的弩炮，越远打得越狠。", "Three men and a ballista that hits harder from afar."},
    {1107, "秘法祭司", "Arcane Priest", 2, 2, 4, 109, 125, 105, 95, {7, 7, 1, 1}, "倒下之后，他还会站起来一次。", "Falls, and rises once more."},
    {1108, "炽天使", "Seraph", 3, 2, 8, 104, 103, 115, 110, {12, 2, 1, 1}, "六翼天使，开战时召来民兵。", "A six-winged angel who calls the militia to arms."},
    {1201, "骷髅战士", "Skeleton", 1, 1, 5, 87, 87, 100, 100, {13, 7, 24, 12}, "不知疲倦的白骨。", "Bones that never tire."},
    {1202, "亡灵射手", "Bone Archer", 2, 1, 4, 90, 120, 105, 85, {13, 12, 1, 25}, "以骨为弓，以魂为箭。", "Bows of bone, arrows of soul."},
    {1203, "石像鬼", "Gargoyle", 3, 2, 7, 100, 86, 95, 115, {13, 2, 30, 23}, "披着石皮的飞行恶魔。", "A flying fiend with skin of stone."},
    {1204, "瘟疫使者", "Plaguebearer", 1, 2, 4, 112, 82, 95, 110, {12, 7, 23, 15}, "所到之处，瘟疫蔓延。", "Where it walks, the plague follows."},
    {1205, "收割者", "Reaper", 3, 2, 7, 104, 133, 115, 90, {16, 8, 5, 12}, "镰刀落下，灵魂归它。", "Its scythe falls, and the soul is its own."},
    {1206, "食尸鬼", "Ghoul", 1, 2, 6, 115, 126, 115, 90, {16, 8, 6, 14}, "吞噬倒下的敌人来壮大自己。", "Devours the fallen and grows stronger."},
    {1207, "幽魂", "Wraith", 2, 2, 5, 82, 114, 110, 90, {10, 9, 8, 22}, "刀剑有时只能穿过的影子。", "A shade that some blades pass through."},
    {1208, "骨龙", "Bone Dragon", 3, 2, 7, 112, 103, 115, 105, {18, 10, 1, 6}, "死去的巨龙，吐息仍能夺命。", "A dead dragon whose breath still kills."},
    {1301, "精灵剑士", "Elven Blade", 1, 1, 6, 82, 94, 110, 95, {12, 9, 20, 13}, "剑舞如风。", "A blade that dances like the wind."},
    {1302, "精灵射手", "Elven Ranger", 2, 1, 5, 78, 133, 115, 75, {10, 6, 1, 5}, "百步之外取敌性命。", "Kills from a hundred paces."},
    {1303, "角鹰骑士", "Hawk Rider", 3, 2, 9, 94, 114, 110, 90, {11, 10, 18, 16}, "森林上空的巡行者。", "Patrols the sky above the forest."},
    {1304, "独角兽", "Unicorn", 1, 2, 8, 107, 108, 110, 105, {14, 10, 7, 19}, "银角白马，专追溃敌。", "A white horse with a silver horn that hunts the fleeing."},
    {1305, "德鲁伊", "Druid", 2, 2, 4, 105, 129, 105, 95, {6, 8, 1, 1}, "唤醒树人助战。", "Wakes treants to fight at his side."},
    {1306, "花精灵", "Pixie", 3, 2, 9, 85, 119, 110, 95, {11, 12, 24, 2}, "小小的翅膀，大大的脾气。", "Small wings, great temper."},
    {1307, "月神祭司", "Moon Priestess", 2, 2, 5, 87, 117, 115, 90, {8, 11, 16, 19}, "月光为她的箭指路。", "Moonlight guides her arrows."},
    {1308, "翡翠龙", "Emerald Dragon", 3, 2, 7, 113, 96, 110, 115, {16, 9, 3, 3}, "翡翠鳞片能挡住最初的一半伤害。", "Emerald scales that halve the first blows."},
    {1401, "兽人斧兵", "Orc Axeman", 1, 1, 5, 88, 91, 115, 85, {9, 4, 30, 16}, "挥舞双斧的狂战士。", "A berserker with two axes."},
    {1402, "投矛手", "Spear Thrower", 2, 1, 4, 86, 127, 115, 75, {6, 1, 1, 1}, "投矛可以穿透重甲。", "Spears that pierce heavy armour."},
    {1403, "双足飞龙", "Wyvern", 3, 2, 7, 115, 119, 115, 90, {14, 2, 7, 10}, "从空中扑下的猛兽。", "A beast that dives from the sky."},
    {1404, "牛头人", "Minotaur", 1, 2, 4, 132, 100, 105, 105, {14, 3, 12, 7}, "力大无穷的迷宫守卫。", "The strong guard of the maze."},
    {1405, "巨魔", "Troll", 1, 2, 4, 133, 104, 105, 100, {16, 1, 13, 16}, "谁伤了他的同族，他就记住谁。", "Remembers whoever hurts his kin."},
    {1406, "狼骑兵", "Wolf Rider", 1, 2, 8, 112, 117, 115, 90, {10, 1, 1, 2}, "狼和骑手一起咬人。", "Wolf and rider both bite."},
    {1407, "风暴萨满", "Storm Shaman", 2, 2, 4, 99, 130, 110, 90, {10, 9, 4, 19}, "把雷电装进法杖的老巫师。", "An old shaman with a storm in his staff."},
    {1408, "雷鸟", "Thunderbird", 3, 2, 9, 89, 97, 115, 95, {13, 5, 21, 22}, "羽毛间藏着闪电的巨鹰。", "A great eagle with lightning in its feathers."},
    {1501, "圣光巨龙", "Dragon of Light", 3, 3, 8, 146, 135, 125, 125, {3, 6, 8, 20}, "只听从真正的领主。", "Obeys a true lord only."},
    {1502, "山岭之王", "Mountain King", 1, 3, 4, 167, 130, 120, 130, {1, 6, 8, 15}, "戴着金冠的山峰。", "A mountain that wears a crown."},
    {1503, "泰坦", "Titan", 2, 3, 5, 139, 141, 130, 120, {1, 11, 2, 12}, "掷出雷霆的远古巨人。", "An ancient giant who hurls thunder."},
    {1504, "烈焰巨龙", "Fire Dragon", 3, 3, 8, 127, 119, 130, 115, {1, 5, 18, 16}, "它的喉咙里住着一座火山。", "A volcano lives in its throat."},
    {1505, "深渊魔王", "Pit Lord", 1, 3, 6, 154, 144, 130, 115, {1, 1, 1, 12}, "以死亡为食的深渊之主。", "The lord of the pit feeds on death."},
    {1506, "霜巨人", "Frost Giant", 2, 3, 4, 154, 138, 120, 125, {1, 5, 1, 9}, "投出冰山的远古巨人。", "An ancient giant who throws icebergs."},
})

local function attributes(soldier)
    local rows = {}
    for level, step in ipairs(ranks) do
        local middle = step.hp * 0.085 * soldier.damage / 100  -- average damage, with which an even fight lasts about a dozen strikes
        rows[level] = {
            hp = math.floor(step.hp * soldier.hp / 100), speed = soldier.speed,
            dmgMin = math.floor(middle * 0.9), dmgMax = math.ceil(middle * 1.1),
            attack = math.floor((100 + 4 * level) * soldier.attack / 100),
            defence = math.floor((100 + 4 * level) * soldier.defence / 100),
        }
    end
    return rows
end

-- Skills that a type gains with its stars. Skill 1 and its stronger form, skill 5, are used actively in battle; the others are
-- passive. Not every type has skill 1.
local active = {[1103] = true, [1106] = true, [1201] = true, [1203] = true, [1204] = true, [1207] = true, [1301] = true, [1303] = true, [1306] = true, [1307] = true, [1401] = true, [1408] = true, [1504] = true}
local function skills(id)
    local first = (id + 1000) * 10
    local list = {[-1] = {skId = first}}
    if id == 1003 then
        list[0] = {skId = first + 1}
        return list
    end
    if active[id] then list[0] = {[0] = {skId = first + 1}, [4] = {skId = first + 5}} end
    list[1] = {skId = first + 2}
    list[2] = {skId = first + 3}
    list[3] = {skId = first + 4}
    if not active[id] then list[4] = {skId = first + 5} end
    list[5] = {skId = first + 6}
    return list
end

-- Pairs of types that learn a united skill together: {type, type, number of the skill in 911xx to 913xx}. The footmen and archers of a race learn
-- each other's third skill instead. Level n of a united skill needs 2n - 1 stars of the other type.
local pairsOf = {
    {1103, 1104, 11}, {1105, 1106, 1}, {1107, 1108, 9}, {1203, 1204, 2}, {1205, 1206, 8}, {1207, 1208, 6}, {1303, 1304, 4}, {1305, 1306, 10},
    {1307, 1308, 2}, {1403, 1404, 14}, {1405, 1406, 3}, {1407, 1408, 1}, {1501, 1502, 3}, {1503, 1504, 1}, {1505, 1506, 5},
}
local function levels(other, skill)
    local rows = {}
    for level = 1, 3 do
        local id, skillLevel = skill(level)
        rows[level] = {skId = id, skLv = skillLevel, condition = {{soldier = other, star = 2 * level - 1}}}
    end
    return rows
end
local function uniteSkills(id)
    local number = id % 100
    if id > 1100 and id < 1500 and number <= 2 then
        local other = id + 3 - 2 * number
        return {levels(other, function(level) return (other + 1000) * 10 + 3, level end)}
    end
    for _, pair in ipairs(pairsOf) do
        if pair[1] == id or pair[2] == id then
            local other = pair[1] + pair[2] - id
            local list = {levels(other, function(level) return 91000 + 100 * level + pair[3], 1 end)}
            -- a second united skill; it has only one level
            if id == 1205 or id == 1206 then list[2] = {{skId = 71019, skLv = 1, condition = {{soldier = other, star = 1}}}} end
            return list
        end
    end
    if id > 1100 then error(("data/economy/soldiers.lua: pairsOf doesn't say from whom %d learns"):format(id), 0) end
end

-- required level of the barracks, for types without badges
local openLevels = {[1101] = 1, [1102] = 1, [1201] = 2, [1301] = 3, [1401] = 4, [1202] = 5, [1302] = 6, [1402] = 7}
-- Other bonuses that a type gains with its stars, in percent: attack, defence, damage and hp. They balance the skills, which aren't equally strong.
local function feats(percent)
    return {{attack = 10 * percent[1]}, {defence = 10 * percent[2]}, {speed = 200}, {damage = 10 * percent[3]}, {hp = 10 * percent[4]}}
end
local lists = {{}, {}, {}, {}, {}, {}}

return function(write)
    for _, row in ipairs(soldiers) do
        local id, kind, grade = row.id, row.kind, row.grade
        local race = math.floor(id / 100) % 10
        local summoned = race == 0
        if summoned then race = 3 end
        local soldier = {
            tmplid = id, resid = id, attrId = id, name = T(row.name, row.english), desc = T(row.desc, row.descEnglish),
            effectDesc = T(row.desc, row.descEnglish), race = race, type = kind, grade = grade, isfly = kind == 3,
            range = kind == 2 and 6 or 1, initLv = 1, initStar = 0, skills = skills(id),
            uniteSkills = uniteSkills(id), feats = feats(row.stars), upgradelevel = grade > 1 and grade or nil,
            barracklv = ({0, 4, 6})[grade], buildCost = {}, buildTime = {}, upgradeStar = {}, itemid = 0, amount = 0, openlv = openLevels[id],
        }
        if soldier.openlv then
            soldier.desc1 = T(("兵营升到%d级后可训练。"):format(soldier.openlv), ("Needs barracks of level %d."):format(soldier.openlv))
            soldier.desc2 = soldier.desc1
        end
        if grade > 1 and not summoned then  -- higher grades are unlocked with badges of their type
            soldier.itemid, soldier.amount = 3000 + id % 1000, ranks.badges(grade)
            soldier.desc1 = T("收集兵种徽记后可解锁。", "Collect their badges to unlock them.")
            soldier.desc2 = soldier.desc1
        end
        for level = 1, #ranks do
            local coin, food = ranks.training(grade, level)
            soldier.buildCost[level] = {{type = 1, param = 2, value = coin}, {type = 1, param = 3, value = food}}
            soldier.buildTime[level] = grade * (1 + math.floor(level / 10)) / 2
        end
        for star = 0, 4 do
            soldier.upgradeStar[star] = {
                {type = 4, param = 1000 + grade, value = 5 * (star + 1) * (star + 1)},
                {type = 1, param = 2, value = 5000 * grade * (star + 1)}}
        end
        write("soldiers/" .. id, soldier)
        write("soldierattrs/" .. id, attributes(row))
        if not summoned then
            table.insert(lists[race], id)
            table.insert(lists[6], id)
        end
    end
    write("soldier/barracklv", lists)
end
