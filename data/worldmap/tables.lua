-- What the buildings of the world maps are, who guards them and what they give.
local coin, wood, stone, iron = 2, 3, 4, 5
local function currency(kind, amount) return {type = 1, param = kind, amount = amount} end

-- As the game's own tools write a building's table.
local function plain(row)
    local keys, out = {}, {"{"}
    for key in pairs(row) do keys[#keys + 1] = key end
    table.sort(keys)
    for _, key in ipairs(keys) do out[#out + 1] = ('    ["%s"]=%s,'):format(key, type(row[key]) == "string" and '"' .. row[key] .. '"' or row[key]) end
    return table.concat(out, "\n") .. "\n}"
end

return function(land, writer)
    -- An outpost's story stands in res/; where none is written yet, its condition never holds.
    local function tellNothing(id)
        local name = "config/condition/" .. id .. ".lua"
        local own = io.open(writer.resources .. name)
        if own then
            own:close()
            os.remove(writer.folder .. "/" .. name)
        else
            writer.text(name, "{}\n")
        end
    end
    local troops = T("黑暗军团的前哨部队", "Outpost troops of the Dark Legion")
    local function monster(id, level)
        local team = 10000 + level
        writer.table("worldmap/monster/" .. id, {level = level, team1 = team, team2 = level >= 12 and team or 0, team3 = level >= 30 and team or 0})
    end
    require("outposts")(function(map, number, level, hasStory)
        local id, guards = map * 1000000 + 51000 + number, map * 10000 + 1000 + number
        writer.text("config/worldmap/building/" .. id .. ".lua", plain({
            action = 10, arrivalCondition = hasStory and id or 0, buildingtype = "outpost", dropId = 0, dropreward = 0, enemyDesc = troops, firstDropId = 0, id = id,
            isOpen = 0, monsterId = guards, name = T(("守卫(%d级)"):format(level), ("Guard (Lv. %d)"):format(level)), occupyCondition = 0, param = land.tolls[id] and id or 0, preBuildId = 0, token = 0}))
        monster(guards, level)
        if hasStory then tellNothing(id) end
    end)
    for id, price in pairs(land.tolls) do
        writer.table("worldmap/outpost/" .. id, {cost = {currency(coin, price)}, openDesc = T("清理路障之后，就能继续前进。", "Clear the barricade, and the way lies open."), btnDesc = T("清理", "Clear")})
    end
    for level = 1, 80 do
        local soldiers = {}
        for place, kind in ipairs({1101, 1102, 1104, 1103}) do
            if place <= 1 + level / 3 then soldiers[place] = {tmplId = kind, level = level, star = math.floor(level / 20), count = 6 + 6 * level, initpos = place} end
        end
        writer.table("combatteam/" .. 10000 + level, {name = T("黑暗军团", "Dark Legion"), hero = {tmplId = 111, star = 0, level = level, soldiers = 30 * level, skills = {}}, soldiers = soldiers, weapons = {}})
    end

    local yields = {[20001] = {coin, 60}, [20002] = {wood, 50}, [20003] = {stone, 40}, [20004] = {iron, 25}}
    local guards = {simple = T("风车缓缓转动", "Its wheel turns slowly"), brush = T("每一关都有更强的守卫", "Each stage has a stronger guard"), plot = T("一位隐士住在这里", "A hermit lives here"),
        switch = T("布满符文的石柱", "A pillar covered with runes"), portal = T("通往下一片大陆", "Leads to the next land"), respoint = T("强盗时常觊觎此地", "Bandits are after this place"), monster = T("在附近游荡的野兽", "Beasts that roam about here")}
    local explored = {}
    for _, building in ipairs(land.buildings) do
        local number, kind = building[1], building[2]
        local id = land.id * 1000000 + number
        if kind ~= "outpost" then
            local guarded = kind == "respoint" or kind == "monster"
            local rows = {id = id, buildingtype = kind, name = building.name and T(building.name[1], building.name[2]) or "0", param = building.param or 0,
                monsterId = guarded and land.id * 10000 + 2000 + number % 1000 + math.floor(number / 10000) * 10 or 0, enemyDesc = guards[kind], isOpen = building.open and 1 or 0, occupyCondition = 0,
                arrivalCondition = 0, action = 10}
            if kind == "plot" then rows.dropList = {{type = 3, param = 1201, amount = 30}, {type = 3, param = 1301, amount = 20}} end
            if kind == "monster" then rows.dropList, rows.firstDropList = {currency(coin, 800)}, {currency(coin, 2000), currency(iron, 200)} end
            if guarded then monster(rows.monsterId, building.level or number % 1000 + 1) end
            writer.table("worldmap/building/" .. id, rows)
        end
        if kind == "respoint" then
            local yield = yields[number]
            writer.table("worldmap/respoint/" .. building.param, {yieldType = yield[1], yield = yield[2], yieldPeriod = 600, gatherTime = 3600, dropList = {currency(yield[1], yield[2] * 20)}})
        elseif kind == "bootcamp" then
            writer.table("worldmap/bootcamp/" .. building.param, {soldierTmplId = 1102, amount = 50, time = 86400, level = 3, price = {[3] = {{type = 1, param = coin, value = 40}}}})
        elseif kind == "brush" then
            local stages = {}
            for level = 1, 20 do
                monster(land.id * 10000 + 4000 + level, 3 * level)
                stages[level] = {id = level, monsterId = land.id * 10000 + 4000 + level, enemyDesc = T(("第%d关守卫"):format(level), ("Guard of stage %d"):format(level)), level = 3 * level,
                    dropList = {currency(coin, 500 * level), currency(iron, 60 * level)}}
            end
            writer.table("worldmap/brush/" .. building.param, stages)
        elseif kind == "simple" then
            writer.table("worldmap/ore/" .. id, {{id = id, type = 3, recoverTime = 60, recoverAmount = 5}})
        elseif kind == "monster" then
            writer.table("worldmap/mapmonsterlimit/" .. building.param, {countLimit = 5})
        end
        if kind == "outpost" or kind == "respoint" then explored[#explored + 1] = {buildId = id, icon = #explored + 1, dropList = {currency(coin, 300 + 200 * #explored)}} end
    end

    -- The picture of a map that is being explored is 1000 wide.
    local scale, points, boxes = 1000 / (land.columns * 64), {}, {}
    for _, entry in ipairs(explored) do
        for _, building in ipairs(land.buildings) do
            if land.id * 1000000 + building[1] == entry.buildId then
                points[#points + 1] = {buildId = entry.buildId, posx = math.floor(building[4][1] * scale), posy = math.floor(building[4][2] * scale)}
                boxes[#boxes + 1] = {buildId = entry.buildId, posx = points[#points].posx, posy = points[#points].posy + 24}
            end
        end
    end
    for i, box in ipairs(boxes) do  -- monsters live beside the first two places
        local lair = ({60001, 60002})[i]
        box.monster = {}
        for _, building in ipairs(land.buildings) do
            if building[1] == lair then
                box.monster[1] = {buildId = land.id * 1000000 + lair, headid = 111, posx = math.floor(building[4][1] * scale), posy = math.floor(building[4][2] * scale)}
            end
        end
    end
    writer.table("worldmap/explorereward/" .. land.id, {dropList = {currency(1, 200), currency(coin, 20000), currency(iron, 5000)}})
    writer.table("worldmap/explore/" .. land.id, explored)
    writer.table("worldmap/explorepoint", points)
    writer.table("worldmap/explorebox", boxes)
    writer.table("worldmap/transfer", {{mapId = land.id, buildId = land.id * 1000000 + 30001, name = T(land.name[1], land.name[2])}})
    writer.table("worldmap/treasuredesc", {[1] = T("请选择一件宝物", "Choose one treasure")})
    writer.table("worldmap/occupyresnum", {2, 2, 3, 3, 4, 4, 5, 5, 6, 6, 7, 7, 8, 8, 9, 9, 10})
    writer.table("worldmap/respointcd", {[1] = {cdtime = 60}, [5] = {cdtime = 300}, [10] = {cdtime = 900}})
    for i = 1, #land.treasures do
        writer.table("worldmap/maptreasureconst/" .. land.id * 1000 + i, {style = 0, costType = 0, costValue = 0, droptype1 = 1, dropparam1 = 1 + i % 4 + 1, dropamount1 = 400 + 100 * i})
    end
end
