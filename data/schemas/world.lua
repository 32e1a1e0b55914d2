return {
    mapOpen = "mapId bonus",
    building = "tmplId status",
    respoint = "buildId teamId startTime yield freshTime",
    unoccupytimes = "amount refreshTime",
    bootcamp = "buildId amount freshTime",
    brush = "buildId passLv",
    mapMonster = "tmplId deadTime isCanSaoDang",
    mapMonsterLimit = "tmplId deadCount refreshTime",
    raidtarget = "targetPlayerSite",
}
