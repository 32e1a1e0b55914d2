// The best lords of the realm, by level and by the greatest power that their teams ever had.
#include "devserver/economy.h"
#include "devserver/server.h"
#include "message/player.h"
#include "row/player.h"
#include "rules/army/soldiermanager.h"

namespace dev {
namespace {

const OnChange power{{"team", "teamsoldier", "soldier", "hero", "heroskill", "herotalent", "heroequip",
                      "equip", "equipExAttr", "equipSymbol", "attrschool", "soldierUniteSkill", "player"},
                     [](Lord& lord) {
    if (auto* info = lord.FindOne<row::dsplayerinfo>())
        info->Set({.teamFightPowerHistroy = std::max(info->teamFightPowerHistroy(),
                                                     static_cast<int64_t>(Soldiers().GetLordFightPower()))});
}};

// Sends all rows of the ranking, even unchanged ones, since the client has deleted
// those of the level ranking.
const OnRequest request{[](Lord& lord, const request::Rank_Request& request) {
    constexpr size_t most = 100;
    const bool byLevel = request.tag == "rankLevel";
    Require(byLevel || request.tag == "rankFightPowerHistroy", "没有这个排行榜");
    using Place = std::tuple<int64_t, int64_t, int64_t>;  // in a tie, the older lord ranks higher
    std::vector<std::pair<Place, Lord*>> lords;
    for (Lord* other : lord.realm().Lords()) {
        const auto& player = other->FindOrThrow<record::player>();
        const auto& info = other->FindOrThrow<row::dsplayerinfo>();
        if (info.name().empty()) continue;
        const Place place = byLevel ? Place(-player.level(), -player.exp(), other->playerId())
                                    : Place(-info.teamFightPowerHistroy(), 0, other->playerId());
        lords.emplace_back(place, other);
    }
    std::sort(lords.begin(), lords.end());
    for (size_t i = 0; i < std::min(most, lords.size()); ++i) {
        Lord& other = *lords[i].second;
        const auto& info = other.FindOrThrow<row::dsplayerinfo>();
        lord.SendToClient(request.tag, {{"dataId", other.playerId()},
                                        {"rank", static_cast<int64_t>(i + 1)},
                                        {"rankPlayerId", other.playerId()},
                                        {"rankPlayerName", info.name()},
                                        {"rankPlayerLevel", other.FindOrThrow<record::player>().level()},
                                        {"countryId", info.countryId()},
                                        {"fightPowerHistroy", info.teamFightPowerHistroy()}});
    }
}};

}  // namespace
}  // namespace dev
