// Message tags of heroes, soldiers, teams and fights, shared with the game server.
// A tag is its manager's base plus an offset; never change one.
#pragma once

namespace MSG_TAG {

enum : int {
    Mgr_Combat = 9472,
    Combat_DebugCheckLog = Mgr_Combat + 1,
    Combat_End = Mgr_Combat + 2,
    Combat_Record = Mgr_Combat + 3,
    Combat_RoundEnd = Mgr_Combat + 4,
    Combat_RoundStart = Mgr_Combat + 5,
    Combat_Start = Mgr_Combat + 6,
    Combat_TeamInfo = Mgr_Combat + 7,
    Combat_TinyRoundResult = Mgr_Combat + 8,

    Mgr_Hero = 9984,
    Hero_DeleteSkill = Mgr_Hero + 1,
    Hero_ExSkillUpgradeLv = Mgr_Hero + 2,
    Hero_HeroSacrifice = Mgr_Hero + 3,
    Hero_LearnSkill = Mgr_Hero + 4,
    Hero_SelectSkill = Mgr_Hero + 5,
    Hero_SoulCombine = Mgr_Hero + 6,
    Hero_TalendRand = Mgr_Hero + 7,
    Hero_TalendRandAck = Mgr_Hero + 8,
    Hero_Train = Mgr_Hero + 9,
    Hero_TrainComplete = Mgr_Hero + 10,
    Hero_TrainCrash = Mgr_Hero + 11,
    Hero_UpgradeStar = Mgr_Hero + 12,
    Hero_UseExpItem = Mgr_Hero + 13,

    Mgr_Soldier = 10496,
    Soldier_Accele = Mgr_Soldier + 1,
    Soldier_Build = Mgr_Soldier + 2,
    Soldier_Buy = Mgr_Soldier + 3,
    Soldier_InstantBuild = Mgr_Soldier + 4,
    Soldier_LevelUpgrade = Mgr_Soldier + 5,
    Soldier_Reset = Mgr_Soldier + 6,
    Soldier_StarUpgrade = Mgr_Soldier + 7,
    Soldier_UnitedSkill = Mgr_Soldier + 8,

    Mgr_Team = 10752,
    Team_AddMultSoldier = Mgr_Team + 1,
    Team_AddSoldier = Mgr_Team + 2,
    Team_ChangePos = Mgr_Team + 3,
    Team_Create = Mgr_Team + 4,
    Team_Destroy = Mgr_Team + 5,
    Team_HomeSoldierUpLv = Mgr_Team + 6,
    Team_RemoteSoldier = Mgr_Team + 7,
    Team_SoldierUpLv = Mgr_Team + 8,
    Team_Swap = Mgr_Team + 9,

    Mgr_CdShop = 15360,
    BarrackShop_ItemBuy = Mgr_CdShop + 1,
    BarrackShop_Refresh = Mgr_CdShop + 2,
    BarrackShop_Request = Mgr_CdShop + 3,
    WarShop_Buy = Mgr_CdShop + 4,
    WarShop_CdClear = Mgr_CdShop + 5,

    Mgr_ExTavern = 18176,
    ExTavern_Gamble = Mgr_ExTavern + 1,
};

}  // namespace MSG_TAG
