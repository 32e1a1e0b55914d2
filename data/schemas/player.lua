-- The player himself. What names mean that stand in many records: docs/protocol.md, "Records".
return {
    player = { "The player's level, purse and strength",
        "forgepos",        -- places of his forge that are open
        "name:s",          -- "-" asks him to choose one
        "level exp",       -- exp counts from his level's beginning
        "loginNum",        -- logins so far; 1 at the first
        "createTime",
        "warCount",        -- the season that he was shown last, as `warCount` of "dsplayerinfo" counts them
        "warGuide",        -- the war's lessons: 0 they run, 1 they are over, 2 he is shown what countries fight for, 3 he has seen it
        "warMaxLevel",     -- the highest `warLevel` that he has had
        "devote",          -- of his season, both parts that "warjoiner" counts
        "worker trainer",  -- building and training at once, beside what a month card adds
        "gatherCdTime",    -- until when gathering rests
        "payment",         -- yuan that he has paid in all
        "acpointGetTime",  -- his last meal of action points
        "gold coin wood stone iron crystal skillExp actionpt token soldierium honor achieve silver challengeNum",  -- currencies 1 to 14. Players
                           -- know gold as diamonds, wood as food, achieve as merit, challengeNum as fights in the arena
        "attack defence magic soldiers soldierlimit magicgrow",  -- added to each of his heroes
        "warstatus",       -- the last `warStatus` that he fought in
        "warGuideCamera",  -- 1: the lessons have shown him where the battle is
    },
    dsplayerinfo = { "How the player stands in the war and among others",
        "worldLevel",             -- which of the day's offers he gets (activity/dailysell/dailysell)
        "infoPlayerId",
        "countryId",              -- 0: he has none, or waits for the next season
        "warResult",              -- of the season that has ended, until he has seen it: 1 first place, 2 upper half, 3 below, 4 destroyed; + 256 his first
        "warCount",               -- seasons that are over for him
        "warCampaignId",          -- his season: `warCamId` of "wartime"
        "useFree",                -- 1: he has changed his name once, which was free
        "name:s",
        "warLevel",               -- of the seasons that he fights in (war/warcampaignlevel)
        "teamFightPowerHistroy",  -- the highest power that his teams had together
        "warResultTmplId warResultLevel warResultCount",  -- of the ended season: its war/warcampaign row, its war level, its number
        "underAttack",            -- cities under attack in which he has a home, a fief, the seat or a team
        "warCamUnionId",          -- his war team ("warcamunion")
        "warLevelScore",          -- points on the way to the next war level
        "warLevelUpReward",       -- the war level that he has risen to; counts from the next season on
        "warResultScore",         -- points that the ended season brought
    },
    actPoint = { "A currency of the player's that grows back by itself; without a record it is full",
        "currencyType",
        "freshTime",  -- when its column in "player" was exact; since then it grows (actpoint/actpointrecover)
        "buyAmt",     -- purchases on that day
    },
    facebookreward = { "Which rewards for a social network he has taken", "recommond share invite refreshTime" },  -- the first only once
    notice = { "News that runs across every player's screen",
        "startTime",
        "intervalTime",  -- seconds from one showing to the next; 0: once
        "endTime content:s",
    },
}
