return {
    mapOpen = "treasure1 treasure2 treasure3 treasure4 treasure5 treasure6",
    mapfog = "areaId fogval",
    mapMonster = "deadCount",
    respoint = "gatherTimes",
    ore = "tmplId amount freshTime",
    raid = "defenceArmyId",
    raidarmy = "raidPlayerType raidPlayerId dsArmyId",
    dsArmy = "",
    dsArmyteam = "armyId teamId",
}
