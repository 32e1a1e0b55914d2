return {
    abyss = { "A tier of the abyss in which the player has fought (abyss/abyss)",
        "tmplId",
        "layer",     -- the next layer to fight in; 0: all have been won
        "rwdRatio",  -- the part of the tier's reward that can be taken, in thousandths
    },
    lsarenaplayer = { "The player in the arena",
        "arenaTmplId",                 -- the player's level bracket, a row of arena/arena
        "fightCount",                  -- number of the next fight in the run; 0: no run
        "fightResult",                 -- 1: the last fight was lost
        "score",
        "scoreGrpId",                  -- the group for that score (arena/arenascoregroup)
        "winTimes",                    -- victories this week
        "refreshTime",                 -- end of the week
        "arenaBuffId arenaBuffLv",     -- this week's skill for all teams (skills/)
        "opponentTeamTag:s",           -- opponents met in this run, "a,b"; "": none. "arenaOpponentSnap" holds the current one
        "fightRestart fightRestartRefreshTime",  -- how many lost fights were repeated; the count holds until fightRestartRefreshTime
    },
    arenaOpponentSnap = { "A part of a text with the opponent's teams; the parts are joined", "value:s" },
    arenaplayerrank = { "A row of the arena's ranking, with the player's four best heroes", "arenaPlayerId arenaPlayerName:s arenaPlayerLevel",
        "score winTimes",
        "heroTmplId1 heroTmplId2 heroTmplId3 heroTmplId4 fightPower1 fightPower2 fightPower3 fightPower4",
        "heroStar1 heroStar2 heroStar3 heroStar4 heroLevel1 heroLevel2 heroLevel3 heroLevel4",
    },
    liveness = { "The player's activity points in the war today",
        "livPlayerId liveValue",
        "guideLiveValue",  -- points gained in the war's tutorial. The higher one of this and `liveValue` counts
        "worldLv",         -- `oreLevel` of the season at the start of the day; chests hold more at higher levels
    },
    livenessBonus = { "Chests of one kind for activity points (liveness/livebonus)", "livenessId tmplId",
        "takenAmt leftAmt",  -- chests opened today, and chests left from earlier days
    },
}
