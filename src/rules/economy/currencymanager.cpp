#include "rules/economy/currencymanager.h"

#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"

namespace {
const ManagerClass<CurrencyManager> currencyManager{"currency.currencymanager"};
}

namespace {

struct CurrencyInfo {
    const char* key;
    int quality;
};
constexpr CurrencyInfo currencies[] = {{"gold", 5},   {"coin", 1},        {"wood", 1},     {"stone", 1},
                                       {"iron", 1},   {"crystal", 3},     {"skillExp", 3}, {"actionpt", 3},
                                       {"token", 3},  {"soldierium", 5},  {"honor", 2},    {"achieve", 4},
                                       {"silver", 1}, {"challengeNum", 0}};

script::Table CurrencyTypes() {
    using namespace CURRENCY_TYPE;
    return script::Table::New({{"RMB", RMB},
                               {"Coin", Coin},
                               {"Wood", Wood},
                               {"Stone", Stone},
                               {"Iron", Iron},
                               {"Crystal", Crystal},
                               {"SkillExp", SkillExp},
                               {"ActionPt", ActionPt},
                               {"Token", Token},
                               {"Soldierium", Soldierium},
                               {"Honor", Honor},
                               {"Achieve", Achieve},
                               {"Silver", Silver},
                               {"ChallengeNum", ChallengeNum}});
}

std::vector<std::string> CurrencyNames() {
    std::vector<std::string> names;
    for (const CurrencyInfo& currency : currencies) names.push_back(currency.key);
    return names;
}

}  // namespace

const char* CURRENCY_NAME(int64_t type) {
    return type >= 1 && type <= static_cast<int>(std::size(currencies)) ? currencies[type - 1].key : nullptr;
}

std::string CurrencyIcon(int64_t type) {
    const char* key = CURRENCY_NAME(type);
    return key ? std::string("currency/") + key : "";
}

double CurrencyManager::GetCurrency(int64_t type) {
    const char* key = CURRENCY_NAME(type);
    auto player = key ? OneRecord<record::player>() : nullptr;
    return player ? player->Number(key) : 0;
}

std::string CurrencyManager::GetCurrencyName(int64_t type) {
    const char* key = CURRENCY_NAME(type);
    return key ? GetDesc(key) : std::string();
}

std::string CurrencyManager::GetCurrencyGotoDesc(int64_t type) {
    const char* key = CURRENCY_NAME(type);
    return key ? GetDesc(key + std::string("_gotodesc")) : std::string();
}

int CurrencyManager::GetCurrencyTypeByName(std::string_view key) {
    for (int type = 1; const char* name = CURRENCY_NAME(type); ++type)
        if (key == name) return type;
    return 0;
}

int CurrencyManager::GetCurrencyQuality(int64_t type) {
    return CURRENCY_NAME(type) ? currencies[type - 1].quality : 0;
}

const script::Methods* CurrencyManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    using script::Value;
    static const script::Methods methods{
        {"CURRENCY_TYPE", Field<&CurrencyTypes>},
        {"CURRENCY_NAME", Field<&CurrencyNames>},
        {"GetCurrency",  // nil for an unknown currency
         Method<[](int type) {
             return CURRENCY_NAME(type) ? Value(Currencies().GetCurrency(type)) : Value();
         }>},
        {"CheckCurrency", Method<&CurrencyManager::CheckCurrency>},
        {"GetCurrencyName", Method<&CurrencyManager::GetCurrencyName>},
        {"GetCurrencyGotoDesc", Method<&CurrencyManager::GetCurrencyGotoDesc>},
        {"GetCurrencyTypeByName", Method<&CurrencyManager::GetCurrencyTypeByName>},
        {"GetCurrencyQuality", Method<&CurrencyManager::GetCurrencyQuality>},
        {"GetCurrencyString", Method<&CurrencyManager::GetCurrencyString>},
        {"GetCurrencyTotleString", Method<&CurrencyManager::GetCurrencyTotleString>},
    };
    return &methods;
}
