-- Tables of tasks, stories, guides, and what they unlock. docs/guides.md explains how they work together.
return {
    liststep = { "tasks.goto opt.opt", "A step of a list. Lists may also contain functions, which end the list by returning false",
        "type",  -- 1 opens a scene, 2 a view, 3 calls a function of a view, 4 shows a text, 5 calls a function of a manager,
                 -- 6 shows a text unless a view is open
        "viewName:s mgrName:s funcName:s",
        "param:t",  -- the scene or view with its arguments, the text with its values, or the function's arguments
    },
    steplist = { "opt", "A list of steps that the server can run on the player's device", "opt:liststep" },

    -- Tasks
    taskgoal = { "tasks.param condition.check.param", "What a task or a condition counts",
        "name:s filter:t",             -- records with this tag whose columns have these values: a number, several, or a test {opt, value}
        "value:s",                     -- their column whose values are added up; missing: the records are counted
        "msgType",                     -- the tag of the requests that are counted
        "playerIdColumn:s selname:s",  -- for type 5: the column with the player's id; without `value`, the tag of the records that are counted
    },
    task = { "tasks", "A task",
        "id",
        "name:s desc:s",  -- its title in the list of tasks, and its text on the bar, whose first line is a label
        "type",           -- what it counts: 2 records, 3 requests, 5 a value of the player's own record
        "param=taskgoal value",
        "reward:t",                   -- a reward of type 8 begins the line of tasks `param`
        "prevId",                     -- the task before it; 0: it is the first of its line
        "sort",                       -- tasks with lower numbers come first
        "goto:liststep",              -- what its "Go" button does
        "guide",                      -- the guide that leads the player (guides/); 0: none
        "place",                      -- the place to be taken, or the land whose next gate is to be taken; the bar prefers other tasks while the
                                      -- player can't win there
        "takes:t",                    -- what it consumes; a player who has spent it gets the next task
        "autoComplete:b",             -- it ends by itself, without a tap on its reward
        "unlessReached:b",            -- it is left out if its goal is reached already
        "lesson:b",                   -- it belongs to the war's tutorial, and is left out after that
        "needsWar:b takesHours:b",    -- it can't be done between two seasons, or not quickly: the bar offers others then
        "highlight1:b highlight2:b",  -- the button of the tasks, or the bar, shines while it runs
    },
    chapter = { "chapter/chapter", "A chapter of the king's tasks",
        "id name:s desc:s",
        "attrname:s",  -- the chapter's title without its number
        "value",       -- tasks that bring its reward
        "dropList:t",
        "plot",  -- the story before its reward (plots/), only in the first two chapters; 0: none
    },
    chaptertask = { "chapterralation/taskchapterrelation", "A task and its chapter", "id chapterId" },
    daygoals = { "aimtask/aimtask", "The goals of one of a new player's first seven days",
        "tasks:t",   -- ids of tasks without a line of their own (tasks/)
        "lastTime",  -- seconds until the next day's goals replace them; unclaimed rewards are sent by mail
    },
    unlock = { "openfunc/unlock", "A function of the game that a task unlocks", "task func" },
    duestory = { "plot/due", "A story that waits for the player after a task",
        "task plot",
        "field:s",  -- where it is told: worldPlotId on the lands, cityPlotId in the city
    },
    conditioncheck = { "condition.check", "A test of a condition",
        "type",  -- 2: counts records
        "param=taskgoal value:n",
        "opt:s",  -- how the count is compared with `value`: >, <, >=, <=, = or &; missing: >=
    },
    condition = { "condition", "A condition of places and steps, or several of which the first one that is true counts",
        "check:v",      -- a list of tests and functions that must all be true
        "opt:v",        -- the steps that run: {opt = steps}, or a list's id in opt/
        "turnsBack:b",  -- it stops a player who wants to fight, so the bar and the guide don't lead there
    },

    -- Stories
    storypage = { "plots.plot", "What a person says: several texts, one after another",
        "icon:s",  -- the portrait (heros/); 100: the player
        "side:s",  -- left or right
    },
    story = { "plots", "A story",
        "plot:storypage",
        "btTitle:s?",       -- the button that ends it; missing: a tap does
        "action:liststep",  -- steps that run afterwards
    },

    -- Guides
    guidetarget = { "guides.<view>.target", "An arrow on the map of a land", "building" },  -- the place (worldmap/building/)
    guidestep = { "guides.<view>", "A step of a guide; each view has its own list, and the first step that is possible is shown",
        "at:v",            -- the node at which the hand points, or {kind, which}
        "direction:s",     -- the hand's side: UP, DOWN, LEFT or RIGHT
        "gate:s task",     -- shown while this task is in this state: open, done (its reward waits), held (both), gone, any …
        "below:t from:t",  -- {building, level}: shown until the building has this level, or from then on
        "idle",            -- a building: shown while nobody works there
        "ifLed:b",         -- shown only if the guide has led the player to the view
        "filter:v",        -- other conditions: values of the view's fields, or a function
        "hideMask",        -- 1: the rest of the screen isn't darkened
        "sortId",          -- its turn in a guide that a button starts: that guide ends when a step is skipped
        "target=guidetarget",
        "subView:f?",                     -- returns the node, instead of `at`
        "acPot:t? rect:t? touchArea:t?",  -- the bright area and the area for taps, from a point in the node's box (0 to 1)
        "customView:s?",                  -- the view that is shown instead of the hand
    },
    unlockedfunction = { "openfuncs", "How an unlocked function of the game is shown",
        "viewName:s at:s",                -- the view and its button, which appears and flashes
        "direction:s",                    -- the hand's side: UP, DOWN, LEFT or RIGHT
        "leadsTo:s",                      -- a player who is on this view already needs no hint
        "acPot:t? rect:t? touchArea:t?",  -- as in guides
    },
    pendingtrigger = { "lstempguidetrigger", "Something that happens once, as soon as it fits; the server decides for whom",
        "triggerFunc:f",  -- returns true when it is time
        "openFunc:f",     -- what happens then
    },
}
