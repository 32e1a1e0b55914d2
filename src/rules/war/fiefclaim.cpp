#include "rules/war/fiefclaim.h"

#include <cmath>

#include "config/season.h"
#include "config/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/warrecords.h"

FiefClaim FiefClaim::Of(int64_t city) {
    FiefClaim claim{.devotionNeeded = War().GetWarCityBuildingPowerTmpl(city).countrydevote()};
    const auto joiner = War().Joiner();
    const auto country = War().Country();
    if (joiner) claim.devotion = SeasonDevotion();
    if (country) {
        const int64_t home = country->homeCity();
        claim.hasWay = home == city || War().GetMovePath(home, city, country->countryId());
    }
    if (HasFief(city)) {
        claim.state = State::Held;
    } else if (joiner && IsInFuture(joiner->occupyColdTime())) {
        claim.state = State::CoolingDown;
    } else if (joiner && War().GetWarTitleTmpl(joiner->workId()).citypowernum() <=
                             static_cast<int64_t>(AllRecords<record::warplyPowerCity>().size())) {
        claim.state = State::Full;
    } else if (joiner && claim.devotion >= claim.devotionNeeded && claim.hasWay) {
        claim.state = State::Open;
    }
    return claim;
}

double FiefRefund(const record::warDevotePlayer& donations) {
    return std::floor(donations.totalSilver() * LogicGlobalDef.Number("War_GiveupCityPowerReturndSiver"));
}
