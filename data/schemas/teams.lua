return {
    player = "warstatus",
    team = "tiredTime",
    wararmy = "deadTime movePath:s",
    wartime = "warStatus",
    warpathbreakarmy = "teamId moveEndTime",
    raidarmy = "endTime",
    dsArmyteam = "pos heroTmplId heroLevel heroStar soldiers",
    dsArmyteamsoldier = "teamId pos tmplId level star amount deadAmt",
}
