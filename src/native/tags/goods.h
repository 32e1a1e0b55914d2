// Message tags of items, equipment, shops and events, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    Mgr_Item = 8704,
    Item_CreateItem = Mgr_Item + 1,
    Item_ViewItem = Mgr_Item + 2,
    Item_UseItem = Mgr_Item + 3,

    Mgr_ActPoint = 11264,
    ActPint_Buy = Mgr_ActPoint + 1,

    Mgr_Activity = 14336,
    Activity_BigWheel_GetTimesReward = Mgr_Activity + 1,
    Activity_BigWheel_ReqWheel = Mgr_Activity + 2,
    Activity_DailySellBuy = Mgr_Activity + 3,
    Activity_FaceBookReward = Mgr_Activity + 4,
    Activity_FirstPay = Mgr_Activity + 5,
    Activity_GetActPointDrop = Mgr_Activity + 6,
    Activity_GetMonthReward = Mgr_Activity + 7,
    Activity_GetRechargeReweard = Mgr_Activity + 8,
    Activity_GiftCode = Mgr_Activity + 9,
    Activity_GreateValue_Buy = Mgr_Activity + 10,
    Activity_JingDongCard = Mgr_Activity + 11,
    Activity_Online_GetDinnerReward = Mgr_Activity + 12,
    Activity_PayGrowPlan = Mgr_Activity + 13,
    Activity_SignIn = Mgr_Activity + 14,
    Activity_TempPay = Mgr_Activity + 15,
    Activity_TempPayComplete = Mgr_Activity + 16,
    Activity_YuChongZhiReward = Mgr_Activity + 17,
    Activity_ofoReward = Mgr_Activity + 18,

    Mgr_Shop = 14592,
    Shop_Refresh = Mgr_Shop + 1,
    Shop_Request = Mgr_Shop + 2,
    Shop_Buy = Mgr_Shop + 10,

    Mgr_Equip = 15104,
    Equip_AckRandTmpl = Mgr_Equip + 1,
    Equip_Build = Mgr_Equip + 2,
    Equip_Build_Get = Mgr_Equip + 3,
    Equip_Build_OpenForgePos = Mgr_Equip + 4,
    Equip_Build_Speed = Mgr_Equip + 5,
    Equip_Dissolve = Mgr_Equip + 6,
    Equip_DissolveEx = Mgr_Equip + 7,
    Equip_Equip = Mgr_Equip + 8,
    Equip_GradeRandTmpl = Mgr_Equip + 9,
    Equip_RandChart = Mgr_Equip + 10,
    Equip_RandExAttr = Mgr_Equip + 11,
    Equip_RandExAttrSave = Mgr_Equip + 12,
    Equip_SymbolInlay = Mgr_Equip + 13,
    Equip_SymbolRemove = Mgr_Equip + 14,

    Mgr_Vendor = 18432,
    Vendor_Buy = Mgr_Vendor + 1,
};

}  // namespace MSG_TAG
