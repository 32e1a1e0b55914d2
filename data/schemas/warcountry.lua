return {
    dsplayerinfo = "warLevelScore warLevelUpReward warCamUnionId",
    wartime = "warTmplId warStatus season startTime seasonTime endTime warTargetEndTime oreLevel",
    warcampaignlevel = "isOpen playerAmount",
    warjoiner = "workRefreshTime crossbowChariotLv attackCityChariotLv castellanCityId",
    warcountry = "countryId level assembleCityId assembleEndTime assembleCount assembleRefreshTime force desc:s inspireCount signCityId signCityTime signCityCountryId signPlayerServantTmplId signPlayerName:s",
    warCountryServant = "tmplId warPlayerId countryId dsArmyId heroTmplId endTime playerName:s",
    warCountryServantApply = "warPlayerId totalDevote playerName:s",
    warCountryDead = "countryId deadTime",

    countryresource = "dropParam dropAmount dailyAmount dailyTime",
    countryreslog = "logTime content:s",
    countryrestaken = "warPlayerId takeTimes refreshTime",
    resourcecity = "cityId startTime rwdParam rwdAmount",

    warshop = "specialCount buyCdTime buyAmount refreshTime",
    warshopitem = "tmplId",

    warcamunion = "leadUnionPlayerId lastApplyTime lastReadApplyTime name:s",
    warcamunionplayer = "warPlayerId fightPower warLevel warLevelScore lastOnlineTime name:s",

    warCountryTask = "tmplId value warcountryId completeCountryId",
    wartreasure = "warPlayerId cityId smallNum smallIsGet bigHasGet hasWish status",
    smallTreasure = "wartreasureId dropType dropParam dropValue",
    bigTreasure = "wartreasureId dropType dropParam dropValue",
    Treasure = "wartreasureId dropType dropParam dropValue",
}
