return {
    dsplayerinfo = "warResultTmplId warResultLevel warResultCount underAttack warCamUnionId",
    player = "warGuideCamera",

    -- the season and the player in it
    wartime = "warCamId warTmplId season endTime oreLevel warTargetEndTime",
    waractivity = "activityType",
    warjoiner = "warPlayerId countryId cityId totalDevote devote workId buildColdTime occupyColdTime firstEnter protectStyle "
        .. "assasinAmt assasinRefreshTime crossbowChariotLv reviveArmyAmt transArmyRefreshTime",
    warplyPowerCity = "cityId warjoinerId",
    warPrivateBuild = "warcityId tmplId level rewardFreshTime",
    warPlyTask = "tmplId value",
    warTaskGetReward = "tmplId",
    wartreasure = "warPlayerId cityId status smallNum smallIsGet hasWish clientRefresh treasureEndTime",
    warincome = "gold coin wood stone iron crystal",
    warguide = "time",

    -- countries
    warcountry = "countryId homeCity level treasureCityId assembleCityId assembleEndTime assembleCount assembleRefreshTime "
        .. "signCityId signCityTime coin wood stone iron crystal",
    warCountryInspire = "endTime",
    warCountryServant = "tmplId warPlayerId countryId dsArmyId",
    warCountryServantApply = "warPlayerId",
    warCountryTask = "tmplId value",
    warCountryDead = "countryId",
    warcamunion = "leadUnionPlayerId lastApplyTime lastReadApplyTime",
    warcamunionplayer = "warPlayerId",
    countryresource = "dropParam startTime",
    countryrestaken = "warPlayerId takeTimes refreshTime",
    countryRed = "countryId",
    countryRedTaken = "countryRedId takePlayerId",
    countryBuildingHelp = { "countryId helpPlayerId helpBuilding helpTotleAmount endTime",
        children = { countryBuildingHelpmember = "countryBuildingHelpId helpPlayerId" } },

    -- cities
    warcity = "cityId countryId attackCountry status durable durRecoverTime safeEndTime activityType npcDefAmt castellanName:s",
    warPublicBuild = "warcityId tmplId level exp",
    warDevotePlayer = "warcityId cityPlayerId cityDevote totalSilver",
    warcityTask = "warcityId tmplId value",
    warcastellan = { "cityId armyPlayerId endTime name:s",
        children = { warcastellanteam = "castellanId teamPos heroTmplId heroLevel heroStar" } },
    lostcity = "cityId startTime endTime closed",
    holycity = "cityId endTime",
    monstercity = "cityId endTime hasBoss",
    resourcecity = "cityId startTime rwdAmount rwdParam",
    cityjewel = "cityId tmplId endTime leftTakeTimes",
    cityjeweltaken = "cityjewelId takenPlayerName:s",
    cityjewelstatus = "bigJewelValue",
    warmap = "cityId guildId",
    dsplayercity = "memPlayerId cityId",

    -- armies and roads
    wararmy = "teamId armyPlayerId heroTmplId cityId pathKey moveEndTime status deadTime isInQueue gateColdTime movePath:s",
    warguidearmy = "teamId armyPlayerId heroTmplId cityId pathKey moveEndTime status deadTime isInQueue gateColdTime movePath:s",
    warpathbreak = "pathKey newOpen",
    warpathbreakarmy = "pathKey",
    raidarmy = "targetPlayerType targetPlayerId",
    raidtarget = "targetPlayerType targetPlayerId targetPlayerSite targetPlayerLevel targetPlayerRaidTimes targetPlayerWPTime "
        .. "invValidTime endTime targetPlayerName:s",
    raidgroup = "playerTypeA playerIdA playerSiteA playerTypeB playerIdB playerSiteB",

    -- another player and his teams
    visittempplayer = "countryId level name:s",
    visitteam = { "pId teamPos heroTmplId heroStar heroLevel", children = { visitteamsoldier = "teamId pos tmplId level star amount" } },
    dsTempData = "param value",
}
