-- Rules of alliances, and the kinds of notices that stand in their feeds.
{
    -- Devotion to the country for a building helped, a loan given and a packet sent; to the alliance, also for help in a raid.
    Country_DevoteHelp = 1, Country_DevoteBorrowLend = 20, Country_DevoteRed = 20,
    Guild_Devote = {help = 10, red = 100, lend = 100, assist = 50},

    Country_RedTotleGold = 100,  -- diamonds in a packet
    Country_FeedTime = 86400,    -- seconds for which a packet or a loan stands in the feed
    Country_HelpShare = 0.02,    -- of a work's whole time, that one help takes off
    Guild_FreeCreateAmount = 10,  -- the realm's first alliances cost nothing

    Guild_TalkKick = 1, Guild_TalkJoin = 2, Guild_TalkUp = 3, Guild_TalkDown = 4, Guild_TalkLeave = 5, Guild_TalkBePresident = 6,
    Guild_TalkApproveJoin = 7, Guild_TalkInviteJoin = 8, Guild_TalkMoveCityStart = 9, Guild_TalkMoveCitySucc = 10, Guild_TalkMoveCityStop = 11,
    Guild_TalkMoveCityFail = 12, Guild_TalkCityLost = 13,
}
