-- Steps of guides, and the forms in which they come again and again.
--
--     step("btUpgrade", "LEFT", held, "view.lyTrain:isVisible()")
--
-- What the step points at, the side of the hand, and what must hold: it shows while the player can see its target and
-- all of it holds. A target is the name of a node below the view on top, or what the functions here make. Tests are
-- expressions over `view`, the managers below and `task`, the record of the guide's own task.
local forms = {}

local managers = {
    records = "playerdata.playerdatamgr", guides = "guide.guidemgr", lessons = "guide.guidewarmgr", war = "campaignmap.campaignmapmgr",
    heroes = "hero.heromanager", tasks = "task.taskmgr",
}

forms.open, forms.held, forms.gone = "(not task or task.value ~= -1)", "task", "not task"
forms.done, forms.running = "(task and task.value == -1)", "(task and task.value ~= -1)"

-- A function with the managers that its text uses.
function forms.calls(text, arguments)
    text = text:gsub("%s+", " ")
    local head = ""
    for _, name in ipairs {"records", "guides", "lessons", "war", "heroes", "tasks"} do
        if text:find("%f[%w]" .. name .. "%f[%W]") then head = head .. ('local %s = AppStatic:getManager("%s") '):format(name, managers[name]) end
    end
    return code(("function(%s) "):format(arguments or "") .. head .. text .. " end")
end
local function over(task, text)
    if text:find "%f[%w]task%f[%W]" then text = ('local task = records:GetPlayerDataOne("task", {tmplId = %d}) '):format(task) .. text end
    return forms.calls(text, "view")
end

-- `first` gives what `find` needs, `show` brings it before the player; a place of its own stands for the node's box.
local function target(node)
    if type(node) == "table" then return node end
    return {find = ('guides:FindShown(view, "%s")'):format(node)}
end

function forms.step(node, hand, ...)
    local at, tests = target(node), {...}
    return function(task)
        local first = at.first and at.first .. " " or ""
        local test = #tests > 0 and "if not (" .. table.concat(tests, " and ") .. ") then return false end " or ""
        return {
            direction = hand, acPot = {x = 0.5, y = 0.5}, rect = at.rect, touchArea = at.touchArea,
            filter = over(task, test .. first .. (at.show and at.show .. " " or "") .. "return " .. at.find .. " ~= nil"),
            subView = over(task, first .. "return " .. at.find),
        }
    end
end

-- A place of the world map, which is marked there.
function forms.place(x, y, test)
    return function(task) return {target = {x = x, y = y}, filter = over(task, "return " .. test)} end
end

-- Without the dark around it.
function forms.bright(step)
    return function(task)
        local made = step(task)
        made.hideMask = 1
        return made
    end
end

local function box(x, y, width, height, inset)
    return {x = x, y = y, width = width, height = height},
        {x = x + inset, y = y + inset, width = width - 2 * inset, height = height - 2 * inset}
end

-- A guide's table: for each view a step, or several of which the first that fits shows. `order`: their turns when the
-- guide is given at run time.
function forms.guide(task, views, order)
    local guide = {}
    for view, steps in pairs(views) do
        local turn = order and order[view]
        if type(steps) == "table" then
            guide[view] = {}
            for number, make in ipairs(steps) do
                guide[view][number] = make(task)
                guide[view][number].sortId = type(turn) == "table" and turn[number] or turn
            end
        else
            guide[view] = steps(task)
            guide[view].sortId = turn
        end
    end
    return guide
end

-- ---- the war map

-- A city, by the statement that finds its id. The camera goes there; at once, unless it glides. Armies stand on its left.
function forms.city(first, glides)
    return {
        first = first .. " local node = city and view:getCityView(city)", find = "(node and node.lyIcon)",
        touchArea = {x = 12, y = -40, width = 44, height = 50},
        show = ("if not city or city == 0 then return false end view.mapView:MoveCameraToCity(city, false, %s)"):format(tostring(glides or false)),
    }
end
forms.capital = forms.city "local city = war:GetPlayerHomeCityIdNew()"
function forms.lessonCity(id) return forms.city(("local city = lessons:getOriginalCity(%d)"):format(id), true) end

-- The player's fief in the capital that yields a currency.
function forms.fief(currency)
    return {
        first = ([[local city, plot = war:GetPlayerHomeCityIdNew()
            for _, row in ipairs(city and war:GetWarCityBuildingTmpls(city, false) or {}) do
                local own = records:GetPlayerDataOne("warPrivateBuild", {tmplId = row.tmplid})
                local levels = own and war:GetWarCityBuildingUpgradeTmpl(row.tmplid)
                local level = levels and levels[math.max(own.level, 1)]
                if not plot and level and level.cyType == %d then plot = row.tmplid end
            end
            local node = plot and view.mapView.m_tUsedCity["campaignmap.uiwarcityfarm_" .. plot] ]]):format(currency),
        show = "if not plot then return false end view.mapView:MoveCameraToCitySub(plot, false, false)",
        find = "(node and node.lyIcon)",
    }
end

-- A barred road of the capital.
forms.barrier = {
    first = [[local road = war:GetBarrierNear(war:GetPlayerHomeCityIdNew() or 0)
        local node = road and view.mapView.m_tUsedCity["campaignmap.uiwarpathbreak_" .. road] ]],
    show = "if not road then return false end view.mapView:MoveCameraToPathBreak(road, false, false)",
    find = "(node and node.lyIcon)",
}

-- ---- the home city

local step = forms.step
forms.claim = step("taskQuick", "RIGHT", forms.done)
forms.dialog = {step("btUpgrade", "UP"), step("btSpeedUp", "UP"), step("btnGo", "UP")}

local function bubble(building) return ("view.buildUi[%d] and view.buildUi[%d].view.collectStyle"):format(building, building) end
local function marker(building, part)
    return {find = ("(view.buildUi[%d] and view.buildUi[%d].view%s)"):format(building, building, part)}
end

-- To a building, through its dialog, and to the bubble that ends the last minutes of the work for nothing. `stays`: the
-- hand points at the building while the work goes on, too.
function forms.build(building, stays)
    local idle = ('%s == 5 and (records:GetPlayerDataOne("homebuilding", {tmplId = %d}) or {upgradeTime = 0}).upgradeTime == 0'):format(bubble(building), building)
    local place, free = marker(building, ".lyBuildLv"), marker(building, ".collectContainer")
    place.rect, place.touchArea = {x = -80, y = -40, width = 160, height = 150}, {x = -60, y = -20, width = 120, height = 110}
    free.rect, free.touchArea = box(-46, -46, 92, 92, 10)
    return {
        ["city.uicity"] = {
            forms.claim,
            step(place, "LEFT", ("view:IsFocusToBuilding(%d, true)"):format(building), stays and bubble(building) .. " ~= 1" or idle),
            step(free, "UP", bubble(building) .. " == 1"),
        },
        ["city.uihallbuilding"] = forms.dialog,
    }
end

-- The bar with the next task leads to the building, unless something is being done there.
function forms.bar(building, collects)
    local style = bubble(building)
    return {["city.uicity"] = step("taskQuick", "RIGHT", forms.held, collects and ("(%s == 5 or %s == 4)"):format(style, style) or style .. " == 5")}
end

-- ---- screens of the army

-- A slot of the chosen team has room, and the city soldiers of its kind.
forms.refill = {["combat.uisingleprepare"] = forms.bright(step({find = target "btnAddSoldier".find, show = [[
    local team = records:GetPlayerData("team", view.selectTeamId or 0)
    local hero, room = team and records:GetPlayerData("hero", team.heroId), false
    if hero then
        local size = heroes:GetHeroAttrs(hero.dataId, hero.tmplId, hero.star, hero.level).soldiers
        for _, slot in pairs(records:GetPlayerDataAll("teamsoldier", {teamId = team.dataId})) do
            room = room or slot.amount < size and records:GetPlayerDataOne("homesoldier", {tmplId = slot.tmplId, level = slot.level})
        end
    end
    if not room then return false end]]}, "UP"))}

function forms.tab(number, hand, ...) return step("btTab_" .. number, hand or "RIGHT", ("view.btTab[%d]:isBright()"):format(number), ...) end
function forms.soldier(id) return {find = ("view:getCellBySoldier(%d)"):format(id)} end

-- The second team: its tab, its hero, its soldiers.
local second = 'records:GetPlayerDataOne("team", {pos = 2})'
local troops = ('records:GetPlayerDataOne("teamsoldier", {teamId = %s.dataId})'):format(second)
forms.secondTeam = {
    forms.tab(2), step("nodeHero", "DOWN", "not " .. second), step("btnOpt_2", "UP", second, "not " .. troops),
}
forms.secondTeamDone = step("btClose", "DOWN", second, troops)

return forms
