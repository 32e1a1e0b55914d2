#include "app/views/war/battle/citymarks.h"

#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/models/campaignmap/holyactivitymgr.h"
#include "app/views/base/features.h"
#include "config/warmap.h"
#include "record/warmap.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warrecords.h"

CityMarks::CityMarks(Scope& view)
    : ndCityBuff_(view, "ndCityBuff"), ndCityStatus_(view, "ndCityStatus"), bgDesc_(view, "bgDesc") {}

void CityMarks::Show(int64_t cityId) {
    const auto city = War().City(cityId);
    constexpr int none = -1;
    const bool buff = ndCityBuff_.ShowOnly(War().GetWarMapTmpl(cityId).buffType(none));
    const bool siege = ndCityStatus_.ShowOnly(city ? city->status() : none);
    bgDesc_->SetVisible((buff || siege) && UsesNewDesign(*bgDesc_));
}

HolyMark::HolyMark(Scope& view)
    : lbHoly_(view, "lbHoly"),
      lbHolyScore_(view, "lbHolyScore"),
      lbHolyRank_(view, "lbHolyRank"),
      btHintHoly_(view, "btHintHoly"),
      btHolyReward_(view, "btHolyReward") {}

void HolyMark::Show(int64_t cityId) {
    const bool isHoly = HolyCity(cityId) != nullptr;
    lbHoly_->SetVisible(isHoly);
    if (!isHoly) return;
    const auto own = HolyCities().GetPlayerRank();
    const bool scores = own.score > 0;
    SetLocalString(*lbHolyScore_, scores ? std::to_string(own.score) : GetDesc("无"));
    SetLocalString(*lbHolyRank_, scores && own.rank ? own.RankText() : GetDesc("无"));
    SetHintString(*btHintHoly_, GetDesc("在圣佑之城中参与战斗，可以获得圣佑积分"), *btHintHoly_,
                  HintSide::Up);
    btHolyReward_->OnClick([] { OpenFeature("war.warholyactivity.uiwarholyactivity"); });
}
