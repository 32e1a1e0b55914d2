#include "app/views/war/citylooks.h"

#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/views/base/features.h"
#include "config/warmap.h"
#include "message/warmap.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

using namespace engine;

void ShowCityPicture(Node& node, int64_t city) {
    const WarMapConfig::City* place = War().GetCityConfig(city);
    if (!place) return;
    SetIconCompleteCallBack(node, "ShowCityPicture",
                            [&node, city] { Campaign().SetWarCityIconScale(city, node); });
    SetIcon(node, "#" + place->icon);
}

void ShowFraction(LoadingBar& bar, Text& text, int64_t value, int64_t whole) {
    bar.SetPercent(whole > 0 ? static_cast<float>(value * 100 / whole) : 0);
    SetLocalString(text, value, whole);
}

void RequestTakenFiefCount(const Node& owner, int64_t city, std::function<void(int64_t)> answer) {
    AskServer(owner, request::War_ReqPublicBuild{.cityId = city},
              [answer = std::move(answer)](const reply::War_ReqPublicBuild& got) { answer(got.fiefs); });
}

void OpenShadows(int64_t city) {
    if (WarStage() > SeasonStage::First) return FloatMsg("灭国阶段无法施放幻影", false);
    OpenFeature("war.uicityshadow", city);
}

CityState::CityState(Scope& panel)
    : lbName(panel, "lbName"),
      lbForce(panel, "lbForce"),
      lbDurable(panel, "lbDurable"),
      lbArmyAmt(panel, "lbArmyAmt"),
      lbArmyLv(panel, "lbArmyLv"),
      lbPlayerArmyAmt(panel, "lbPlayerArmyAmt"),
      pgDurable(panel, "pgDurable") {}

void CityState::Start(int64_t city) {
    city_ = city;
    const config::warcity row = War().GetWarMapTmpl(city);
    SetLocalString(*lbName, GetDesc(row.name()), row.level());
    SetLocalString(*lbForce, row.force());
    AvoidOverlap(*lbForce, *lbName);
}

void CityState::Show() {
    const auto city = War().City(city_);
    if (!city) return;
    const Recovery wall = WallRecovery(*city);
    ShowFraction(*pgDurable, *lbDurable, static_cast<int64_t>(city->attackCountry() ? wall.left : wall.Now()),
                 static_cast<int64_t>(wall.whole));
    SetLocalString(*lbArmyAmt, FullGarrisonSize(city_));
    SetLocalString(*lbArmyLv, War().GetCityNpcLv(city_));
    SetLocalString(*lbPlayerArmyAmt, city->teamAmt());
}
