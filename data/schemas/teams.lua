return {
    player = "warstatus",
    team = "tiredTime",
    wartime = "warStatus",
    warpathbreakarmy = "teamId moveEndTime",
    raidarmy = "endTime",
    dsArmyteam = "pos heroTmplId heroLevel heroStar soldiers description:s",
    dsArmyteamsoldier = "teamId pos tmplId level star amount deadAmt",
    dsArmyteamheroskill = "teamId pos tmplId level",  -- of a game server that sends no description
    dsArmyteamsoldierskill = "teamsoldierId tmplId level",
}
