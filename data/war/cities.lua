-- Writes the tables of cities: their rows, garrisons by level, and requirements for fiefs by level.
local enemies = require "enemies"
local largeForce, capitalForce = {30, 40, 50, 80, 120, 200, 300}, 100  -- force that a large city (by level) or a capital gives its country

-- Garrison of the outposts between the countries, the first enemy cities that all players reach. In the first days of a season a single team loses
-- there, and three full teams win (measured by bench_formations).
local outpost = {number = 13, army = 8, team = 11008, amount = 5, least = 60}

-- The owner of a city at the start of a season. Large cities and the cities around a capital belong to a country, all others are unowned.
local function firstHolder(city) return city.number and city.number <= 11 and city.country or 0 end

-- Garrisons by city level: {soldier types, hero and siege skills of normal teams, hero and siege skills of elite teams, monument of the elite}.
local garrisons = {
    {{1101, 1102, 1103, 1104}, {212, 71011, 71027, 71037}, {313, 71025, 71035}, 110},
    {{1201, 1202, 1206, 1203}, {222, 71012, 71028, 71038}, {321, 71026, 71036}, 120},
    {{1301, 1302, 1304, 1303}, {232, 73011, 73028, 73046, 73066}, {331, 73025, 73037, 73056, 73076}, 130},
    {{1401, 1402, 1405, 1403}, {241, 73012, 73035, 73047, 73067}, {342, 73026, 73038, 73057, 73077}, 140},
    {{1105, 1106, 1107, 1104}, {314, 73013, 73036, 73055, 73075}, {412, 73027, 73045, 73065}, 110},
    {{1205, 1207, 1204, 1208}, {322, 75011, 75026, 75036, 75046, 75057, 75075}, {423, 75013, 75028, 75038, 75055, 75066, 75077}, 120},
    {{1304, 1307, 1306, 1308}, {432, 75012, 75027, 75037, 75047, 75065, 75076}, {515, 75025, 75035, 75045, 75056, 75067}, 110},
}
local function garrison(level, elite)
    local types, plain, best, monument = unpack(garrisons[level])
    local leader, skills, extra, weapons = elite and best or plain, {}, elite and 10 or 0, {}
    for place = 2, #leader do skills[place - 1] = {1, leader[place], 1} end
    if elite then table.insert(skills, {1, monument, level}) end
    local function addEngine(picture, engine) table.insert(weapons, {resid = picture, level = level, skills = {{tmplId = engine, level = level}}}) end
    if level >= 3 then addEngine(32, 80002) end
    if level >= 3 and elite then addEngine(33, 80001) end
    return {name = elite and T("城防精锐", "City elite") or T("城防守军", "City garrison"), weapons = weapons,
            hero = enemies.hero(leader[1], 6 * level + extra, skills), soldiers = enemies.stacks(types, 4, 1, 5 * level + extra, math.floor(level / 2), 60 * level)}
end

return function(land, write)
    for _, lesson in ipairs {{"边境渔村", "Border Fishery"}, {"边境渡口", "Border Ferry"}, {"边境麦田", "Border Wheatfield"}, {"边境磨坊", "Border Mill"}, {"北境之地", "Northern Lands"}} do
        T(lesson[1], lesson[2])
    end
    local rows, homes = {}, {}
    for _, map in ipairs(land.maps) do
        for _, city in ipairs(land.citiesOf(map)) do
            local big = city.kind == "big" or city.kind == "capital"
            local walled = big or city.kind == "lost"
            rows[city.id] = rows[city.id] or {name = city.name, level = city.level, army = city.number == outpost.number and outpost.army or city.level + (big and 10 or 0), force = city.kind == "capital" and capitalForce or big and largeForce[city.level] or 0,
                country = firstHolder(city), ground = land.grounds[city.country] or "meadow", gate = walled and city.level >= 4 and 1 or 0,
                durable = walled and 2000 * city.level or 0, buffType = city.level % 3 + 1,
                honor = big and 20 * city.level or 0, achieve = big and 10 * city.level or 0,
                ore = {coin = 400 * city.level, wood = 300 * city.level, stone = 200 * city.level, iron = 100 * city.level, crystal = 40 * city.level},
                -- monsters that an undefended village can hold
                monsteramt = 2 + city.level, monstermax = 20 + 10 * city.level, boss = 11010 + city.level}
        end
    end
    write("war/warmap", rows)
    for id, country in ipairs(land.countries) do homes[id] = {name = T(country[1], country[2])} end
    write("place/pkplace", homes)

    local function writeTeam(id, level, elite, least)  -- writes a team whose strength grows with the season's world level
        local levels = {}
        write("combatteam/" .. id, garrison(level, elite > 0))
        for worldLevel = 1, 80 do
            levels[worldLevel] = {playerLv = worldLevel, heroLv = worldLevel + elite / 2 + level, soldierLv = math.min(75, math.floor(worldLevel ^ 2 / 20) + 1 + level),
                soldierAmt = math.max(least or 0, 16 * worldLevel + 10 * level)}
        end
        write("playerlevelmonster/" .. id, levels)
    end
    for level = 1, 7 do
        write("war/warcityarmy/" .. level, {{teamId = 11000 + level, amount = 2 + level}})
        local isTarget = level == 7  -- the season's target: strong guards, but the players of one country must be able to beat them
        write("war/warcityarmy/" .. 10 + level, {{teamId = 11000 + level, amount = isTarget and 8 or 6 + 2 * level}, {teamId = 11010 + level, amount = isTarget and 4 or 2 + level}})
        for _, elite in ipairs {0, 10} do writeTeam(11000 + elite + level, level, elite) end
    end
    write("war/warcityarmy/" .. outpost.army, {{teamId = outpost.team, amount = outpost.amount}})
    writeTeam(outpost.team, 3, 0, outpost.least)
    local fiefDevotion = {50, 100, 200, 1500, 50, 4000, 6000}  -- level 5 exists only for capitals, where players open their first fief
    for _, map in ipairs(land.maps) do
        local levels = {}
        for level = 1, 7 do
            levels[level] = {level = level, countrydevote = fiefDevotion[level], privatedevote = 0, citySafeTime = 1800, hitgatecountrydevote = 2 * level,
                shadowSilver = 20 * level, rewardCountryDevote = 5 * level, allpowernum = level == 7 and 10000000 or 20 + 10 * level}
        end
        write("war/citylevel/" .. map.id, levels)
    end
    for level = 1, 7 do
        write("war/citywork/" .. level, {work = {{name = T("城守", "Warden"), income = 500 * level}, {name = T("税官", "Tax collector"), income = 300 * level}, {name = T("卫兵", "Guard"), income = 100 * level}}})
    end
    write("war/warcitycofig", {{tired = 100, screennum = 12, reducedurable = 200, stone = 250, assasintimes = 3}})
    write("war/transarmy", {{id = 1, cost = 10}, {id = 2, cost = 20}})
    local steps, bossSteps, ticket = {}, {}, {type = 4, param = 174, value = 1}
    for worldLevel = 1, 80 do  -- rewards for a victory, such as experience for the hero; battles show the last entry of `droplist`
        local experience, silver = {type = 20, param = 0, value = 45 + 5 * worldLevel}, {type = 1, param = 13, value = 20 + 2 * worldLevel}
        steps[worldLevel] = {worldlevel = worldLevel, droplist = {experience, silver}}
        bossSteps[worldLevel] = {worldlevel = worldLevel, droplist = {experience, silver, ticket}}
    end
    write("war/warnpcdrop", {{worldlvgroup = steps}, {worldlvgroup = bossSteps, shared = {ticket}}})
    write("war/warreward", (function()
        local list = {}
        for cityLv = 1, 7 do
            for rank = 1, 3 do
                for isWin = 0, 1 do list[#list + 1] = {cityLv = cityLv, rank = rank, isWin = isWin, dropList = {{type = 1, param = 13, amount = 40 * cityLv * (4 - rank) * (1 + isWin)}}} end
            end
        end
        return list
    end)())
    -- rewards by place in a battle's ranking; the last row is for all further places
    for level = 1, 7 do
        local places = {}
        for rank = 1, 31 do places[rank] = {rank = rank, dropList = {{type = 1, param = 13, amount = 100 * level * (rank == 1 and 4 or rank <= 3 and 3 or rank <= 10 and 2 or 1)}}} end
        write("war/warbattledevotereward/" .. level, places)
    end
end
