-- Heroes and their skills.
return {
    Hero_SoulCombine = { "Exchanges a hero's souls for the hero", "tmplId" },
    Hero_UpgradeStar = { "Raises a hero by a star", "heroId",
        "usedHeroIds[]",  -- heroes of the same kind that are used up
    },
    Hero_SelectSkill = { "Chooses one of the two skills that a new star offers", "heroselectskillId skillTmplId" },

    Hero_LearnSkill = { "Teaches a hero a skill or raises it by a level", "heroId pos",
        "skillTmplId",  -- 0: the hero forgets the skill at this place
    },
    Hero_ExSkillUpgradeLv = { "Raises a hero's exclusive skill by a level", "heroId" },
    Hero_TalendRand = { "Rolls new talents for a hero", "heroId" },
    Hero_TalendRandAck = { "Ends a roll of talents", "heroId",
        "takesNew:b",  -- otherwise the old ones stay
    },

    Hero_UseExpItem = { "Gives a hero experience from books", "heroId item amount" },
    Hero_Train = { "Begins a hero's training", "heroId" },
    Hero_TrainCrash = { "Gives a hero in training additional experience at once", "heroId" },
    Hero_TrainComplete = { "Ends a hero's training and gives the hero the experience so far", "heroId" },

    Hero_HeroSacrifice = { "Dismisses heroes, or researches a skill with them",
        "skillTmplId",  -- the skill that the academy researches; 0: none
        "heroIds[]",
    },
    Hero_DeleteSkill = { "Gives up the research of a skill",
        "skillId",  -- a "skill" of the academy
    },
}
