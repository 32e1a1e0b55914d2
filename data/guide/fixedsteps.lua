-- Fixed steps of guides. A step is a place on a screen to which the tutorial's hand points. This file defines the steps of some tasks and screens
-- with their order, conditions and direction. ways.lua generates all other steps and merges both. The screen around the hand's target is dark,
-- except for steps that are `bright`.
--
-- ways.lua explains the gates of steps. Here a step without a gate has "any". The gate "gone" means that the player no longer has the task.
local fixedSteps = {}

local home, world, war, list = "city.uicity", "worldmap.mapscene", "campaignmap.mapscene", "task.uitask"
local dialog, heroes, soldiers, teams = "city.uihallbuilding", "hero.uiherolist", "soldier.uisoldierlist", "team.uiteam"
local hint, dispatch, season, country = "war.uihintcitywar", "war.uiwardispatchteam", "war.season.uiseason", "war.country.uicountry"

local function step(at, hand, gate, sortId) return {at = at, direction = hand, gate = gate or "any", sortId = sortId, dark = true, isFixed = true} end
local function bright(step)
    step.dark = nil
    return step
end
local function markExtraReward(step)  -- marks a step that gives the player something even after the task is done
    step.hasExtraReward = true
    return step
end
local function markArmyless(views)  -- marks steps that are also shown while no enemy is left to fight, and while the player waits for recruits
    for _, steps in pairs(views) do
        for _, step in ipairs(steps) do step.needsNoArmy = true end
    end
    return views
end
local function merge(views, more)
    local all = {}
    for _, part in ipairs {views, more} do
        for view, steps in pairs(part) do all[view] = steps end
    end
    return all
end

local claim, toList, collect = step("taskQuick", "RIGHT", "done"), step("btTask", "RIGHT", "done"), step("btnTask", "RIGHT")
local brightCollect = bright(step("btnTask", "RIGHT"))
local function close(gate) return step("btClose", "DOWN", gate) end

-- ---- the city

local work = {step("btnGo", "UP"), step({"work"}, "UP")}  -- the buttons of a building's dialog: go to what is missing, or start the construction
local function building(id)
    return {[home] = {claim, step({"building", id}, "LEFT"), step({"bubble", id}, "LEFT")}, [dialog] = work}
end
-- Leads to the building site `id`. Players who built there before they got the task are led to another site of that kind.
local function leadToSite(id, kind)
    local views = building(id)
    views[home][2].below = {id, 1}
    table.insert(views[home], step({"unbuilt", kind}, "LEFT"))
    return views
end
local function withoutBubble(views)  -- removes the step that points at the bubble for shortening the construction
    table.remove(views[home], 3)
    return views
end
local function pointAtTaskBar(id)  -- points at the task bar while nobody is working at that building
    local quick = step("taskQuick", "RIGHT", "held")
    quick.idle = id
    return {[home] = {quick}}
end
local refill = {["combat.uisingleprepare"] = {bright(step({"refill"}, "UP"))}}

local function plain(step) return step end
local function soldier(id, maps, cards, page)  -- `cards` (steps in the list) and `page` (on a soldier's page): `bright` or `plain`
    local views = {
        [soldiers] = {cards(step("btTab_1", "RIGHT", "open")), cards(step({"soldier", id}, "RIGHT", "open")), cards(close "done")},
        ["soldier.uisoldier"] = {page(step("btnUpLv", "UP", "open")), close "done"}, ["soldier.uisoldieruplv"] = {step("btUpgrade", "UP")},
    }
    for _, map in ipairs(maps) do views[map] = {claim, step("func_6", "UP", "open")} end
    return views
end

-- ---- heroes and teams

local souls = {
    [war] = {step("func_4", "UP", "open"), toList}, [heroes] = {step("btTab_2", "RIGHT"), step({"goods"}, "RIGHT", "held")}, [list] = {brightCollect},
}
local secondTeam = {step("btTab_2", "RIGHT"), step({"hero"}, "DOWN"), markExtraReward(step({"fill"}, "DOWN"))}
local newTeam = step("btTab_2", "RIGHT")  -- only shown if it is the second team that is missing
newTeam.filter = code [[function() return not AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("team", {pos = 2}) end]]
local function training(maps, hand)
    local views = {
        [heroes] = {bright(step({"training"}, hand, "open"))},
        ["hero.uiherotrain"] = {
            bright(step({"learner"}, "RIGHT")), bright(step({"start"}, "DOWN")), bright(step({"crash"}, "DOWN")), bright(step("btClose", "RIGHT", "done")),
        },
        ["hero.uiherotraincrash"] = {bright(step({"crash"}, "UP", "open")), bright(close "done")},
        [teams] = {secondTeam[1], secondTeam[2], secondTeam[3], close()},
    }
    for _, map in ipairs(maps) do views[map] = {bright(step("func_4", "UP", "open"))} end
    return views
end

-- ---- the war

local function on(place) return {[war] = {step(place, "LEFT")}} end
local function option(number) return {[hint] = {step(type(number) == "table" and number or "Button_" .. number, "LEFT", "held")}} end
local function panel(view, button) return {[view] = {close "done", step(button, "RIGHT", "held"), close "gone"}} end
local fief = merge(panel("campaignmap.uiwarcitypower", {"claim"}), {["campaignmap.uiwarcitybepower"] = {step("btnCombat", "RIGHT", "held")}})
local works = panel("campaignmap.uiwarcitybuilding", {"gift"})
-- Points at an option in the ring around a city, or at the city itself while its ring isn't open.
local function ring(number, place) return {[war] = {step({"ring", number}, "LEFT"), step(place, "LEFT")}} end
local plot = panel("campaignmap.uiwarcitypersonalbuilding", "btUpgrade")
local march = {["war.uiwarbattlebefore"] = {step("btAtk", "LEFT", "open"), step("btClose", "LEFT", "done")}, [dispatch] = {step("btDispatch", "LEFT")}}
local function siege(city) return merge(merge(march, option(5)), on {"city", city}) end

local chests = markArmyless {
    [world] = {step("btnTransfer", "UP", "held")}, [war] = {bright(step({"liveness"}, "RIGHT", "held"))},
    [season] = {bright(step("btTab_3", "RIGHT")), bright(markExtraReward(step({"chest"}, "RIGHT", "held"))), bright(close "gone")},
}
local toCountry = {step("func_0", "UP", "held", 1)}

fixedSteps.guides = {}
-- Guides for tasks of the first days. The screens listed here show only these steps, and none that are generated.
local firstDays = {
    [50004] = {[world] = {{target = {building = 1051002}, gate = "open"}, toList}, [list] = {collect, step("btClose", "RIGHT")}},
    [50005] = refill,
    [50009] = merge(leadToSite(301, 121), {[list] = {collect}}),
    [50010] = leadToSite(302, 122),
    [50011] = building(101),
    [50012] = pointAtTaskBar(121),
    [50013] = merge(withoutBubble(leadToSite(311, 121)), {[list] = {collect}}),
    [50014] = pointAtTaskBar(122),
    [50015] = {[home] = {claim}},
    [50016] = pointAtTaskBar(106),
    [50017] = merge(pointAtTaskBar(127), {["soldier.uisoldier"] = {close()}}),
    [50019] = {
        [home] = {step("btHomeWork_1", "LEFT", "held")}, ["city.uicitycdgroup"] = {close "done", step("btAdd", "LEFT", "held"), step("btAdd", "LEFT", "gone")},
        ["city.uihall"] = {close "done", step({"raisable"}, "LEFT", "held")}, [dialog] = work,
    },
    [50023] = soldier(1102, {home}, plain, bright),
    [50030] = leadToSite(303, 123),
    [50031] = pointAtTaskBar(123),
    [50032] = {[home] = {claim}},
    [50051] = refill,
}
for id, views in pairs(firstDays) do
    for _, steps in pairs(views) do steps.hasOnlyFixedSteps = true end
    fixedSteps.guides[id] = views
end

local kings = {
    [50101] = merge(merge(on {"capital"}, option(5)), {
        ["war.uiwarbattleguide"] = {step({"defence"}, "LEFT", "held"), step("btClose", "LEFT", "gone")}, ["war.uiwardispatchteamguide"] = {step("btDispatch", "LEFT")},
    }),
    [50102] = merge(merge(markArmyless(on {"unclaimed"}), option(2)), fief),
    [50103] = merge(markArmyless(on {"plot", 2}), plot),
    [50104] = siege(3002),
    [50105] = souls,
    [50106] = {
        [war] = {step("func_7", "UP", "open"), toList}, [world] = {step("func_7", "UP", "open"), toList}, [list] = {brightCollect}, [teams] = {newTeam, secondTeam[2], secondTeam[3]},
        ["team.uiteamcreate"] = {step({"hero"}, "UP"), step("btSure", "DOWN")},
    },
    [50107] = training({war, world}, "UP"),

    [50108] = merge(on {"city", 3002}, option {"siege"}),
    [50109] = chests,
    [50110] = {[war] = {bright(step({"box"}, "LEFT"))}},
    [50112] = {[war] = toCountry, [home] = toCountry, [world] = toCountry, [country] = {step("btTab_4", "RIGHT", "held", 2), step({"goods"}, "RIGHT", "held", 3)}},
    [50113] = merge(merge(ring(3, {"capital"}), option(3)), works),
    [50114] = merge(merge(markArmyless(ring(2, {"unclaimed"})), option {"lord"}), fief),  -- the capital's fief is available by then
    [50115] = siege(3003),
    [50122] = soldier(1102, {war, home}, bright, plain),
    [50131] = chests,
    [50141] = soldier(1101, {war}, bright, bright),

    [50207] = {["tavern.uitavern"] = {step({"draw"}, "DOWN", "open"), close "done"}},
    [50211] = {
        ["war.uiwarbattleguide"] = {step("btClose", "LEFT", "open")}, [war] = {step("func_0", "UP", "open"), step("btOutCity", "LEFT", "done")}, [world] = {toList},
        [list] = {brightCollect}, [country] = {step("btTab_4", "RIGHT"), step({"goods"}, "RIGHT", "open")},
    },
    [50212] = merge(on {"barrier"}, march),
    [50213] = souls,
    [50215] = training({war}, "RIGHT"),
    [50216] = merge(ring(3, {"capital"}), works),
    [50217] = merge(markArmyless(ring(2, {"unclaimed"})), fief),
    [50218] = markArmyless {[war] = {step({"journey"}, "RIGHT", "held")}, [season] = {step("btTab_2", "RIGHT"), markExtraReward(step({"reward"}, "RIGHT", "held")), close "gone"}},
    [50219] = merge(markArmyless(on {"plot", 13}), plot),
    [50223] = {
        [world] = {step("func_6", "UP", "open")}, [soldiers] = {bright(step("btTab_1", "RIGHT", "open")), bright(step({"soldier", 1102}, "RIGHT", "open"))},
        ["soldier.uisoldier"] = {bright(step("btnUpStar", "UP", "open"))}, ["soldier.uisoldierupstar"] = {bright(step("btUpgrade", "UP", "open"))},
    },
    [50228] = {
        [world] = {bright(step("func_4", "UP", "open"))}, [heroes] = {bright(step({"first"}, "RIGHT", "open"))}, ["hero.uihero"] = {bright(step({"spare"}, "DOWN", "open"))},
    },
}

for id, views in pairs(kings) do fixedSteps.guides[id] = views end
-- the soldiers' screens in the guide for a soldier type's new star show no generated steps either
for view, steps in pairs(kings[50223]) do steps.hasOnlyFixedSteps = view ~= world end

-- Steps that are shown after a tap on the task's "Go" button, on any screen, in the order of their numbers.
local function stepAfterGo(number, at, hand) return bright(step(at, hand, "open", number)) end
local function go(hand, steps, popup)
    return {[list] = {stepAfterGo(1, "btClose", hand)}, [home] = {stepAfterGo(1, "btnTransfer", "UP")}, [war] = steps, [hint] = popup}
end
local function goToAttack(city, hand) return go(hand, {stepAfterGo(1, {"city", city}, "LEFT")}, {stepAfterGo(2, {"siege"}, "LEFT"), stepAfterGo(2, "Button_5", "LEFT")}) end
local function goToTreasure(popup, opening) return go("RIGHT", {stepAfterGo(1, {"box"}, "LEFT"), stepAfterGo(1, {"treasure", opening}, "LEFT")}, popup) end
fixedSteps.afterGo = {
    [50120] = goToAttack(3003, "RIGHT"), [50130] = goToAttack(3004, "DOWN"), [50150] = goToAttack(3005, "DOWN"), [50140] = goToTreasure(),
    [50145] = merge(goToTreasure({stepAfterGo(1, "Button_1", "UP")}, 1), {[dispatch] = {stepAfterGo(1, "btTrans", "UP")}}),
}

return fixedSteps
