// Whether the country's talk has something for the player: a red packet, or a building that he can help with.
#include "app/controls/common/logicglobaldef.h"
#include "app/models/alliance/helprequests.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/models/city/citymgr.h"

namespace {

bool CanRob(const RecordPtr& packet) {
    const RecordList taken = AllRecords("countryRedTaken", {{"countryRedId", packet->dataId()}});
    return std::ssize(taken) < LogicGlobalDef.Int("Country_RedTotleRobTime") &&
           std::ranges::none_of(
               taken, [](const RecordPtr& taking) { return taking->Int("takePlayerId") == PlayerId(); });
}

}  // namespace

bool CampaignMapMgr::IsCommunicateDot() {
    if (::City().LevelOfFunc(CityMgr::BuildingFunc_Embassy) == 0) return false;
    const int64_t country = CountryId();
    return std::ranges::any_of(AllRecords("countryRed", {{"countryId", country}}), CanRob) ||
           std::ranges::any_of(AllRecords("countryBuildingHelp", {{"countryId", country}}), CanHelp);
}
