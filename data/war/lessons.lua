-- The war's tutorial: the defence of the capital, and the first cities that a beginner takes.
local function story(id) return {{type = 5, mgrName = "plot.plotmgr", funcName = "ForceOpenPlot", param = {id}}} end

-- Writes a team. Its stacks are {soldier type, number of soldiers[, level]}.
local function team(write, id, name, hero, level, stacks, soldierLevel)
    local soldiers = {}
    for place, stack in ipairs(stacks) do soldiers[place] = {tmplId = stack[1], level = stack[3] or soldierLevel or level, star = 0, count = stack[2], initpos = place} end
    write("combatteam/" .. id, {name = name, hero = {tmplId = hero, star = 0, level = level, soldiers = 100, skills = {}}, soldiers = soldiers, weapons = {}})
end

return function(_, write)
    local attackers, champion, guards, helpers = 12001, 12002, 12003, 12015
    team(write, attackers, T("黑暗先锋", "Dark vanguard"), 221, 3, {{1201, 60}, {1202, 40}})
    team(write, champion, T("黑暗统领", "Dark captain"), 321, 5, {{1201, 80}, {1203, 40}, {1202, 40}})
    team(write, guards, T("王城卫队", "Royal guards"), 211, 3, {{1101, 60}, {1102, 30}})
    team(write, helpers, T("国王援军", "The king's reinforcements"), 313, 15, {{1101, 120}, {1102, 120}}, 5)
    -- Condition for the story at the start of the battle: players who return to the battle don't see the story again.
    local isPending = code [[function()
        local defence = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("warguide")
        return defence ~= nil and defence.time == 0
    end]]
    write("war/warguide", {{
        atkArmy = {{teamId = attackers, amount = 3}, {teamId = champion, amount = 1}},
        defArmy = {{teamId = guards, amount = 2}},
        helpArmy = {{teamId = helpers, amount = 2}},
        enterOpt = {isPending, story(8020)[1]},
    }})

    -- The first cities: {teams, hero's level, soldiers' level, stacks}. Players who send all teams that they have at that time usually win. With full
    -- teams they always win, and with a single team never (measured by bench_formations). The king sends help for the large city. Defeated guards
    -- don't return, so a second attempt is easier.
    for place, city in ipairs {
        {2, 2, 1, {{1101, 102}, {1102, 76}}}, {4, 4, 2, {{1101, 105}, {1102, 93}}}, {3, 5, 3, {{1101, 83}, {1102, 70}, {1201, 47, 2}}}, {5, 7, 4, {{1101, 130}, {1102, 120}, {1201, 90}}},
    } do
        team(write, 12010 + place, T("边境守军", "Border guards"), 111, city[2], city[4], city[3])
        write("war/warcityarmy/" .. 20 + place, {{teamId = 12010 + place, amount = city[1]}})
    end
    write("war/warattackcityguide", {})
end
