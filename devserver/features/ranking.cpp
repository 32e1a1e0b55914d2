// Player rankings: a few lords of this server, and the player himself among them.
#include <algorithm>

#include "devserver/economy.h"
#include "native/msgtag.h"

namespace dev {
namespace {

struct Ranked {
    int64_t id;
    std::string name;
    int64_t level, country, fightPower;
};

std::vector<Ranked> Lords(Lord& lord) {
    World& world = lord;
    const Row& player = world.Must("player", {{"dataId", lord.playerId()}});
    const Row& info = world.Must("dsplayerinfo", {{"infoPlayerId", lord.playerId()}});
    return {{1, "铁血丹心", 30, 1, 128000},
            {2, "北境之狼", 28, 2, 96000},
            {3, "月下独酌", 25, 3, 154000},
            {4, "小麦田", 11, 0, 5200},
            {5, "老兵不死", 9, 1, 7800},
            {6, "风吹草低", 6, 2, 900},
            {lord.playerId(), player.Text("name"), player.Int("level"), info.Int("countryId"),
             info.Int("teamFightPowerHistroy")}};
}

// All rows are sent every time: the client has dropped those of the level ranking.
const On request{MSG_TAG::Rank_Request, [](Lord& lord, const TqrNetMsg& request) {
                     std::string ranking = request.ReadString();
                     bool byLevel = ranking == "rankLevel";
                     Need(byLevel || ranking == "rankFightPowerHistroy", "没有这个排行榜");
                     std::vector<Ranked> lords = Lords(lord);
                     std::sort(lords.begin(), lords.end(), [&](const Ranked& a, const Ranked& b) {
                         return byLevel ? a.level > b.level : a.fightPower > b.fightPower;
                     });
                     World& world = lord;
                     for (Row* row : world.All(ranking)) world.Delete(*row);
                     int64_t rank = 0;
                     for (const Ranked& lord : lords)
                         world.Add(ranking, {{"dataId", lord.id},
                                             {"rank", ++rank},
                                             {"rankPlayerId", lord.id},
                                             {"rankPlayerName", lord.name},
                                             {"rankPlayerLevel", lord.level},
                                             {"countryId", lord.country},
                                             {"fightPowerHistroy", lord.fightPower}});
                     lord.Reply(request, "");
                 }};

}  // namespace
}  // namespace dev
