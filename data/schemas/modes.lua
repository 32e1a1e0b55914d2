return {
    abyss = "tmplId layer rwdRatio",
    lsarenaplayer = "arenaTmplId fightCount fightResult score scoreGrpId winTimes refreshTime arenaBuffId arenaBuffLv "
        .. "opponentTeamTag:s fightRestart fightRestartRefreshTime",
    arenaOpponentSnap = "value:s",
    arenaplayerrank = "arenaPlayerId arenaPlayerName:s arenaPlayerLevel score winTimes heroTmplId1 heroTmplId2 heroTmplId3 heroTmplId4 "
        .. "fightPower1 fightPower2 fightPower3 fightPower4 heroStar1 heroStar2 heroStar3 heroStar4 heroLevel1 heroLevel2 heroLevel3 "
        .. "heroLevel4",
    raid = "raidPlayerId",
    raidtarget = "targetPlayerName:s targetPlayerLevel targetPlayerWPTime endTime invCountryId invValidTime invEndTime invWallLv "
        .. "invTurretLv invDsArmyId invcoin invwood invstone inviron invcrystal",
}
