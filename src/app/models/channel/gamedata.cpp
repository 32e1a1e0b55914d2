#include "app/models/channel/gamedata.h"

#include "app/models/channel/channelmanager.h"
#include "app/models/channel/platparam.h"
#include "app/models/channel/signature.h"
#include "app/models/screens.h"
#include "base/log.h"
#include "engine/http.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/currencymanager.h"
#include "script/json.h"

namespace {

std::string WarName(const record::dsplayerinfo& info) {
    constexpr int64_t ownBits = (1 << 28) - 1, offset = 10000000;
    int64_t war = info.warCampaignId() & ownBits;
    if (Channel().UsesAccountServer("WARNAME_OFFSET_HOST")) war += offset;
    return std::to_string(war);
}

// Sends a signed report to an external platform. Only one channel needs this.
void SendSignedReport(const script::Table& report) {
    std::string text = script::WriteJson(report);
    const std::string key = ChannelManager::GetRequiredSetting("REPORT_KEY").RawText(),
                      address = ChannelManager::GetRequiredSetting("REPORT_ADDRESS").RawText();
    if (key.empty() || address.empty()) return;
    const std::string signature = DoBase64_HMACSHA1(key, text);
    engine::SendHttp({.address = address, .body = text, .headers = {"Authorization:" + signature}},
                     [](const engine::HttpReply& reply) {
                         if (reply.status != 200)
                             return TellPlayer(
                                 "http commit data failed : response " + std::to_string(reply.status), false);
                         script::Value result = ReadJsonReply(reply)["ret"];
                         if (result.IsNil() || result.Int(-1) != 0)
                             TellPlayer("http commit data failed : " + reply.body, false);
                     });
}

}  // namespace

void AddCurrencyFields(script::Table values) {
    for (int type = CURRENCY_TYPE::RMB; CURRENCY_NAME(type); ++type) {
        std::string number = std::to_string(type);
        values.Set("currency_" + number, Currencies().GetCurrency(type));
        values.Set("currencyName_" + number, Currencies().GetCurrencyName(type));
    }
    double power = 0;
    for (const auto& team : AllRecords<record::team>()) power += Soldiers().GetTeamFightPower(team->dataId());
    values.Set("totalFightPower", power);
}

namespace {

void SendGameData(int kind, const script::Value& moneyNum, const script::Value& itemName,
                  const script::Value& itemNumber, const script::Value& itemPrice) {
    ChannelManager& channel = Channel();
    if (!channel.IsUsePlatform()) return;
    script::Table map = channel.ChannelSetting("PLATFORM_GAMEDATA").AsTable();
    script::Function wants = channel.ChannelSetting("PLATFORM_CHECKGAMEDATA").AsFunction();
    if (!map || (wants && !wants(kind).IsTrue())) return;
    auto player = OneRecord<record::player>();
    auto info = OneRecord<record::dsplayerinfo>({.infoPlayerId = PlayerId()});
    if (!player || !info) return;
    script::Table source = script::Table::New({{"smTp", kind},
                                               {"moneyNum", moneyNum},
                                               {"itemName", itemName},
                                               {"itemNumber", itemNumber},
                                               {"itemPrice", itemPrice},
                                               {"playerId", PlayerId()},
                                               {"playerName", player->name()},
                                               {"playerLevel", player->level()},
                                               {"playerCreateTime", player->createTime()},
                                               {"warName", WarName(*info)}});
    AddCurrencyFields(source);
    script::Table report = GetPlatParam(map, {source, channel.platformInfo.params});
    if (channel.ChannelName() == "yarrowin")
        SendSignedReport(report);
    else
        channel.SendPlatformMsg(OptTp_UserInfo, report);
}

}  // namespace

// An error in the channel's tables must not stop logins and logouts, which also send reports.
void GatherGameData(int kind, const script::Value& moneyNum, const script::Value& itemName,
                    const script::Value& itemNumber, const script::Value& itemPrice) {
    base::RunGuarded("channel's report",
                     [&] { SendGameData(kind, moneyNum, itemName, itemNumber, itemPrice); });
}
