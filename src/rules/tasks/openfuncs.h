#pragma once
#include <cstdint>
#include <functional>
#include <set>

// Features that the player unlocks during the game.
enum FuncDef : int {
    FuncDef_City = 1,
    FuncDef_Transport,
    FuncDef_Hero,
    FuncDef_HomeWork,
    FuncDef_AimTask,
    FuncDef_Tavern,
    FuncDef_Barrack,
    FuncDef_HeroTrain,
    FuncDef_HeroSacrifice,
    FuncDef_GatherWork,
    FuncDef_HeroExchange,
    FuncDef_CountryShop,
    FuncDef_CountryWarShop,
    FuncDef_SoldierReset,
    FuncDef_Arena
};

std::set<int64_t> IdsOfOpenFuncs();  // according to the player's records
bool IsFuncOpen(int64_t funcId);
// Returns whether the unlocking of a feature was shown. Set by the client, where a feature is open only
// after that.
std::function<bool(int64_t funcId)>& FuncShownCheck();
