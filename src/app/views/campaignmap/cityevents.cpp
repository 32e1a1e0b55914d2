#include "app/views/campaignmap/cityevents.h"

#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/palette.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

namespace {

int64_t TutorialProgress() {
    const auto player = OneRecord<record::player>();
    return player ? player->warGuide() : 0;
}

}  // namespace

bool CityEvents::IsTutorialUpToDate() const { return tutorialProgress_ == TutorialProgress(); }

void CityEvents::Show(const EventLine& line) {
    timeBg->SetVisible(true);
    timeBar->SetVisible(true);
    ShowWithBackground({&*ndTimeIcon}, *line.icon);
    SetIcon(*ndTimeIcon, line.icon);
    SetTimeCountDown(*timeBg, {}, line.end, line.ended, [this, line](int64_t left) {
        const std::string time = ClockText(left);
        lbTime->SetText(*line.text ? GetDesc(line.text, time) : time);
        const auto remains = static_cast<float>(100 * static_cast<double>(left) / line.whole);
        timeBar->SetPercent(line.empties ? remains : 100 - remains);
    });
}

void CityEvents::Refresh(const WarPlace& place, std::function<void()> ended) {
    using namespace WAR_ACTIVITY_TYPE;
    const auto city = War().City(place.id);
    const auto season = War().Season();
    tutorialProgress_ = TutorialProgress();
    const int64_t event = city->activityType(), now = ServerTime();
    SetSkeletonAnima(*ndSkHoly, event == TypeDef_Holy ? "skeleton/ui/holycity_blessed" : "", "effect");
    StopTimeCountDown(*timeBg);

    const auto blessing = event == TypeDef_Holy ? HolyCity(place.id) : nullptr;
    const auto siege = event == TypeDef_Monster && tutorialProgress_ > 0
                           ? LatestRecord<record::monstercity>({.cityId = place.id})
                           : nullptr;
    const int64_t safeEnd = city->safeEndTime();
    hasOngoingEvent_ = blessing || siege;
    if (blessing) {
        const double whole = LogicGlobalDef.Number("War_ActivityHolyLastTime");
        Show({.icon = "nation/nationdots_blessed", .text = "", .end = blessing->endTime(), .whole = whole});
    } else if (siege) {
        const char* icon = siege->hasBoss() > 0 ? "nation/nationdots_monster_b" : "nation/nationdots_monster";
        Show({.icon = icon,
              .text = "{1}后怪物攻城",
              .end = siege->endTime(),
              .whole = LogicGlobalDef.Number("War_ActivityMonsterLastTime"),
              .ended = now < siege->endTime() ? ended : nullptr});
        if (now < siege->endTime()) return;
        StopTimeCountDown(*timeBg);
        lbTime->SetText(GetDesc("怪物攻城中"));
        timeBar->SetVisible(false);
    } else if (safeEnd > now && tutorialProgress_ > 0) {
        const bool isTarget = season && season->warStatus() == SeasonStage::First &&
                              War().GetWarStatusConfig().middleCityId() == place.id;
        const double whole = isTarget ? safeEnd - season->startTime()
                                      : War().GetWarCityBuildingPowerTmpl(place.id).citySafeTime(1);
        Show({.icon = "",
              .text = "保护中：{1}",
              .end = safeEnd,
              .whole = whole,
              .empties = true,
              .ended = ended});
    } else {
        timeBg->SetVisible(false);
    }
}
