// Choosing a country and joining a season.
#include "devserver/features/warseason.h"
#include "devserver/server.h"
#include "message/draft_war.h"

#include "native/tags/session.h"
#include "native/tags/war.h"
#include "record/season.h"
#include "rules/war/countryplaces.h"

namespace dev {
namespace {

constexpr int64_t firstWar = 1;  // the first war level

const OnMessage countries{MSG_TAG::War_SelectCountryInfo, [](Lord& lord, const TqrNetMsg& request) {
    if (!lord.FindOne<record::warjoiner>()) EnterSeason(lord, OpenSeason(lord.realm(), firstWar));
    lord.Reply(request);
}};

const OnRequest select{[](Lord& lord, const request::War_SelectCountry& request) {
    if (!lord.RoomOf(Room::Season)) EnterSeason(lord, OpenSeason(lord.realm(), firstWar));
    const int64_t country = request.country;
    Require(country == 0 || IsCountryDead(country) || IsCountryOpen(country),
            "该国家人数已满，请选择其他国家");
    JoinWar(lord, country);
}};

// Writes a field for the client. Only two fields are allowed, which say what the client has shown of the last
// season and of the new one.
void WriteSeenField(Lord& lord, const TqrNetMsg& request, const std::string& tag, const std::string& field) {
    Require(request.ReadString() == tag, "unknown record");
    Row& row = lord.FindOrThrow(tag, {{"dataId", request.ReadLLong()}});
    Require(request.ReadString() == field, "unknown field");
    row.Set(field, request.ReadLLong());
}
const OnMessage seenResult{MSG_TAG::Base_ClientChangeDsData, [](Lord& lord, const TqrNetMsg& request) {
    WriteSeenField(lord, request, "dsplayerinfo", "warResult");
}};
const OnMessage seenSeason{MSG_TAG::Base_ClientChangeData, [](Lord& lord, const TqrNetMsg& request) {
    WriteSeenField(lord, request, "player", "warCount");
}};

}  // namespace
}  // namespace dev
