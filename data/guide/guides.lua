-- What the hand shows on the way through a task, by the view on top. A guide has its task's id; its steps read that task.
local forms = require "steps"
local step, bright, tab, city = forms.step, forms.bright, forms.tab, forms.city
local open, held, done, gone, running = forms.open, forms.held, forms.done, forms.gone, forms.running

local home, world, war, tasks = "city.uicity", "worldmap.mapscene", "campaignmap.mapscene", "task.uitask"
local hint, dispatch, before = "war.uihintcitywar", "war.uiwardispatchteam", "war.uiwarbattlebefore"
local heroes, soldiers, teams, country, season = "hero.uiherolist", "soldier.uisoldierlist", "team.uiteam", "war.country.uicountry", "war.season.uiseason"

local function to(button, ...) return step(button, "UP", ...) end  -- by the bars below a map
local toCountry, toHeroes, toSoldiers, toTeams = "func_0", "func_4", "func_6", "func_7"
local function close(...) return step("btClose", "DOWN", ...) end
local collect = step("btnTask", "RIGHT")
local toTasks = step("btTask", "RIGHT", done)
-- While all teams of the war's lessons are at work, no hand keeps the player from other things.
local free = [[(function()
    local busy = false
    for _, army in pairs(records:GetPlayerDataAll("warguidearmy")) do
        if army.pathKey == 0 and army.status >= 0 then return true end
        busy = true
    end
    return not busy
end)()]]
local send = step("btDispatch", "LEFT", free)
local function option(number, ...) return step("Button_" .. number, "LEFT", held, ...) end

-- Several forms and views in one guide.
local function with(views, more)
    local all = {}
    for _, part in ipairs {views, more} do
        for view, steps in pairs(part) do all[view] = steps end
    end
    return all
end

local beforeBattle = {step("btAtk", "LEFT", open), step("btDef", "LEFT", open), close(done)}

-- A soldier's card, his page, and what raises him there.
local function soldier(id, more)
    return with({
        [soldiers] = {bright(tab(1, "RIGHT", open)), bright(step(forms.soldier(id), "RIGHT", open)), bright(close(done))},
        ["soldier.uisoldier"] = {bright(step("btnUpLv", "UP", open)), close(done)},
        ["soldier.uisoldieruplv"] = step("btUpgrade", "UP"),
    }, more)
end
local quickOrSoldiers = {forms.claim, to(toSoldiers, open)}

-- The season's panel: a tab, what it gives, the way out.
local function seasonPage(number, reward, look)
    return {look(tab(number)), look(step(reward, "RIGHT", held)), look(close(gone))}
end
local function plain(made) return made end
local chests = {
    [world] = to("btnTransfer", held), [war] = bright(step("lyActive", "RIGHT", held)), [season] = seasonPage(3, "ndLivBonus_1", bright),
}

local fiefPanel = {
    ["campaignmap.uiwarcitypower"] = {step("btBePower", "RIGHT", held), close(gone)},
    ["campaignmap.uiwarcitybepower"] = step("btnCombat", "RIGHT", held),
}
local fiefBuilding = {["campaignmap.uiwarcitypersonalbuilding"] = {step("btUpgrade", "RIGHT", held), close(gone)}}
local cityBuilding = {["campaignmap.uiwarcitybuilding"] = {step("btUpgrade", "RIGHT", held), close(gone)}}
local toCapital = step(forms.capital, "LEFT", open)
local function toLesson(id) return step(forms.lessonCity(id), "LEFT", open, free, ("not lessons:checkCityOwnCountry(%d)"):format(id)) end

local shopTab = tab(4, "RIGHT", "guides:IsFuncOpen(12)")

-- A training, from the list to its end, and a second team.
local secondCard = {find = 'guides:FindShown(view, "ndHeroStrip")', rect = {x = -374, y = -78, width = 130, height = 156}, touchArea = {x = -364, y = -68, width = 110, height = 136}}
local training = {
    [heroes] = bright(step("btTrain_1", "RIGHT", open)),
    ["hero.uiherotrain"] = {
        bright(step(secondCard, "RIGHT", "not view.heroTrain", "#view.heroAry > 1", "not (view.hero and view.hero.dataId == view.heroAry[2].dataId)")),
        bright(step("btTrain", "DOWN")), bright(step("btCrash", "DOWN", open)), bright(close(done)),
    },
    ["hero.uiherotraincrash"] = {bright(step("btCrash", "UP", open)), bright(close(done))},
    [teams] = {forms.secondTeam[1], forms.secondTeam[2], forms.secondTeam[3], forms.secondTeamDone},
}
local souls = {
    [war] = {to(toHeroes, open), toTasks}, [heroes] = {tab(2), step("hero.uiherosoulnode", "RIGHT", held)}, [tasks] = bright(collect),
}
local secondTeam = {to(toTeams, open), toTasks}
-- The first place whose kind of equipment lies in the bag.
local equipment = {first = "local place for _, slot in ipairs(view.m_mainView.m_tabView.equips) do if not place and slot.bagEquip > 0 then place = slot end end", find = "place"}

local guides = {
    -- The first days
    [10001] = forms.build(103),
    [50004] = {[world] = {forms.place(1440, 1960, open), toTasks}, [tasks] = {collect, close()}},
    [50005] = forms.refill,
    [11001] = with(forms.build(301, true), {[tasks] = collect}),
    [50010] = forms.build(302),
    [50011] = forms.build(101),
    [50012] = forms.bar(121, true),
    [50013] = with(forms.build(311), {[tasks] = collect}),
    [50014] = forms.bar(122, true),
    [50015] = {[home] = forms.claim},
    [50016] = forms.bar(106),
    [50017] = with(forms.bar(127), {["soldier.uisoldier"] = close()}),
    [50019] = {
        [home] = step("btHomeWork_1", "LEFT", held), ["city.uicitycdgroup"] = step("btAdd", "LEFT", held),
        ["city.uihall"] = step("building_101", "LEFT", held), ["city.uihallbuilding"] = forms.dialog,
    },
    [50023] = soldier(1102, {[home] = quickOrSoldiers}),
    [50030] = forms.build(303),
    [50031] = forms.bar(123, true),
    [50032] = {[home] = forms.claim},
    [50051] = forms.refill,

    -- The war's lessons
    [50101] = {
        ["war.uiwarbattleguide"] = {step("btDef", "LEFT", held, '(records:GetPlayerDataOne("warguide") or {time = 0}).time == 0'), close(gone)},
        ["war.uiwardispatchteamguide"] = send, [war] = {toCapital, toTasks}, [hint] = option(5), [tasks] = bright(collect),
    },
    [50102] = with(fiefPanel, {[war] = {toCapital, toTasks}, [hint] = option(2), [tasks] = bright(collect)}),
    [50103] = with(fiefBuilding, {[war] = {step(forms.fief(2), "LEFT", open), toTasks}, [tasks] = bright(collect)}),
    [50104] = {[before] = beforeBattle, [hint] = option(5, free), [dispatch] = send, [war] = {toLesson(3002), toTasks}, [tasks] = bright(collect)},
    [50105] = souls,
    [50106] = {
        [war] = secondTeam, [world] = secondTeam, [tasks] = bright(collect), [teams] = forms.secondTeam,
        ["team.uiteamcreate"] = {step("team.uiteamcreatenode", "UP", "not view.nodeHeroInfo:isVisible()"), step("btSure", "DOWN")},
    },
    [50107] = with(training, {[war] = bright(to(toHeroes, open)), [world] = bright(to(toHeroes, open))}),

    -- The country war
    [50108] = {[hint] = option(7), [war] = toLesson(3002)},
    [50109] = chests,
    [50110] = {[war] = bright(step(city('local box = records:GetPlayerDataOne("wartreasure", {warPlayerId = records.m_nPlayerID}) local city = box and box.cityId', true), "LEFT"))},
    [50112] = {
        [war] = to(toCountry, held), [home] = to(toCountry, held), [world] = to(toCountry, held),
        [country] = {tab(4, "RIGHT", held, "guides:IsFuncOpen(12)"), step("lyGoods_1", "RIGHT", held)},
        order = {[war] = 1, [home] = 1, [world] = 1, [country] = {2, 3}},
    },
    [50113] = with(cityBuilding, {[war] = toCapital, [hint] = option(3)}),
    [50114] = with(fiefPanel, {[war] = toCapital, [hint] = option(2)}),
    [50115] = {[before] = beforeBattle, [hint] = option(5, free), [dispatch] = send, [war] = toLesson(3003)},
    [50122] = soldier(1102, {[war] = quickOrSoldiers, [home] = quickOrSoldiers}),
    [50130] = {[war] = toLesson(3004), [hint] = option(5, free), [dispatch] = send},
    [50131] = chests,
    [50141] = soldier(1101, {[war] = quickOrSoldiers}),

    -- Later in the war
    [50207] = {["tavern.uitavern"] = {step("btBuy_2", "UP", open), close(done)}},
    [50211] = {
        ["war.uiwarbattleguide"] = step("btClose", "LEFT", open), [war] = {to(toCountry, open), step("btOutCity", "LEFT", done)},
        [world] = toTasks, [tasks] = bright(collect), [country] = {shopTab, step("lyGoods_1", "RIGHT", open)},
    },
    [50212] = {[before] = beforeBattle, [dispatch] = send, [war] = step(forms.barrier, "LEFT")},
    [50213] = souls,
    [50215] = with(training, {[war] = bright(to(toHeroes, open))}),
    [50216] = with(cityBuilding, {[war] = toCapital}),
    [50217] = with(fiefPanel, {[war] = toCapital}),
    [50218] = {[war] = step("btSeason", "RIGHT", held), [season] = seasonPage(2, "btTake", plain)},
    [50219] = with(fiefBuilding, {[war] = step(forms.fief(13), "LEFT", open)}),
    [50223] = {
        [world] = to(toSoldiers, running), [soldiers] = {bright(tab(1, "RIGHT", open)), bright(step(forms.soldier(1102), "RIGHT", running))},
        ["soldier.uisoldier"] = bright(step("btnUpStar", "UP", running)), ["soldier.uisoldierupstar"] = bright(step("btUpgrade", "UP", running)),
    },
    [50228] = {
        [world] = bright(to(toHeroes, open)), [heroes] = bright(step("hero.uiheronode", "RIGHT", open)),
        ["hero.uihero"] = bright(step(equipment, "DOWN", open)),
    },
}

return function(write)
    for id, views in pairs(guides) do
        local order = views.order
        views.order = nil
        write("guides/" .. id, forms.guide(id, views, order))
    end
end
