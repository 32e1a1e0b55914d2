-- Heroes, soldiers and teams.
return {
    hero = { "One of the player's heroes (heros/)",
        "tmplId level star new",
        "exSkillTmplId exSkillLv",  -- the skill that only he has (skills/)
        "exp",                      -- since his level began
    },
    heroskill = { of = "hero", "A skill that he has learnt (skills/)", "heroId pos tmplId level" },
    herotalent = { of = "hero", "A talent that was drawn for him (skills/)",
        "heroId",
        "pos",         -- which of the talents in his row of heros/
        "tmplId",
        "hTmplId",     -- the talent's second half; 0: it has none
        "randTmplId",  -- drawn anew: the player may take it or keep the old one; 0: none
    },
    heroequip = { of = "hero", "A piece of equipment that he wears", "heroId equipId" },
    herotrain = { of = "hero", "His training",
        "heroId endTime",
        "trainLv",  -- the drill ground's level when it began
        "exp",      -- what it brings
    },
    herotraincrash = { "Assaults in the training of heroes", "times refreshTime" },
    heroselectskill = { "Two skills of which a hero may learn one, since he has a new star (skills/)", "heroId tmplId1 tmplId2" },
    heroSoul = { "Souls of a hero (heros/)", "tmplId stack" },
    skill = { "A skill that the academy researches (skills/)",
        "tmplId",
        "exp",     -- percent; 100: heroes can learn it
        "heroId",  -- who has learnt it, where only one hero may; 0: nobody
    },
    attrschool = { "A school of the lands that has taught the player's heroes (worldmap/attrschool)", "tmplId" },

    soldier = { "A type of soldiers that the player can train (soldiers/)",
        "tmplId level star",         -- of whoever is trained from now on; the star counts for all of them
        "preBuildAmt preBuildTime",  -- recruits that were ready at that time; more come by themselves
        "new",
    },
    soldierUniteSkill = { of = "soldier", "A united skill of that type", "soldierId pos level" },
    trainsoldier = { "Soldiers in training (soldiers/)",
        "tmplId level amount",
        "bgTime endTime",  -- when it began and ends
    },
    homesoldier = { "Soldiers in reserve (soldiers/)", "tmplId level amount" },

    team = { "One of the player's teams: a hero and his soldiers",
        "pos heroId",
        "status",             -- low byte: 0 idle, 1 gathers, 2 marches or fights in the war, 3 fights, 4 raids or guards a wall, 5 dead, 6 attacks
                              -- a barrier; + 256 away in the war, + 1024 it stands in one of its cities, + 2048 it died there
        "fightPowerHistroy",  -- the highest power that it had
        "tiredTime",          -- when it will be rested
    },
    teamsoldier = { of = "team", "A stack of its soldiers (soldiers/)", "teamId pos tmplId level amount" },

    dsArmy = { "Copies of teams that guard a wall, raid, defend a throne or stand in a city as shadows" },
    dsArmyteam = { "A team of a \"dsArmy\"",
        "pos heroTmplId heroLevel heroStar",
        "soldiers",  -- that each stack may hold beyond what its hero leads by himself
        "armyId",
        "teamId",    -- the "team" that it was copied from
    },
    dsArmyteamheroskill = { of = "dsArmyteam", "A skill of its hero (skills/)", "teamId tmplId level" },
    dsArmyteamsoldier = { "A stack of a \"dsArmyteam\" (soldiers/)",
        "teamId pos tmplId level star",
        "amount deadAmt",  -- how many went out, and how many of them have fallen
    },
    dsArmyteamsoldierskill = { of = "dsArmyteamsoldier", "A skill of that stack (skills/)", "teamsoldierId tmplId level" },
}
