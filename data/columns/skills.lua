-- Tables of skills and talents, and of what they do in fights. Times are in milliseconds of a fight, chances in ten-thousandths.
return {
    skillneed = { "skills.prereq", "What a skill needs before its owner uses it",
        "type",      -- 0 nothing, 1 a target in reach, 2 effects of certain groups on the owner, too, 3 more than half of the stack has fallen
        "params:t",  -- for 2: the groups, "grouplist", and how many effects of them, "buffnum"
    },
    skilltarget = { "skills.target", "Whom a skill hits",
        "type",      -- 0 its owner, 1 the nearest enemy, 2 an enemy and those around them, 3 random enemies, 4 random friends, 5 the nearest ranged enemy, 6
                     -- the farthest enemy, 7 the friend with the highest losses, 8 random friends or its owner, 9 summoned enemies, 10 like 8 at any distance,
                     -- 11 all enemies in reach
        "params:t",  -- "enemynum": the most targets; for 2 also "range", the distance from the first one
    },
    skillusage = { "skills.usage", "How a skill is used",
        "type",      -- 1 a normal attack, 2 a skill, 3 a charge, 4 a hero's spell, 5 a skill that hurts its targets unequally, 6 a siege engine's shot, 7 a
                     -- counter attack, 8 only by effects
        "params:t",  -- for 5: the first target's damage, the second one's and so on, in ten-thousandths: "dmgtimes"
    },
    projectiletype = { "projectiles", "Something that flies from a unit to its target. Places are {x, y} in points, seen from the attacking side",
        "resid",                              -- names its picture
        "startoffset:t endoffset:t",          -- from the places of the two units to the ends of its way
        "controloffset1:t controloffset2:t",  -- bend the way: control points of a curve, relative to its ends
        "startangle:n endangle:n",            -- how far its picture is turned at the ends, in degrees
        "type? reswidth:n?",                  -- type 1 is a beam that is drawn from a picture of this width
        "time:n?",                            -- seconds of its flight; missing: it depends on the distance
    },
    skill = { "skills", "A skill or talent of heroes, soldiers, equipment, cities or siege engines",
        "id name:s",
        "desc:s",  -- ${…} is a formula of the level, lv, and of magicNum, the amount that magic does at this level
        "icon:s",  -- number of its picture; 0: none, and fights don't show the skill
        "quality",
        "school",   -- 0 none, 1 light, 2 dark, 4 elements, 8 mind, 16 attack, 32 defence, 64 resistance, 128 command, 256 fate
        "type",     -- 1 works all the time, 2 raises the levels of the hero's skills of this school, 3 raises the hero's attributes, 5 is used when the fight
                    -- begins, 6 raises the level of soldiers; all others are used in the fight
        "param:v",  -- for type 2 the levels, for type 3 the attributes, each also as a formula of the level; for type 6 what its level counts: 0 levels, 1
                    -- ranks

        -- learning
        "book",           -- item that learning and raising it cost (item/, hero/skillupgrade); 0: none
        "learnAmt",       -- 1: only one hero of the player can learn it
        "groupid",        -- a hero can only have one skill of a group; 0: any
        "talentSkillId",  -- the talent with which it works better, which the hero's page shows (skills/); 0: none

        -- effects
        "bufflist:t",                                        -- effects on the targets; those of types 1, 2, 3 and 6 are on the owner all the time (buff/effects/)
        "spebufflist:t",                                     -- effects on the owner of a skill that is used, from the beginning of the fight
        "userbufflist:t?",                                   -- effects on the owner at each use
        "exbufflist:t? speexbufflist:t? userexbufflist:t?",  -- as the lists above, for other units: "target" and "filter" choose them, "tmpl" lists effects and
                                                             -- triggers by "tag" and "id"
        "soldierMatch:f",                                    -- (soldier type, level, star): whether a stack counts, or for how many. The effects' level is the number of such stacks
        "soldierMatchMax:v",                                 -- the most stacks that count: a number, or a function of the talent's level

        -- use in fights
        "priority",  -- a unit tries skills with a higher number first
        "prereq=skillneed target=skilltarget usage=skillusage",
        "useprob:n",                                -- chance each time that the owner could use it; missing: always
        "probFunc:f?",                              -- (level, owner): replaces useprob
        "range:n",                                  -- reach in tiles
        "atkcold:n",                                -- time until the next use
        "anilength:n",                              -- how long a use takes
        "hitdelay:n",                               -- from the beginning of the use to the hit
        "hitanimate:s",                             -- the owner's movement
        "useeffect useeffanchor?",                  -- animation at the owner (skeleton/effect/), and the bone that it is fixed to; 0: none
        "fieldeffect",                              -- animation on the targets' tiles (skeleton/effect/); 0: none
        "fieldefftype?",                            -- for fieldeffect: 16 at the beginning instead of at the hit, + 4 only for the first target, + 1 above the figures
        "fielduseeffect:s? fielduseeffectname:s?",  -- animation across the whole board: its folder and name
        "projectile=projectiletype?",               -- what flies to the targets; in the file a number (projectiles/). Missing: nothing
    },
    effectparams = { "buff/effects.params", "Parameters that all kinds of effects have. The editor explains those of each kind",
        "ownertype",               -- who can have it: 1 soldiers + 2 heroes + 4 tiles + 8 siege engines; missing: all
        "lifebase:n",              -- how long it lasts; negative: until the fight ends
        "lifegrowth:n?",           -- how much longer for each level
        "stack",                   -- applied again: 1 adds the levels, 2 keeps the higher one, 3 takes the new one; missing: nothing changes
        "triganima triganchor",    -- animation when it begins (skeleton/effect/), and the bone that it is fixed to; 0: none
        "loopanima loopanchor",    -- the same while it lasts
        "exitanima? exitanchor?",  -- the same when it ends
        "triggerid",               -- for kind 2: the trigger that it puts on units (buff/triggers/)
    },
    effect = { "buff/effects", "Something that a skill does to a unit",
        "tmplid",
        "type",   -- its kind, of which the editor has a list
        "group",  -- other effects and skills count, remove, prolong or prevent effects of certain groups
        "params=effectparams",
    },
    trigger = { "buff/triggers", "Something that waits on a unit for a certain moment, and then creates effects",
        "tmplid",
        "timing",             -- the moment: a number of TRIG_TIMING in src/battle/buff/timing.h
        "type params:t",      -- the condition, a number of TRIG_DEFINES there, and what it needs to know
        "group",              -- as for effects
        "trigprobfunc:f",     -- (level): chance
        "maxtimes",           -- how often it can work; -1: any number of times
        "inverval:n",         -- pause after each time
        "delay:n",            -- pause at the beginning
        "update_interval:n",  -- how often a trigger with timing 1 tries; missing: after each pause
        "lasttimefunc:f",     -- (level): how long it waits; missing: until the fight ends
        "effectlist:t",       -- effects on its unit (buff/effects/)
        "rmeffect:b?",        -- whether these effects end with it
    },
}
