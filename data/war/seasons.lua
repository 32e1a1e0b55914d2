-- Seasons, war levels, titles and rewards of a season.
local columns = require "columns"

local function currency(param, amount) return {type = 1, param = param, amount = amount} end
local silver, gold, coin = 13, 1, 2

-- Given: this table and the next one. The game server has copies of these (docs/data.md).
local countryLevels = {  -- {Chinese name, English name, force that the country needs}
    {"城邦", "City-state", 0}, {"公国", "Duchy", 90}, {"大公国", "Grand duchy", 180}, {"王国", "Kingdom", 280}, {"联合王国", "United kingdom", 400}, {"帝国", "Empire", 600},
    {"神圣帝国", "Holy empire", 800}, {"天国", "Heavenly kingdom", 1100}, {"永恒天国", "Eternal heavenly kingdom", 1600}, {"神国", "Divine kingdom", 2200},
    {"至尊神国", "Supreme divine kingdom", 3000},
}
local cityLevels = {  -- levels of large cities that a country must hold, by map
    {0, 2, 3, 4, 5, 6, 7, 7, 7, 7, 7}, {0, 2, 3, 4, 4, 4, 5, 5, 5, 5, 5}, {0, 2, 3, 3, 4, 4, 5, 5, 5, 5, 5}, {0, 2, 3, 4, 4, 5, 5, 6, 6, 7, 7}, {0, 2, 3, 4, 4, 5, 5, 6, 6, 6, 6},
}
local cityLevelsOfMap = {1, 1, 1, 2, 3, 4, 5, 4, 5}

local titles = {
    {"平民", "Commoner"}, {"骑士", "Knight"}, {"准男爵", "Baronet"}, {"男爵", "Baron"}, {"子爵", "Viscount"}, {"伯爵", "Earl"}, {"侯爵", "Marquess"}, {"公爵", "Duke"}, {"亲王", "Prince"},
}
local warLevels = {{"初战", "First War"}}
for _, rank in ipairs {{"青铜", "Bronze"}, {"白银", "Silver"}, {"黄金", "Gold"}, {"铂金", "Platinum"}} do
    for _, step in ipairs {"I", "II", "III"} do table.insert(warLevels, {rank[1] .. step, rank[2] .. " " .. step}) end
end

return function(land, write)
    local all = {}
    for map = 1, 9 do
        local rows = {}
        for level, country in ipairs(countryLevels) do
            rows[level] = {id = level, mapid = map, name = T(("%s(%d级)"):format(country[1], level), ("%s (Lv.%d)"):format(country[2], level)), force = country[3],
                cityLv = cityLevels[cityLevelsOfMap[map]][level], work = level}
            all[(map - 1) * #countryLevels + level] = rows[level]
        end
        write("war/countrywork/" .. map, rows)
    end
    write("war/countrywork", all)

    -- One row for each war level. The target city can be attacked from `targetTime` after the start; players can join until `joinTime`.
    local campaigns, levels, day = {}, {}, 86400
    for level in ipairs(warLevels) do
        local isFirst, map = level == 1, level <= 2 and 1 or 2
        campaigns[level] = {id = level, mapId = map, warLevel = level, countryAmt = map == 1 and 3 or 6, escapeTime = day, warCount = level - 1, countryResGrpId = 1,
            days = isFirst and 7 or 14, targetTime = (isFirst and 4 or 7) * day, joinTime = (isFirst and 1 or 3) * day,
            noInspire = isFirst and 1 or nil, noCountryDead = isFirst and 1 or nil}
    end
    write("war/warcampaign", campaigns)
    for level, name in ipairs(warLevels) do
        levels[level] = {id = level, name = T(name[1], name[2]), upreward = level > 1 and 2 or 0, unionOpen = level > 1 and 1 or 0, openPlayerAmount = 0, worldLevel = level, playerMaxLevel = math.min(60, 22 + 3 * level),
            maxScore = 1000 * level}
    end
    write("war/warcampaignlevel", levels)

    for _, map in ipairs(land.maps) do
        local rows, chariotsFrom = {}, 3  -- lowest title for chariots; must be equal to the constant War_ChariotWarTitleLeveLimit
        for id, title in ipairs(titles) do
            rows[id] = {id = id, name = T(title[1], title[2]), icon = id, privatebuildlvlimit = math.min(10, 2 + id), chariotlvlimit = id < chariotsFrom and 0 or math.min(10, 1 + id), citypowernum = id + 2,
                shadowamount = 2 + id, heroshadowamount = math.floor((id + 3) / 3), resourcetake = math.floor(id / 2), countrylevel = id, countrydevote = 300 * id ^ 2, dropList = {currency(silver, 60 * id), currency(coin, 2000 * id)}}
        end
        write("war/wartitle/" .. map.id, rows)
        write("war/wartargetconfig/" .. map.id, {{middleCityId = land.middle.id, occupyTime = 1800, secdropList = {currency(gold, 200), currency(silver, 3000)}}})
    end
    local function chariot(what, english)
        local rows = {}
        for level = 1, 10 do rows[level] = {value = 4 * level, desc = {T(("%s%d%%"):format(what, 4 * level), ("%s%d%%"):format(english, 4 * level))}, costVal = 80 * level ^ 2} end
        return rows
    end
    write("war/warchariotlevel", {
        {levelcost = chariot("守城时部队攻击+", "Attack of defending troops +"), hint = T("弩车在守城时支援部队", "Crossbow chariots support the defence of cities")},
        {levelcost = chariot("攻城时城墙耐久消耗+", "Damage to walls +"), hint = T("攻城车更快地攻破城墙", "Siege chariots break walls faster")},
    })

    -- The season's journey. title: the lowest one. The last column is true for deeds of the whole country. Names of deeds are the same as in
    -- liveness/livenessdeed.
    for id, task in ipairs(columns("name:s english:s deed:s value title", {
        {"占领一座城市", "Take one city", "city", 1, 1}, {"参加十场城战", "Fight in ten city battles", "battle", 10, 1}, {"获得一千贡献", "Earn a thousand devotion", "devotion", 1000, 1},
        {"拥有一处封地", "Hold a fief", "fief", 1, 1}, {"国家占领五座城市", "Take five cities as a country", "city", 5, 2, true}, {"捐助十次城市建设", "Donate ten times to a city's buildings", "donation", 10, 1},
        {"打通一处路障", "Clear a barrier", "barrier", 1, 1}, {"打开五个活跃宝箱", "Open five activity chests", "chest", 5, 1}, {"部队战斗胜利六十次", "Win sixty fights of your teams", "win", 60, 2},
        {"拥有四处封地", "Hold four fiefs", "fief", 4, 2}, {"领取七个国战宝藏", "Take seven treasure chests", "box", 7, 1}, {"获得两千五百贡献", "Earn 2500 devotion", "devotion", 2500, 3},
        {"晋升为准男爵", "Become a baronet", "title", 3, 1}, {"国家占领十座城市", "Take ten cities as a country", "city", 10, 3, true},
    })) do
        local name, isForCountry = T(task.name, task.english), task[6]
        write("war/wartask/" .. id, {id = id, name = name, desc = name, deed = task.deed, parama = task.value, workerlimit = task.title,
            iscountry = isForCountry and 1 or 0, dropid = isForCountry and 3 or math.min(task.title, 2)})
    end
    for id = 1, 3 do
        local rows = {}
        for warLevel = 1, #warLevels do
            rows[warLevel] = {warLevel = warLevel, dropList = {currency(silver, 100 * id * warLevel)}, firstDropList = id == 3 and {currency(gold, 20 * id)} or nil}
        end
        write("war/wartaskdrop/" .. id, rows)
    end

    for level in ipairs(warLevels) do
        local rewards, scores = {}, {}
        for i, devote in ipairs {0, 500, 2000, 5000, 10000, 20000} do
            rewards[i] = {devote = devote, score = 40 * (i - 1) * level, droptype1 = 1, dropparam1 = silver, dropamount1 = 200 * i * level, droptype2 = i > 1 and 1 or 0, dropparam2 = gold, dropamount2 = 20 * (i - 1)}
        end
        for i, force in ipairs {0, 200, 600, 1200, 2400} do scores[i] = {force = force, score = 90 + 10 * i, rewardRatio = 80 + 20 * i} end
        write("war/warresultreward/" .. level, rewards)
        write("war/warresultscore/" .. level, scores)
    end
    for group = 1, 2 do
        local rows = {}
        for i, score in ipairs {200, 500, 900} do rows[i] = {score = score * group, dropType1 = 1, dropParam1 = gold, dropAmount1 = 50 * i * group, dropType2 = 1, dropParam2 = silver, dropAmount2 = 500 * i * group} end
        write("war/warlevelupreward/" .. group, rows)
    end
    write("war/warnewfunc", {
        seasonFunc = {{seaonId = 1, Func = {"holy", "monster"}}, {seaonId = 2, Func = {"fight", "union", "abyss"}}, {seaonId = 3, Func = {"lost"}}},
        waractivity = {
            holy = {icon = "shengyouzhicheng", acName = T("圣佑之城", "The blessed city"), acInfo = T("占领圣佑之城可以获得荣誉", "Hold the blessed city for honour")},
            monster = {icon = "guaiwugongcheng", acName = T("怪物攻城", "Monsters"), acInfo = T("击退攻城的怪物可以获得银币", "Drive the monsters off for silver")},
            fight = {icon = "lixingxunluo", acName = T("开疆扩土", "New frontiers"), acInfo = T("为国家夺取更多的城市", "Win more cities for your country")},
            union = {icon = "btn_break", acName = T("战队", "War team"), acInfo = T("与一位战友组成战队", "Form a war team with a comrade")},
            abyss = {icon = "abyss", acName = T("深渊", "Abyss"), acInfo = T("19级后开放：越往深处，守卫越强，奖励越多", "Opens at level 19. The deeper you go, the stronger its guards and the more there is to win")},
            lost = {icon = "baoxiang", acName = T("失落之城", "The lost city"), acInfo = T("进入失落之城寻找宝藏", "Enter the lost city for its treasure")},
        },
    })
    write("war/wartreasure/wartreasureconfig", {{maxgetbox = 7, refreshgold = 50}})
    local function item(id, amount) return {type = 4, param = id, amount = amount} end
    write("war/wartreasure/wartreasuredrop", {
        small = {currency(silver, 500)},  -- as much as an hour's yield, because an army has to march for it
        big = {currency(gold, 100), item(174, 1)},
        wish = {currency(coin, 20000), currency(3, 15000), currency(silver, 200), item(1001, 5), item(101, 2), item(174, 1), currency(6, 800), item(196, 3)},
    })
end
