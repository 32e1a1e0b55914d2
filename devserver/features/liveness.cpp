// Chests of the activity score and the country's daily bonus.
#include "config/country.h"
#include "config/liveness.h"
#include "devserver/features/deeds.h"
#include "devserver/server.h"
#include "devserver/features/newday.h"
#include "devserver/features/wartutorial.h"
#include "devserver/features/warseason.h"
#include "message/activity.h"
#include "message/season.h"
#include "record/country.h"
#include "record/modes.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/own.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/livenessmgr.h"

namespace dev {
namespace {

// There is nothing to send: the client already has the rows.
const OnRequest open{[](Lord&, const request::Liveness_Open&) {}};

// Returns 2 if the chest is lucky, which doubles its content; otherwise 1.
int64_t RollMultiplier(Lord& lord, int64_t kind) {
    constexpr int64_t thousand = 1000;
    return lord.realm().RandomBelow(thousand) < TheLiveness().GetLiveBonusTmpls(kind).critical() ? 2 : 1;
}

const OnRequest takeChest{[](Lord& lord, const request::Liveness_Take& request) {
    Require(TheLiveness().ChestsToOpen(request.kind) > 0, "宝箱数量不足");
    auto& opened = FindOrAdd<record::livenessBonus>(
        lord, {.livenessId = lord.FindOrThrow<record::liveness>().id(), .tmplId = request.kind});
    opened.leftAmt() > 0 ? opened.Add({.leftAmt = -1}) : opened.Add({.takenAmt = 1});
    const int64_t multiple = RollMultiplier(lord, request.kind);
    DropList drops = ReadDrops(TheLiveness().ChestContent(request.kind));
    for (Drop& drop : drops) drop.amount *= static_cast<double>(multiple);
    drops = Give(lord, drops);
    CountDeed(lord, "chest");
    const int64_t key = lord.realm().NextNumber("chest");
    lord.Send(push::Remote_DropInfo{.key = key, .rewards = drops});
    return reply::Liveness_Take{.rewardsKey = key, .multiplier = multiple};
}};

// In the war's tutorial, the king asks the lord to open chests, which need a certain score. The first and the
// third conquered city raise the score to what the next chest needs, whatever else the lord has done.
const OnChange lessons{{"warcity", "liveness"}, [](Lord& lord) {
    auto* liveness = lord.FindOne<record::liveness>();
    if (!liveness || IsTutorialOver(lord)) return;
    const script::Table cities = LogicGlobalDef.List("War_Guide_city_list");
    const auto tiers = Config<config::activitytier>();
    const auto isTaken = [&](int place) {
        const auto* city = lord.FindOne<record::warcity>({.cityId = cities.Int(place)});
        return city && city->countryId() != 0;
    };
    // Places of these cities in the list, which begins with the lord's own city.
    constexpr int first = 2, third = 4;
    liveness->Set({.guideLiveValue = isTaken(third)   ? tiers.Sub(2).liveValue()
                                     : isTaken(first) ? tiers.Sub(1).liveValue()
                                                      : 0});
}};

// ---- the country's bonus

std::vector<int64_t> BonusTimes() {
    std::vector<int64_t> seconds;
    for (const config::countrybonustime& row : Config<config::countrybonustime>().Rows())
        seconds.push_back(row.hour() * 3600);
    return seconds;
}
const DailyTimer renew{BonusTimes, [](RealmView& season) {
    for (auto* country : season.All<record::warcountry>()) {
        country->Set({.bonusForce = country->force(), .bonusForceRefreshTime = season.Now()});
    }
}};

const OnRequest bonus{[](Lord& lord, const request::War_ForceBonusTake&) {
    const auto& country = Country(lord);
    Require(Joiner(lord).bonusForceTakedTime() < country.bonusForceRefreshTime(), "奖励已领取");
    Joiner(lord).Set({.bonusForceTakedTime = lord.Now()});
    Give(lord, ReadDrops(TheLiveness().GetForceBonusDropTmpl(country.bonusForce()).dropList()));
}};

}  // namespace

// Keeps chests that were earned but not opened, and restarts the score. During the war's tutorial the score
// stays, since its tasks ask for it.
void RenewLiveness(Lord& lord) {
    auto* liveness = lord.FindOne<record::liveness>();
    if (!liveness || lord.FindOrThrow<record::player>().warGuide() == TutorialState::Running) return;
    for (const script::Entry& kind : Config<config::activitychest>().Entries()) {
        const int64_t left = TheLiveness().ChestsToOpen(kind.key.Int());
        auto& opened =
            FindOrAdd<record::livenessBonus>(lord, {.livenessId = liveness->id(), .tmplId = kind.key.Int()});
        opened.Set({.takenAmt = 0, .leftAmt = left});
    }
    lord.DeleteAll<row::livenessdeed>();
    liveness->Set({.liveValue = 0, .guideLiveValue = 0, .worldLv = War().SeasonWorldLevel()});
}

}  // namespace dev
