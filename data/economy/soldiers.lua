-- Soldier types. An id is 1000 + 100 × race + number; race 0 holds creatures that skills call into a battle. The
-- skills of type 1R0S are 2R0S0 (its normal attack) and 2R0S1 to 2R0S6.
--
-- type: 1 on foot, 2 ranged, 3 flying. grade: 1 common, 2 elite, 3 rare.

local ranks = require "ranks"

-- id, name, type, grade, speed (5: a tile a second), hp, damage, attack, defence (100 is common), description
local soldiers = {
    {1003, "树人", "Treant", 1, 1, 3, 150, 80, 90, 120, "行走的古树。", "An old tree that walks."},
    {1101, "步兵", "Footman", 1, 1, 5, 110, 95, 95, 115, "手持长剑与盾牌，稳守阵线。", "Sword and shield, steady in the line."},
    {1102, "弓箭手", "Archer", 2, 1, 4, 75, 115, 110, 80, "在队伍后方射出箭雨。", "Rains arrows from the rear."},
    {1103, "狮鹫骑士", "Gryphon Rider", 3, 2, 8, 95, 105, 105, 100, "越过前排，直取敌后。", "Flies over the front to strike the rear."},
    {1104, "重甲骑士", "Knight", 1, 2, 7, 120, 110, 110, 110, "披甲冲锋的贵族骑士。", "Armoured nobles on the charge."},
    {1201, "骷髅战士", "Skeleton", 1, 1, 5, 100, 100, 100, 100, "不知疲倦的白骨。", "Bones that never tire."},
    {1202, "亡灵射手", "Bone Archer", 2, 1, 4, 80, 110, 105, 85, "以骨为弓，以魂为箭。", "Bows of bone, arrows of soul."},
    {1203, "石像鬼", "Gargoyle", 3, 2, 7, 110, 95, 95, 115, "披着石皮的飞行恶魔。", "A flying fiend with skin of stone."},
    {1206, "食尸鬼", "Ghoul", 1, 2, 6, 105, 115, 115, 90, "吞噬倒下的敌人来壮大自己。", "Grows on the enemies that fall."},
    {1301, "精灵剑士", "Elven Blade", 1, 1, 6, 90, 105, 110, 95, "剑舞如风。", "A blade that dances like wind."},
    {1302, "精灵射手", "Elven Ranger", 2, 1, 5, 70, 120, 115, 75, "百步之外取敌性命。", "Kills from a hundred paces."},
    {1303, "角鹰骑士", "Hawk Rider", 3, 2, 9, 90, 110, 110, 90, "森林上空的巡行者。", "Patrols the sky above the forest."},
    {1305, "德鲁伊", "Druid", 2, 2, 4, 90, 110, 105, 95, "唤醒树人助战。", "Wakes treants to fight along."},
    {1401, "兽人斧兵", "Orc Axeman", 1, 1, 5, 105, 110, 115, 85, "挥舞双斧的狂战士。", "A berserker with two axes."},
    {1402, "投矛手", "Spear Thrower", 2, 1, 4, 80, 115, 115, 75, "投矛可以穿透重甲。", "Spears that pierce heavy armour."},
    {1403, "双足飞龙", "Wyvern", 3, 2, 7, 105, 110, 115, 90, "从空中扑下的猛兽。", "A beast that dives from the sky."},
    {1404, "牛头人", "Minotaur", 1, 2, 4, 140, 105, 105, 105, "力大无穷的迷宫守卫。", "The strong guard of the maze."},
    {1501, "圣光巨龙", "Dragon of Light", 3, 3, 8, 140, 130, 125, 125, "只听从真正的领主。", "Obeys a true lord only."},
    {1503, "泰坦", "Titan", 2, 3, 5, 135, 135, 130, 120, "掷出雷霆的远古巨人。", "An ancient giant who hurls thunder."},
}

local function attributes(speed, hp, damage, attack, defence)
    local rows = {}
    for level, step in ipairs(ranks) do
        local middle = step.hp * 0.085 * damage / 100  -- an even fight lasts about a dozen strikes
        rows[level] = {
            hp = math.floor(step.hp * hp / 100), speed = speed,
            dmgMin = math.floor(middle * 0.9), dmgMax = math.ceil(middle * 1.1),
            attack = math.floor((100 + 4 * level) * attack / 100),
            defence = math.floor((100 + 4 * level) * defence / 100),
        }
    end
    return rows
end

-- Skills that a type gains with its stars. Number 1 and its stronger form 5 are used in battle, the others work by
-- themselves; not every type has number 1.
local active = {[1201] = true, [1203] = true, [1301] = true, [1303] = true, [1401] = true}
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

-- Footmen and archers of one race learn each other's third skill; its level n asks 2n - 1 stars of the other type.
local function uniteSkills(id)
    local number = id % 100
    if id < 1100 or id > 1500 or number > 2 then return nil end
    local other = id + 3 - 2 * number
    local levels = {}
    for level = 1, 3 do
        levels[level] = {skId = (other + 1000) * 10 + 3, skLv = level, condition = {{soldier = other, star = 2 * level - 1}}}
    end
    return {levels}
end

local feats = {{attack = 50}, {defence = 50}, {damage = 80}, {hp = 80}, {speed = 200}}
local lists = {{}, {}, {}, {}, {}, {}}

return function(write)
    for _, row in ipairs(soldiers) do
        local id, name, english, kind, grade, speed, hp, damage, attack, defence, desc, descEnglish = unpack(row)
        local race = math.floor(id / 100) % 10
        local summoned = race == 0
        if summoned then race = 3 end
        local soldier = {
            tmplid = id, resid = id, attrId = id, name = T(name, english), desc = T(desc, descEnglish),
            effectDesc = T(desc, descEnglish), race = race, type = kind, grade = grade, isfly = kind == 3,
            range = kind == 2 and 6 or 1, initLv = 1, initStar = 0, skills = skills(id),
            uniteSkills = uniteSkills(id), feats = feats, upgradelevel = grade > 1 and grade or nil,
            barracklv = ({0, 4, 6})[grade], buildCost = {}, buildTime = {}, upgradeStar = {}, itemid = 0, amount = 0,
            desc1 = T("升级兵营后可训练。", "Train it with a higher barracks."),
            desc2 = T("升级兵营后可训练。", "Train it with a higher barracks."),
        }
        if grade > 1 and not summoned then  -- better types are unlocked with their own badge
            soldier.itemid, soldier.amount = 3000 + id % 1000, 10 * grade
            soldier.desc1 = T("收集兵种徽记后可解锁。", "Collect its badges to unlock it.")
            soldier.desc2 = soldier.desc1
        end
        for level = 1, #ranks do
            soldier.buildCost[level] = {
                {type = 1, param = 2, value = grade * (2 + level)}, {type = 1, param = 3, value = grade * (3 + level)}}
            soldier.buildTime[level] = grade * (1 + math.floor(level / 10))
        end
        for star = 0, 4 do
            soldier.upgradeStar[star] = {
                {type = 4, param = 1000 + grade, value = 5 * (star + 1) * (star + 1)},
                {type = 1, param = 2, value = 5000 * grade * (star + 1)}}
        end
        write("soldiers/" .. id, soldier)
        write("soldierattrs/" .. id, attributes(speed, hp, damage, attack, defence))
        if not summoned then
            table.insert(lists[race], id)
            table.insert(lists[6], id)
        end
    end
    write("soldier/barracklv", lists)
end
