return {
    abyss = { "A tier of the abyss in which the player has fought (abyss/abyss)",
        "tmplId",
        "layer",     -- the next one; 0: he has beaten all
        "rwdRatio",  -- thousandths of the tier's reward that wait for him
    },
    lsarenaplayer = { "The player in the arena",
        "arenaTmplId",                 -- his bracket by level (arena/arena)
        "fightCount fightResult",      -- the fight of his run that comes next, 0: none runs; 1: he has lost the last one
        "score scoreGrpId",            -- and the group that it brings him into (arena/arenascoregroup)
        "winTimes",                    -- victories in this week
        "refreshTime",                 -- when the week ends
        "arenaBuffId arenaBuffLv",     -- the week's skill, which all teams have (skills/)
        "opponentTeamTag:s",           -- whom he has met in his run; "": nobody. "arenaOpponentSnap" tells the present one
        "fightRestart fightRestartRefreshTime",  -- lost fights that he has begun again, until that time
    },
    arenaOpponentSnap = { "The opponent's teams, a text in pieces that are put together", "value:s" },
    arenaplayerrank = { "A place in the arena's ranking, with the player's four best heroes", "arenaPlayerId arenaPlayerName:s arenaPlayerLevel",
        "score winTimes",
        "heroTmplId1 heroTmplId2 heroTmplId3 heroTmplId4 fightPower1 fightPower2 fightPower3 fightPower4",
        "heroStar1 heroStar2 heroStar3 heroStar4 heroLevel1 heroLevel2 heroLevel3 heroLevel4",
    },
    liveness = { "What the player's deeds in the war have earned today",
        "livPlayerId liveValue",
        "guideLiveValue",  -- what the lessons pretend, if it is more
        "worldLv",         -- `oreLevel` of the season when the day began: its chests hold more
    },
    livenessBonus = { "Chests of one kind for it (liveness/livebonus)", "livenessId tmplId",
        "takenAmt leftAmt",  -- opened today, and left from earlier days
    },
}
