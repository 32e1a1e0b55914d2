// Choosing a country and joining a season.
#include "devserver/features/warseason.h"

#include "native/tags/session.h"
#include "native/tags/war.h"
#include "rules/war/countryplaces.h"

namespace dev {
namespace {

constexpr int64_t firstWar = 1;  // the first war level

const On countries{MSG_TAG::War_SelectCountryInfo, [](Lord& lord, const TqrNetMsg& request) {
    if (!lord.One("warjoiner")) ShowSeason(lord, OpenSeason(lord.realm(), firstWar));
    lord.Reply(request);
}};

const On select{MSG_TAG::War_SelectCountry, [](Lord& lord, const TqrNetMsg& request) {
    request.ReadLLong();  // the player's id, known from the login
    if (!lord.RoomOf(Room::Season)) ShowSeason(lord, OpenSeason(lord.realm(), firstWar));
    const int64_t country = request.ReadLLong();
    Need(country == 0 || IsCountryDead(country) || HasPlace(country), "该国家人数已满，请选择其他国家");
    JoinWar(lord, country);
    lord.Reply(request, "");
}};

// The only two fields that the client may write. They say what it has shown of the last season and of the new one.
void Seen(Lord& lord, const TqrNetMsg& request, const std::string& tag, const std::string& field) {
    Need(request.ReadString() == tag, "unknown record");
    Row& row = lord.Must(tag, {{"dataId", request.ReadLLong()}});
    Need(request.ReadString() == field, "unknown field");
    row.Set(field, request.ReadLLong());
}
const On seenResult{MSG_TAG::Base_ClientChangeDsData, [](Lord& lord, const TqrNetMsg& request) { Seen(lord, request, "dsplayerinfo", "warResult"); }};
const On seenSeason{MSG_TAG::Base_ClientChangeData, [](Lord& lord, const TqrNetMsg& request) { Seen(lord, request, "player", "warCount"); }};

}  // namespace
}  // namespace dev
