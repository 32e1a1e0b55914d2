-- Rules of alliances, and the kinds of notices that stand in their feeds.
{
    Country_DevoteHelp = 1,

    Guild_TalkKick = 1, Guild_TalkJoin = 2, Guild_TalkUp = 3, Guild_TalkDown = 4, Guild_TalkLeave = 5, Guild_TalkBePresident = 6,
    Guild_TalkApproveJoin = 7, Guild_TalkInviteJoin = 8, Guild_TalkMoveCityStart = 9, Guild_TalkMoveCitySucc = 10, Guild_TalkMoveCityStop = 11,
    Guild_TalkMoveCityFail = 12, Guild_TalkCityLost = 13,
}
