#include "app/models/campaignmap/defencecall.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "message/warmap.h"
#include "record/army.h"
#include "record/city.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teamstate.h"
#include "rules/clock/servertime.h"
#include "rules/records/notifydispatch.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"
#include "rules/world/raidreport.h"

using engine::TheEngine;

namespace {

bool IsTeamInArmy(int64_t army, int64_t team) {
    return army > 0 && OneRecord<record::dsArmyteam>({.armyId = army, .teamId = team});
}

bool IsBusyWithRaid(int64_t team) {
    for (const auto& raid : AllRecords<record::raidarmy>({.raidPlayerType = 0, .raidPlayerId = PlayerId()}))
        if (IsTeamInArmy(raid->dsArmyId(), team)) return true;
    const auto own = PlayerRaidRecord();
    return own && IsTeamInArmy(own->defenceArmyId(), team);
}

}  // namespace

void DefenceCall::Start() {
    MsgDelegate.AddMsgHandle([this](const push::War_NoticeToPlayer_CityInBattle& attack) {
        (*attacked_)[attack.teamId] = {attack.cityId, ServerTime()};
        if (std::exchange(isFollowing_, true)) return;
        ListenPlayerDataChange({"team", "raid", "raidarmy", "dsArmy", "dsArmyteam"},
                               [this] { AskWhenScreenIsFree(); });
    });
    NotifyDispatch.AddNotifyListener(NOTIFY_TAG::COMBAT_END,
                                     [this](const Notification&) { AskWhenScreenIsFree(); });
    ListenPlayerDataChange({"dsplayerinfo"}, [this] {
        if (CurrentWarState() == WarState::Runs) return;
        attacked_->clear();  // there is nothing to defend any more
        if (const ViewPtr open = question_.lock()) CloseSecondaryView(*open);
    });
}

void DefenceCall::ForgetAttacksOn(const std::vector<int64_t>& teams) {
    for (int64_t team : teams) attacked_->erase(team);
}

// Whether the attack has ended. The siege's record can arrive after the call for defence, so the first ten
// seconds don't count.
bool DefenceCall::Attack::IsOver() const {
    constexpr int64_t patience = 10;
    const auto there = War().City(city);
    return there && !IsUnderAttack(*there) && ServerTime() - time > patience;
}

// Asks the player whether the attacked teams should defend their city. During a fight, which occupies the
// screen, the question waits until the fight has ended. A question that is already open is updated.
void DefenceCall::AskWhenScreenIsFree() {
    const ViewPtr open = question_.lock();
    if (open && open->Parent()) return AskToDefend();
    if (std::exchange(*isWaiting_, true)) return;
    ShowWhenScreenIsFree(ScreenPriority::News, [this] {
        *isWaiting_ = false;
        AskToDefend();
    });
}

void DefenceCall::AskToDefend() {
    std::erase_if(*attacked_, [](const auto& call) { return call.second.IsOver(); });
    std::map<int64_t, std::vector<int64_t>> idle;  // idle teams by city
    for (const auto& [team, call] : *attacked_) {
        const auto record = GetRecord<record::team>(team);
        const int64_t doing = record ? TeamState::Of(*record).doing : TEAM_STATUS_IDLE;
        const bool isBusy = doing == TEAM_STATUS_DEAD || (doing == TEAM_STATUS_RAID && IsBusyWithRaid(team));
        if (!isBusy) idle[call.city].push_back(team);
    }
    engine::Node* scene = TheEngine().RunningScene();
    if (idle.empty() || !scene) return;
    std::string names;
    for (const auto& [city, teams] : idle)
        names += (names.empty() ? "" : GetDesc("，")) + War().GetWarMapTmpl(city).name();
    const ViewPtr question = Confirm(
        {.text = GetDesc("您的部队所在城市{1}正在发生战斗，是否及时加入城战，协助防守？", names),
         .ok =
             [this, idle] {
                 const auto joiner = War().Joiner();
                 request::War_MoveIn_NoticeCityInBattle march{
                     .playerId = PlayerId(), .countryId = joiner ? joiner->countryId() : 0, .orders = {}};
                 for (const auto& [city, teams] : idle)
                     for (int64_t team : teams) march.orders.push_back({.teamId = team, .cityId = city});
                 AskServer(march);
                 for (const auto& [city, teams] : idle) ForgetAttacksOn(teams);
             },
         .replaceTag = "world_city_in_battle_enter"});
    if (question) question_ = question;
}
