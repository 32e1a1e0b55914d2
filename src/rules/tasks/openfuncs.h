#pragma once
#include <cstdint>
#include <functional>
#include <set>

// Functions of the game that open with the player's progress.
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

std::set<int64_t> OpenFuncs();  // by the player's records
bool IsFuncOpen(int64_t funcId);
// On the client a function is open once its unlocking was shown.
std::function<bool(int64_t funcId)>& WasFuncShown();
