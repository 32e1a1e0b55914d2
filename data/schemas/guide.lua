return {
    openfunc = { "Which functions of the game are open to the player (src/rules/tasks/openfuncs.h)",
        "index value0 value1 value2 value3",  -- bit b of value w opens function `index` * 128 + w * 32 + b + 1
    },
    task = { "The player's position in a chain of tasks (tasks/)",
        "tmplId",          -- the current task
        "value",           -- progress; -1: done
        "completeTmplId",  -- the completed task whose reward hasn't been taken yet; 0: none
    },
    chapter = { "The last chapter whose reward the player has taken (chapter/chapter)", "tmplId" },
    guide = { "A tutorial that the player has completed (guides/)", "tmplId" },
    plot = { "Stories that start when the player enters a scene (plots/)",
        "cityPlotId mapPlotId worldPlotId combatPlotId",  -- rows of plots/ for the player's city, a land, the war's map and a fight; 0: none
    },
    lsTempData = { "Something that the client shows at the right moment; the client reports when it has done so",
        "type",         -- 2 shop that the player has used, 3 story about holy cities, 4 story about raids, 5 reminder (lstempguidetrigger/). The client ignores others
        "param value",  -- they depend on the type. 2: the shop's type; 3 and 4: stories; 5: the reminder
    },
    dsTempData = { "A random choice that the server has made for the player",
        "param",  -- kind of choice; 6: the defender of the next fief
        "value",  -- the result, a row of worldmap/monster
    },
}
