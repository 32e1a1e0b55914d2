return {
    warcity = "teamAmt isRecover",
    warjoiner = "castellanCityId moveCdTime level name:s",
    warcastellan = "cityId armyPlayerId endTime name:s",
    warcastellanteam = { "castellanId teamPos heroTmplId heroLevel heroStar", children = { warcastellanteamheroskill = "teamId tmplId level" } },
    warcastellanteamsoldier = { "teamId pos tmplId level star amount", children = { warcastellanteamsoldierskill = "teamsoldierId tmplId level" } },
    warcityshadow = "warPlayerId cityId dsArmyId",

    -- cities that alliances fight for
    warmap = "cityId guildId retreat level",
    wardeclare = "cityId guildId",
    dsplayercity = "memPlayerId cityId cityWork moveToCityId",
    guild = "warDeclareAmt refreshTime",
}
