return {
    openfunc = { "Which functions of the game are open to the player (src/rules/tasks/openfuncs.h)",
        "index value0 value1 value2 value3",  -- bit b of value w opens function `index` * 128 + w * 32 + b + 1
    },
    task = { "A line of tasks that the player follows (tasks/)",
        "tmplId",          -- the task that he is at
        "value",           -- how far he has come; -1: done
        "completeTmplId",  -- the task whose reward waits; 0: none
    },
    chapter = { "The last chapter whose reward the player has taken (chapter/chapter)", "tmplId" },
    guide = { "A tutorial that the player has been through (guides/)", "tmplId" },
    plot = { "Stories that wait for the player to enter a scene (plots/)",
        "cityPlotId mapPlotId worldPlotId combatPlotId",  -- his city, a land, the war's map, a fight; 0: none
    },
    lsTempData = { "What waits for its moment; the client tells when it has come",
        "type",         -- 2 he knows a shop, 3 a story of holy cities, 4 of raids, 5 a reminder (lstempguidetrigger/); others are the server's own
        "param value",  -- 2: the shop's type; 3 and 4: stories; 5: the reminder
    },
    dsTempData = { "A choice of the server's for the player",
        "param",  -- 6: who defends the next fief
        "value",  -- a row of worldmap/monster
    },
}
