-- Tables of the home city. Where nothing else is said, a table has a row for each level of its building.
return {
    -- ---- all buildings
    buildingplace = { "home/building.optoffset", "Places of signs around a building, in pixels",
        "x:n y:n",         -- from the building's position to the point on which the map centres
        "top:n bottom:n",  -- from that point: the highest place for bubbles and progress bars, and the lowest
    },
    buildinglevel = { "home/building.upgrade.condition.build home/building.upgrade.condition.show", "A level of another building",
        "build",  -- the building's id
        "level",
    },
    buildingcondition = { "home/building.upgrade.condition", "What the player needs before a building's next level",
        "build=buildinglevel",
        "show=buildinglevel",    -- only for level 0: the building can't be seen before this
        "playerLv warMaxLevel",  -- the lord's level, and a season of this war level or a higher one in which the player has taken part
    },
    buildingstep = { "home/building.upgrade", "The way from one level of a building to the next",
        "cost:t",
        "buildTime",  -- seconds
        "condition=buildingcondition",
        "playerExp",           -- experience for the lord
        "costReduceWarLevel",  -- players who have taken part in a season of this war level pay half for the step and all before it
    },
    buildingornament = { "home/building.ornament", "A thing beside a building that has no function",
        "icon:s",  -- a picture in citybldg/
        "pos:t",
    },
    building = { "home/building", "A building",
        "id name:s desc:s",
        "tmplId",  -- producers with the same number have the same yield (home/ore)
        "type",    -- 1: storehouse; 3: producer; 2: producer, too, or a building that raises a yield, if it has a "func"; 0: all others
        "func",    -- 1 hall, 2 tavern, 3 muster camp, 4 hero hall, 5 hero school, 6 barracks, 7 drill ground, 8 storehouse, 9 headquarters, 10 church, 11 to 13
                   -- schools of ground, ranged and flying soldiers, 14 to 17 raise the yield of coin, food, stone, iron, 19 embassy, 20 vault, 21 wall, 22
                   -- magic tower, 23 recruiting office, 24 smithy, 25 turret; 0: a producer
        "param",   -- the currency that a producer yields
        "icon:t",  -- names of its pictures by level; higher levels have the last one
        "pos:t",
        "optoffset=buildingplace",
        "ornament:t",            -- by level: a list of ornaments
        "upgrade:buildingstep",  -- by the level at which a step begins. A building without step 0 exists from the start, with level 1
        "maxLvHint:s",           -- shown instead of the next level's costs
        "showType",              -- a number that scripts can use to ask for some buildings only, as a bit mask
    },
    hireoffer = { "home/worker home/trainer", "The price of another place for construction or training, by the number that the player has",
        "vip:b",  -- only players with a monthly card can hire it
    },

    -- ---- resources
    producer = { "home/ore.*", "A level of a producer, by the tmplId of home/building",
        "buildAmt:n buildTime",  -- amount of a batch, and seconds for one
        "storage:n",             -- the most that waits until the player collects it
    },
    storehouse = { "home/storage", "The storehouse. Players who have more than this of a currency can't collect it in the city",
        "coin:n wood:n stone:n iron:n crystal:n",
        "gold:n? silver:n? honor:n? achieve:n? actionpt:n? skillExp:n? soldierium:n?",  -- usually missing: no limit
    },
    vault = { "home/vault", "The vault: amounts of resources that raiders can't take",
        "coin:n wood:n stone:n iron:n crystal:n",
        "protect:n",  -- thousandths of each resource that are safe, besides the amounts above
    },
    yieldbonus = { "home/currencyincrease2 home/currencyincrease3 home/currencyincrease4 home/currencyincrease5", "The tax office, mill, masonry, foundry",
        "value:n",  -- thousandths that it adds to what the player gathers of its currency in the lands
    },

    -- ---- soldiers and heroes
    drillground = { "home/troops", "The drill ground",
        "team",               -- the most teams
        "tSoldierTmplLimit",  -- the most stacks in a team
        "spRaceLimit",        -- the most stacks of rare types in a team; heroes may add some
        "heroExp",            -- experience of heroes after fights in the lands: 12000 gives 20 % more
    },
    recruitingoffice = { "home/recruit", "The recruiting office, which prepares soldiers of every type that the player has",
        "buildAmt buildTime",  -- soldiers of each type in a batch, and seconds until the next one
        "totalAmt",            -- the most soldiers of each type that wait
    },
    headquarters = { "home/headquarter", "The headquarters",
        "soldiers:n",  -- how many more soldiers a hero leads in each stack
    },
    church = { "home/church", "The church",
        "protect:n",  -- thousandths of the lost soldiers that survive fights in the lands and raids, besides the CombatProtect constants
    },
    herohall = { "home/herotower", "The hero hall, which raises attributes of all heroes", "attack:n defence:n" },
    heroschool = { "home/academy", "The hero school",
        "skillLv",  -- the highest level of heroes' skills
        "magic:n",  -- is added to the magic of all heroes
    },
    magictower = { "home/magictower", "The magic tower",
        "magic:n",  -- is added to the magic of all heroes
    },
    tavern = { "home/tavernpower", "The tavern",
        "defence:n",  -- is added to the defence of all heroes
    },

    -- ---- defence and help
    wall = { "home/wall", "The wall",
        "buff:t",       -- an effect {tmplId, level} on the soldiers that defend the city (buff/effects/)
        "buffdesc:s",   -- the same in words
        "protectTime",  -- seconds without raids that one use of its protection gives
    },
    wallprotection = { "home/wallprotect", "A use of the wall's protection, by the number of earlier uses on the same day",
        "cost:t",
        "protectTime?",  -- seconds; missing: as for the wall's level
    },
    turret = { "home/turret", "The turret",
        "combatTeam",  -- the team that it adds to the defence (combatteam/)
    },
    embassy = { "home/embassy", "The embassy",
        "help",                                    -- how many players can help with one construction
        "assistDefenceTimes assistDispatchTimes",  -- how often on a day the player can help others to defend and to raid
        "borrowMax:n",                             -- the highest loan, in thousandths of a day's yield
    },
    smithy = { "home/blacksmithlevel", "The smithy",
        "exTavernDailyLimitCount",  -- additional engravings on a day (tavern/extavern)
    },
}
