-- Tables of soldiers and of the barracks.
return {
    soldiertype = { "soldiers", "A type of soldiers",
        "tmplid name:s desc:s race type grade range isfly:b",
        "resid:s",                  -- names its pictures and figures
        "initpos?",                 -- its preferred place in a team; 0: any
        "attrId",                   -- its attributes by level (soldierattrs/)
        "feats:t",                  -- what each star adds to attributes, in thousandths
        "effectDesc:s",             -- its special feature
        "itemid amount",            -- the badges that unlock it, and how many; 0: none do
        "desc1:s desc2:s",          -- how to get it without badges, on its card and on its page
        "barracklv openlv",         -- level of the barracks that lists it, and the one that gives it
        "initLv initStar",          -- level and star of new soldiers
        "upgradelevel:v",           -- its levels, or the key of those in soldier/upgradelevel
        "upgradeStar:t",            -- costs by star
        "buildCost:t buildTime:t",  -- costs and seconds of training a soldier, by level
        "skills:t",                 -- by star: a soldierskill or several forms of it; -1: the normal attack
        "uniteSkills:t",            -- by place and level: a soldierskill
    },
    skillcondition = { "soldiers.uniteSkills.condition", "Another type of soldiers that a skill needs", "soldier star" },
    soldierskill = { "soldiers.uniteSkills", "A skill of a type of soldiers (skills/)",
        "skId skLv",
        "condition:skillcondition",  -- all are needed
    },
    soldierlevel = { "soldier/upgradelevel.*", "A level of soldiers, with the costs of the next one",
        "lvTag:s lvSubTag",  -- the rank that players see, and the step within the rank
        "lvSubTagAmt?",      -- levels of the same rank; set when the table is read
    },
    soldiercarry = { "soldier/soldiercarry", "Loot that a soldier can carry", "level carry:n" },
    barracks = { "home/barracks", "The barracks by level",
        "buildAmount",                           -- soldiers that can be trained at a time
        "soldierLv soldierStar soldierBuildLv",  -- the highest level and star, and the highest level in training
    },
}
