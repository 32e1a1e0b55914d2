-- Tables of the war map: cities, their buildings and garrisons, barriers, and what armies can do.
return {
    cityyield = { "war/warmap.ore", "Hourly yield for a city's residents, and a share of it for its country", "coin wood stone iron crystal" },
    warcity = { "war/warmap", "A city on the war map",
        "name:s",
        "level",              -- decides what it gives and needs (war/citylevel/)
        "country",            -- the country that owns it at the start of a season; 0: nobody
        "force",              -- what it adds to its country's force, if it is a large city
        "army",               -- its garrison (war/warcityarmy/)
        "boss",               -- the team that leads an elite siege by monsters (combatteam/)
        "durable",            -- strength of its wall; 0: it has none
        "gate",               -- 1: a siege begins at the gate, while the wall stands
        "buffType",           -- 1: good to attack, its defenders deal less damage; 2: good to defend, its attackers do
        "honor:n achieve:n",  -- what its castellan gets every War_CastellanIncomeTime seconds
        "ore=cityyield",
        "ground:s",  -- names the background picture of its battles
    },
    homecountry = { "place/pkplace", "A country, by the id of its capital", "name:s" },
    citylevel = { "war/citylevel.*", "What cities of a level give and need, by map",
        "countrydevote",         -- devotion that a player needs for a fief
        "allpowernum",           -- fiefs of all players together, without those from the lords' house
        "citySafeTime",          -- seconds of protection after it was taken
        "hitgatecountrydevote",  -- devotion for hitting its wall
        "shadowSilver:n",        -- price of a shadow
        "rewardCountryDevote",   -- devotion for a shadow
    },
    garrisonteam = { "war/warcityarmy.*", "Teams of a garrison that are alike",
        "teamId amount",  -- the team (combatteam/), and how many of it there are
    },
    garrisonloot = { "war/warnpcdrop.worldlvgroup", "The loot from one world level on",
        "worldlevel",
        "droplist:t",  -- battles show the last one
    },
    warloot = { "war/warnpcdrop", "What beaten teams of the game drop: 1 garrisons, 2 the leader of an elite siege",
        "worldlvgroup:garrisonloot",
        "shared:t",  -- what the other members of the winner's war team get
    },
    battlereward = { "war/warreward", "Rewards for places in a city's battle. Only scripts read them: the game uses war/warbattledevotereward",
        "cityLv rank isWin dropList:t",
    },

    -- Buildings
    warbuilding = { "war/citybuild.*", "A building in a large city",
        "tmplid name:s desc:s",
        "cityId?",      -- its city; set when the table is read
        "ispublic",     -- 1: the country builds it by donations; 0: each player has their own in their fief
        "buildtype",    -- what it does: 1 more defenders, 2 a stronger wall, 3 a yield, 4 stronger soldiers, 5 room for more fiefs
        "paramtype:s",  -- its levels are in war/warbuild/<buildtype>_<paramtype>
    },
    warbuildinglevel = { "war/warbuild.*", "A level of a city's building",
        "icon:s",
        "exp",                          -- progress that a public building needs for the next level
        "costVal:n",                    -- silver that the next level costs in a fief
        "armyAmt",                      -- defenders: teams that it adds to the garrison
        "durablePercent",               -- wall: how much stronger it is, in percent
        "amount",                       -- lords' house: further fiefs
        "cyType buildAmt:n buildTime",  -- yield: the currency, the amount, and the seconds in which it grows by that much
        "show:t",                       -- monument: by race, percent of damage, health and magic
        "race? showIdx? showVal:n?",    -- monument: a bonus like those in "show", for one race
        "desc:t",                       -- monument: values for the placeholders in its description
    },
    fiefbonus = { "war/warbuildore.*", "The bonus on a currency that fiefs yield, by world level",
        "addPercent:n",
    },

    -- Roads and armies
    barrier = { "war/warpathbreak", "A barrier that closes a road",
        "name:s desc:s",
        "cityA cityB",                                           -- the ends of the road
        "monsterId",                                             -- its guards (worldmap/monster/)
        "dropList:t",                                            -- reward of the player who beats them
        "icon:s",                                                -- the animation in skeleton/war/
        "iconWidth:n iconHeight:n iconOffsetX:n iconOffsetY:n",  -- the area for taps, and the animation's place in it, in points
    },
    siegerules = { "war/warcitycofig", "Settings of sieges",
        "stone:n",        -- what an attacker's hit takes from the wall
        "assasintimes",   -- assassinations a day
        "reducedurable",  -- what a successful assassination takes from the wall
        "tired",          -- tiredness from which a team can't fight
        "screennum",      -- attackers at the gate above which the client only asks for those on the screen
    },
    chariotlevel = { "war/warchariotlevel.levelcost", "A level of a chariot",
        "value:n",    -- percent: strength of defending troops (crossbows), damage to walls (siege chariot)
        "costVal:n",  -- silver for the next level
        "desc:t",     -- the lines that describe it
    },
    chariot = { "war/warchariotlevel", "A player's chariot: 1 crossbows, 2 the siege chariot",
        "levelcost:chariotlevel",
        "hint:s",  -- the tooltip of its question mark
    },

    -- The war's tutorial
    capitaldefence = { "war/warguide", "The defence of the capital, with which the tutorial begins",
        "atkArmy:garrisonteam defArmy:garrisonteam",  -- teams on both sides, without the player's
        "helpArmy:garrisonteam",                      -- teams that help the player in the tutorial's last city
        "enterOpt:t",                                 -- steps that run when it begins
        "dispatchOpt:t?",                             -- after the defenders' first victory
        "leaveOpt:t?",                                -- when the player leaves it
    },
    tutorialtexts = { "war/warguide_army", "Stories and hands of the tutorial's last city",
        "plot plot2",         -- stories (plots/): after the player's first march, and when the last city is attacked
        "guide1:t guide2:t",  -- steps of a guide; the second one points at the button that shows the fight
    },
    warintroduction = { "war/warplay", "The film that introduces the countries",
        "afterPlay:t",  -- steps that run afterwards
    },
}
