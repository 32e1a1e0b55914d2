// Message tags of alliances, mail, chat and rankings, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    Mgr_Guild = 12032,
    Guild_All = Mgr_Guild + 1,
    Guild_ApplyOpt = Mgr_Guild + 2,
    Guild_ApplyShow = Mgr_Guild + 3,
    Guild_ApplySkip = Mgr_Guild + 4,
    Guild_Change = Mgr_Guild + 5,
    Guild_Create = Mgr_Guild + 6,
    Guild_Join = Mgr_Guild + 7,
    Guild_MemInvite = Mgr_Guild + 8,
    Guild_MemRecommondReq = Mgr_Guild + 9,
    Guild_Member = Mgr_Guild + 10,
    Guild_NoteDelete = Mgr_Guild + 11,
    Guild_NoteShow = Mgr_Guild + 12,
    Guild_NoteWrite = Mgr_Guild + 13,
    Guild_Request = Mgr_Guild + 14,
    Guild_TakeDevoteChest = Mgr_Guild + 15,
    Guild_TalkCreate = Mgr_Guild + 16,
    Guild_TalkRequest = Mgr_Guild + 17,

    Mgr_Mail = 12288,
    Mail_Delete = Mgr_Mail + 1,
    Mail_Detail = Mgr_Mail + 2,
    Mail_DsDelete = Mgr_Mail + 3,
    Mail_DsRequest = Mgr_Mail + 4,
    Mail_DsTake = Mgr_Mail + 5,
    Mail_Read = Mgr_Mail + 6,
    Mail_Request = Mgr_Mail + 7,
    Mail_Take = Mgr_Mail + 8,
    Mail_Write = Mgr_Mail + 9,

    Mgr_Talk = 13056,
    Talk_Send = Mgr_Talk + 1,

    Mgr_Rank = 14080,
    Rank_Request = Mgr_Rank + 1,

    Mgr_Country = 15872,
    Country_BorrowCancel = Mgr_Country + 1,
    Country_BorrowCreate = Mgr_Country + 2,
    Country_BorrowLend = Mgr_Country + 3,
    Country_ChangeDesc = Mgr_Country + 4,
    Country_HelpAllMember = Mgr_Country + 5,
    Country_HelpCreate = Mgr_Country + 6,
    Country_HelpMember = Mgr_Country + 7,
    Country_RedCreate = Mgr_Country + 8,
    Country_RedRob = Mgr_Country + 9,
    Country_Request = Mgr_Country + 10,
};

}  // namespace MSG_TAG
