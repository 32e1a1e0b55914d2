// Choosing a country and joining a season.
#include "devserver/features/warseason.h"

#include "devserver/server.h"
#include "message/season.h"
#include "record/player.h"
#include "record/season.h"
#include "row/player.h"
#include "rules/war/countryplaces.h"

namespace dev {
namespace {

constexpr int64_t firstWar = 1;  // the first war level

const OnRequest countries{[](Lord& lord, const request::War_SelectCountryInfo&) {
    if (!lord.FindOne<record::warjoiner>()) EnterSeason(lord, OpenSeason(lord.realm(), firstWar));
}};

const OnRequest select{[](Lord& lord, const request::War_SelectCountry& request) {
    if (!lord.RoomOf(Room::Season)) EnterSeason(lord, OpenSeason(lord.realm(), firstWar));
    const int64_t country = request.countryId;
    Require(country == 0 || IsCountryDead(country) || IsCountryOpen(country),
            "该国家人数已满，请选择其他国家");
    JoinWar(lord, country);
}};

// The client may only change these two columns.
const OnRequest seenResult{[](Lord& lord, const request::Base_ClientChangeDsData& request) {
    Require(request.tag == "dsplayerinfo" && request.column == "warResult", "unknown field");
    lord.FindOrThrow<row::dsplayerinfo>({.dataId = request.recordId}).Set({.warResult = request.value});
}};
const OnRequest seenSeason{[](Lord& lord, const request::Base_ClientChangeData& request) {
    Require(request.tag == "player" && request.column == "warCount", "unknown field");
    lord.FindOrThrow<record::player>({.dataId = request.recordId}).Set({.warCount = request.value});
}};

}  // namespace
}  // namespace dev
