-- Ways to do a task: the actions of the task's "Go" button, and the steps of the hand that guides the player.
--
-- A step of the hand is {at, direction, gate}. `at` is the name of a node in the top view, or a place that the view's screen can find, such as
-- {"building", 301}. `gate` is the required state of the task: "open" (default), "done" while its reward can be taken, "held" for both. "asked" needs
-- a view that was opened by a step of the hand.
-- In each view the hand shows the first step whose place is found; disabled buttons are skipped. `below` and `from` are {building, level}: the step
-- applies while the building is below that level, or from that level on.
-- `idle`: the step applies while nobody is working at that building.
local goals, fixedSteps, silverFor, literal = require "goals", require "fixedsteps", require "worksilver", require("writer").literal
local ways = {}

local home, world, war = "city.uicity", "worldmap.mapscene", "campaignmap.mapscene"
local maps = {home, world, war}
local sceneOf = {city = home, world = world, war = war}

local function at(place, hand, gate) return {at = place, direction = hand or "UP", gate = gate} end
local function close(name) return at(name or "btClose", "DOWN", "done") end
local function closeAnytime(name) return at(name or "btClose", "DOWN", "held") end  -- closes a view even if the task isn't done yet
-- Marks a generated step that is also used on screens with only fixed steps, for players to whom none of the fixed steps applies.
local function showBesideFixed(step)
    step.isShownBesideFixed = true
    return step
end
-- Marks a step that all others depend on. It comes before the fixed steps.
local function putFirst(step)
    step.isFirst = true
    return step
end
-- Marks a step that is shown only if the hand or "Go" has led the player to this view.
local function ifLed(step)
    step.ifLed = true
    return step
end

local function enter(scene, ...) return {type = 1, param = {scene, ...}} end
local function call(scene, method, ...) return {type = 3, viewName = scene, funcName = method, param = {...}} end
-- Returns a function for a list of "Go" steps. If the condition is true, the list continues. Otherwise the steps passed here are taken instead.
local function continueIf(holds, ...)
    return code(('function() if %s then return true end AppStatic:getManager("task.taskmgr"):DoTaskTmplGoTo(%s) return false end'):format(holds, literal {...}))
end

-- ---- the city

local function building(id, views)
    views["city.uihallbuilding"] = {at {"found", id}, at {"raise", id}, close()}
    return {map = "city", go = {enter(home), call(home, "FocusToBuilding", id, true)}, views = views}
end
local function producerBubbles(kind, ...)
    local steps = {}
    for _, id in ipairs(goals.producersOf[kind]) do table.insert(steps, at({"bubble", id}, "RIGHT")) end
    for _, step in ipairs {...} do table.insert(steps, step) end
    return steps
end
function ways.buildProducer(kind)  -- leads to a site for another producer of this kind
    return {map = "city", go = {enter(home), call(home, "FocusToBuildingTmplUnderLevel", kind, 1, goals.producersOf[kind][2], true)}, views = {
        [home] = producerBubbles(kind, at({"unbuilt", kind}, "LEFT")), ["city.uihallbuilding"] = {at {"found", kind}, close()},
        ["city.uicitycdgroup"] = {at({"builder", kind}, "LEFT"), closeAnytime()}, ["city.uihall"] = {at({"unbuilt", kind}, "LEFT"), closeAnytime()},
    }}
end
function ways.upgradeProducer(kind)
    return {map = "city", go = {enter(home), call(home, "FocusToBuilding", goals.producersOf[kind][1], true)}, views = {
        [home] = producerBubbles(kind, at({"means", goals.producersOf[kind][1]}, "RIGHT"), at("taskQuick", "RIGHT")), ["city.uihallbuilding"] = {at {"raise", kind}, close()},
    }}
end
function ways.build(id) return building(id, {[home] = {at({"bubble", id}, "RIGHT"), at({"building", id}, "LEFT")}}) end
function ways.work(id)  -- a construction that can take hours, during which the hand isn't shown
    local site = at({"building", id}, "LEFT")
    site.idle = id
    return building(id, {[home] = {at({"bubble", id}, "RIGHT"), site}})
end
function ways.bar(id) return building(id, {[home] = {at({"bubble", id}, "RIGHT"), at({"means", id}, "RIGHT"), at("taskQuick", "RIGHT")}}) end
function ways.works()
    return {map = "city", go = {enter(home), {type = 2, param = {"city.uicitycdgroup", 1}}}, views = {
        [home] = {at("btHomeWork_1", "LEFT")}, ["city.uicitycdgroup"] = {at("btAdd", "LEFT"), closeAnytime()}, ["city.uihall"] = {at({"raisable"}, "LEFT")},
        ["city.uihallbuilding"] = {at "btUpgrade", close()},
    }}
end

-- ---- screens of the quick bar, which is on all maps

local quickBar = {country = 0, tavern = 2, heroes = 4, soldiers = 6, teams = 7}  -- the buttons "func_2" ...
local function screen(button, view, argument, views)
    for _, map in ipairs(maps) do views[map] = {at("func_" .. button)} end
    return {go = {enter(view, argument)}, views = views}
end
function ways.recruit()  -- leads to the tavern, and then to a team if a new hero would lead it better
    local way = screen(quickBar.tavern, "tavern.uitavern", nil, {
        ["tavern.uitavern"] = {at {"draw"}, close()}, ["tavern.uitavernresult"] = {closeAnytime()},
        ["team.uiteam"] = {at({"leader"}, "UP", "done"), at({"foremost"}, "RIGHT", "done"), at({"fill"}, "UP", "done"), close()}, ["team.uiteamcreate"] = {at({"leader"}, "UP", "done")},
    })
    for _, map in ipairs(maps) do table.insert(way.views[map], at({"leader"}, "UP", "done")) end
    return way
end
local heroesTab = at("btTab_1", "RIGHT")  -- for players who have opened the souls' tab
function ways.books()  -- leads to books for a hero, or to the training if the player has no books
    local way = screen(quickBar.heroes, "hero.uiherolist", nil, {
        ["hero.uiherolist"] = {at({"hero"}, "RIGHT"), at({"finished"}, "RIGHT"), at({"crash"}, "RIGHT"), at({"learning"}, "RIGHT"), heroesTab, closeAnytime "btnClose"},
        ["hero.uihero"] = {at {"book"}, at({"books"}, "LEFT"), closeAnytime "btBack"},
        ["hero.uiherotrain"] = {at {"learner"}, at {"start"}, at "btTakeExp", at {"crash"}, closeAnytime()}, ["hero.uiherotraincrash"] = {at {"crash"}, closeAnytime()},
    })
    for _, map in ipairs(maps) do way.views[map] = {at {"learning"}} end
    return way
end
local function soldier(id, button, dialog)
    return screen(quickBar.soldiers, "soldier.uisoldierlist", nil, {
        ["soldier.uisoldierlist"] = {at({"soldier", id}, "RIGHT"), close()}, ["soldier.uisoldier"] = {at(button), close "btBack"}, [dialog] = {at "btUpgrade", close()},
    })
end
function ways.soldier(id) return soldier(id, "btnUpLv", "soldier.uisoldieruplv") end
function ways.star(id)  -- leads to a new star for this soldier type, or for another type while this type can't get any
    local way = soldier(id, {"star"}, "soldier.uisoldierupstar")
    way.views["soldier.uisoldierlist"][1] = at({"star", id}, "RIGHT")
    way.views["soldier.uisoldier"][2] = closeAnytime "btBack"
    return way
end
function ways.train()
    local way = screen(quickBar.soldiers, "soldier.uisoldierlist", nil, {
        ["soldier.uisoldierlist"] = {at({"train", 1101}), closeAnytime()}, ["soldier.uisoldierrecruit"] = {at {"train"}, closeAnytime "btnClose"}, ["soldier.uisoldier"] = {at("btBack", "DOWN", "held")},
    })
    for _, map in ipairs(maps) do  -- the hand is shown only while a training place is free
        way.views[map][1].filter = code "function() return AppStatic:getManager('city.citymgr'):IsTrainSlotFree() end"
    end
    -- without a free place, "Go" leads to the soldiers in training
    table.insert(way.go, 1, continueIf('AppStatic:getManager("city.citymgr"):IsTrainSlotFree()', enter(home), {type = 2, param = {"city.uicitycdgroup", 2}}))
    return way
end
-- Adds a building that must have a certain level. If it is below that level, the way leads to it first.
local function requireBuilding(id, level, way)
    way.buildFirst, way.neededLevel = ways.build(id), {id, level}
    table.insert(way.go, 1, continueIf(('AppStatic:getManager("city.citymgr"):GetBuildingLevel(%d) >= %d'):format(id, level), unpack(way.buildFirst.go)))
    return way
end
function ways.team(number)
    local way = requireBuilding(107, ({nil, 2, 4})[number], screen(quickBar.teams, "team.uiteam", nil, {
        ["team.uiteam"] = {at({"vacant"}, "RIGHT"), at({"hero"}, "DOWN"), at({"fill"}, "UP", "held"), close()},
        ["team.uiteamcreate"] = {at {"hero"}, at "btSure"},
    }))
    way.buildFirst.views["team.uiteam"] = {at("btClose", "DOWN")}
    return way
end
function ways.trainHero()
    return screen(quickBar.heroes, "hero.uiherolist", nil, {
        ["hero.uiherolist"] = {at({"finished"}, "RIGHT"), at({"training"}, "RIGHT"), at({"crash"}, "RIGHT"), heroesTab, close "btnClose"},
        ["hero.uiherotrain"] = {at {"learner"}, at {"start"}, showBesideFixed(at "btTakeExp"), at {"crash"}, closeAnytime()},
        ["hero.uiherotraincrash"] = {at {"crash"}, closeAnytime()},
    })
end
function ways.equip()  -- leads to a hero who can wear more equipment, or to a new hero if there is none
    local way = screen(quickBar.heroes, "hero.uiherolist", nil, {
        ["hero.uiherolist"] = {at({"first"}, "RIGHT"), heroesTab, closeAnytime "btnClose"}, ["hero.uihero"] = {at {"equipment"}, closeAnytime "btBack"},
        ["bag.uiequipselect"] = {at {"other"}, closeAnytime()}, ["tavern.uitavern"] = {at {"wearer"}, closeAnytime()}, ["tavern.uitavernresult"] = {closeAnytime()},
    })
    for _, map in ipairs(maps) do way.views[map] = {putFirst(at {"wearer"})} end
    return way
end
function ways.souls()
    return screen(quickBar.heroes, "hero.uiherolist", 2, {["hero.uiherolist"] = {at("btTab_2", "RIGHT"), at({"goods"}, "RIGHT"), close "btnClose"}})
end

function ways.gift()  -- the reward for today's login
    local way = {views = {["activity.uiactivitymain"] = {at({"activity", "sign"}, "RIGHT"), at {"today"}, at("btClose", "DOWN")}, ["activity.uiactivityget"] = {at("btok", "LEFT")}}}
    for _, map in ipairs(maps) do way.views[map] = {at({"daysGift"}, "LEFT")} end
    return way
end

-- ---- the world map

-- Players who repeat a fight should rearrange their stacks first, so the hand on the start button waits for that.
local start = at "btnStart"
start.filter = code "function(scene) return scene.isArranged end"
-- The button that repeats a fight, for players who lost it but could win with another formation.
local again = at("btnSwitch", "UP", "held")
again.filter = code [[function()
    local result = AppStatic.component.viewUtil.SearchUINode("combat.uicombatresult")
    return result and result.mayWinYet
end]]

function ways.place(id)
    return {map = "world", army = true, guards = id, go = {enter(world), call(world, "gotoBuilding", id)}, views = {
        [world] = {at({"place", id}, "LEFT"), {target = {building = id}, gate = "open"}}, ["worldmap.ui.hintoutpost"] = {at({"conquest", id}, "LEFT")}, ["worldmap.ui.hintrespoint"] = {at({"conquest", id}, "LEFT")},
        ["combat.uisingleprepare"] = {showBesideFixed(at {"busy"}), at {"refill"}, showBesideFixed(at({"outgrown"}, "DOWN")), showBesideFixed(at {"stronger"}), at {"fight"}, closeAnytime "btnClose"}, ["combat.uicombatcontrast"] = {closeAnytime()}, ["combat.uiteamselect"] = {at {"strongest"}}, ["hint.hintsoldier"] = {at("btnUpgrade", "LEFT", "asked")},
        ["combat.combatscene"] = {start, again, at("btnClose", "RIGHT", "held")},
        -- the view of a field opens automatically when it has been taken
        ["worldmap.ui.uiheroselect"] = {at("btGather", "LEFT", "done")}, ["worldmap.ui.uimapcollection"] = {at({"gather"}, "UP", "done"), close()},
    }}
end
function ways.school(id)
    local way = ways.place(id)
    way.views["worldmap.ui.hintattrschool"] = {at({"conquest", id}, "LEFT")}
    way.views["worldmap.ui.uiattrschool"] = {at("btLearn", "UP", "held")}
    return way
end
function ways.lair(id)
    local way = ways.place(id)
    way.views["worldmap.ui.hintmonster"] = {at({"conquest", id}, "LEFT")}
    return way
end

-- Leads to a place in the lands, or to the first gate on the way that is still closed. In another land a message says where to travel.
T("请先前往{1}", "Travel to {1} first")
T("守军太强，先增强部队", "These guards are too strong. Strengthen your army first.")
function ways.land(id)
    return {place = id, isLand = true, go = {code(('function() return AppStatic:getManager("task.taskmgr"):MustBeOn(%d) end'):format(math.floor(id / 1000000))), enter(world), call(world, "LeadTo", id)}}
end

-- ---- the war map

-- "Go" steps that enter a scene and call one of its methods. Players without a country choose one first.
local function inWar(scene, method, ...)
    local arguments = {}
    for i = 1, select("#", ...) do arguments[i] = literal((select(i, ...))) end
    return {code(([[function() UIMain.CheckHaveCountry(function()
        AppStatic:getManager("task.taskmgr"):DoTaskTmplGoTo({{type = 1, param = {"%s"}}, {type = 3, viewName = "%s", funcName = "%s", param = {%s}}})
    end) end]]):format(scene, scene, method, table.concat(arguments, ", ")):gsub("%s+", " "))}
end
ways.inWar = inWar

local hint, dispatch, defence = "war.uihintcitywar", "war.uiwardispatchteam", "war.uiwardispatchteamguide"
local hasArmy = code 'function() return AppStatic:getManager("task.taskmgr"):HasArmy() end'
-- A way to a place on the war map. "Go" opens that place, wherever the camera is. Players without soldiers are led to new soldiers first.
local function city(place, views, go)
    views[war] = {at(place, "LEFT")}
    views["war.uiwarselectcountry"] = {at("btSelect", "RIGHT")}
    local army = views[dispatch] ~= nil or views[defence] ~= nil
    go = go or inWar(war, "LeadTo", unpack(place))
    return {map = "war", needsWar = true, army = army, go = army and {hasArmy, unpack(go)} or go, views = views}
end
-- Steps in the view that sends teams. The last two leave the view when no team can go or needs to go.
local dispatchSteps = {at {"refill"}, at {"ready"}, at("btDispatch", "LEFT"), at("btClose", "DOWN"), close()}
local attack, result = {at({"siege"}, "LEFT"), at("Button_5", "LEFT")}, "war.uiwarresult"  -- the current fight first, if there is one
local attackOpen = {attack[1], at({"attack"}, "LEFT")}  -- any city that isn't protected
function ways.defend()  -- leads to the defence of the capital, for which a few soldiers are enough
    local way = city({"capital"}, {
        ["war.uiwarnextseason"] = {at("btClose", "DOWN")}, [hint] = {at("Button_5", "LEFT")}, ["war.uiwarbattleguide"] = {at({"defence"}, "LEFT")},
        [defence] = dispatchSteps, ["war.uiwarresultguide"] = {closeAnytime()},
    }, inWar(war, "gotoCity", 1, 5))
    way.muster = "levy"
    return way
end
-- A "Go" step that stops with a message while the player's teams march or fight, if the chapter has other tasks left. `opensList`: it then opens the
-- list of tasks.
local function stopWhileAttacking(opensList) return code(('function() return AppStatic:getManager("task.taskmgr"):MayAttack(%s) end'):format(opensList)) end
T("正在攻城，可先做其他任务", "Your troops are taking a city. See to other tasks meanwhile.")
function ways.march(id)
    local way = city({"city", id}, {[hint] = {at("Button_5", "LEFT")}, [dispatch] = dispatchSteps})
    table.insert(way.go, 1, stopWhileAttacking(false))
    return way
end
local largeCity = 3005
function ways.siege(id, opensList)
    local way = city({"city", id}, {
        [hint] = attack, [dispatch] = dispatchSteps, [result] = {closeAnytime()},
        ["war.uiwarbattlebefore"] = {at("btAtk", "LEFT")},
    })
    way.check = opensList ~= nil and stopWhileAttacking(opensList) or nil
    way.besieged = id ~= largeCity and id or nil  -- players without a chance strengthen their army first; at the large city the king's army helps
    return way
end
local moreFiefs, moreLand = "攻下更多大城，就能开辟更多封地", "攻下更多大城，就能建造更多领地"
T(moreFiefs, "Take more large cities to open more fiefs")
T(moreLand, "Take more large cities to hold more fiefs")
ways.enemyCity, ways.fiefCity, ways.boxCity = inWar(war, "gotoCity", 4, 5, {moreFiefs}), inWar(war, "gotoCity", 2, 2, {moreFiefs}), inWar(war, "gotoCity", 7, nil, {moreLand})
ways.season = inWar(war, "openSeasonUI")

-- Leaves the season's panel, which can still be open from the task before.
local function closeSeasonPanel() return {closeAnytime()} end
function ways.enemy() return city({"enemy"}, {[hint] = {unpack(attackOpen)}, [dispatch] = dispatchSteps, [result] = {closeAnytime()}}, ways.enemyCity) end
function ways.outing()  -- leads to an attack, or to a city of the player's own country if all enemies are protected
    local way = ways.enemy()
    table.insert(way.views[war], at({"station"}, "LEFT"))
    table.insert(way.views[hint], at("Button_1", "LEFT"))
    way.muster = "levy"
    return way
end
function ways.box()
    local way = city({"box"}, {["war.season.uiseason"] = {at("btTake", "RIGHT"), close()}, [hint] = {at({"fetch"}, "LEFT"), unpack(attackOpen)}, [dispatch] = {at {"refill"}, at {"ready"}, at "btTrans", at("btDispatch", "LEFT"), closeAnytime()}}, ways.boxCity)
    table.insert(way.views[war], at({"treasure"}, "LEFT"))  -- for players without a team at the treasure
    table.insert(way.views[war], at({"breakout"}, "LEFT"))
    way.muster = "escort"
    return way
end
-- Adds steps for players who lack the resources for a task: they earn them in the next enemy city, or with gifts while no team can go. Gifts leave
-- `silverToKeep` silver for the task itself.
local function addWaysToEarn(way, silverToKeep, forFiefs)
    silverToKeep = silverToKeep or 1  -- with 0, the hand would lead players who lack silver for a gift to the sources of silver
    way.silverToKeep = silverToKeep
    table.insert(way.views[war], at({"enemy", forFiefs}, "LEFT"))
    table.insert(way.views[war], at({"gifts", silverToKeep}, "LEFT"))
    way.views[hint] = {at({"fief"}, "LEFT"), at({"gifts", silverToKeep}, "LEFT"), unpack(attackOpen)}
    way.views["campaignmap.uiwarcitybuilding"] = {at({"gift", silverToKeep}, "RIGHT"), at("btClose", "DOWN")}
    way.views[dispatch], way.views[result], way.army = dispatchSteps, {closeAnytime()}, true
    return way
end
function ways.fief(place, silverToKeep)
    local way = city(place, {[hint] = {at("Button_2", "LEFT")}, ["campaignmap.uiwarcitypower"] = {at({"claim"}, "RIGHT"), closeAnytime()}}, nil)
    way.views["war.season.uiseason"] = closeSeasonPanel()
    way.fiefs = {place}
    return addWaysToEarn(way, silverToKeep, 1)
end
-- Leads to a building on one of the player's fiefs. `currency` is the building's yield; 0 means any. Players who lost their fiefs when the season
-- ended are led to a new fief first.
function ways.fiefBuilding(currency, level)
    local way = ways.fief({"unclaimed"}, silverFor(level))
    table.insert(way.fiefs, {"plot", currency})
    way.views["campaignmap.uiwarcitypersonalbuilding"] = {at("btUpgrade", "RIGHT"), closeAnytime()}
    way.go = inWar(war, "LeadTo", "plot", currency)
    return way
end
function ways.donate() return city({"capital"}, {[hint] = {at("Button_3", "LEFT")}, ["campaignmap.uiwarcitybuilding"] = {at({"gift"}, "RIGHT"), close()}}) end
function ways.barrier()
    local way = city({"barrier"}, {
        ["war.uihintwarpathbreak"] = {at("btDispatch", "LEFT")}, ["war.uiwardispatchteampathbreak"] = {at {"strongest"}, at({"departure"}, "LEFT"), closeAnytime()},
        [hint] = {at("Button_1", "LEFT")}, [dispatch] = {at {"refill"}, at {"ready"}, at {"travel"}, closeAnytime()}, ["war.season.uiseason"] = closeSeasonPanel(),
    })
    table.insert(way.views[war], at({"muster"}, "LEFT"))  -- if no team near the barrier is ready
    way.guards = -390000  -- the barrier's guards, on the road of each capital (data/war/maps.lua)
    return way
end

local function seasonPage(button, tab, reward)
    return {map = "war", needsWar = true, go = ways.season, views = {[war] = {at(button, "RIGHT")}, ["war.season.uiseason"] = {at("btTab_" .. tab, "RIGHT"), at(reward, "RIGHT"), close()}}}
end
function ways.chest()
    local way = addWaysToEarn(seasonPage({"liveness"}, 3, {"chest"}))
    table.insert(way.views["war.season.uiseason"], at("btClose", "DOWN"))  -- if no chest can be opened yet
    way.views[hint] = {at({"gifts", way.silverToKeep}, "LEFT"), unpack(attackOpen)}
    return way
end
function ways.journey()  -- leads to the reward of the season's journey, or to a deed that is still missing
    local way = addWaysToEarn(seasonPage({"journey"}, 2, {"reward"}))
    table.insert(way.views[war], 2, at({"unclaimed"}, "LEFT"))
    table.insert(way.views["war.season.uiseason"], at("btClose", "DOWN"))
    for _, view in ipairs {war, "war.season.uiseason"} do
        for _, step in ipairs(way.views[view]) do showBesideFixed(step) end
    end
    way.views["campaignmap.uiwarcitypower"] = {at({"claim"}, "RIGHT"), closeAnytime()}
    return way
end

local country = "war.country.uicountry"
function ways.countryGoods()
    local way = screen(quickBar.country, country, 4, {[country] = {at("btTab_4", "RIGHT"), at({"goods"}, "RIGHT"), close()}})
    way.go, way.needsWar = inWar(country, "selectTab", 4), true
    return way
end
ways.countryShop, ways.countryHelp, ways.titles = inWar(country, "selectTab", 8), inWar(country, "selectTab", 3), inWar(country, "selectTitleAndLightUp")

-- ---- all steps of the hand for a task

local list = "task.uitask"
local doors = {city = {"btnEnterCity"}, world = {"btOutCity"}, war = {"btnTransfer"}}

-- Returns the steps of a way, including the buttons that lead to its map.
local function stepsOf(way)
    local views = {}
    for view, steps in pairs(way.views) do views[view] = {unpack(steps)} end
    for _, map in ipairs(way.map and maps or {}) do
        views[map] = views[map] or {}
        if sceneOf[way.map] ~= map and not way.hasDoors then
            local side = map == war and way.map == "world" and "UP" or "LEFT"  -- "LEFT" would hide the "Season" button
            for _, door in ipairs(doors[way.map]) do table.insert(views[map], at(door, side)) end
            table.insert(views[map], at("taskQuick", "RIGHT"))  -- the task's "Go" enters the map
        end
        if way.army then
            for _, place in ipairs {"remedy", "gift"} do table.insert(views[map], 1, showBesideFixed(at {place, way.guards})) end
            table.insert(views[map], 1, putFirst(at {way.muster or "rally", way.guards or way.besieged}))
            if way.silverToKeep and map == war then table.insert(views[map], 1, putFirst(at({"pastime", way.silverToKeep}, "LEFT"))) end
            table.insert(views[map], 1, putFirst(at {"revival"}))  -- if all teams are dead
            for _, place in ipairs(way.fiefs or {}) do table.insert(views[map], 1, putFirst(at(place, "LEFT"))) end  -- fiefs need no army
        end
    end
    if way.army then
        views["team.uiteam"] = {at({"revival"}, "RIGHT"), ifLed(at {"leader"}), ifLed(at({"foremost"}, "RIGHT")), at {"fill"}, at({"fillable"}, "RIGHT"), closeAnytime()}
        views["team.uiteamcreate"] = {ifLed(at {"leader"})}
        views["soldier.uisoldierlist"], views["soldier.uisoldierrecruit"] = {ifLed(at {"recruits"}), ifLed(at({"raisable"}, "RIGHT")), closeAnytime()}, {ifLed(at {"recruits"}), closeAnytime "btnClose"}
        views["soldier.uisoldier"], views["soldier.uisoldieruplv"] = {ifLed(at {"rise"}), closeAnytime "btBack"}, {ifLed(at {"rise"}), closeAnytime()}
        views["hero.uiherolist"] = {at({"unarmed"}, "RIGHT"), ifLed(at({"pupil"}, "RIGHT")), closeAnytime "btnClose"}
        if way.dismisses then views["hero.uiherolist"] = {at {"spare"}, closeAnytime "btnClose"} end
        views["hero.uihero"] = {at {"equipment"}, ifLed(at {"book"}), ifLed(at({"books"}, "LEFT")), closeAnytime "btBack"}
        views["bag.uiequipselect"] = {at {"other"}, closeAnytime()}
        views["activity.uiactivitymain"] = ways.gift().views["activity.uiactivitymain"]
        if way.map == "war" then table.insert(views[war], at {"recruits"}) end
    end
    return views
end

local function copyWithLimit(step, limit, level)
    local copy = {[limit] = level}
    for key, value in pairs(step) do copy[key] = value end
    return copy
end

-- Merges the fixed steps of a view (fixedsteps.lua) with the generated ones. Fixed steps come first. Generated steps fill the gaps, unless the view
-- shows only fixed steps. Two kinds of generated steps come before the fixed ones: steps to what the task needs (a building, soldiers), and the step
-- back to the reward of a done task. The step back comes after the fixed ones if one of them gives the player something else.
local function mergeSteps(fixed, generated, level)
    local merged, needed, others, gatesAt, leadsBack, continues, hasExtraReward = {}, {}, {}, {}, false, false, false
    local function placeOf(step) return type(step.at) == "table" and table.concat(step.at, " ") or step.at or "" end
    for _, step in ipairs(fixed) do
        local place = placeOf(step)
        gatesAt[place] = gatesAt[place] or {}
        gatesAt[place][step.gate] = true
        leadsBack, continues, hasExtraReward = leadsBack or step.gate == "done", continues or step.gate == "held", hasExtraReward or step.hasExtraReward
    end
    for _, step in ipairs(generated) do
        local gates = gatesAt[placeOf(step)] or {}
        local isBack, isNew = step.gate == "done", not (gates.any or gates.held or gates[step.gate or "open"])
        local fillsGap = isNew and not (isBack and leadsBack) and (isBack and continues or not fixed.hasOnlyFixedSteps)
        if step.isFirst then
            table.insert(needed, step)
        elseif step.below or (fillsGap and isBack and not hasExtraReward) then
            table.insert(merged, step)
        elseif fillsGap or step.isShownBesideFixed then
            table.insert(others, step)
        end
    end
    local function addFixed(needsNoArmy)
        for _, step in ipairs(fixed) do
            if (step.needsNoArmy or false) == needsNoArmy then table.insert(merged, copyWithLimit(step, "from", level)) end
        end
    end
    addFixed(true)
    for _, step in ipairs(needed) do table.insert(merged, step) end
    addFixed(false)
    for _, step in ipairs(others) do table.insert(merged, step) end
    return merged
end

local exits = {btClose = true, btnClose = true, btBack = true}
-- Views that open by themselves. The hand always shows the way out of them. It leads out of other views only if it has led the player there.
local openByThemselves = {["combat.combatscene"] = true, ["tavern.uitavernresult"] = true, ["war.uiwarresult"] = true, ["war.uiwarresultguide"] = true,
    ["war.uiwarnextseason"] = true, ["worldmap.ui.uimapcollection"] = true}

-- Returns the hand's steps for a task, by view, including dialogs on the way and the reward.
function ways.guide(task, way, isClaimed, fixedViews)
    local views = {["base.view.uialert"] = {at("btSure", "UP", "asked")}, ["base.view.uialertitembuy"] = {at("btSure", "UP", "asked")},
        ["team.uiteamveteran"] = {at({"veterans"}, "LEFT", "held"), closeAnytime "btnClose"},
        ["team.uiteam"] = {at({"outgrown"}, "DOWN", "held")}, ["hint.hintsoldier"] = {at("btnUpgrade", "LEFT", "asked")}}
    local function add(part, limit)
        for view, steps in pairs(stepsOf(part)) do
            views[view] = views[view] or {}
            for _, step in ipairs(steps) do table.insert(views[view], copyWithLimit(step, limit or "from", way.neededLevel)) end
        end
    end
    if way.buildFirst then add(way.buildFirst, "below") end
    add(way)
    if isClaimed then  -- after the way's own steps for done tasks
        for _, map in ipairs(maps) do
            views[map] = views[map] or {}
            table.insert(views[map], at("taskQuick", "RIGHT", "done"))
        end
        views[list] = {at("btnTask", "RIGHT", "held"), at("btClose", "DOWN")}
    end
    for view, steps in pairs(fixedViews or {}) do views[view] = mergeSteps(steps, views[view] or {}, way.neededLevel) end
    for view, steps in pairs(views) do
        for i, step in ipairs(steps) do
            local ifLed = step.ifLed or exits[step.at] and not step.isFixed and not openByThemselves[view]
            steps[i] = {task = task, at = step.at, ifLed = ifLed or nil, direction = step.direction, gate = step.gate or "open", filter = step.filter, target = step.target, below = step.below, from = step.from,
                idle = step.idle, sortId = step.sortId, hideMask = not step.dark and 1 or nil}
        end
    end
    return views
end

-- The guide to the reward of a chapter, which is in the list of tasks. While the reward waits, no other guide is shown. Therefore this guide also
-- leads out of all screens to which the tasks' own `guides` lead.
function ways.chapterGuide(guides)
    local function step(place, hand, ifLed) return {at = place, direction = hand, gate = "chapter", hideMask = 1, ifLed = ifLed} end
    local views = {}
    for _, guide in ipairs(guides) do
        for view, steps in pairs(guide) do
            for _, own in ipairs(steps) do
                if not own.filter and (own.gate == "done" or own.gate == "held") then  -- the first step that is shown when the task is done
                    if exits[own.at] then views[view] = step(own.at, own.direction, own.ifLed) end
                    break
                end
            end
        end
    end
    for _, map in ipairs(maps) do views[map] = step("btTask", "RIGHT") end
    views[list] = {step("btnTask", "RIGHT"), step("btnChapter", "RIGHT")}  -- the tasks' own rewards first
    return views
end

-- ---- sources of resources

-- The way to the weakest guards in the land that drop this currency. Players who can't beat them strengthen their army first.
local function spoils(currency)
    local way = ways.place(0)
    way.views[home], way.views[war], way.hasDoors = {at({"outing", currency}, "LEFT"), at {"growth", currency}}, {at("btOutCity", "LEFT")}, true
    way.views[world] = {at({"spoils", currency}, "LEFT"), at {"growth", currency}}
    for _, kind in ipairs {"outpost", "respoint", "monster"} do way.views["worldmap.ui.hint" .. kind] = {at("btnCombat", "LEFT")} end
    way.views["combat.uimultiprepare"] = {ifLed(at {"busy"}), ifLed(at {"refill"}), ifLed(at "btnCombat")}  -- other fights have this view, too
    return way
end
-- The way to coin, food, stone or iron: three hours' yield at once for some tokens (if that function is unlocked), the yield that waits in the city,
-- or guards in the lands.
local function yields(currency)
    local way = spoils(currency)
    for _, map in ipairs(maps) do table.insert(way.views[map], 1, at({"gathering", currency}, "LEFT")) end
    table.insert(way.views[home], 1, at({"yields", currency}, "RIGHT"))
    table.insert(way.views[war], 1, at({"store", currency}, "LEFT"))
    table.insert(way.views[world], at({"store", currency}, "LEFT"))  -- if no guards can be beaten
    way.views["worldmap.ui.uimapcollection"] = {at({"gather", currency}, "UP"), closeAnytime()}
    return way
end
local function silver()
    local way = ways.enemy()
    table.insert(way.views[war], 1, at({"harvest", 13}, "LEFT"))
    table.insert(way.views[war], 2, at({"unclaimed"}, "LEFT"))  -- for players who lost their fiefs with the last season
    table.insert(way.views[hint], 1, at({"fief"}, "LEFT"))
    way.views["campaignmap.uiwarcitypower"] = {at({"claim"}, "RIGHT"), closeAnytime()}
    return way
end

-- The way to soldierium: dismissed heroes give some, and crystal buys heroes to dismiss.
local function soldierium()
    local way = spoils(10)
    way.dismisses = true
    for _, map in ipairs(maps) do table.insert(way.views[map], 1, at {"spare"}) end
    way.views["tavern.uitavern"], way.views["tavern.uitavernresult"] = {at {"spare"}, at {"draw"}, closeAnytime()}, {closeAnytime()}
    return way
end

-- Resources that a task can need, with the way to their source. The hand leads there after a tap was refused for lack of the resource, and back when
-- the player has it. Tips name the same sources (data/language/source/economy.lua). The first two values are the type and param of a price.
local currency = 1
ways.sources = {
    {currency, 2, yields(2)}, {currency, 3, yields(3)}, {currency, 4, yields(4)}, {currency, 5, yields(5)},  -- coin, food, stone, iron
    {currency, 10, soldierium()},
    {currency, 13, silver()},
}

-- Views that refuse a tap for lack of a resource and stay open. The hand leads out of them.
local refuses = {["soldier.uisoldierupstar"] = true}

-- The guide to the source of a resource, from any screen to which one of the tasks' `guides` has led the player.
function ways.sourceGuide(way, guides)
    local function leaves(at, direction) return {at = at, direction = direction, gate = "any", hideMask = 1, ifLed = true} end
    local views = {["base.view.uialertlackofmoney"] = {leaves("btClose", "DOWN")}}
    for _, guide in ipairs(guides) do
        for view, steps in pairs(guide) do
            for _, step in ipairs(steps) do
                if exits[step.at] and not views[view] then views[view] = {leaves(step.at, step.direction)} end
            end
        end
    end
    for view, steps in pairs(ways.guide(nil, way, false)) do
        local own, isOut = {}, false
        for _, step in ipairs(steps) do
            if step.gate == "held" then step.gate = "any" end
            if step.gate ~= "done" and step.at ~= "taskQuick" and not refuses[view] then
                table.insert(own, step)
                isOut = isOut or exits[step.at]
            end
        end
        if not isOut and views[view] then table.insert(own, views[view][1]) end
        if #own > 0 then views[view] = own end
    end
    return views
end

-- Returns the "Go" steps of a task whose hand appears after a tap on "Go" and remains until the task is done.
function ways.goWithHand(task, way)
    local views = ways.guide(task, way, false)
    for _, steps in pairs(views) do
        for _, step in ipairs(steps) do step.sortId = 1 end
    end
    return {{type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = {views}}, unpack(way.go)}
end

-- Returns the "Go" steps to a place in the lands. If the player's army is too weak for its guards, the hand leads to improvements first.
function ways.goToPlace(task, way)
    local army = {map = "world", army = true, guards = way.place, views = {}, go = {}}
    return {way.go[1], continueIf(('AppStatic:getManager("task.taskmgr"):IsMatchFor(%d)'):format(way.place), unpack(ways.goWithHand(task, army))), unpack(way.go, 2)}
end

-- The guide of a task's "Go" button: first the steps on the maps, then those in the views that open there.
function ways.goGuide(task, way)
    local views, turns = ways.guide(task, way, false, fixedSteps.afterGo[task]), {[home] = 1, [world] = 1, [war] = 1}
    for view, steps in pairs(views) do
        for _, step in ipairs(steps) do step.sortId = step.sortId or turns[view] or 2 end
    end
    return views
end

return ways
