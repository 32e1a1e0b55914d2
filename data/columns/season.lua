-- Tables of the war's seasons: their rules, war levels, titles, tasks, events and rewards.
return {
    season = { "war/warcampaign", "The season of a war level",
        "id warLevel countryAmt days",
        "mapId",            -- the map (war/map1.json …), which also selects rows in other tables
        "warCount",         -- 0: the first season, in which beginners are protected
        "joinTime",         -- seconds from its start during which players can join
        "escapeTime",       -- seconds from its start until players can leave it
        "targetTime",       -- seconds from its start until the target city can be attacked
        "countryResGrpId",  -- what the countries' treasuries hold (war/resourcetake/); 0: there are none
        "noInspire",        -- 1: officials aren't offered to inspire the country
        "noCountryDead",    -- 1: the season has no second stage, in which countries can be destroyed
    },
    seasontarget = { "war/wartargetconfig.*", "The city for which all countries fight, by map",
        "middleCityId",
        "occupyTime",     -- seconds for which a country must hold it
        "secdropList:t",  -- reward for the country's players
    },
    warlevel = { "war/warcampaignlevel", "A war level, the league of a player's seasons",
        "id name:s",
        "playerMaxLevel",    -- the highest level of players, which is also needed for the promotion
        "maxScore",          -- season score at which the bar to the promotion is full
        "upreward",          -- rewards on the way to the promotion (war/warlevelupreward/); 0: nobody can be promoted, but all
                             -- players rise from the first war level
        "openPlayerAmount",  -- promoted players that open the next war level
        "unionOpen",         -- 1: there are war teams
        "worldLevel",        -- unless it is 1, a popup shows what is new when the player first sees the season's map
    },
    promotionreward = { "war/warlevelupreward.*", "A reward at the promotion, for the season score that the player has by then",
        "score",
        "dropType1 dropParam1 dropAmount1 dropType2 dropParam2 dropAmount2",
    },

    -- Titles and chariots
    wartitle = { "war/wartitle.*", "A title of the season, by map",
        "id name:s icon:s",
        "countrylevel countrydevote",        -- level of the country, and devotion, that the next title needs
        "citypowernum privatebuildlvlimit",  -- how many fiefs a player can have, and the highest level of their buildings
        "chariotlvlimit",                    -- the highest level of chariots; 0: none
        "shadowamount heroshadowamount",     -- how many shadows a player can have, and how many of each hero
        "resourcetake",                      -- awards from the country's treasury that the player can get in a day
        "dropList:t",                        -- reward of each day
    },

    -- The season's tasks
    seasontask = { "war/wartask", "A task of the season",
        "id name:s desc:s",
        "deed:s parama",  -- what is counted, as in liveness/livenessdeed, and how often
        "iscountry",      -- 1: all players of a country do it together
        "workerlimit",    -- the lowest title that gets the reward (war/wartitle/)
        "dropid",         -- its rewards (war/wartaskdrop/)
    },
    seasontaskreward = { "war/wartaskdrop.*", "The reward of tasks from one war level on",
        "warLevel dropList:t",
        "firstDropList:t",  -- added for the country that is the first to complete the task
    },

    -- Events
    eventstart = { "war/warcampaignactivitytime.*", "A start of an event, by season",
        "type",           -- 1 blessed cities, 2 monsters, 4 lost cities, 8 a race for new cities, 16 lucky bags
        "weekStartTime",  -- seconds from Sunday, 0:00
    },
    holyreward = { "war/warholyrank.*", "The reward of places in the event of blessed cities, for winners or losers", "fromrank torank dropList:t" },
    frontierreward = { "war/warcountryfight.succDrop", "The reward of the next places of the event for new cities, by war level",
        "toRank dropList:t",  -- less if the country has missed its goal
    },
    frontierrewards = { "war/warcountryfight", "The rewards of that event, by map", "succDrop:t" },
    lostcityreward = { "war/warlostcityreward", "The reward of places in a lost city, within a country",
        "oreLevel",     -- the world level
        "isWin",        -- 1: for the country that holds the city at the end
        "rank toRank",  -- first and last place; rank 0 is for everybody else, and is shown last
        "desc:s dropList:t",
    },
    cityjewel = { "war/warcityjewelitem", "What players with an army in a city can find there: 1 lucky bags, 2 jewels",
        "name:s icon:s dropList:t",
        "isbox",      -- 1: shown as a lucky bag, and announced
        "takeLimit",  -- how many players get something; -1: all
    },

    -- Treasure chests
    treasurerules = { "war/wartreasure/wartreasureconfig", "Settings of the season's treasure chests",
        "maxgetbox",    -- chests until the big one
        "refreshgold",  -- diamonds for other wishes
    },
    treasurecontents = { "war/wartreasure/wartreasuredrop", "What treasure chests hold",
        "small:t big:t",
        "wish:t",  -- the rewards from which the offers are drawn; the player chooses four
    },

    -- Rewards
    seasondevotion = { "war/wartotaldevoterank.*", "Rewards for devotion in a season, by war level; the key is the last place", "rank dropList:t" },
    daydevotion = { "war/wardaydevoterank.*", "Rewards for devotion on a day, by war level; the key is the last place",
        "dropList:t",
        "secdropList:t",  -- instead of it in the season's second stage
    },
    battledevotion = { "war/warbattledevotereward.*", "Rewards for devotion in the battle for a large city, by its level",
        "dropList:t",  -- the key is the place; the last row is for everybody else, too
    },
    seasonreward = { "war/warresultreward.*", "The reward at the end of a season, by war level",
        "devote",   -- the player's devotion from which the row is valid
        "score:n",  -- season score
        "droptype1 dropparam1 dropamount1 droptype2 dropparam2 dropamount2",
    },
    seasonfactor = { "war/warresultscore.*", "How the country's force changes the reward, by war level",
        "force",                  -- the force from which the row is valid
        "score:n rewardRatio:n",  -- percent of the season score, and of the rewards
    },
    countryplace = { "war/warcountryrank", "The bonus for the country's place in the season", "rewardAddition:n" },  -- percent of the rewards

    -- The popup that shows what a war level unlocks
    newfunctions = { "war/warnewfunc.seasonFunc", "A page of the popup",
        "seaonId",  -- the war level
        "Func:t",   -- keys of `waractivity`, six at most
    },
    newfunction = { "war/warnewfunc.waractivity.<name>", "An entry of the popup", "icon:s acName:s acInfo:s" },
    unlockpopup = { "war/warnewfunc", "The popup that shows what war levels unlock", "seasonFunc:newfunctions waractivity:newfunction" },
}
