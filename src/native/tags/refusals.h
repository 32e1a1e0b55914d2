// How the game server refuses a request: nearly always by an error text at the beginning of the reply, which
// the player sees in red. The exceptions are listed here.
#pragma once
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "native/tags/session.h"
#include "native/tags/tasks.h"
#include "native/tags/war.h"

enum class Refusal {
    FirstText,
    TextAndWord,  // an error text, followed by the word that isn't allowed
    FourthText,  // the three texts before it are errors of single fields
    ReportOfField,  // a count of errors, each with a field's number and a text
    Notice  // a `MsgError` message, shown as a floating notice, since the reply has no place for an error
};

// clang-format off
// Requests without a reply.
constexpr bool HasNoReply(int tag) {
    using namespace MSG_TAG;
    switch (tag) {
        case Activity_ofoReward: case Arena_Rank: case BarrackShop_Request: case Base_ClientChangeData:
        case Base_ClientChangeDsData: case Base_LsTempData: case Building_GiveUpOccupy: case Cheat_ModifyData:
        case Combat_End: case Combat_RoundStart: case Guide_Complete: case Home_BarrackExchange: case Item_ViewItem:
        case Liveness_Open: case Mail_Read: case Map_CollectTreasureBox: case Map_InCity: case Map_PosMove:
        case Mgr_Raid: case Team_Swap: case War_Frist_OpenView: case War_GiveupCityPower:
        case War_Guide_OverCameraGuide: case War_Leave: case War_MoveCity: case War_PathBreakOpenAnima:
        case War_SeeScreen: case War_VisitCity: case War_WarTreasure_ConfirmRefreshTreasure:
        case War_WarTreasure_Refresh:
            return true;
        default: return false;
    }
}

constexpr Refusal RefusalOf(int tag) {
    using namespace MSG_TAG;
    switch (tag) {
        case Mail_Write: return Refusal::TextAndWord;
        case Guild_Create: return Refusal::FourthText;
        case Guild_Change: return Refusal::ReportOfField;

        // Any reply means success.
        case ActPint_Buy: case Activity_SignIn: case Activity_TempPay: case Activity_TempPayComplete:
        case BarrackShop_Refresh: case Building_BootCampBuy: case Building_BrushCombat: case Building_Occupy:
        case Building_OutpostOpen: case Building_ReplaceOccupy: case Building_Transfer: case Equip_Equip:
        case Guild_All: case Guild_NoteShow: case Guild_Request: case Mail_Delete: case Mail_Detail:
        case Mail_DsDelete: case Mail_DsTake: case Mail_Take: case Plot_Complete: case Raid_SetProtect:
        case Task_Complete: case Team_AddSoldier: case Team_ChangePos: case Team_RemoteSoldier: case WarGuide_End:
        case WarGuide_Start: case War_CityBattleEnter: case War_CityBattleLeave: case War_ClearBuildCd:
        case War_Guide_CityBattleEnter: case War_LostCityRank: case War_ReqAutoBattle: case War_SelectCountryInfo:
        case War_UpgradeChariot: case War_ViewActivityScore: case War_VisitCountryOnce:
            return Refusal::Notice;

        // The reply begins with the results.
        case Activity_BigWheel_ReqWheel: case Combat_DebugCheckLog: case Guild_MemRecommondReq: case Guild_TalkRequest:
        case Home_BarrackDraw: case Home_Tavern: case Mail_DsRequest: case Mail_Request: case MsgTpChannelLogin:
        case Base_TimeSync: case War_WaitPlayerAmount:
            return Refusal::Notice;

        default: return HasNoReply(tag) ? Refusal::Notice : Refusal::FirstText;
    }
}
// clang-format on
