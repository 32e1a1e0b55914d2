-- A season of the war, the player in it, and its events.
return {
    wartime = { "A season of the war",
        "startTime seasonTime",  -- it runs when `seasonTime` isn't earlier; else it rests until `startTime`
        "warStatus",             -- 1 first stage, 2 second: countries can be destroyed
        "warCamId",              -- its id: `warCampaignId` of whoever fights in it
        "warTmplId",             -- war/warcampaign: its rules and its map
        "season",                -- its number among those of its war level
        "endTime",
        "oreLevel",              -- the world's level, which garrisons and rewards follow
        "warTargetEndTime",      -- when whoever holds the target city has won; 0: nobody holds it
    },
    warcampaignlevel = { "A war level (war/warcampaignlevel); its id is 2147549184 + the level",
        "isOpen",        -- 1: players can rise into it
        "playerAmount",  -- players who have
    },
    warplayer = { "Whether the player is on the war's map",
        "watching",  -- 1: he is; the next login leads him there
    },
    warjoiner = { "The player in this season",
        "bonusForceTakedTime",  -- when he last took the bonus of his country's force
        "warPlayerId countryId",
        "cityId",                           -- where he lives
        "totalDevote devote",               -- devotion up to the last evening's ranking, and since then
        "workId",                           -- his title (war/wartitle/)
        "buildColdTime",                    -- until when he rests after donations for buildings
        "occupyColdTime",                   -- until when he can't take a fief, since he has given one up
        "firstEnter",                       -- 1: he has seen the season's opening
        "protectStyle",                     -- bits for beginners: 1 dead teams live again for nothing, 2 half of the fallen come back
        "assasinAmt assasinRefreshTime",    -- assassinations on that day
        "crossbowChariotLv",                -- level of his crossbow chariots
        "reviveArmyAmt transArmyRefreshTime",  -- dead teams that he has paid for on that day
        "name:s",
        "castellanCityId",                  -- the city whose seat he holds; 0: none
        "moveCdTime",                       -- from when he can move again
        "level",
        "workRefreshTime",                  -- when he last took his title's reward
        "attackCityChariotLv",              -- level of his siege chariots
    },
    camCountryInfo = { "A country of the season, for who chooses one", "countryId",
        "amount",  -- lords
        "isDead",  -- 1: it has been destroyed
    },
    warcamunion = { "A war team: players who go from season to season together",
        "leadUnionPlayerId",                 -- its leader's "warcamunionplayer"
        "lastApplyTime lastReadApplyTime",   -- the latest application, and when its leader last looked
        "name:s",
    },
    warcamunionplayer = { "A member of the player's war team", "warPlayerId fightPower warLevel warLevelScore",
        "lastOnlineTime",  -- 0: he is playing
        "name:s",
    },

    warPlyTask = { "A task of the season for the player (war/wartask/)", "tmplId",
        "value",  -- how far he has come
    },
    warTaskGetReward = { "A task of the season whose reward he has taken (war/wartask/)", "tmplId" },
    wartreasure = { "The player's treasure hunt: boxes in cities, one after another, then a large one, then a wish a day",
        "warPlayerId",
        "cityId",           -- where the next box lies; 0: it hasn't come yet
        "status",           -- 0: the war's lessons still lay his boxes
        "smallNum",         -- boxes that he has opened
        "smallIsGet",       -- 1: all of them
        "hasWish",          -- 1: he has made today's wish
        "clientRefresh",    -- 1: his box has lain too long and may move to `treasureCityId` of his country
        "treasureEndTime",  -- since when it lies there, or when it will come
        "bigHasGet",        -- 1: he has opened the large one
    },
    smallTreasure = { "What the next box holds", "wartreasureId dropType dropParam dropValue" },
    bigTreasure = { "What the large box holds", "wartreasureId dropType dropParam dropValue" },
    Treasure = { "Something that the player may wish for", "wartreasureId dropType dropParam dropValue" },

    waractivity = { "Which events of the war run",
        "activityType",  -- the sum of: 1 holy cities, 2 monsters, 4 lost cities, 8 countries' fight, 16 jewels
    },
    holycity = { "A holy city", "cityId",
        "endTime",             -- of its event; 0: it has none
        "rwdParam rwdAmount",  -- what its holders' best player gets: a currency, and how much
    },
    monstercity = { "A city that monsters will attack", "cityId",
        "endTime",  -- when they come
        "hasBoss",  -- 1: a strong one leads them
    },
    lostcity = { "A ruin that can be held for some time", "cityId startTime endTime",
        "closed",  -- 1: it can't be entered
    },
    lostdevote = { "The player's devotion in ruins", "warPlayerId devote" },
    lostdevoterank = { "A place in a country's ranking by it", "countryId warPlayerId rank devote warPlayerName:s" },
    countryfight = { "The countries' fight, for one of them", "countryId endTime",
        "cityAmount",  -- cities that it must hold in the end
    },
    waractivityscore = { "The player's points in that fight", "warPlayerId score" },
    waractivityscorerank = { "A place in the ranking by them", "warPlayerId rank score warPlayerName:s" },
    holyActivity = { "The player's points in holy cities", "warPlayerId score warPlayerName:s" },
    cityjewel = { "A jewel or a lucky bag in a city (war/warcityjewelitem)", "cityId tmplId endTime",
        "leftTakeTimes",  -- how many lords can still take it
    },
    cityjeweltaken = { "Who has taken a \"cityjewel\"", "cityjewelId takenPlayerName:s" },
    cityjewelstatus = { "How soon the next lucky bag comes",
        "bigJewelValue",  -- jewels taken since the last one
    },
}
