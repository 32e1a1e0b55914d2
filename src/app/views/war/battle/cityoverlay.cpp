#include "app/views/war/battle/cityoverlay.h"

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/models/campaignmap/holyactivitymgr.h"
#include "app/views/war/battle/devotion.h"
#include "config/warmap.h"
#include "record/battles.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/war/campaignmapmgr.h"

namespace {

constexpr int64_t inBattle = -1;  // "status" of an army

std::string StatusInCity(int64_t cityId, const record::wararmy& army) {
    if (army.status() != inBattle) return "";
    const auto team = OneRecord<record::warbattleteam>(
        {.cityId = cityId, .armyPlayerId = PlayerId(), .teamId = army.teamId()});
    if (!team) return "队列中";
    return team->battlePos() == 1 ? "战斗中" : "等待中";
}

}  // namespace

ListenKeys CityBattleRecords() {
    return {"wararmy",
            "warguidearmy",
            "team",
            "warbattleteam",
            "warcitybattle",
            "warcitybattlejoiner",
            "warcitybattlerank",
            "warcity",
            "battledevote",
            HolyActiviryMgr::ScoreChanged};
}

CityOverlay::CityOverlay(Scope& view)
    : view_(view),
      sides_(view),
      marks_(view),
      holy_(view),
      team_(view, "team"),
      ndTop_(view, "ndTop"),
      ndBottom_(view, "ndBottom"),
      ndDevote_(view, "ndDevote"),
      lbDevote_(view, "lbDevote"),
      lbDevoteRank_(view, "lbDevoteRank"),
      btDevoteRank_(view, "btDevoteRank"),
      btDevoteReward_(view, "btDevoteReward") {}

void CityOverlay::Open(int64_t cityId) {
    cityId_ = cityId;
    // Hidden until there is a battle.
    for (const auto* edge : {&ndTop_, &ndBottom_}) (*edge)->SetVisible(false);
    btDevoteReward_->SetVisible(false);
    btDevoteRank_->OnClick([this] {
        if (battleId_) OpenBattleRanking(battleId_, cityId_, defCountryId);
    });
}

void CityOverlay::Update(const record::warcitybattle& battle) {
    const KeepCurrent kept(view_.Root(), [this] {
        if (const auto now = GetRecord<record::warcitybattle>(battleId_)) Update(*now);
    });
    const auto city = War().City(cityId_);
    if (!city) return;
    battleId_ = battle.dataId();
    for (const auto* edge : {&ndTop_, &ndBottom_}) (*edge)->SetVisible(true);
    if (!std::exchange(seen_, true)) defCountryId = city->countryId();
    rewarddevote = War().GetWarCityBuildingPowerTmpl(cityId_).hitgatecountrydevote();
    sides_.ShowDefender(city->countryId(), battle.defenceAmt());
    sides_.ShowAttackers(AttackersOf(battle.attackCountry()), battle.attackAmt());
    sides_.ShowDispatchButton(cityId_);
    marks_.Show(cityId_);
    onUpdateHoly();
    ShowTeams();
    ShowDevotion(*city);
}

void CityOverlay::ShowTeams() {
    ShowOwnTeams<TeamPanel>(team_, cityId_, Teams().GetAllTeams(),
                            [this](const record::wararmy& army) { return StatusInCity(cityId_, army); });
}

void CityOverlay::ShowDevotion(const record::warcity& city) {
    const auto joiner = War().Joiner();
    const bool attacks = joiner && joiner->countryId() != city.countryId();
    ndDevote_->SetVisible(attacks && War().IsWarBigCity(cityId_));
    if (!ndDevote_->IsVisible()) return;
    const BattleDevotion own = BattleDevotion::Of(battleId_);
    SetLocalString(*lbDevote_, own.devote);
    SetLocalString(*lbDevoteRank_, own.RankText());
}
