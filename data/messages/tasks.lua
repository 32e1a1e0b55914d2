-- Tasks, stories and tutorials.
return {
    Task_Complete = { "Takes the reward of a completed task",
        "taskId",  -- id of the \"task\"
    },
    Task_CompleteAll = { "Takes the rewards of all completed tasks",
        reply = {
            "tmplIds[]",  -- these tasks, rows of tasks/
        },
    },
    Task_ChapterTake = { "Takes the reward of a completed chapter" },

    Plot_Complete = { "Reports that the player has seen a story",
        "tmplId",  -- row of plots/
    },
    Guide_Complete = { "Reports that the player has completed a tutorial",
        "tmplId",  -- the step's `guideComplete` (guides/)
        reply = false,
    },
    Base_LsTempData = { "Reports that the client has shown what a record told it to show. The server then deletes the record",
        "recordId",  -- id of the \"lsTempData\"
        reply = false,
    },
    Base_ClientOpt = { "Makes the client take the steps of a table, such as opening a view",
        push = {
            "tmplId",  -- row of opt/; 0: none
            "unused?",
        },
    },
}
