-- The tasks of a new player's first days. Each follows the one before it.
-- Given: tasks 50023, 50120, 50130, 50140, 50145 and 50150. The game server has copies of these (docs/data.md).
local goals, ways, fixedSteps, ranks = require "goals", require "ways", require "fixedsteps", require "soldierranks"
local columns = require "columns"
local count, level, requests, readOwnField, countOwned = goals.count, goals.level, goals.requests, goals.readOwnField, goals.countOwned
local market, farm, quarry = 121, 122, 123
local countProducers = goals.countProducers
local recruiting, training, heroCrash, marching, shopping = "Home_Tavern", "Soldier_Build", "Hero_TrainCrash", "War_MoveArmy", "Shop_Buy"

local function countHeld(id) return count("building", {tmplId = id, status = {opt = ">=", value = 1}}) end
local function above(takeField, value) return {[takeField] = {opt = ">", value = value}} end
local function least(takeField, value) return {[takeField] = {opt = ">=", value = value}} end
local soldierLevel = function(id) return count("soldier", {tmplId = id}, "level") end  -- the level counts steps: 3 is shown as 1(+2), 4 as 2
local heroLevels, teams, fiefs, boxes = count("hero", nil, "level"), count "team", countOwned "warplyPowerCity", readOwnField("wartreasure", "warPlayerId", "smallNum")
local cities, chests, gifts = count("warcity", above("countryId", 0)), count("livenessBonus", nil, "takenAmt"), count("warDevotePlayer", nil, "cityDevote")
local wolfDen = 1060001
local expBook, fineBook, greatBook, ticket, starStone = 195, 196, 197, 174, 1001
local gold, iron, soldierium, honour, merit, silver = 1, 5, 10, 11, 12, 13
local function currency(id, amount) return {type = 1, param = id, value = amount} end
local function item(id, amount) return {type = 4, param = id, value = amount} end
local function hero(id) return {type = 2, param = id, value = 1} end
local function soldiers(id, amount) return {type = 3, param = id, value = amount} end

-- Rewards for each task of a chapter: coin, food, stone, experience of the player.
local pay = {{400, 300, 150, 30}, {400, 300, 150, 30}, {700, 600, 300, 40}, {300, 300, 200, 25}, {300, 300, 200, 25}, {1500, 1200, 700, 40}, {500, 400, 300, 40}, {800, 600, 400, 40}}

-- id, texts (with %d for the number in the goal), goal, value, way, and further rewards or fields:
--   func, story: what the finished task unlocks or starts: a function of the game, or a story {field, id}
--   coin, stone, wood: rewards instead of the chapter's. With `coin` the task also completes automatically
--   barText: texts for the task bar instead of the usual ones
--   kings: a task from the king
--   lesson: if the war's tutorial ends without the player, the task is skipped and its reward is paid
--   hasNoGoButton: the task has no "Go" button
-- Things that are needed for one task only (honour, merit, soldierium, star stones) are rewards of the task before it. The reward is a little
-- more than needed, for players who spend some of it elsewhere.
local chapters = {
    {
        {10001, "占领第一座据点", "Take the first outpost", countHeld(1051001), 1, ways.place(1051001)},
        {10002, "占领第二座据点", "Take the second outpost", countHeld(1051002), 1, ways.place(1051002), guide = 50004, func = 1, story = {"cityPlotId", 10002}},
        {10003, "将主城大厅升到%d级", "Upgrade the Great Hall to level %d", level(101), 2, ways.build(101), func = 4},
        {11001, "建造第二座集市", "Build a second Market", countProducers(market, 1), 2, ways.buildProducer(market), guide = 50009},
        {50010, "建造第二座农田", "Build a second Farm", countProducers(farm, 1), 2, ways.buildProducer(farm), func = 6},
    }, {
        {50018, "在酒馆招募一名英雄", "Recruit a hero in the Tavern", count "hero", 2, ways.recruit(), item(expBook, 4), func = 2, story = {"worldPlotId", 10004}},
        {50101, "守卫首都", "Defend the capital", count("warcity", {cityId = 3006, attackCountry = 0}), 1, ways.defend(), currency(silver, 100), func = 11, lesson = true, kings = true},
        {50102, "开辟第一块封地", "Open your first fief", fiefs, 1, ways.fief {"unclaimed"}, currency(silver, 100), kings = true},
        {50005, "占领第三座据点", "Take the third outpost", countHeld(1051003), 1, ways.place(1051003)},
        {50012, "将集市升到%d级", "Upgrade the Market to level %d", countProducers(market, 2), 1, ways.upgradeProducer(market), func = 5},
        {50006, "占领第一处资源点", "Take the first field", countHeld(1020001), 1, ways.place(1020001), soldiers(1101, 60)},
        {50103, "将一座封地建筑升到%d级", "Upgrade a fief building to level %d", count("warPrivateBuild", least("level", 2)), 1, ways.fiefBuilding(2, 2), kings = true},
    }, {
        {50015, "英雄等级总和达到%d", "Reach a total hero level of %d", heroLevels, 6, ways.books()},
        {50016, "将兵营升到%d级", "Upgrade the Barracks to level %d", level(106), 2, ways.bar(106), soldiers(1102, 60)},
        {50023, "将弓箭手升到1(+2)级", "Upgrade the Archers to level 1(+2)", soldierLevel(1102), 3, ways.soldier(1102), coin = 1000, stone = 750, wood = 500, hasNoGoButton = true, icon = "head/1201"},
        {50007, "占领第四座据点", "Take the fourth outpost", countHeld(1051004), 1, ways.place(1051004), soldiers(1102, 100), currency(silver, 300)},
        {50113, "捐助一次城市建设", "Donate once to a city's buildings", gifts, 10, ways.donate(), kings = true},
        {50011, "将主城大厅升到%d级", "Upgrade the Great Hall to level %d", level(101), 3, ways.build(101), func = 10},
        {50026, "将仓库升到%d级", "Upgrade the Storehouse to level %d", level(108), 3, ways.build(108)},
        {50027, "击败狼穴的野兽", "Beat the Wolf Den's beasts", count("mapMonster", {tmplId = wolfDen}), 1, ways.lair(wolfDen)},
        {50024, "训练%d名士兵", "Train %d soldiers", requests(training, "amount"), 100, ways.train()},
        {50017, "建造募兵所", "Build the Recruiting Office", level(127), 1, ways.bar(127), soldiers(1101, 100)},
    }, {
        {50104, "进军第一座城市", "March on the first city", count("warguidearmy", {cityId = 3002}), 1, ways.march(3002), lesson = true, kings = true},
        {50108, "占领第一座城市", "Take the first city", cities, 3, ways.siege(3002), lesson = true, kings = true},
        {50110, "领取第一个宝箱", "Claim the first treasure chest", boxes, 1, ways.box(), currency(merit, 400), kings = true},
        {50105, "在魂石商店兑换一次", "Trade once in the soul shop", requests(shopping), 1, ways.souls(), kings = true},
        {50025, "建造学院", "Build the Academy", level(103), 1, ways.build(103), func = 7},
        {50019, "同时升级两座建筑", "Work on two buildings at once", count("homebuilding", above("upgradeTime", 0)), 2, ways.works()},
        {50013, "建造第三座集市", "Build a third Market", countProducers(market, 1), 3, ways.buildProducer(market)},
        {50014, "将农田升到%d级", "Upgrade the Farm to level %d", countProducers(farm, 2), 1, ways.upgradeProducer(farm)},
    }, {
        {50115, "进军第二座城市", "March on the second city", count("warguidearmy", {cityId = 3003}), 1, ways.march(3003), lesson = true, kings = true},
        {50106, "组建第二支部队", "Form a second team", teams, 2, ways.team(2), func = 8, kings = true},
        {50107, "训练一名英雄", "Train a hero", requests(heroCrash), 1, ways.trainHero(), item(expBook, 4), kings = true},
        {50120, "占领第二座城市", "Take the second city", cities, 4, ways.siege(3003, true), coin = 1200, stone = 900, wood = 600, unguided = true, lesson = true, kings = true},
        {50109, "打开一个活跃宝箱", "Open an activity chest", chests, 1, ways.chest(), currency(soldierium, 20), func = 12, kings = true},
        {50122, "将弓箭手升到2级", "Upgrade the Archers to level 2", soldierLevel(1102), ranks.first(2), ways.soldier(1102), soldiers(1101, 60), soldiers(1102, 60), kings = true},
        {50130, "占领第三座城市", "Take the third city", cities, 5, ways.siege(3004, false), coin = 1300, stone = 975, wood = 650, highlight1 = true, lesson = true, kings = true},
    }, {
        {50051, "再训练%d名士兵", "Train %d more soldiers", requests(training, "amount"), 300, ways.train()},
        {50008, "占领第五座据点", "Take the fifth outpost", countHeld(1051005), 1, ways.place(1051005), soldiers(1101, 100)},
        {50131, "再打开一个活跃宝箱", "Open another activity chest", chests, 2, ways.chest(), kings = true},
        {50030, "建造第二座采石场", "Build a second Quarry", countProducers(quarry, 1), 2, ways.buildProducer(quarry)},
        {50031, "将采石场升到%d级", "Upgrade the Quarry to level %d", countProducers(quarry, 3), 1, ways.upgradeProducer(quarry), item(expBook, 8)},
        {50022, "将主城大厅升到%d级", "Upgrade the Great Hall to level %d", level(101), 4, ways.build(101), currency(honour, 300)},
        {50112, "在国家商店购买一次", "Buy once in the country's shop", requests(shopping), 1, ways.countryGoods(), kings = true},
        {50028, "到贤者之塔受训", "Train at the Tower of Sages", countHeld(1080001), 1, ways.school(1080001)},
        {50032, "英雄等级总和达到%d", "Reach a total hero level of %d", heroLevels, 18, ways.books()},
        {50021, "将校场升到%d级", "Upgrade the Drill Ground to level %d", level(107), 4, ways.build(107)},
        {50133, "组建第三支部队", "Form a third team", teams, 3, ways.team(3), kings = true},
        {50150, "占领一座大城", "Take a large city", cities, 6, ways.siege(3005, true), coin = 1300, stone = 975, wood = 650, unguided = true, highlight1 = true, lesson = true, kings = true},
    }, {
        {50140, "领取第二个宝箱", "Claim the second treasure chest", boxes, 2, ways.box(), item(2101, 1), coin = 8000, unguided = true, kings = true},
        {50114, "开辟第二块封地", "Open a second fief", fiefs, 2, ways.fief {"unclaimed"}, currency(soldierium, 20), kings = true},
        {50141, "将步兵升到2级", "Upgrade the Footmen to level 2", soldierLevel(1101), ranks.first(2), ways.soldier(1101), item(fineBook, 6), kings = true},
        {50143, "英雄等级总和达到%d", "Reach a total hero level of %d", heroLevels, 28, ways.books(), kings = true},
        {50145, "领取第三个宝箱", "Claim the third treasure chest", boxes, 3, ways.box(), coin = 8000, unguided = true, kings = true},
    }, {
        {50212, "打通一处路障", "Clear a barrier", count("warpathbreak", {own = 1}), 1, ways.barrier(), kings = true},
        {50208, "率军出征一次", "March out with a team once", requests(marching), 1, ways.outing(), item(ticket, 2), kings = true},
        {50207, "在酒馆招募两次", "Recruit twice in the Tavern", requests(recruiting), 2, ways.recruit(), func = 9, kings = true},
        {50210, "建造大使馆", "Build the Embassy", level(119), 1, ways.build(119), currency(honour, 300), {type = 8, param = 62001, value = 1}, kings = true},
        {50211, "再在国家商店购买一次", "Buy once more in the country's shop", requests(shopping), 1, ways.countryGoods(), currency(merit, 450), kings = true},
        {50213, "再在魂石商店兑换一次", "Trade once more in the soul shop", requests(shopping), 1, ways.souls(), hero(211), kings = true},
        {50215, "同时训练两名英雄", "Train two heroes at once", count "herotrain", 2, ways.trainHero(), item(4020001, 1), kings = true},
        {50216, "再捐助四次城市建设", "Donate four more times to a city's buildings", gifts, 50, ways.donate(), item(2020001, 1), kings = true},
        {50217, "封地建筑等级总和达到%d", "Reach a total fief building level of %d", count("warPrivateBuild", nil, "level"), 12, ways.fiefBuilding(0, 2), item(3020001, 1), kings = true},
        {50218, "完成1个赛季征程任务", "Complete a season journey task", countOwned "warTaskGetReward", 1, ways.journey(), item(4020001, 1), kings = true},
        {50219, "将封地银矿升到%d级", "Upgrade a fief's silver mine to level %d", count("warPrivateBuild", least("level", 3)), 1, ways.fiefBuilding(13, 3), kings = true},
        {50209, "将兵营升到%d级", "Upgrade the Barracks to level %d", level(106), 4, ways.build(106), item(starStone, 50), kings = true},
        {50223, "将一种士兵升到%d星", "Raise a type of soldiers to %d stars", count("soldier", least("star", 2)), 1, ways.star(1102), func = 14, kings = true},
        {50228, "为英雄穿上%d件装备", "Have heroes wear %d pieces of equipment", count("equip", above("heroId", 0)), 4, ways.equip(), {type = 8, param = 50400}, {type = 8, param = 50501}, kings = true},
        {50301, "竞技争雄", "Rivals: reach lord level %d", count("player", nil, "level"), 25, {}, currency(gold, 200), func = 15, barText = {"领主达到%d级", "Reach lord level %d"}, sort = 22, later = true},
    },
}

-- A task of the second chain, which begins on the second day. The chain leads through the lands, to guards as strong as the player and to hermits
-- who join the player.
local function journey(id, words, english, more, goal, value, way) return {id, words, english, goal, value, way, more} end
local cave, gryphonRider, knight, crusader, ballista, priest = 1060002, 1103, 1104, 1105, 1106, 1107
local function badges(type) return item(2000 + type, 20) end  -- as many as are needed to unlock the soldier type

-- A task that makes the player's army stronger. Its "Go" button shows the hand. The task is skipped if it is already fulfilled.
local function strengthen(id, words, english, goal, value, way, ...)
    local row = {id, words, english, goal, value, way, ...}
    row.unlessReached, row.unguided, row.isLed = true, true, true
    return row
end
-- A task to unlock a soldier type with badges, which are the reward of the task before it. Players who have dismantled the badges continue with the
-- next task.
local function unlock(id, type, name, english)
    local way = ways.soldier(type)
    way.views["soldier.uisoldier"] = {{at = {"unlock"}, direction = "UP", gate = "open"}, {at = "btBack", direction = "DOWN", gate = "done"}}
    local row = strengthen(id, "解锁" .. name, "Unlock the " .. english, soldierLevel(type), 1, way, soldiers(type, 200))
    row.takes = badges(type)
    return row
end
local fifth = journey(50400, "占领第五座据点", "Take the fifth outpost", soldiers(1101, 60), countHeld(1051005), 1, ways.land(1051005))
fifth.unlessReached = true  -- may be fulfilled already by the king's tasks
local function takeField(id, words, english, place)  -- a task to take a field with a yield
    local row = journey(id, "占领" .. words, "Take the " .. english, currency(soldierium, 100), countHeld(place), 1, ways.land(place))
    row.unlessReached = true
    return row
end
local lands = {
    fifth,
    journey(50401, "占领第六座据点", "Take the sixth outpost", badges(gryphonRider), countHeld(1051006), 1, ways.land(1051006)),
    unlock(50481, gryphonRider, "狮鹫骑士", "Gryphon Riders"),
    journey(50402, "击败巨魔洞窟的野兽", "Beat the Troll Cave's beasts", badges(knight), count("mapMonster", {tmplId = cave}), 1, ways.land(cave)),
    unlock(50482, knight, "重甲骑士", "Knights"),
    journey(50403, "占领第七座据点", "Take the seventh outpost", badges(crusader), countHeld(1051007), 1, ways.land(1051007)),
    unlock(50483, crusader, "十字军", "Crusaders"),
    takeField(50495, "林间粮仓", "Forest Granary", 1020002),
}
-- The second chain continues in each following land, with its hermit and its most useful places. Players stay in a land for some days.
local withoutArticle = {Whisperwood = true, Redmaple = true, Redrock = true, Thunder = true, Toadstool = true, Barrow = true, Gloamwood = true, Starfall = true}
local wheatwave = {
    journey(50491, "探索麦浪佣兵营地", "Explore the Wheatwave Mercenary Camp", item(expBook, 8), countHeld(2070001), 1, ways.land(2070001)),
    journey(50492, "占领麦浪丘陵第六座据点", "Take the sixth outpost of the Wheatwave Hills", badges(ballista), countHeld(2051006), 1, ways.land(2051006)),
    unlock(50484, ballista, "弩炮手", "Ballista Crews"),
    takeField(50496, "麦浪粮仓", "Wheatwave Granary", 2020002),
    journey(50493, "探索麦浪贤者之塔", "Explore the Wheatwave Tower of Sages", item(expBook, 8), countHeld(2080001), 1, ways.land(2080001)),
    journey(50494, "探索麦浪试炼之塔", "Explore the Wheatwave Tower of Trials", item(ticket, 1), countHeld(2090001), 1, ways.land(2090001)),
    takeField(50497, "麦浪矿坑", "Wheatwave Pit", 2020004),
}
for land, row in ipairs(require "lands") do
    if land > 1 then
        local name, english = row.name[1], row.name[2]:gsub("^The ", "")
        local first = english:match("%S+")
        local gate, hermit, id = (land - 1) * 1000000 + 40000, land * 1000000 + 91001, 50400 + 2 * land
        local short, shortEnglish, camp, sages = name:sub(1, 6), row.short or first, land * 1000000 + 70001, land * 1000000 + 80001
        table.insert(lands, journey(id, "前往" .. name, (withoutArticle[first] and "Travel to " or "Travel to the ") .. english, item(ticket, math.ceil(land / 3)),
            count("mapOpen", {mapId = land}), 1, ways.land(gate)))
        table.insert(lands, journey(id + 1, ("拜访%s的隐士"):format(name), ("Visit the %s hermit"):format(shortEnglish),
            land == 2 and item(expBook, 8) or land < 14 and item(fineBook, 2 * land - 2) or item(greatBook, math.floor(land / 2) - 2), countHeld(hermit), 1, ways.land(hermit)))
        for _, place in ipairs(land == 2 and wheatwave or {
            journey(id + 200, ("探索%s佣兵营地"):format(short), ("Explore the %s Mercenary Camp"):format(shortEnglish), currency(soldierium, 100), countHeld(camp), 1, ways.land(camp)),
            journey(id + 201, ("探索%s贤者之塔"):format(short), ("Explore the %s Tower of Sages"):format(shortEnglish), item(fineBook, 4), countHeld(sages), 1, ways.land(sages)),
        }) do table.insert(lands, place) end
    end
end

-- A task of the third chain, which begins on the second day: a new level of a building in the city. Each level of the hall allows other buildings.
local function work(id, words, english, building, reached, ...)
    local isField = goals.producersOf[building] ~= nil
    local row = strengthen(id, words, english, isField and countProducers(building, reached) or level(building), isField and 1 or reached, ways.work(building), ...)
    row.takesHours = true
    return row
end
local function raise(id, building, name, english, reached, ...)
    return work(id, "将" .. name .. "升到%d级", "Upgrade the " .. english .. " to level %d", building, reached, ...)
end
-- A task between the constructions, to raise the rank of a soldier type, so that it keeps up with the guards of the lands. A new rank costs
-- soldierium, and every third one iron as well. The rewards are enough for all soldiers in the teams.
local function rank(id, type, reached)
    local name, english = unpack(type == 1101 and {"步兵", "Footmen"} or {"弓箭手", "Archers"})
    return strengthen(id, ("将%s升到%d级"):format(name, reached), ("Upgrade the %s to level %d"):format(english, reached), soldierLevel(type), ranks.first(reached), ways.soldier(type),
        currency(soldierium, 80 * reached), reached % 3 == 0 and currency(iron, 10000 * reached) or nil)
end
-- A task to reach a total of soldier stars. The task before it gives enough star stones, no matter how many the player has left.
-- Stars of other soldier types count as well.
local function stars(id, type, reached, ...)
    return strengthen(id, "兵种星级总和达到%d", "Reach a total of %d soldier stars", count("soldier", nil, "star"), reached, ways.star(type), ...)
end
local function recruit(id, ...)  -- a task to recruit heroes; the task before it gives the tickets
    return strengthen(id, "在酒馆招募两次", "Recruit twice in the Tavern", requests(recruiting), 2, ways.recruit(), ...)
end
local function twoHeroes(id, reached, ...)
    return strengthen(id, ("将两名英雄升到%d级"):format(reached), ("Raise two heroes to level %d"):format(reached), count("hero", least("level", reached)), 2, ways.books(), ...)
end
local hall, church, heroHall, headquarters, smithy, crystalCave, barracks, drillGround, storehouse, turret, taxOffice = 101, 110, 104, 109, 129, 125, 106, 107, 108, 130, 114
local heroSchool, infantrySchool, archerySchool, flightSchool, ironMine = 105, 111, 112, 113, 124
local footmen, archers = 1101, 1102
local works = {
    work(50501, "建造英雄殿", "Build the Hero Hall", heroHall, 1, item(expBook, 4)),
    raise(50502, hall, "主城大厅", "Great Hall", 3, soldiers(footmen, 60)),
    work(50503, "建造教堂", "Build the Church", church, 1, soldiers(archers, 60)),
    raise(50504, hall, "主城大厅", "Great Hall", 4, item(expBook, 8)),
    raise(50587, market, "集市", "Market", 3, item(expBook, 4)),
    raise(50525, barracks, "兵营", "Barracks", 4, currency(soldierium, 160)),
    work(50526, "建造铁矿", "Build the Iron Mine", ironMine, 1, soldiers(footmen, 60)),
    rank(50531, archers, 3),
    raise(50505, storehouse, "仓库", "Storehouse", 3, soldiers(footmen, 60)),
    rank(50532, footmen, 3),
    raise(50506, hall, "主城大厅", "Great Hall", 5, item(ticket, 1)),
    raise(50588, market, "集市", "Market", 4, item(expBook, 4)),
    raise(50527, ironMine, "铁矿", "Iron Mine", 3, item(expBook, 4)),
    work(50507, "建造铁匠铺", "Build the Smithy", smithy, 1, item(expBook, 8)),
    raise(50508, drillGround, "校场", "Drill Ground", 5, badges(priest)),
    unlock(50485, priest, "秘法祭司", "Arcane Priests"),
    rank(50533, archers, 4),
    work(50509, "建造水晶洞", "Build the Crystal Cave", crystalCave, 1, item(fineBook, 2)),
    raise(50510, barracks, "兵营", "Barracks", 5, soldiers(archers, 100), item(starStone, 50)),
    stars(50555, footmen, 4, item(expBook, 4)),
    work(50511, "建造统帅部", "Build the Headquarters", headquarters, 1, item(fineBook, 2)),
    raise(50581, farm, "农田", "Farm", 4, item(expBook, 4)),
    raise(50582, market, "集市", "Market", 5, item(fineBook, 2)),
    raise(50528, ironMine, "铁矿", "Iron Mine", 4, item(fineBook, 2)),
    rank(50534, footmen, 4),
    raise(50512, storehouse, "仓库", "Storehouse", 4, item(fineBook, 2)),
    raise(50513, hall, "主城大厅", "Great Hall", 6, item(ticket, 2)),
    recruit(50545, item(expBook, 8)),
    twoHeroes(50551, 12, soldiers(footmen, 100)),
    raise(50523, farm, "农田", "Farm", 5, item(fineBook, 2)),  -- the halls cost food
    work(50514, "建造税务所", "Build the Tax Office", taxOffice, 1, item(fineBook, 2)),
    raise(50583, quarry, "采石场", "Quarry", 5, item(expBook, 8)),
    raise(50585, market, "集市", "Market", 6, item(fineBook, 2)),
    raise(50529, ironMine, "铁矿", "Iron Mine", 5, item(fineBook, 4)),
    rank(50535, archers, 5),
    raise(50515, drillGround, "校场", "Drill Ground", 6, soldiers(archers, 100)),
    work(50516, "建造箭塔", "Build the Turret", turret, 1, item(fineBook, 4)),
    raise(50517, barracks, "兵营", "Barracks", 6, soldiers(footmen, 100), item(starStone, 45)),
    stars(50556, archers, 5, item(fineBook, 2)),
    raise(50584, farm, "农田", "Farm", 6, item(fineBook, 2)),
    rank(50536, footmen, 5),
    raise(50519, hall, "主城大厅", "Great Hall", 7, item(ticket, 2)),
    recruit(50546, item(expBook, 8)),
    twoHeroes(50552, 15, soldiers(archers, 100)),
    rank(50537, archers, 6),
    raise(50518, storehouse, "仓库", "Storehouse", 5, item(fineBook, 4)),
    work(50520, "建造飞行学校", "Build the Flight School", flightSchool, 1, item(fineBook, 4)),
    rank(50538, footmen, 6),
    raise(50524, farm, "农田", "Farm", 7, item(fineBook, 4)),
    raise(50521, drillGround, "校场", "Drill Ground", 7, item(greatBook, 2)),
    strengthen(50554, "组建第四支部队", "Form a fourth team", teams, 4, ways.team(3), soldiers(archers, 200)),
    raise(50522, hall, "主城大厅", "Great Hall", 8, item(ticket, 3)),
    recruit(50547, item(fineBook, 2)),
    twoHeroes(50553, 18, soldiers(footmen, 200)),
    raise(50561, headquarters, "统帅部", "Headquarters", 4, item(greatBook, 1)),
    rank(50539, archers, 7),
    raise(50562, heroHall, "英雄殿", "Hero Hall", 4, item(greatBook, 1)),
    rank(50540, footmen, 7),
    raise(50563, church, "教堂", "Church", 4, soldiers(archers, 200)),
    raise(50586, market, "集市", "Market", 8, item(greatBook, 1)),
    raise(50564, storehouse, "仓库", "Storehouse", 6, item(greatBook, 1)),
    raise(50565, barracks, "兵营", "Barracks", 7, item(ticket, 2)),
    recruit(50548, item(fineBook, 4)),
    rank(50541, archers, 8),
    raise(50566, heroSchool, "英雄学堂", "Hero School", 4, item(greatBook, 2)),
    rank(50542, footmen, 8),
    raise(50567, infantrySchool, "步兵学校", "Infantry School", 4, soldiers(footmen, 200)),
    raise(50568, archerySchool, "射手学校", "Archery School", 4, soldiers(archers, 200)),
    raise(50569, ironMine, "铁矿", "Iron Mine", 8, item(greatBook, 2)),
    raise(50570, headquarters, "统帅部", "Headquarters", 7, item(greatBook, 2)),
    raise(50571, heroHall, "英雄殿", "Hero Hall", 7, item(greatBook, 2)),
    raise(50572, storehouse, "仓库", "Storehouse", 7, item(greatBook, 2)),
    rank(50543, archers, 9),
    rank(50544, footmen, 9),
    raise(50573, drillGround, "校场", "Drill Ground", 8, item(greatBook, 3)),
    raise(50574, barracks, "兵营", "Barracks", 8, item(ticket, 3)),
    raise(50575, hall, "主城大厅", "Great Hall", 9, item(ticket, 4)),
    raise(50576, hall, "主城大厅", "Great Hall", 10, item(ticket, 5)),
}

-- A task for the evening after a season, when there is no war: the player improves the army for guards that are still too strong. Each such evening
-- offers the tasks again that aren't fulfilled yet. The first and the last task are offered on every such evening.
local function evening(...)
    local row = strengthen(...)
    row.unlessReached, row.sort = row[4].type ~= 3, 2
    return row
end
local evenings = {
    evening(50381, "训练%d名士兵", "Train %d soldiers", requests(training, "amount"), 100, ways.train(), currency(soldierium, 30), item(expBook, 6), item(ticket, 1)),
    evening(50390, "将主城大厅升到%d级", "Upgrade the Great Hall to level %d", level(101), 3, ways.build(101), item(expBook, 4)),
    evening(50391, "将兵营升到%d级", "Upgrade the Barracks to level %d", level(106), 2, ways.build(106), soldiers(1101, 60)),
    evening(50384, "组建第二支部队", "Form a second team", teams, 2, ways.team(2), soldiers(1101, 60)),
    evening(50385, "将弓箭手升到2级", "Upgrade the Archers to level 2", soldierLevel(1102), ranks.first(2), ways.soldier(1102), soldiers(1102, 60)),
    evening(50386, "将步兵升到2级", "Upgrade the Footmen to level 2", soldierLevel(1101), ranks.first(2), ways.soldier(1101), soldiers(1101, 60)),
    evening(50383, "英雄等级总和达到%d", "Reach a total hero level of %d", heroLevels, 12, ways.books(), soldiers(1102, 60)),
    evening(50382, "将主城大厅升到%d级", "Upgrade the Great Hall to level %d", level(101), 4, ways.build(101), item(expBook, 8)),
    evening(50387, "将校场升到%d级", "Upgrade the Drill Ground to level %d", level(107), 4, ways.build(107), item(expBook, 4)),
    evening(50388, "将兵营升到%d级", "Upgrade the Barracks to level %d", level(106), 4, ways.build(106), item(expBook, 4)),
    evening(50389, "用召唤券招募一次", "Recruit once with a Summoning Ticket", requests(recruiting), 1, ways.recruit(), soldiers(1102, 60)),
}
evenings[#evenings].takes = item(ticket, 1)  -- without a ticket the task is skipped

-- Functions of the game that are unlocked by tasks of other files.
local others = {{func = 13, task = 65003}}

return function(add, write)
    local due, functions, lines, outsideChapters = {}, {unpack(others)}, {}, {}
    local function task(row, previous, amounts)
        columns("id words:s english:s goal:t value way:t", {row})
        local id, words, english, goal, value, way = unpack(row)
        local family = row.kings and goals.taskAdder(add, "【国王任务】", "[King's task] ") or goals.taskAdder(add, "【主线】", "[Story] ")
        for i = 7, #row do table.insert(amounts, row[i]) end
        local isOwnEnd, guide = row.coin ~= nil, row.guide or id
        local isGuided = way.views and not row.unguided
        if isGuided then write("guides/" .. guide, ways.guide(id, way, not isOwnEnd, fixedSteps.guides[guide])) end
        local go = row.isLed and ways.goWithHand(id, way) or way.isLand and ways.goToPlace(id, way) or way.go
        local barText = row.barText and T(("【主线】\n" .. row.barText[1]):gsub("%%d", value), (("[Story]\n" .. row.barText[2]):gsub("%%d", value)))
        if fixedSteps.afterGo[id] then
            go = {way.check}
            table.insert(go, {type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = {ways.goGuide(id, way)}})
        end
        family(id, words, english, goal, value, amounts, {prevId = previous, guide = isGuided and guide or nil, sort = row.sort or 1, ["goto"] = not row.hasNoGoButton and go or nil,
            autoComplete = isOwnEnd or nil, highlight1 = row.highlight1, highlight2 = isOwnEnd or nil, lesson = row.lesson, needsWar = way.needsWar, takesHours = row.takesHours, takes = row.takes, place = way.place, desc = barText, unlessReached = row.unlessReached or nil, icon = row.icon or id < 20000 and "task/1" or "task/2"})
        if row.func then table.insert(functions, {func = row.func, task = id}) end
        if row.story then table.insert(due, {task = id, field = row.story[1], plot = row.story[2]}) end
        return id
    end
    local previous, guides = 0, {}
    for number, tasks in ipairs(chapters) do
        lines[number] = {}
        for _, row in ipairs(tasks) do
            previous = task(row, previous, row.coin and {coin = row.coin, stone = row.stone, wood = row.wood}
                or {coin = pay[number][1], wood = pay[number][2], stone = pay[number][3], {type = 13, param = 0, value = pay[number][4]}})
            table.insert(row.later and outsideChapters or lines[number], previous)
            if row[6].views then table.insert(guides, ways.guide(previous, row[6], true)) end
        end
    end
    write("guides/1", ways.chapterGuide(guides))
    write("guides/2", ways.goGuide(nil, ways.gift()))
    for _, source in ipairs(ways.sources) do
        local kind, which, way = unpack(source)
        write(("guidesources/%d"):format(kind * 1000000 + which), ways.sourceGuide(way, guides))
    end
    local function line(rows, stepOf, experience)  -- writes a chain of tasks whose rewards grow with each step
        previous = 0
        for number, row in ipairs(rows) do
            local step = stepOf(number)
            previous = task(row, previous, {coin = 2000 + 1000 * step, wood = 1500 + 750 * step, stone = 1000 + 500 * step, {type = 13, param = 0, value = (experience or 1) * (80 + 20 * step)}})
            table.insert(outsideChapters, previous)
        end
    end
    line(lands, function(number) return number - 1 end)
    line(works, function(number) return number - 1 end, 0.5)  -- half the experience, because the constructions themselves give some as well
    line(evenings, function() return 1 end)
    write("openfunc/unlock", functions)
    write("plot/due", due)
    return lines, outsideChapters
end
