-- Columns that only the server has, in addition to those in data/schemas/, and rows that only the server has. Clients never get them.
-- Each entry is a tag with its columns; `:s` marks a text. Columns can be added at any time, since saved worlds are read by name.
return {
    -- offers and yields
    barrackshop = "refreshTime",
    calcore = "ofLoans",  -- the part of the amount that loans have added or taken away
    playerborrow = "nextTime",
    lsarenaplayer = "weekGroup",
    guildtalk = "season",  -- the season on whose map it happened; 0: none
    guildbuildinghelp = "helpPlayerTitle:s",  -- the same column as in "countryBuildingHelp"
    livenessdeed = "livenessId points kind:s",  -- today's `points` for deeds of one `kind`

    -- people
    formername = "name:s endTime",  -- until `endTime`, letters to this name still reach the lord

    -- payments and gifts
    paygrowplan = "tmplId",
    actPoint = "comesTime",  -- when the point arrives that was regenerating as the day's first purchase changed `freshTime`
    payorder = "buyerId tmplId money paidTime deliveredTime",
    earlierorder = "account:s tmplId",  -- a purchase in an earlier world
    giftcodeused = "pack times",
    partnergift = "time",
    aimbegun = "time",  -- when the goals of the lord's first seven days began

    -- armies
    unseenend = "won leader:s place:s",  -- the lord's latest fight that ended while they were away
    raid = "raids",  -- how many raids the lord has led
    dsArmy = "armyPlayerId",
    dsArmyteam = "armyPlayerId description:s raidEndTime",  -- `raidEndTime`: the end of the raid for which an ally has sent the team

    -- the war
    dsplayerinfo = "warWaitUntil",  -- if the lord left a season early: the end of that season
    waractivity = "nextTime",  -- when the next event begins or ends
    cityjewelstatus = "nextTime",
    cityjeweltaken = "takenPlayerId",
    warcastellan = "incomeTime",
    wartreasure = "wishTime",  -- when the lord may make the next wish
    warcastellanteam = "teamId description:s",
    warpathbreak = "own",
    warcitybattle = "turnTime",
    warcitygatebattle = "turnTime atkEndTime",
    warbattleteam = "winTimes",
    warcityfight = "battleId attacker defender startTime record:s",  -- the current fight of a battle
    warcamunionapply = "applyPlayerId",

    -- lords that the server plays
    played = "next collects wakes sleeps",  -- times of the next action and the next collection; hours of the day at which the lord wakes up and goes to sleep
    invited = "time",  -- when a lord played by the server last invited the player into an alliance
    greeted = "welcomed level title reignsUntil helped thanked",  -- what lords played by the server have already congratulated and thanked the player for
    guildnote = "notePlayerId",
}
