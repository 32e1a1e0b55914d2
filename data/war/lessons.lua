-- The war's lessons: the defence of the capital, and what a beginner hears before his first large city.
local function story(id) return {{type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = {id}}} end

local function team(write, id, name, hero, level, soldiers)
    for place, stack in ipairs(soldiers) do soldiers[place] = {tmplId = stack[1], level = level, star = 0, count = stack[2], initpos = place} end
    write("combatteam/" .. id, {name = name, hero = {tmplId = hero, star = 0, level = level, soldiers = 100, skills = {}}, soldiers = soldiers, weapons = {}})
end

return function(_, write)
    local attackers, champion, guards = 12001, 12002, 12003
    team(write, attackers, T("黑暗先锋", "Dark vanguard"), 111, 3, {{1101, 60}, {1102, 40}})
    team(write, champion, T("黑暗统领", "Dark captain"), 311, 5, {{1101, 80}, {1103, 40}, {1201, 40}})
    team(write, guards, T("王城卫队", "Royal guards"), 211, 3, {{1101, 60}, {1201, 30}})
    -- Who comes back to the battle knows it already.
    local isPending = code [[function()
        local defence = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("warguide")
        return defence ~= nil and defence.time == 0
    end]]
    write("war/warguide", {{
        atkArmy = {{teamId = attackers, amount = 3}, {teamId = champion, amount = 1}},
        defArmy = {{teamId = guards, amount = 2}},
        enterOpt = {isPending, story(8020)[1]},
    }})

    -- Told once, in the first season.
    local isNew = code [[function()
        local info = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("dsplayerinfo")
        if toldOfWalls or not info or info.warCount > 0 then return false end
        toldOfWalls = true
        return true
    end]]
    local first = {}
    for level = 1, 7 do first[100 + level] = {check = {isNew}, opt = {opt = story(8013)}} end
    write("war/warattackcityguide", first)
end
