-- Tables of fights: boards, and teams that no player leads.
return {
    boardhex = { "combatmap.obstacles.hex", "A tile's place: q counts along a row, r the rows", "q r" },
    obstacle = { "combatmap.obstacles", "An obstacle on a tile",
        "hex=boardhex",
        "cost:n flycost:n",  -- effort of crossing it, on foot and flying; 10 is open ground, -1 can't be crossed
        "icon",              -- its picture; 0: only the background shows it
    },
    board = { "combatmap", "The board of a fight",
        "id cols rows",
        "obstacles:obstacle",
        "bgimage",                   -- number of the background picture
        "bgm",                       -- number of the music; -1 or missing: that of the background
        "hexsize:t centeroffset:t",  -- a tile's size, and how far the tiles' middle is from that of the screen, {x, y} in points
        "figurescale:t",             -- size of the figures by the number of stacks in the fight; the last one is for more stacks, too
    },

    guardskill = { "combatteam.hero.skills", "A skill (skills/)", "tmplId level:n" },
    guardhero = { "combatteam.hero", "The hero who leads a team",
        "tmplId level star",  -- (heros/)
        "soldiers:n",         -- replaces the hero's own attribute `soldiers`
        "skills:guardskill",
    },
    guardstack = { "combatteam.soldiers", "A stack of soldiers (soldiers/)",
        "tmplId level:n star count:n",
        "initpos",  -- its place on the board, from 1
    },
    siegeengine = { "combatteam.weapons", "An engine that shoots for the team",
        "level:n",
        "resid",  -- names its pictures
        "skills:guardskill",
    },
    guardteam = { "combatteam", "A team that the game leads",
        "name:s hero=guardhero",
        "exAttrs:t?",  -- added to the hero's attributes, by their names
        "soldiers:guardstack weapons:siegeengine",
    },
    guardlevel = { "playerlevelmonster.*", "The strength of a war team that the game leads, by world level; it replaces that in combatteam/",
        "playerLv",                -- the level from which the row is valid
        "heroLv",                  -- 0: the hero keeps their own level
        "soldierLv soldierAmt:n",  -- level and number of soldiers in each stack
    },

    strongeradvice = { "combat/strong", "A button of the popup that shows how to become stronger than an opponent",
        "isSoldier isHero",  -- 1: it is on the page about soldiers, or about heroes
        "level",             -- the player's level from which it is there
        "valueType",         -- recommended while the opponent is ahead in this: 1 level, 2 star, 3 number of soldiers, 4 talent, 5 attributes,
                             -- 6 magic of the hero
        "notVisible:f",      -- hides the button if it returns true
        "notOpen:f",         -- returns why the button is grey, or nothing
        "type param:t",      -- the step that the button runs, like a step of a task's goto
    },
}
