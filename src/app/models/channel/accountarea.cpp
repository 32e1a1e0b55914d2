#include "app/models/channel/accountarea.h"

#include "app/models/channel/channelmanager.h"
#include "app/models/login/savedlogin.h"
#include "app/models/screens.h"
#include "packages/mvc/viewargs.h"
#include "rules/tables/settings.h"

namespace {

constexpr const char* key = "gameSvrGrp";

void ApplyAreaToSettings(const std::string& channel, int area) {
    const std::string host = SettingText("AREA_ACCOUNT_HOST"),
                      other = ChannelManager::GetRequiredSetting("AREA_1_ACCOUNT_HOST").RawText();
    for (const char* name :
         {"PLATFORM_LOGINURL", "PLATFORM_PAYURL", "PLATFORM_PAYCANCELURL", "PLATFORM_PAYCOMMITURL"}) {
        script::Table addresses = Setting(name).AsTable();
        std::string address = addresses.Text(channel);
        size_t at = address.find(host);
        if (area == 1 && !other.empty() && at != std::string::npos)
            addresses.Set(channel, address.replace(at, host.size(), other));
    }
    script::Function tell = script::Function::Native([area](script::Args) { return script::Value(area); });
    for (const char* name : {"PLATFORM_LOGINPARAM", "PLATFORM_PAYURLPARAM", "PLATFORM_PAYCANCELURLPARAM",
                             "PLATFORM_PAYCOMMITPARAM"})
        if (script::Table map = Setting(name).AsTable().Sub(channel)) map.Set("serverId", tell);
}

}  // namespace

std::optional<int> AccountArea::SavedArea() {
    std::string saved = GetLoginParam(key);
    if (saved != "0" && saved != "1") return {};
    return saved == "1" ? 1 : 0;
}

void AccountArea::Save(int area) { SetLoginParams({{key, base::KeyValue{std::to_string(area), true}}}); }

bool AccountArea::ApplyOrAskForArea(const std::string& channel, Kept<void()> chosen) {
    if (gameSvrGrp || !Channel().UsesAccountServer("AREA_ACCOUNT_HOST")) return true;
    if (auto saved = SavedArea()) {
        gameSvrGrp = saved;
        ApplyAreaToSettings(channel, *saved);
        return true;
    }
    if (IsShown("uiplatselectarealogin")) return false;
    Screens().createView("uiplatselectarealogin",
                         {ViewArg([this, channel, chosen = std::move(chosen)](script::Args args) {
                             int area = args[0].Int() == 1 ? 1 : 0;
                             gameSvrGrp = area;
                             Save(area);
                             ApplyAreaToSettings(channel, area);
                             chosen();
                         })});
    return false;
}
