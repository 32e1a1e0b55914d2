#include "devserver/rooms.h"

#include <sstream>

#include "rules/records/playerdatamgr.h"

namespace dev {
namespace {

// Whatever isn't named here is its lord's own. Children stand with their parents.
struct Tags {
    Room::Kind kind;
    const char* names;
} constexpr rooms[] = {
    {Room::All, "talk notice dsmail warcampaignlevel guild guildmember guildapply guildnote guildtalk guildred guildbuildinghelp "
                "guildborrow guildraidinvite guildraiddefinvite rankLevel rankFightPowerHistroy"},
    {Room::Season, "wartime camCountryInfo warcountry warCountryDead warcity warcitygatebattle warcitybattle warbattleteam wararmy "
                   "warcastellan warcastellanteam warcastellanteamsoldier warPublicBuild warmap wardeclare dsplayercity waractivity "
                   "holycity monstercity lostcity countryfight resourcecity cityjewel cityjeweltaken"},
    {Room::Country, "warCountryServant warCountryServantApply warCountryInspire countryresource countryreslog countryrestaken "
                    "warCountryTask warpathbreakarmy countryRed countryBuildingHelp countryBorrow"},
};

}  // namespace

Room::Kind RoomKind(const RecordSchema& schema) {
    static const auto* kinds = [] {
        auto* kinds = new std::unordered_map<std::string, Room::Kind>;
        for (const Tags& tags : rooms) {
            std::istringstream names(tags.names);
            for (std::string name; names >> name;) {
                if (!GetManager<PlayerDataMgr>().Schema(name)) throw std::logic_error("rooms.cpp names the unknown record " + name);
                kinds->emplace(name, tags.kind);
            }
        }
        return kinds;
    }();
    auto found = kinds->find(schema.tag);
    if (found != kinds->end()) return found->second;
    return schema.parentTag.empty() ? Room::Lord : RoomKind(*GetManager<PlayerDataMgr>().Schema(schema.parentTag));
}

}  // namespace dev
