-- A season of the war, the player in it, and its events.
return {
    wartime = { "A season of the war",
        "startTime seasonTime",  -- the season is running if `seasonTime` >= `startTime`; otherwise it pauses until `startTime`
        "warStatus",             -- 1 first stage, 2 second stage, in which countries can be destroyed
        "warCamId",              -- the season's id: `warCampaignId` of its players
        "warTmplId",             -- row of war/warcampaign with its rules and map
        "season",                -- number of the season within its war level
        "endTime",
        "oreLevel",              -- the world's level, which determines garrisons and rewards
        "warTargetEndTime",      -- when the country that holds the target city wins; 0: nobody holds it
    },
    warcampaignlevel = { "A war level (war/warcampaignlevel); its id is 2147549184 + the level",
        "isOpen",        -- 1: players can be promoted to it
        "playerAmount",  -- number of players who have been promoted to it
    },
    warplayer = { "Whether the player is on the war's map",
        "watching",  -- 1: the player is on the war's map, so the next login starts there
    },
    warjoiner = { "The player in this season",
        "bonusForceTakedTime",  -- when the player last took the bonus for the country's force
        "warPlayerId countryId",
        "cityId",                           -- the city where the player lives
        "totalDevote devote",               -- devotion up to last evening's ranking, and since then
        "workId",                           -- the player's title (war/wartitle/)
        "buildColdTime",                    -- when the cooldown of donations for buildings ends
        "occupyColdTime",                   -- the player can't take a fief before this time, because they have given one up
        "firstEnter",                       -- 1: the player has seen the season's opening
        "protectStyle",                     -- protection of beginners, in bits: 1 dead teams revive for free, 2 half of the fallen soldiers come back
        "assasinAmt assasinRefreshTime",    -- assassinations on the day of `assasinRefreshTime`
        "crossbowChariotLv",                -- level of the player's crossbow chariots
        "reviveArmyAmt transArmyRefreshTime",  -- dead teams revived for payment on the day of `transArmyRefreshTime`
        "name:s",
        "castellanCityId",                  -- the city whose seat the player holds; 0: none
        "moveCdTime",                       -- the player can't move to another city before this time
        "level",
        "workRefreshTime",                  -- when the player last took the reward for their title
        "attackCityChariotLv",              -- level of the player's siege chariots
    },
    camCountryInfo = { "A country of the season, for players who choose one", "countryId",
        "amount",  -- number of players
        "isDead",  -- 1: the country has been destroyed
    },
    warcamunion = { "A war team: players who stay together from season to season",
        "leadUnionPlayerId",                 -- the leader's "warcamunionplayer"
        "lastApplyTime lastReadApplyTime",   -- time of the latest application, and when the leader last looked at the applications
        "name:s",
    },
    warcamunionplayer = { "A member of the player's war team", "warPlayerId fightPower warLevel warLevelScore",
        "lastOnlineTime",  -- 0: online
        "name:s",
    },

    warPlyTask = { "A task of the season for the player (war/wartask/)", "tmplId",
        "value",  -- progress
    },
    warTaskGetReward = { "A task of the season whose reward the player has taken (war/wartask/)", "tmplId" },
    wartreasure = { "The player's treasure hunt: small boxes in cities, then a large one, then a daily wish",
        "warPlayerId",
        "cityId",           -- the city of the next box; 0: not placed yet
        "status",           -- 0: the war's tutorial still places the boxes
        "smallNum",         -- number of small boxes opened
        "smallIsGet",       -- 1: all small boxes have been opened
        "hasWish",          -- 1: today's wish has been made
        "clientRefresh",    -- 1: the box has been there for too long and may move to the country's `treasureCityId`
        "treasureEndTime",  -- when the box was placed, or when it will be placed if `cityId` is 0
        "bigHasGet",        -- 1: the large box has been opened
    },
    smallTreasure = { "A reward in the next small box", "wartreasureId dropType dropParam dropValue" },
    bigTreasure = { like = "smallTreasure", "A reward in the large box" },
    Treasure = { like = "smallTreasure", "A reward that the player can choose as the daily wish" },

    waractivity = { "The current events of the war",
        "activityType",  -- sum of: 1 holy cities, 2 monsters, 4 lost cities, 8 countries' fight, 16 jewels
    },
    holycity = { "A holy city", "cityId",
        "endTime",             -- end of the city's event; 0: no event
        "rwdParam rwdAmount",  -- reward for the best player of the country that holds the city: currency and amount
    },
    monstercity = { "A city that monsters will attack", "cityId",
        "endTime",  -- time of the attack
        "hasBoss",  -- 1: a strong monster leads the attack
    },
    lostcity = { "A ruin that can be held for some time", "cityId startTime endTime",
        "closed",  -- 1: nobody can enter it
    },
    lostdevote = { "The player's devotion in ruins", "warPlayerId devote" },
    lostdevoterank = { "A row of a country's ranking by \"lostdevote\"", "countryId warPlayerId rank devote warPlayerName:s" },
    countryfight = { "A country's goal in the countries' fight", "countryId endTime",
        "cityAmount",  -- number of cities that the country must hold at the end
    },
    waractivityscore = { "The player's points in the countries' fight", "warPlayerId score" },
    waractivityscorerank = { "A row of the ranking by \"waractivityscore\"", "warPlayerId rank score warPlayerName:s" },
    holyActivity = { "The player's points in holy cities", "warPlayerId score warPlayerName:s" },
    cityjewel = { "A jewel or a lucky bag in a city (war/warcityjewelitem)", "cityId tmplId endTime",
        "leftTakeTimes",  -- how many more players can take it
    },
    cityjeweltaken = { "Who has taken a \"cityjewel\"", "cityjewelId takenPlayerName:s" },
    cityjewelstatus = { "Progress towards the next lucky bag",
        "bigJewelValue",  -- jewels taken since the last lucky bag
    },
}
