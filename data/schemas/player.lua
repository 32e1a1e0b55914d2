return {
    player = "name:s level exp loginNum createTime warCount warGuide warMaxLevel devote worker trainer gatherCdTime "
        .. "payment acpointGetTime gold coin wood stone iron crystal skillExp actionpt token soldierium honor achieve "
        .. "silver challengeNum attack defence magic soldiers soldierlimit magicgrow",
    dsplayerinfo = "infoPlayerId countryId warResult warCount warCampaignId useFree name:s warLevel",
    warplayer = "watching",
    map = "mapId posX posY inCity food",
    heroselectskill = "heroId tmplId1 tmplId2",
    temppay = "complete orderId:s money tmplId",
    facebookreward = "recommond share invite refreshTime",
    notice = "startTime intervalTime endTime content:s",
    playermail = "type curMailId lastMailId",
}
