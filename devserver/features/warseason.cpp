// The way into a season, and the rankings of its events.
#include "devserver/features/warseason.h"

#include "native/msgtag.h"

namespace dev {
namespace {

constexpr int64_t firstWar = 1;  // a war level

const On countries{MSG_TAG::War_SelectCountryInfo, [](Lord& lord, const TqrNetMsg& request) {
                       if (!lord.One("warjoiner")) ShowSeason(lord, OpenSeason(lord.realm(), firstWar));
                       lord.Reply(request);
                   }};

const On select{MSG_TAG::War_SelectCountry, [](Lord& lord, const TqrNetMsg& request) {
                    request.ReadLLong();  // the player is who is logged in
                    if (!lord.RoomOf(Room::Season)) ShowSeason(lord, OpenSeason(lord.realm(), firstWar));
                    JoinWar(lord, request.ReadLLong());
                    lord.Reply(request, "");
                }};

const On wait{MSG_TAG::War_WaitPlayerAmount, [](Lord& lord, const TqrNetMsg& request) {
                  lord.Reply(request, int64_t{12}, int64_t{300}, lord.Now() + 60);
              }};

// The two fields that the client may write: what it has shown of the last season and of the new one.
void Seen(Lord& lord, const TqrNetMsg& request, const std::string& tag, const std::string& field) {
    Need(request.ReadString() == tag, "unknown record");
    Row& row = lord.Must(tag, {{"dataId", request.ReadLLong()}});
    Need(request.ReadString() == field, "unknown field");
    row.Set(field, request.ReadLLong());
}
const On seenResult{MSG_TAG::Base_ClientChangeDsData, [](Lord& lord, const TqrNetMsg& request) {
                        Seen(lord, request, "dsplayerinfo", "warResult");
                    }};
const On seenSeason{MSG_TAG::Base_ClientChangeData, [](Lord& lord, const TqrNetMsg& request) {
                        Seen(lord, request, "player", "warCount");
                    }};

struct Painted {
    int64_t id, points;
    const char* name;
};
constexpr Painted lords[] = {
    {1, 5200, "铁血丹心"}, {2, 4100, "北境之狼"}, {3, 3900, "月下独酌"}, {4, 800, "小麦田"}};

const On lostCity{MSG_TAG::War_LostCityRank, [](Lord& lord, const TqrNetMsg& request) {
                      int64_t country = request.ReadLLong(), rank = 0;
                      World& world = lord;
                      if (!world.One("lostdevoterank", {{"countryId", country}}))
                          for (const Painted& lord : lords)
                              world.Add("lostdevoterank", {{"countryId", country},
                                                           {"rank", ++rank},
                                                           {"warPlayerId", lord.id},
                                                           {"warPlayerName", lord.name},
                                                           {"devote", lord.points / country}});
                      lord.Reply(request, "");
                  }};

const On fightScores{MSG_TAG::War_ViewActivityScore, [](Lord& lord, const TqrNetMsg& request) {
                         World& world = lord;
                         int64_t rank = 0;
                         if (!world.One("waractivityscorerank"))
                             for (const Painted& lord : lords)
                                 world.Add("waractivityscorerank", {{"rank", ++rank},
                                                                    {"warPlayerId", lord.id},
                                                                    {"warPlayerName", lord.name},
                                                                    {"score", lord.points}});
                         lord.Reply(request);
                     }};

const On holyRanking{MSG_TAG::War_WarHoly_ReqPlyScore, [](Lord& lord, const TqrNetMsg& request) {
                         TqrNetMsg reply(request.ReadType());
                         reply.Write("").Write(static_cast<int64_t>(std::size(lords)));
                         int64_t rank = 0;
                         for (const Painted& lord : lords)
                             reply.Write(lord.id).Write(lord.name).Write(lord.points).Write(++rank);
                         lord.Send(reply);
                     }};

}  // namespace
}  // namespace dev
