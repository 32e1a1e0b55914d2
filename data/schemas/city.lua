-- The home city, its wall and raids on it.
return {
    homebuilding = { "A building of the player's city (home/building)",
        "tmplId",
        "level",         -- 0: it isn't built yet
        "posId",         -- which of his builders works on it, from 1; 0: none
        "upgradeTime",   -- when they will be ready; 0: nobody works
        "refreshTime",   -- what it yields has been counted until then
        "upgradeCsKey:s" -- not empty: he has asked for help with these works
    },
    calcore = { "What the city has yielded and nobody has collected",
        "currencyType",
        "amount refreshTime",  -- buildings have made more since
    },

    raid = { "The player's wall and his help for others",
        "raidPlayerId",
        "assistDefenceTimes assistDispatchTimes",    -- how often he has helped today: in defence, in raids
        "refreshTime",
        "wallProtectTime",      -- nobody can raid him until then
        "wallProtectUseCount",  -- how often he has protected his wall
        "defenceArmyId",        -- the "dsArmy" on the wall
    },
    raidtarget = { "A castle that the player can raid",
        "targetPlayerName:s targetPlayerLevel",
        "targetPlayerWPTime",                         -- protected until then
        "endTime",                                    -- offered until then
        "invCountryId",                               -- what his spies have seen: whose it is,
        "invValidTime",                               -- how long that holds,
        "invEndTime",                                 -- above 0: they can't go again yet,
        "invWallLv invTurretLv",
        "invDsArmyId",                                -- who stands on the wall
        "invcoin invwood invstone inviron invcrystal",  -- and what a raid would bring
        "targetPlayerType",                           -- 0 a player, 1 nobody's castle
        "targetPlayerId",
        "targetPlayerSite",                           -- where it stands on the war's map
        "targetPlayerRaidTimes targetPlayerWinTimes", -- the player's raids on it, and how many he has won
    },
    raidarmy = { "A raid on its way, by the player or against him",
        "endTime",  -- when it arrives
        "targetPlayerType targetPlayerId raidPlayerType raidPlayerId",  -- types as in "raidtarget"
        "dsArmyId",
    },
    raidgroup = { "Two castles that may raid each other, A and B; fields as in \"raidtarget\"",
        "playerTypeA playerIdA playerSiteA playerTypeB playerIdB playerSiteB",
        "playerLevelA playerRaidTimesA playerWinTimesA guildIdA playerNameA:s guildTinyNameA:s guildNameA:s",
        "playerLevelB playerRaidTimesB playerWinTimesB guildIdB playerNameB:s guildTinyNameB:s guildNameB:s",
    },
}
