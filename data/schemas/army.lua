-- Heroes, soldiers and teams.
return {
    hero = { "One of the player's heroes (heros/)",
        "tmplId level star new",
        "exSkillTmplId exSkillLv",  -- the hero's exclusive skill (skills/)
        "exp",                      -- experience since the current level began
    },
    heroskill = { of = "hero", "A skill that the hero has learnt (skills/)", "heroId pos tmplId level" },
    herotalent = { of = "hero", "A talent that was drawn for the hero (skills/)",
        "heroId",
        "pos",         -- index of the talent in the hero's row of heros/
        "tmplId",
        "hTmplId",     -- the second half of the talent; 0: none
        "randTmplId",  -- a newly drawn talent, which the player may accept or refuse; 0: none
    },
    heroequip = { of = "hero", "A piece of equipment that the hero wears", "heroId equipId" },
    herotrain = { of = "hero", "The hero's training",
        "heroId endTime",
        "trainLv",  -- the drill ground's level when the training began
        "exp",      -- experience that the training gives
    },
    herotraincrash = { "Purchases of training experience on a day", "times refreshTime" },
    heroselectskill = { "Two skills to choose from after a hero has got a new star (skills/)", "heroId tmplId1 tmplId2" },
    heroSoul = { "Souls of a hero (heros/)", "tmplId stack" },
    skill = { "A skill that the academy researches (skills/)",
        "tmplId",
        "exp",     -- research progress in percent; 100: heroes can learn it
        "heroId",  -- the hero who has learnt it, if only one hero can; 0: none
    },
    attrschool = { "A school in the lands whose lesson the player has taken (worldmap/attrschool)", "tmplId" },

    soldier = { "A type of soldiers that the player can train (soldiers/)",
        "tmplId",
        "level",                     -- of soldiers trained from now on
        "star",                      -- of all soldiers of the type
        "preBuildAmt preBuildTime",  -- recruits that were ready at preBuildTime; more become ready over time
        "new",
    },
    soldierUniteSkill = { of = "soldier", "A united skill of the soldier type", "soldierId pos level" },
    trainsoldier = { "Soldiers in training (soldiers/)",
        "tmplId level amount",
        "bgTime endTime",  -- when the training began and when it ends
    },
    homesoldier = { "Soldiers in reserve (soldiers/)", "tmplId level amount" },

    team = { "One of the player's teams: a hero and soldiers",
        "pos heroId",
        "status",             -- low byte: 0 idle, 1 gathering, 2 marching or fighting in the war, 3 fighting, 4 raiding or guarding a wall, 5 dead,
                              -- 6 attacking a barrier. Flags: 256 away in the war, 1024 standing in a city of the war, 2048 dead in such a city
        "fightPowerHistroy",  -- the highest power that the team has had
        "tiredTime",          -- when the team will be rested
    },
    teamsoldier = { of = "team", "A stack of soldiers in the team (soldiers/)", "teamId pos tmplId level amount" },

    dsArmy = { "Copies of teams that guard a wall, raid, defend a throne or stand in a city as shadows" },
    dsArmyteam = { "A team of a \"dsArmy\"",
        "pos heroTmplId heroLevel heroStar",
        "soldiers",  -- how many more soldiers each stack can hold than the hero's own attributes allow
        "armyId",
        "teamId",    -- the "team" that this is a copy of
    },
    dsArmyteamheroskill = { of = "dsArmyteam", "A skill of the team's hero (skills/)", "teamId tmplId level" },
    dsArmyteamsoldier = { "A stack of a \"dsArmyteam\" (soldiers/)",
        "teamId pos tmplId level star",
        "amount deadAmt",  -- soldiers at the start, and how many of them have fallen
    },
    dsArmyteamsoldierskill = { of = "dsArmyteamsoldier", "A skill of the stack (skills/)", "teamsoldierId tmplId level" },
}
