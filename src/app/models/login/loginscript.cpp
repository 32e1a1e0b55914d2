// What scripts can use of the login manager. They have no access to saved logins and web requests.
#include "app/controls/reports.h"
#include "app/models/channel/channelmanager.h"
#include "app/models/channel/gamedata.h"
#include "app/models/channel/platparam.h"
#include "native/network.h"
#include "native/ordersign.h"
#include "rules/records/records.h"

namespace {

// Scripts see only the values that screens need, since the others include passwords and tokens.
script::Table PlatformInfo() {
    const ChannelManager::PlatformInfo& info = Channel().platformInfo;
    script::Table params = script::Table::New();
    for (const char* name : {"platName", "version", "platSupport", "isguest", "autoLogin", "isWXInstalled"})
        params.Set(name, info.params[name]);
    return script::Table::New({{"status", info.status},
                               {"curOpt", info.curOpt},
                               {"lastOpt", info.lastOpt},
                               {"lastErr", info.lastErr},
                               {"loginSta", GetManager<LoginManager>().loginSta},
                               {"params", params}});
}

}  // namespace

const script::Methods* LoginManager::ScriptMethods() const {
    using script::Args;
    using script::Field;
    using script::Method;
    using script::Object;
    static const script::Methods methods{
        {"connectStatus", Field<[] { return static_cast<int>(GetManager<LoginManager>().connectStatus); }>},
        {"ipAddr", Field<&LoginManager::ipAddr>},
        {"port", Field<&LoginManager::port>},
        {"lockReset", script::Variable<&LoginManager::lockReset>},
        {"testServer", Field<[] { return Hooks().testServer; }>},
        {"cltVersion", Field<&LoginManager::cltVersion>},
        {"platformInfo", Field<&PlatformInfo>},
        {"isExamine", Field<[] { return Channel().isExamine; }>},
        {"gameSvrGrp", Field<[] { return Channel().area.gameSvrGrp; }>},
        {"Connect",  // without an address, connects to the last one
         Method<[](const std::optional<std::string>& ip, std::optional<int> port) {
             LoginManager& login = GetManager<LoginManager>();
             ip ? login.Connect(*ip, port.value_or(login.port)) : login.Connect();
         }>},
        {"Login", Method<&LoginManager::Login>},
        {"DoDisConnect", Method<&LoginManager::DoDisConnect>},
        {"GetFirstScene", Method<&LoginManager::GetFirstScene>},
        {"Reset", Method<&LoginManager::Reset>},
        {"DoReturnToLoginScene", Method<&LoginManager::DoReturnToLoginScene>},
        {"ReportBug", Method<&LoginManager::ReportBug>},
        {"IsUsePlatform", Method<[] { return Channel().IsUsePlatform(); }>},
        {"usePlatform", script::Variable<[] { return Channel().IsUsePlatform(); },
                                         [](bool use) { Channel().SetUsePlatform(use); }>},
        {"DoPlatformOpt", Method<[](int operation, const script::Table& params) {
             Channel().DoPlatformOpt(operation, params);
         }>},
        {"SavePlatParam", Method<[](const script::Table& values) { Channel().SavePlatParam(values); }>},
        {"GetNetWorkStatus", Method<[] { return static_cast<int>(NetWork::getInstance()->GetStatus()); }>},
        {"GetPlatParam",  // the map, then the sources of its values
         [](Object&, Args a) {
             std::vector<script::Table> sources;
             for (const script::Value& source : a.From(1)) sources.push_back(source.AsTable());
             return GetPlatParam(a[0].AsTable(), sources);
         }},
        {"doHttpRequest", Method<[] { Channel().SendWebLogin(); }>},
        {"Payment", Method<[](const script::Table& purchase) { Channel().Payment(purchase); }>},
        {"GatherGameData", Method<&GatherGameData>},
        {"OrderSign", Method<[](int64_t product, int64_t priceInCents) {
             return static_cast<int64_t>(OrderSign(PlayerId(), product, priceInCents,
                                                   ChannelManager::GetRequiredSetting("ORDER_KEY").Int()));
         }>},
    };
    return &methods;
}
