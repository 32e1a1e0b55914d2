-- The home city, its wall and raids on it.
return {
    homebuilding = { "A building of the player's city (home/building)",
        "tmplId",
        "level",         -- 0: not built yet
        "posId",         -- which of the player's builders is working on it, from 1; 0: none
        "upgradeTime",   -- when the construction ends; 0: none under way
        "refreshTime",   -- the yield has been counted up to this time
        "upgradeCsKey:s" -- not empty: help with this construction has been requested
    },
    calcore = { "Yield of the city that hasn't been collected",
        "currencyType",
        "amount refreshTime",  -- the amount at that time; buildings have produced more since
    },

    raid = { "The player's wall, and the player's help for others",
        "raidPlayerId",
        "assistDefenceTimes assistDispatchTimes",    -- how often the player has helped today in defences and in raids
        "refreshTime",
        "wallProtectTime",      -- until this time nobody can raid the player
        "wallProtectUseCount",  -- how often the player has protected the wall today
        "defenceArmyId",        -- the "dsArmy" that guards the wall
    },
    raidtarget = { "A castle that the player can raid",
        "targetPlayerName:s targetPlayerLevel",
        "targetPlayerWPTime",                         -- protected from raids until this time
        "endTime",                                    -- available as a target until this time
        "invCountryId",                               -- spies' report: the country that the castle belongs to
        "invValidTime",                               -- when the spies' report expires
        "invEndTime",                                 -- when spies can be sent again; 0: now
        "invWallLv invTurretLv",
        "invDsArmyId",                                -- spies' report: the "dsArmy" on the wall
        "invcoin invwood invstone inviron invcrystal",  -- spies' report: the loot of a raid
        "targetPlayerType",                           -- 0 a player, 1 a castle without a player
        "targetPlayerId",
        "targetPlayerSite",                           -- position on the war's map
        "targetPlayerRaidTimes targetPlayerWinTimes", -- the player's raids on it, and how many of them were won
    },
    raidarmy = { "An approaching raid, by the player or against the player",
        "endTime",  -- arrival time
        "targetPlayerType targetPlayerId raidPlayerType raidPlayerId",  -- types as in "raidtarget"
        "dsArmyId",
    },
    raidgroup = { "Two castles that can raid each other, A and B; fields as in \"raidtarget\"",
        "playerTypeA playerIdA playerSiteA playerTypeB playerIdB playerSiteB",
        "playerLevelA playerRaidTimesA playerWinTimesA guildIdA playerNameA:s guildTinyNameA:s guildNameA:s",
        "playerLevelB playerRaidTimesB playerWinTimesB guildIdB playerNameB:s guildTinyNameB:s guildNameB:s",
    },
}
