// The way into a season, and the rankings of its events.
#include "devserver/features/warseason.h"

#include "native/msgtag.h"

namespace dev {
namespace {

const On countries{
    MSG_TAG::War_SelectCountryInfo, [](Session& session, const TqrNetMsg& request) {
        constexpr int64_t lords[] = {4, 10, 6, 5, 5, 5};
        World& world = session.world();
        for (Row* country : world.All("warcountry")) {
            int64_t id = country->Int("countryId");
            if (!world.One("camCountryInfo", {{"countryId", id}}))
                world.Add("camCountryInfo", {{"countryId", id}, {"amount", lords[(id - 1) % 6]}});
        }
        session.Reply(request);
    }};

const On select{MSG_TAG::War_SelectCountry, [](Session& session, const TqrNetMsg& request) {
                    request.ReadLLong();  // the player is who is logged in
                    int64_t country = std::max<int64_t>(1, request.ReadLLong());  // 0: any
                    Row* info = session.world().One("camCountryInfo", {{"countryId", country}});
                    Need(!info || info->Int("isDead") == 0, "该国家已被消灭，请选择其他国家");
                    JoinWar(session, country);
                    session.Reply(request, "");
                }};

const On wait{MSG_TAG::War_WaitPlayerAmount, [](Session& session, const TqrNetMsg& request) {
                  session.Reply(request, int64_t{12}, int64_t{300}, session.Now() + 60);
              }};

// The two fields that the client may write: what it has shown of the last season and of the new one.
void Seen(Session& session, const TqrNetMsg& request, const std::string& tag, const std::string& field) {
    Need(request.ReadString() == tag, "unknown record");
    Row& row = session.world().Must(tag, {{"dataId", request.ReadLLong()}});
    Need(request.ReadString() == field, "unknown field");
    row.Set(field, request.ReadLLong());
}
const On seenResult{MSG_TAG::Base_ClientChangeDsData, [](Session& session, const TqrNetMsg& request) {
                        Seen(session, request, "dsplayerinfo", "warResult");
                    }};
const On seenSeason{MSG_TAG::Base_ClientChangeData, [](Session& session, const TqrNetMsg& request) {
                        Seen(session, request, "player", "warCount");
                    }};

struct Lord {
    int64_t id, points;
    const char* name;
};
constexpr Lord lords[] = {
    {1, 5200, "铁血丹心"}, {2, 4100, "北境之狼"}, {3, 3900, "月下独酌"}, {4, 800, "小麦田"}};

const On lostCity{MSG_TAG::War_LostCityRank, [](Session& session, const TqrNetMsg& request) {
                      int64_t country = request.ReadLLong(), rank = 0;
                      World& world = session.world();
                      if (!world.One("lostdevoterank", {{"countryId", country}}))
                          for (const Lord& lord : lords)
                              world.Add("lostdevoterank", {{"countryId", country},
                                                           {"rank", ++rank},
                                                           {"warPlayerId", lord.id},
                                                           {"warPlayerName", lord.name},
                                                           {"devote", lord.points / country}});
                      session.Reply(request, "");
                  }};

const On fightScores{MSG_TAG::War_ViewActivityScore, [](Session& session, const TqrNetMsg& request) {
                         World& world = session.world();
                         int64_t rank = 0;
                         if (!world.One("waractivityscorerank"))
                             for (const Lord& lord : lords)
                                 world.Add("waractivityscorerank", {{"rank", ++rank},
                                                                    {"warPlayerId", lord.id},
                                                                    {"warPlayerName", lord.name},
                                                                    {"score", lord.points}});
                         session.Reply(request);
                     }};

const On holyRanking{MSG_TAG::War_WarHoly_ReqPlyScore, [](Session& session, const TqrNetMsg& request) {
                         TqrNetMsg reply(request.ReadType());
                         reply.Write("").Write(static_cast<int64_t>(std::size(lords)));
                         int64_t rank = 0;
                         for (const Lord& lord : lords)
                             reply.Write(lord.id).Write(lord.name).Write(lord.points).Write(++rank);
                         session.Send(reply);
                     }};

}  // namespace
}  // namespace dev
