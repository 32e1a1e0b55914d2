-- Tables of heroes: what they are, how they learn, and how players recruit them.
return {
    talentplace = { "heros.talent", "A talent that all heroes of this kind have, or one that is drawn for each of them",
        "skill",     -- the talent (skills/)
        "skillGrp",  -- or the list from which it is drawn (herorandskill/)
    },
    hero = { "heros", "A hero",
        "tmplid name:s desc:s quality",
        "type:s",                                                 -- the sign on the hero's card: 1 attack, 2 defence, 3 magic, 4 command
        "icon:s",                                                 -- number of the portrait (icon/head/); missing: resid
        "resid:s",                                                -- number of the figure in fights (skeleton/hero/); missing: tmplid
        "walkid:s?",                                              -- number of the figure on maps (skeleton/war/); missing: resid
        "attack:n defence:n magic:n",                             -- at level 0
        "soldiers:n",                                             -- how many soldiers each stack of the team can have, at level 0
        "strength:n constitution:n intelligence:n leadership:n",  -- how fast attack, defence, magic and soldiers grow with the level
        "starAttr:t",                                             -- by star: additions to attributes, which replace those of the star before
        "talent:talentplace",
        "talentRatio:n",  -- for the fight power: what a talent adds for each stack that it helps; missing: FightPower_TalentRatio by quality
        "exSkill",        -- the skill that only this hero has (skills/); 0: none
        "spRaceLimit",    -- how many more stacks of rare soldiers the team can have than the drill ground allows
        "soulAmount",     -- souls that become this hero; 0: souls can't
        "soulDesc:s",     -- describes the souls
        "source:s",       -- where players get the hero
    },
    herosoul = { "hero/herosoullist", "The list of souls, by hero (heros/)",
        "sort:n",  -- higher numbers come first, after heroes for whom the player has enough souls
    },

    -- ---- stars and skills
    herostar = { "hero/herostarupgrade", "A star of heroes, and what the next one needs",
        "quality star",
        "talentGrow:n",   -- how fast attributes grow with the level, in thousandths of the hero's strength and so on
        "soldiers:n",     -- is added to the attribute; other attributes can be here, too
        "amount",         -- worth of the cards of the same hero that the next star costs; 0: this is the last star
        "costValue",      -- what a card with this star is worth
        "crystalCost:n",  -- crystal for the next star
        "playerlevel",    -- level that the hero needs for the next star
    },
    skillplace = { "hero/skillposopen", "A place for a skill",
        "quality pos",
        "star",  -- the hero's star that opens it
    },
    skilllevel = { "hero/skillupgrade", "What the next level of a skill costs; level 0 is learning it",
        "quality",  -- of the skill
        "level",
        "heroLv",                             -- level that the hero needs
        "book:n",                             -- number of the skill's books
        "costtype1 costparam1 costvalue1:n",  -- the first price; the next ones end with 2, 3 …
    },
    exclusiveskilllevel = { "hero/exskillupgrade", "What the next level of a skill costs that only one hero has",
        "quality",  -- of the skill
        "level cost:t",
    },
    talentdraw = { "herorandskill.*", "A talent in a list from which talents are drawn",
        "skillId",   -- (skills/)
        "hSkillId",  -- a second talent that comes with it; 0: none
        "weight",    -- 2 is drawn twice as often as 1
    },

    -- ---- experience
    experienceitem = { "hero/heroaddexp", "An item that gives heroes experience",
        "itemid",   -- (item/)
        "addexp?",  -- missing: the item's param
    },
    herotraining = { "herotrain/herotrain", "Training of heroes",
        "buildLv",   -- level of the drill ground from which the row is valid
        "queueAmt",  -- heroes that can train at the same time
        "exp time",  -- experience for each such number of seconds
    },
    trainingspeedup = { "herotrain/herotraincrash", "An immediate training",
        "times",    -- the row is valid from this purchase of a day on
        "cost:n",   -- diamonds
        "exptime",  -- seconds of training that it replaces
    },

    -- ---- dismissal and research
    herodismissal = { "academy/herotoskillexp", "What players get for a hero whom they dismiss",
        "quality star",
        "skillExp",    -- soldierium
        "dropList:t",  -- only items count
    },
    skillresearch = { "academy/herotoskillresearch", "What a hero contributes to the research of a skill",
        "skillQuality heroQuality",
        "researchVal",  -- percent
    },

    -- ---- the tavern
    tavernpage = { "tavern/exhibition", "Heroes whom the tavern shows: 1 for crystal, 2 and 3 for diamonds. The row lists their ids (heros/)",
        "recommend",  -- how many of the first ones are marked. Of those on page 3, one is sure to come at regular intervals
    },
    taverndraw = { "tavern/draw.*", "A possible result of a draw, by style: 2 for crystal, 3 for diamonds",
        "kind",      -- 2 a hero, 23 souls of a hero
        "quality",   -- one of the heroes of this quality on the tavern's pages is drawn
        "amount:n",  -- of souls
        "weight",    -- 2 is drawn twice as often as 1
    },
    recruitlevel = { "tavern/tavernlevel", "The level of new heroes",
        "tavernLevel",  -- the hall's level from which the row is valid
        "heroLevel",
    },

    heroremark = { "hero/herotips", "Something that heroes say beside their teams on the war map",
        "showDesc:f",                 -- (team, hero): possible texts, or nothing if the remark doesn't fit
        "showTime:n",                 -- seconds for which it is shown
        "hideTime:n hideTimeRand:n",  -- seconds until the next remark, and up to how many more
    },
}
