-- Tasks of the country war: the king's, with which it is learned, and the country's.
local goals, forms = require "goals", require "steps"
local step, bright = forms.step, forms.bright
local home, war, list, hint, dispatch = "city.uicity", "campaignmap.mapscene", "task.uitask", "war.uihintcitywar", "war.uiwardispatchteam"

-- ---- ways of the king's tasks: a guide from where the player is to the city

local order = {[list] = 1, [home] = 1, [war] = 1, [hint] = 2}
local function guideTo(views, turns, side)
    views[list], views[home] = bright(step("btClose", side or "RIGHT")), bright(step("btnTransfer", "UP"))
    return {type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = {forms.guide(0, views, turns)}}
end

-- While an army is at work, other tasks of the chapter come first.
local function whenIdle(opensList)
    local open = [[local scene = guides:FindSceneView("campaignmap.mapscene") or guides:FindSceneView("city.uicity") or guides:FindSceneView("worldmap.mapscene")
        if scene then tasks:DoTaskTmplGoTo({{type = 2, param = {"task.uitask", scene:getParent()}}}) end ]]
    return forms.calls([[
        local chapter, left = tasks:GetCurrentChapterId().id, 0
        for _, task in pairs(records:GetPlayerDataAll("task")) do
            local isAim = task.tmplId >= 1000 and task.tmplId <= 2000
            if not isAim and task.completeTmplId == 0 and task.value >= 0 and tasks:GetTaskTmpl(task.tmplId) and tasks:GetTaskChapterId(task.tmplId) == chapter then left = left + 1 end
        end
        if left <= 1 then return end
        for _, army in pairs(records:GetPlayerDataAll("warguidearmy")) do
            if army.moveEndTime > 0 or army.status < 0 then
                tasks:DoTaskTmplGoTo({{type = 4, param = {"正在攻城，可先做其他任务", false}}}) ]] .. (opensList and open or "") .. [[
                return false
            end
        end]])
end
T("正在攻城，可先做其他任务", "Your troops are taking a city. See to other tasks meanwhile.")

-- To a lesson's city and the button with which it is attacked.
local function attack(city, opensList, side)
    local button = {
        first = 'local city = records:GetPlayerDataOne("warcity", {cityId = view.cityId})',
        find = 'guides:FindShown(view, city and city.attackCountry > 0 and "Button_7" or "Button_5")',
    }
    return {whenIdle(opensList), guideTo({[war] = bright(step(forms.lessonCity(city), "LEFT")), [hint] = bright(step(button, "LEFT"))}, order, side)}
end

-- To the treasure box in a lesson's city, or first to the city, when no army is there.
local function treasure(city, views, opened)
    local box, place = forms.lessonCity(city), forms.lessonCity(city)
    box.rect, box.touchArea = {x = -40, y = 10, width = 80, height = 80}, {x = -20, y = 30, width = 40, height = 40}
    if opened then
        place.show = "if not city or city == 0 then return false end view.mapView:MoveCameraToCity(city, true, true, function(node, opened) if opened then " .. opened .. " end end, true)"
    end
    views[war] = {bright(step(box, "LEFT", ('records:GetPlayerDataOne("warguidearmy", {cityId = %d})'):format(city))), bright(step(place, "LEFT"))}
    return {guideTo(views, {[list] = 1, [home] = 1, [war] = 1, [hint] = 1, [dispatch] = 1})}
end

-- ---- ways of the country's tasks, once the player may enter the war

local function inWar(scene, method, ...)
    return {forms.calls(([[war:CheckHaveCountry(function()
        tasks:DoTaskTmplGoTo({{type = 1, param = {"%s"}}, {type = 3, viewName = "%s", funcName = "%s", param = {%s}}})
    end)]]):format(scene, scene, method, table.concat({...}, ", ")))}
end
local country = "war.country.uicountry"
local shop, help, titles = inWar(country, "selectTab", 8), inWar(country, "selectTab", 3), inWar(country, "selectTitleAndLightUp")
local moreFiefs, moreLand = "攻下更多大城，就能开辟更多封地", "攻下更多大城，就能建造更多领地"
T(moreFiefs, "Take more large cities to open more fiefs")
T(moreLand, "Take more large cities to build more estates")
local boxCity = inWar(war, "gotoCity", 7, "nil", '{"' .. moreLand .. '"}')
local enemyCity, fiefCity = inWar(war, "gotoCity", 4, 5, '{"' .. moreFiefs .. '"}'), inWar(war, "gotoCity", 2, 2, '{"' .. moreFiefs .. '"}')
local season = inWar(war, "openSeasonUI")

local count, own, beside, requests = goals.count, goals.own, goals.beside, goals.requests
local shopping, helping = 0x390a, 0x3e07
local cities = count("warcity", {countryId = {opt = ">", value = 0}})
local boxes, liveness = own("wartreasure", "warPlayerId", "smallNum"), own("liveness", "livPlayerId", "liveValue")
local title, devotion = own("warjoiner", "warPlayerId", "workId"), own("warjoiner", "warPlayerId", "totalDevote")
local fiefs, rewards = beside "warplyPowerCity", beside "warTaskGetReward"

return function(add)
    local king, land = goals.family(add, "【国王任务】", "[King's task] "), goals.family(add, "【国战】", "[Country war] ")

    -- One line, which begins with the war itself, from the first defence to the season's last lesson. Tasks with a guide of their own end with the player's claim.
    local previous = 0
    local function lesson(id, text, english, goal, value, way, unguided)
        king(id, text, english, goal, value, {coin = 1000, stone = 750, wood = 500}, {prevId = previous, guide = not unguided and id or nil, sort = 1, ["goto"] = way})
        previous = id
    end
    local function order(id, text, english, goal, value, reward, way, fields)
        fields = fields or {}
        fields.prevId, fields.sort, fields.autoComplete, fields.highlight2, fields["goto"] = previous, 1, true, true, way
        king(id, text, english, goal, value, reward, fields)
        previous = id
    end
    local onMap = goals.toScreen(war)

    lesson(50101, "守卫首都", "Defend the capital", count("warguide", {time = {opt = ">", value = 0}}), 1, onMap)
    lesson(50102, "开辟第一块封地", "Open your first fief", fiefs, 1, onMap)
    lesson(50103, "将一座封地建筑升到2级", "Raise a building of a fief to level 2", count("warPrivateBuild", {level = {opt = ">=", value = 2}}), 1, onMap)
    lesson(50104, "占领第一座城市", "Occupy the first city", cities, 3, onMap)
    lesson(50105, "在魂石商店兑换一次", "Trade once in the soul shop", requests(shopping), 1, goals.toScreen("hero.uiherolist", 2))
    lesson(50106, "组建第二支部队", "Form a second team", count "team", 2, goals.toScreen "team.uiteam")
    lesson(50107, "训练一名英雄", "Train a hero", count "herotrain", 1, goals.toScreen "hero.uiherolist")
    order(50120, "占领第二座城市", "Occupy the second city", cities, 4, {coin = 1200, stone = 900, wood = 600}, attack(3003, true))
    lesson(50108, "国家贡献达到1000", "Reach 1000 devotion to your country", devotion, 1000, enemyCity)
    lesson(50109, "活跃度达到60", "Reach a liveness of 60", liveness, 60, onMap)
    lesson(50110, "领取一个宝箱", "Take a treasure box", boxes, 1, boxCity)
    lesson(50112, "在国家商店购买一次", "Buy once in the country's shop", requests(shopping), 1, inWar(country, "selectTab", 4))
    lesson(50113, "国家贡献达到1500", "Reach 1500 devotion to your country", devotion, 1500, enemyCity)
    lesson(50114, "开辟第二块封地", "Open a second fief", fiefs, 2, fiefCity)
    lesson(50115, "国家贡献达到2000", "Reach 2000 devotion to your country", devotion, 2000, enemyCity)
    lesson(50122, "将弓箭手升到4级", "Raise the Archers to level 4", count("soldier", {tmplId = 1102}, "level"), 4, goals.toScreen "soldier.uisoldierlist")
    order(50130, "占领第三座城市", "Occupy the third city", cities, 5, {coin = 1300, stone = 975, wood = 650}, attack(3004, false, "DOWN"), {guide = 50130, highlight1 = true})
    lesson(50131, "活跃度达到120", "Reach a liveness of 120", liveness, 120, onMap)
    lesson(50133, "组建第三支部队", "Form a third team", count "team", 3, goals.toScreen "team.uiteam", true)
    order(50150, "占领一座大城", "Occupy a large city", cities, 6, {coin = 1300, stone = 975, wood = 650}, attack(3005, true, "DOWN"), {highlight1 = true})
    order(50140, "再领取一个宝箱", "Take one more treasure box", boxes, 2, {coin = 8000, {type = 4, param = 2101, value = 1}}, treasure(3005, {}))
    lesson(50141, "将步兵升到4级", "Raise the Footmen to level 4", count("soldier", {tmplId = 1101}, "level"), 4, goals.toScreen "soldier.uisoldierlist")
    lesson(50143, "英雄等级总和达到80", "Hero levels add up to 80", count("hero", nil, "level"), 80, goals.toScreen "hero.uiherolist", true)
    order(50145, "领取第三个宝箱", "Take the third treasure box", boxes, 3, {coin = 8000}, treasure(3006,
        {[hint] = bright(step("Button_1", "UP")), [dispatch] = bright(step("btTrans", "UP"))}, 'tasks:DoTaskTmplGoTo(tasks:GetTaskTmpl(50145)["goto"])'))

    lesson(50207, "拥有10名英雄", "Command 10 heroes", count "hero", 10, goals.toScreen "tavern.uitavern")
    lesson(50211, "再在国家商店购买一次", "Buy once more in the country's shop", requests(shopping), 1, inWar(country, "selectTab", 4))
    lesson(50212, "打通一处路障", "Clear a barrier", count "warpathbreak", 1, onMap)
    lesson(50213, "再在魂石商店兑换一次", "Trade once more in the soul shop", requests(shopping), 1, goals.toScreen("hero.uiherolist", 2))
    lesson(50215, "再训练一名英雄", "Train another hero", count "herotrain", 1, goals.toScreen "hero.uiherolist")
    lesson(50216, "国家贡献达到3000", "Reach 3000 devotion to your country", devotion, 3000, enemyCity)
    lesson(50217, "拥有三块封地", "Hold three fiefs", fiefs, 3, fiefCity)
    lesson(50218, "完成1个赛季征程任务", "Complete a task of the season's journey", rewards, 1, season)
    lesson(50219, "将一座封地建筑升到3级", "Raise a building of a fief to level 3", count("warPrivateBuild", {level = {opt = ">=", value = 3}}), 1, onMap)
    lesson(50223, "将弓箭手升到2星", "Raise the Archers to 2 stars", count("soldier", {tmplId = 1102}, "star"), 2, goals.toScreen "soldier.uisoldierlist")
    lesson(50228, "为英雄穿上4件装备", "Have heroes wear 4 pieces of equipment", count("equip", {heroId = {opt = ">", value = 0}}), 4, goals.toScreen "hero.uiherolist")

    -- The country's tasks: id, the one before it, words, goal, target, reward, place in the list, way.
    local coin = {icon = "currency/coin"}
    for _, row in ipairs {
        {65000, 0, "领取第三个宝箱", "Take the third treasure box", boxes, 3, {honor = 500}, 2, boxCity},
        {65025, 65000, "开辟第三块封地", "Open a third fief", fiefs, 3, {coin = 1000}, 2, fiefCity},
        {65003, 65025, "进攻敌国，活跃度达到180", "Attack the enemy until your liveness reaches 180", liveness, 180, {honor = 500}, 2, enemyCity, coin},
        {61101, 65003, "在国战商店兑换一次", "Buy once in the exchange", requests(shopping), 1, {stone = 2000}, 12, shop},
        {65004, 61101, "进攻敌国，活跃度达到240", "Attack the enemy until your liveness reaches 240", liveness, 240, {honor = 500}, 12, enemyCity, coin},
        {61102, 65004, "再在国战商店兑换一次", "Buy once more in the exchange", requests(shopping), 1, {stone = 2000}, 12, shop},
        {65021, 61102, "晋升为准男爵", "Reach the title of baronet", title, 3, {honor = 500}, 16, titles},
        {65026, 65021, "开辟第四块封地", "Open a fourth fief", fiefs, 4, {coin = 1000}, 16, fiefCity},
        {65022, 65026, "晋升为男爵", "Reach the title of baron", title, 4, {honor = 1000}, 16, titles},
        {65023, 65022, "晋升为子爵", "Reach the title of viscount", title, 5, {coin = 2000}, 16, titles},
        {65001, 0, "领取第四个宝箱", "Take the fourth treasure box", boxes, 4, {honor = 500}, 10, boxCity},
        {65002, 65001, "领取第五个宝箱", "Take the fifth treasure box", boxes, 5, {honor = 500}, 13, boxCity},
        {65006, 65002, "领取第六个宝箱", "Take the sixth treasure box", boxes, 6, {honor = 1000}, 10, boxCity},
        {65007, 65006, "领取第七个宝箱", "Take the seventh treasure box", boxes, 7, {honor = 1000}, 10, boxCity},
        {65108, 65007, "完成6个赛季征程任务", "Complete 6 tasks of the season's journey", rewards, 6, {honor = 500}, 17, season},
        {65109, 65108, "完成9个赛季征程任务", "Complete 9 tasks of the season's journey", rewards, 9, {honor = 1000}, 17, season},
        {65110, 65109, "完成12个赛季征程任务", "Complete 12 tasks of the season's journey", rewards, 12, {honor = 1500}, 17, season},
    } do
        local id, before, text, english, goal, value, reward, place, way, fields = unpack(row)
        land(id, text, english, goal, value, reward, {prevId = before, sort = place, ["goto"] = way, icon = fields and fields.icon})
    end
    add {id = 62001, name = T("协助一次国家建设", "Assist one construction of the country"), sort = 21, icon = "task/2", type = 3,
        param = requests(helping, "amount").param, value = 1, reward = goals.pay {coin = 1000, stone = 1000, {type = 8, param = 62003, value = 0}}, ["goto"] = help}
end
