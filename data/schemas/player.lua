-- The player. Columns that mean the same in many records are described in docs/protocol.md, "Records".
return {
    player = { "The player's level, currencies and attributes",
        "forgepos",        -- number of open places in the forge
        "name:s",          -- "-": the player must choose a name
        "level",
        "exp",             -- experience since the current level began
        "loginNum",        -- number of logins; 1 during the first
        "createTime",
        "warCount",        -- `warCount` of "dsplayerinfo" for the season that the player has seen last
        "warGuide",        -- the war's tutorial: 0 running, 1 the introduction to the countries' goals is due, 2 it has started, 3 over
        "warMaxLevel",     -- the highest `warLevel` that the player has reached
        "devote",          -- devotion in the current season: `totalDevote` + `devote` of "warjoiner"
        "worker trainer",  -- how many buildings and trainings can run at once, without those of a month card
        "gatherCdTime",    -- the player can't gather before this time
        "payment",         -- yuan paid in total
        "acpointGetTime",  -- when the player last took a meal of action points
        "gold coin wood stone iron crystal skillExp actionpt token soldierium honor achieve silver challengeNum",  -- currencies 1 to 14. The game
                           -- calls gold diamonds, wood food, achieve merit, and challengeNum fights in the arena
        "attack defence magic soldiers soldierlimit magicgrow",  -- added to the attributes of each of the player's heroes
        "warstatus",       -- `warStatus` of the last season that the player fought in
        "warGuideCamera",  -- 1: the tutorial has shown the player where the battle is
    },
    dsplayerinfo = { "The player's status in the war and for other players",
        "worldLevel",             -- selects the daily offers (activity/dailysell/dailysell)
        "infoPlayerId",
        "countryId",              -- 0: none, or waiting for the next season
        "warResult",              -- last season's result until seen: 1 first place, 2 upper half, 3 below, 4 destroyed; + 256 in the first season
        "warCount",               -- number of seasons that the player has finished
        "warCampaignId",          -- the player's season: `warCamId` of "wartime"
        "useFree",                -- 1: the free change of name has been used
        "name:s",
        "warLevel",               -- level of the seasons that the player takes part in (war/warcampaignlevel)
        "teamFightPowerHistroy",  -- the highest total power that the player's teams have had
        "warResultTmplId warResultLevel warResultCount",  -- the last season: row in war/warcampaign, war level, number
        "underAttack",            -- number of cities under attack in which the player has a home, a fief or a team, or is the castellan
        "warCamUnionId",          -- the player's war team ("warcamunion")
        "warLevelScore",          -- points towards the next war level
        "warLevelUpReward",       -- the war level that the player has been promoted to; it takes effect with the next season
        "warResultScore",         -- points gained in the last season
    },
    actPoint = { "A currency that regenerates over time; without a record it is full",
        "currencyType",
        "freshTime",  -- when the amount in "player" was correct; it has grown since then (actpoint/actpointrecover)
        "buyAmt",     -- purchases on the day of `freshTime`
    },
    facebookreward = { "Rewards for a social network that the player has taken",
        "recommond",  -- once ever
        "share invite refreshTime",
    },
    notice = { "A message that scrolls across all players' screens",
        "startTime",
        "intervalTime",  -- seconds between repetitions; 0: shown once
        "endTime content:s",
    },
}
