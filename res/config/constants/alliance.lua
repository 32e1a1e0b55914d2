-- Rules of alliances, and the kinds of notices in their feeds.
{
    -- Devotion that players earn by helping with a building, giving a loan or sending a red packet. The first line is devotion to the country, the
    -- second one devotion to the alliance, which players also earn by helping in a raid.
    Country_DevoteHelp = 1, Country_DevoteBorrowLend = 20, Country_DevoteRed = 20,
    Guild_Devote = {help = 10, red = 100, lend = 100, assist = 50},

    Country_RedTotleGold = 100,  -- diamonds in a packet
    Country_FeedTime = 86400,    -- lifetime of red packets and loans in the feed, in seconds
    Country_HelpShare = 0.02,    -- share of the construction time that each help saves
    Guild_FreeCreateAmount = 10,  -- founding the first ten alliances of a realm is free

    Guild_TalkKick = 1, Guild_TalkJoin = 2, Guild_TalkUp = 3, Guild_TalkDown = 4, Guild_TalkLeave = 5, Guild_TalkBePresident = 6,
    Guild_TalkApproveJoin = 7, Guild_TalkInviteJoin = 8, Guild_TalkMoveCityStart = 9, Guild_TalkMoveCitySucc = 10, Guild_TalkMoveCityStop = 11,
    Guild_TalkMoveCityFail = 12, Guild_TalkCityLost = 13,
}
