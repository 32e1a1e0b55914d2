#include "app/views/campaignmap/seasonbanner.h"

#include "app/controls/autoswitch.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "config/season.h"
#include "engine/action.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/clock/hours.h"
#include "rules/clock/servertime.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

// Returns a city of the player's country that monsters besiege, or 0. Players can't help during the tutorial.
int64_t OwnCityUnderSiege() {
    if (WarTutorial().isGuide) return 0;
    for (const auto& siege : AllRecords<record::monstercity>())
        if (const auto city = War().City(siege->cityId()); city && city->countryId() == War().CountryId())
            return city->cityId();
    return 0;
}

int64_t CurrentLostCity() {
    for (const auto& city : AllRecords<record::lostcity>())
        if (city->startTime() < ServerTime() && city->closed() == 0) return city->cityId();
    return 0;
}

bool IsDoubleFatigueTime() {
    const auto player = OneRecord<record::player>();
    return player && player->warGuide() && IsNowWithin(LogicGlobalDef.List("War_BattleDoubleTiredTime"));
}

}  // namespace

void SeasonBanner::Start() {
    ndSeasonInfo->SetCascadeOpacity(true);
    ndSeasonInfo->SetOpacity(0);
    ndAutoSwitch->SetCascadeOpacity(true);
    Refresh();
    CompAutoSwitch(*ndAutoSwitch, {{seasonInfo.Ptr(), [] { return true; }},
                                   {lbWarDesc[1].Self(), [] { return OwnCityUnderSiege() != 0; }},
                                   {lbWarDesc[2].Self(), [] { return CurrentLostCity() != 0; }},
                                   {lbWarDesc[3].Self(), IsDoubleFatigueTime}});
    // Leads to the city that the tapped line is about. If there is none, leads to the other line's city: the
    // banner switches between its lines, so the player may have meant the previous one.
    const auto lead = [](int64_t (*first)(), int64_t (*second)()) {
        return [first, second] {
            if (const int64_t city = first() ? first() : second()) Campaign().GoToCity(city);
        };
    };
    for (engine::Text* line : {&*seasonInfo, &lbWarDesc[1], &lbWarDesc[3]})
        line->OnClick(lead(OwnCityUnderSiege, CurrentLostCity));
    lbWarDesc[2].OnClick(lead(CurrentLostCity, OwnCityUnderSiege));
}

void SeasonBanner::Refresh() {
    const KeepCurrent kept(scene_, [this] { Refresh(); });
    needsRefresh_ = isAppearing_;
    const auto season = War().Season();
    if (isAppearing_ || !season) return;
    const bool runs = season->seasonTime() >= season->startTime();
    if (shown_ == runs) return;
    if (shown_) {
        shown_.reset();
        isAppearing_ = true;
        ndSeasonInfo->Run(Sequence({FadeOut(0.25), Call([this] {
                                        isAppearing_ = false;
                                        Refresh();
                                    })}));
        return;
    }
    isAppearing_ = true;
    ShowSeason(runs);
    ndSeasonInfo->SetOpacity(0);
    ndSeasonInfo->Run(Sequence({Wait(0.5), FadeIn(0.3), Call([this, runs] {
                                    shown_ = runs;
                                    isAppearing_ = false;
                                    if (needsRefresh_) Refresh();
                                })}));
}

void SeasonBanner::ShowSeason(bool runs) {
    const auto season = War().Season();
    const auto info = War().Profile();
    const config::warlevel level = War().GetWarCampaignLevelTmpl();
    const std::string name =
        level ? GetDesc(level.name()) : std::to_string(info ? info->warCount() + 1 : season->season());
    const int64_t number = season->season() - 1;
    const auto text = [=](int64_t left) {
        const std::string time = DescTime("ddhhmmss", left, {.skipZero = true, .maxUnits = 2});
        return runs ? GetDesc("{1}赛季  剩余{2}", name, time)
                    : GetDesc("第{1}赛季已结束  {2}后开启新赛季", number, time);
    };
    SetTimeCountDown(*seasonInfo, text, season->Int(runs ? "endTime" : "startTime"), [this] { Refresh(); });
}
