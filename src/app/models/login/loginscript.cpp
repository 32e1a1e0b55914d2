// What data texts call by the login manager's name.
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "native/ordersign.h"
#include "rules/records/records.h"
#include "rules/tables/settings.h"

const script::Methods* LoginManager::ScriptMethods() const {
    using script::Args;
    using script::Object;
    using script::Value;
    static const script::Methods methods{
        {"IsUsePlatform", [](Object&, Args) { return Value(Channel().IsUsePlatform()); }},
        {"DoPlatformOpt",
         [](Object&, Args a) {
             return Channel().DoPlatformOpt(static_cast<int>(a[0].Int()), a[1].AsTable()), Value();
         }},
        {"PreparePayment", [](Object&, Args) { return Value(Channel().PreparePayment()); }},
        {"Payment", [](Object&, Args a) { return Channel().Payment(a[0].AsTable()), Value(); }},
        {"GatherGameData",
         [](Object&, Args a) {
             return GatherGameData(static_cast<int>(a[0].Int()), a[1], a[2], a[3], a[4]), Value();
         }},
        {"DoReturnToLoginScene", script::Method<&LoginManager::DoReturnToLoginScene>},
        // product, price in cents
        {"OrderSign",
         [](Object&, Args a) {
             return Value(static_cast<int64_t>(
                 OrderSign(PlayerId(), a[0].Int(), a[1].Int(), Setting("ORDER_KEY").Int())));
         }},
    };
    return &methods;
}

script::Value LoginManager::ScriptGet(std::string_view name) {
    if (name == "isExamine") return Channel().isExamine;
    if (name == "gameSvrGrp")
        return Channel().area.gameSvrGrp ? script::Value(*Channel().area.gameSvrGrp) : script::Value();
    return ManagerBase::ScriptGet(name);
}
