#include "devserver/rooms.h"

#include <set>
#include <sstream>

#include "devserver/schemas.h"

namespace dev {
namespace {

// The tags of each kind of room. Tags that aren't listed belong to a lord's own room. Child rows are in
// the room of their parent.
struct Tags {
    Room::Kind kind;
    const char* names;
} constexpr rooms[] = {
    {Room::All,
     "talk notice dsmail dsmailitem warcampaignlevel guild guildmember guildapply guildnote dslimitedherorank"},
    {Room::Alliance, "guildtalk guildred guildbuildinghelp guildborrow guildraidinvite guildraiddefinvite"},
    {Room::Season,
     "wartime camCountryInfo warcountry warCountryDead warcity warcitygatebattle warcitybattle warcityfight warbattleteam wararmy "
     "warcastellan warcastellanteam warcastellanteamsoldier warPublicBuild warmap wardeclare dsplayercity waractivity "
     "holycity monstercity lostcity countryfight resourcecity cityjewel cityjeweltaken cityjewelstatus"},
    {Room::Country,
     "warCountryServant warCountryServantApply warCountryInspire countryresource countryreslog countryrestaken "
     "warCountryTask battledevoterank warpathbreakarmy countryRed countryBuildingHelp countryBorrow foodallowance"},
    {Room::Archive, "payorder earlierorder"},
    {Room::Team, "warcamunion warcamunionplayer warcamunionapply"},
};

constexpr const char* lordsOwnOfSeason =
    "warplayer warjoiner warincome warplyPowerCity warPrivateBuild warPlyTask warTaskGetReward wartreasure "
    "smallTreasure bigTreasure Treasure warguide "
    "warguidearmy warDevotePlayer warcityshadow warcityIsAuto battledevote warcitybattlejoiner warpathbreak "
    "holyActivity waractivityscore "
    "lostdevote waractivityscorerank lostdevoterank foodallowanceplayer countryPlayer";

}  // namespace

const std::string& IdSeriesOf(const std::string& tag) {
    static const auto* series = new std::map<std::string, std::string>{
        {"warguidearmy", "wararmy"}, {"warcitybattle", "warcitygatebattle"}};
    const auto found = series->find(tag);
    return found == series->end() ? tag : found->second;
}

Room::Kind RoomKind(const RecordSchema& schema) {
    static const auto* kinds = [] {
        auto* kinds = new std::unordered_map<std::string, Room::Kind>;
        for (const Tags& tags : rooms) {
            std::istringstream names(tags.names);
            for (std::string name; names >> name;) kinds->emplace(SchemaOf(name).tag, tags.kind);
        }
        return kinds;
    }();
    auto found = kinds->find(schema.tag);
    if (found != kinds->end()) return found->second;
    return schema.parentTag.empty() ? Room::Lord : RoomKind(SchemaOf(schema.parentTag));
}

bool IsWarData(const RecordSchema& schema) {
    static const auto* own = [] {
        auto* own = new std::set<std::string>;
        std::istringstream names(lordsOwnOfSeason);
        for (std::string name; names >> name;) own->insert(SchemaOf(name).tag);
        return own;
    }();
    Room::Kind kind = RoomKind(schema);
    if (kind != Room::Lord) return kind != Room::All;
    return own->contains(schema.tag) || (!schema.parentTag.empty() && IsWarData(SchemaOf(schema.parentTag)));
}

}  // namespace dev
