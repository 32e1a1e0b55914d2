return {
    player = "warstatus",
    team = "tiredTime",
    wartime = "warStatus",
    warpathbreakarmy = "teamId moveEndTime",
    raidarmy = "endTime",
    dsArmyteam = { "pos heroTmplId heroLevel heroStar soldiers", children = { dsArmyteamheroskill = "teamId tmplId level" } },
    dsArmyteamsoldier = { "teamId pos tmplId level star amount deadAmt", children = { dsArmyteamsoldierskill = "teamsoldierId tmplId level" } },
}
