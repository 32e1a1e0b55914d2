-- What the server's rows hold beside the columns of data/schemas/, and rows that no client knows. None of it leaves the server.
-- A tag and its columns, `:s` marks a text; new columns need no care, kept worlds are read by name.
return {
    -- offers and yields
    barrackshop = "refreshTime",
    calcore = "ofLoans",  -- what loans have added to the amount, or taken from it
    playerborrow = "nextTime",
    lsarenaplayer = "weekGroup",
    guildtalk = "season",  -- on whose map it happened
    guildbuildinghelp = "helpPlayerTitle:s",  -- as in the country's feed
    livenessdeed = "livenessId points kind:s",  -- what a kind of deeds has brought today

    -- people
    formername = "name:s endTime",  -- letters to it still reach him until then

    -- payments and gifts
    paygrowplan = "tmplId",
    actPoint = "comesTime",  -- of a point that was under way when the day's first purchase moved freshTime
    payorder = "buyerId tmplId money paidTime deliveredTime",
    earlierorder = "account:s tmplId",  -- of the server before this one
    giftcodeused = "pack times",
    partnergift = "time",
    ledback = "fromTask",  -- to tasks that he had passed over
    lookedback = "time",  -- whether there were any
    aimbegun = "time",  -- when the goals of a lord's first seven days did

    -- armies
    unseenend = "won leader:s place:s",  -- of his latest fight that ended without him
    raid = "raids",  -- that he has led
    dsArmy = "armyPlayerId",
    dsArmyteam = "armyPlayerId description:s raidEndTime",  -- the last of the raid against which an ally's team stands there

    -- the war
    dsplayerinfo = "warWaitUntil",  -- who left a season early
    waractivity = "nextTime",  -- when an event begins or ends
    cityjewelstatus = "nextTime",
    cityjeweltaken = "takenPlayerId",
    warcastellan = "incomeTime",
    wartreasure = "wishTime",  -- when he may make the next wish
    warcastellanteam = "teamId description:s",
    warpathbreak = "own",
    warcitybattle = "turnTime",
    warcitygatebattle = "turnTime atkEndTime",
    warbattleteam = "winTimes",
    warcityfight = "battleId attacker defender startTime record:s",  -- the one that runs
    warcamunionapply = "applyPlayerId",

    -- lords whom the server plays itself: when they do something next and collect their yields, and the hours in which they are awake
    played = "next collects wakes sleeps",
    invited = "time",  -- into an alliance by one of them
    greeted = "welcomed level title reignsUntil helped thanked",  -- what they have praised and thanked him for
    guildnote = "notePlayerId",
}
