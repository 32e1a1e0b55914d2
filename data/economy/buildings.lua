-- Buildings of the home city: position, function, and the cost of each level.
--
-- Kinds of buildings: 0 with a function, 1 storage, 2 and 3 producers (2 also for buildings that increase a yield). Buildings with the same
-- `tmplId` have the same yield. data/city/plots.lua defines the positions.
local plots, houses, solid, columns = require "plots", require "houses", require "solid", require "columns"

-- shownAt: the hall level at which it appears, 0 if it is built from the start. weight: cost factor, 1 is common.
local heading = "id art:s name:s english:s func shownAt weight desc:s descEnglish:s"
local plain = {
    {101, "hall", "主城大厅", "Great Hall", 1, 0, 3, "其他建筑的等级不能超过它。建造、任务和战斗都会提升领主等级。", "No building can pass its level. Building, tasks and battles level up its lord."},
    {102, "tavern", "酒馆", "Tavern", 2, 0, 1, "四方英雄聚集的地方。", "Where heroes of all lands meet."},
    {103, "camp", "学院", "Academy", 3, 2, 1, "抽取兵种徽记，交换军需。", "Draw soldier badges and trade supplies here."},
    {104, "heroes", "英雄殿", "Hero Hall", 4, 2, 1.2, "提升所有英雄的攻击与防御。", "Raises attack and defence of every hero."},
    {105, "academy", "英雄学堂", "Hero School", 5, 3, 1.3, "提高英雄技能的等级上限。", "Raises the cap on hero skill levels."},
    {106, "barracks", "兵营", "Barracks", 6, 0, 1, "训练与强化士兵。", "Trains and improves soldiers."},
    {107, "drill", "校场", "Drill Ground", 7, 0, 1.2, "决定部队数量与编制。", "Decides how many teams march and how large they are."},
    {109, "headquarters", "统帅部", "Headquarters", 9, 4, 1.4, "增加英雄的带兵数。", "Heroes lead more soldiers."},
    {110, "church", "教堂", "Church", 10, 3, 1, "救回战斗中损失的士兵。", "Saves part of the soldiers lost in battle."},
    {111, "school1", "步兵学校", "Infantry School", 11, 5, 1, "强化地面兵种。", "Improves ground soldiers."},
    {112, "school2", "射手学校", "Archery School", 12, 6, 1, "强化远程兵种。", "Improves ranged soldiers."},
    {113, "school3", "飞行学校", "Flight School", 13, 7, 1, "强化飞行兵种。", "Improves flying soldiers."},
    {119, "embassy", "大使馆", "Embassy", 19, 3, 1, "在这里创建或加入联盟，与盟友互相帮助。", "Found or join an alliance here, and help each other."},
    {120, "vault", "地窖", "Vault", 20, 4, 0.8, "保护一部分资源不被掠夺。", "Keeps part of your resources safe from raiders."},
    {126, "wall", "城墙", "Wall", 21, 3, 1.2, "抵御来犯之敌。", "Holds off attackers."},
    {127, "recruit", "募兵所", "Recruiting Office", 23, 2, 0.8, "随时间自动召集士兵。", "Calls in soldiers over time."},
    {128, "magictower", "魔法塔", "Magic Tower", 22, 9, 1.3, "汇聚魔力的高塔。", "Strengthens your heroes' magic."},
    {129, "smithy", "铁匠铺", "Smithy", 24, 5, 1.2, "打造与强化装备。", "Forges and improves equipment."},
    {130, "turret", "箭塔", "Turret", 25, 6, 1, "协助守卫城市的部队。", "Defends the city with a team of its own."},
}

-- Producers: {id, kind (a row of `ores` below and of home/ore), hall level at which it appears}.
local producers = {
    {121, 121, 0}, {122, 122, 0}, {123, 123, 0}, {124, 124, 3},
    {125, 125, 5},
    {301, 121, 1}, {302, 122, 1}, {303, 123, 1}, {304, 124, 4},
    {311, 121, 2}, {312, 122, 3}, {313, 123, 4},
}
local ores = {
    [121] = {"market", "集市", "Market", 2, "产出金币。", "Produces coin."},
    [122] = {"farm", "农田", "Farm", 3, "产出粮食。", "Produces food."},
    [123] = {"quarry", "采石场", "Quarry", 4, "产出石料。", "Produces stone."},
    [124] = {"ironmine", "铁矿", "Iron Mine", 5, "产出铁锭。", "Produces iron."},
    [125] = {"crystalmine", "水晶洞", "Crystal Cave", 6, "产出水晶。", "Produces crystal."},
}

-- Buildings that increase the yield of a currency in the whole city.
local increases = {
    {114, "bank", "税务所", "Tax Office", 14, 6, 1, "提高金币产量。", "Boosts coin production."},
    {115, "mill", "磨坊", "Mill", 15, 7, 1, "提高粮食产量。", "Boosts food production."},
    {116, "mason", "石匠铺", "Masonry", 16, 8, 1, "提高石料产量。", "Boosts stone production."},
    {117, "foundry", "冶炼厂", "Foundry", 17, 9, 1, "提高铁锭产量。", "Boosts iron production."},
}
local storage = {108, "storage", "仓库", "Storehouse", 8, 0, 1, "提高资源的储存上限。", "Holds more resources."}

local Hall, MaxLevel = 101, 10
local minutes = {0.2, 0.5, 1, 1.6, 20, 90, 240, 480, 900, 1440}  -- construction times by level; players can skip the last five minutes for free

-- Price factors for buildings that are more expensive from the fifth level on: a level costs several hours or a day of yield. The last levels cost no
-- more than those of other buildings.
local dear = {[Hall] = 4, [106] = 8, [107] = 7}
local function price(id, level) return 200 * math.max(2.1 ^ level, dear[id] and level >= 4 and dear[id] * 2.1 ^ 4 * 1.4 ^ (level - 4) or 0) end
local lordNeeded = {1, 4, 6, 7, 9, 11, 12, 16, 20}  -- required player level, by the hall's level

-- Returns the costs and conditions of a building's levels. Row L is for the step from level L to L + 1. A building without row 0 exists from the
-- start, at level 1.
local function steps(id, shownAt, weight)
    local rows = {}
    for level = shownAt > 0 and 0 or 1, MaxLevel - 1 do
        local condition = {}
        if id == Hall then
            condition.playerLv = lordNeeded[level]
            condition.warMaxLevel = level >= 8 and level - 6 or nil  -- the last levels need later seasons
        else
            condition.build = {build = Hall, level = math.max(level + 1, shownAt)}
        end
        if level == 0 and id ~= Hall then condition.show = {build = Hall, level = shownAt} end
        local amount = weight * price(id, level)
        local food = level < 4 and 0.7 or 0.8  -- food per coin; less at first, because the first farms have a low yield
        local cost = {{type = 1, param = 2, value = math.floor(amount)}, {type = 1, param = 3, value = math.floor(amount * food)}}
        if level >= 2 then table.insert(cost, {type = 1, param = 4, value = math.floor(amount * 0.5)}) end
        if level >= 6 then table.insert(cost, {type = 1, param = 5, value = math.floor(amount * 0.3)}) end
        rows[level] = {
            cost = cost, buildTime = math.floor(minutes[level + 1] * 60 * weight), condition = condition,
            playerExp = math.floor(10 * 1.6 ^ level), costReduceWarLevel = 5,
        }
    end
    return rows
end

-- Positions around a building: {x, y} from its foot is the point on which the map centres. `top` is the height of the building's bubble above that
-- point. The progress of a construction is half way between the bubble and `bottom`. The wall's bubble is lower, because the hall is behind it.
local function places(art, isWall)
    local middle, height = 90, 1.25 * solid.heightOf(houses[art])
    local bubble, work = math.floor(height * (isWall and 0.6 or 0.8)), math.floor(height * 0.5)
    return {x = 0, y = middle, top = bubble - middle, bottom = 2 * work - middle - bubble}
end

local buildings = {}
local function building(kind, showType, row, param, tmplId)
    columns(heading, {row})
    local x, y = plots.foot(row.id)
    buildings[row.id] = {
        id = row.id, tmplId = tmplId or row.id, name = T(row.name, row.english), desc = T(row.desc, row.descEnglish), type = kind, func = row.func,
        param = param or 0, showType = showType, icon = {row.art}, pos = {x = x, y = y},
        optoffset = places(row.art, row.art == "wall"), upgrade = steps(row.id, row.shownAt, row.weight),
        maxLvHint = T("已达到最高等级", "The highest level"),
    }
end

return function(write)
    for _, row in ipairs(plain) do building(0, 1, row) end
    building(1, 1, storage)
    for _, row in ipairs(increases) do building(2, 2, row, row[5] - 12) end
    for _, row in ipairs(producers) do
        local id, kind, shownAt = unpack(row)
        local art, name, english, currency, desc, descEnglish = unpack(ores[kind])
        building(id < 300 and 2 or 3, 2, {id, art, name, english, 0, shownAt, 0.6, desc, descEnglish}, currency, kind)
    end
    local x, y = plots.foot(Hall)
    local banners = {{pos = {x = x - 190, y = y + 40}, icon = "banner"}, {pos = {x = x + 190, y = y + 40}, icon = "banner"}}
    buildings[Hall].ornament = {}
    for level = 6, MaxLevel do buildings[Hall].ornament[level] = banners end
    write("home/building", buildings)
end
