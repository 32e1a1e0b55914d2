// Whether the country's chat has something for the player: a red packet, or a
// building that they can help with.
#include "app/models/campaignmap/campaigncourse.h"
#include "record/alliance.h"
#include "rules/city/citymgr.h"
#include "rules/social/helprequests.h"
#include "rules/social/redpackets.h"

namespace {

bool CanGrabFrom(const RecordPtr& packet) {
    const PtrsTo<record::countryRedTaken> grabs = GrabsOf(*packet);
    return !IsEmptied(grabs) && !OwnGrab(grabs);
}

}  // namespace

bool CampaignCourse::IsCommunicateDot() {
    if (::City().LevelOfFunc(CityMgr::BuildingFunc_Embassy) == 0) return false;
    const int64_t country = War().CountryId();
    return std::ranges::any_of(AllRecords<record::countryRed>({.countryId = country}), CanGrabFrom) ||
           std::ranges::any_of(AllRecords<record::countryBuildingHelp>({.countryId = country}), CanHelp);
}
