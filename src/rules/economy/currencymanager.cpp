#include "rules/economy/currencymanager.h"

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

}  // namespace

const char* CURRENCY_NAME(int type) {
    return type >= 1 && type <= static_cast<int>(std::size(currencies)) ? currencies[type - 1].key : nullptr;
}

double CurrencyManager::GetCurrency(int64_t type) {
    const char* key = CURRENCY_NAME(static_cast<int>(type));
    RecordPtr player = key ? OneRecord("player") : nullptr;
    return player ? player->Number(key) : 0;
}

std::string CurrencyManager::GetCurrencyName(int64_t type) {
    const char* key = CURRENCY_NAME(static_cast<int>(type));
    return key ? GetDesc(key) : std::string();
}

std::string CurrencyManager::GetCurrencyGotoDesc(int64_t type) {
    const char* key = CURRENCY_NAME(static_cast<int>(type));
    return key ? GetDesc(key + std::string("_gotodesc")) : std::string();
}

int CurrencyManager::GetCurrencyTypeByName(std::string_view key) {
    for (int type = 1; const char* name = CURRENCY_NAME(type); ++type)
        if (key == name) return type;
    return 0;
}

int CurrencyManager::GetCurrencyQuality(int64_t type) {
    return CURRENCY_NAME(static_cast<int>(type)) ? currencies[type - 1].quality : 0;
}

const script::Methods* CurrencyManager::ScriptMethods() const {
    static const script::Methods methods{
        {"GetCurrency", script::Method<&CurrencyManager::GetCurrency>},
        {"CheckCurrency", script::Method<&CurrencyManager::CheckCurrency>},
        {"GetCurrencyName", script::Method<&CurrencyManager::GetCurrencyName>},
        {"GetCurrencyTypeByName", script::Method<&CurrencyManager::GetCurrencyTypeByName>},
        {"GetCurrencyString", script::Method<&CurrencyManager::GetCurrencyString>},
        {"GetCurrencyTotleString", script::Method<&CurrencyManager::GetCurrencyTotleString>},
    };
    return &methods;
}

script::Value CurrencyManager::ScriptGet(std::string_view name) {
    static const script::Table types = script::Table::New({{"RMB", 1},
                                                           {"Coin", 2},
                                                           {"Wood", 3},
                                                           {"Stone", 4},
                                                           {"Iron", 5},
                                                           {"Crystal", 6},
                                                           {"SkillExp", 7},
                                                           {"ActionPt", 8},
                                                           {"Token", 9},
                                                           {"Soldierium", 10},
                                                           {"Honor", 11},
                                                           {"Achieve", 12},
                                                           {"Silver", 13},
                                                           {"ChallengeNum", 14}});
    return name == "CURRENCY_TYPE" ? script::Value(types) : script::Value();
}
