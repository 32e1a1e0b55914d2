return {
    wararmy = "name:s", warguidearmy = "name:s",
    raidtarget = "targetPlayerWinTimes",
    raidgroup = "playerLevelA playerRaidTimesA playerWinTimesA guildIdA playerNameA:s guildTinyNameA:s guildNameA:s "
        .. "playerLevelB playerRaidTimesB playerWinTimesB guildIdB playerNameB:s guildTinyNameB:s guildNameB:s",
}
