#include "app/models/campaignmap/armynews.h"

#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/models/screens.h"
#include "config/heroes.h"
#include "config/season.h"
#include "config/warmap.h"
#include "engine/engine.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/army/teamchanges.h"
#include "rules/clock/servertime.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"
#include "rules/war/warpause.h"
#include "rules/war/warrecords.h"

using engine::TheEngine;

void ArmyNews::Start() {
    CheckArmies();
    ListenPlayerDataChange({"wararmy", "team", "warguidearmy", "playerReset"}, [this] { CheckArmies(); });
}

ArmyNews::Army ArmyNews::ReadArmyRecord(const record::wararmy& army) {
    const auto team = GetRecord<record::team>(army.teamId());
    const int64_t heroId = army.heroTmplId();
    const config::hero hero = heroId ? Heroes().GetHeroTemplate(heroId) : nullptr;
    return {army.moveEndTime(),
            army.cityId(),
            army.status(),
            army.deadTime(),
            team ? TeamState::Of(*team) : TeamState(),
            hero.name()};
}

bool ArmyNews::IsInState(State state, const Army& army) {
    switch (state) {
        case State::Marching: return army.moveEndTime > 0;
        case State::Dead: return army.team.doing == TEAM_STATUS_DEAD;
        case State::Fighting: return army.warStatus < 0;
        default: return false;
    }
}

void ArmyNews::CheckArmies() {
    for (const auto& record : War().Armies()) {
        const Army now = ReadArmyRecord(*record);
        WatchedArmy& watched = (*armies_)[record->dataId()];
        const WatchedArmy before = watched;
        watched.army = now;
        if (IsInState(before.state, now)) continue;
        watched.state = State::None;
        for (State state : {State::Marching, State::Dead, State::Fighting})
            if (watched.state == State::None && IsInState(state, now)) watched.state = state;
        ReportArmyChange(record->dataId(), before.state, before.army, now);
    }
}

void ArmyNews::ReportArmyChange(int64_t army, State ended, const Army& before, const Army& now) {
    const std::string hero = GetUserGreen(now.heroName);
    if (ended == State::Dead)
        return ShowWhenScreenIsFree(ScreenPriority::Announcement, [name = now.heroName] {
            TellPlayer(GetDesc("{1}的部队已复活，可以再次出征", name), true);
        });
    // The player has already seen the end of a battle that they are watching.
    if (ended == State::Fighting && Campaign().IsWatchingCityBattle(before.cityId)) return;
    const bool isSame = before.cityId == now.cityId, isDead = now.deadTime > ServerTime();
    if (ended == State::Marching && now.warStatus >= 0)
        return AskToVisitCity({GetDesc("英雄{1}的部队已经到达{2}，等候指令", hero,
                                       GetUserGreen(War().GetWarMapTmpl(now.cityId).name())),
                               army, now.cityId});
    if (ended == State::Marching && WarTutorial().isGuide) TutorialSteps().guidePlot();
    if (ended != State::Fighting) return;
    const std::string city = GetUserGreen(War().GetWarMapTmpl(before.cityId).name());
    // A beaten army returns to the capital, so an army that is still in the same city has won. If the battle
    // was in the capital, the army must also be alive.
    if (isSame && !isDead)
        return AskToVisitCity({GetDesc("英雄{1}的部队在{2}的战斗中战胜了对手，已经进入空闲状态", hero, city),
                               army, now.cityId});

    std::string text = GetDesc("英雄{1}的部队在{2}的战斗中全军覆没，已经自动返回王城了", hero, city);
    constexpr int64_t revived = 1, isProtected = 2;  // bits of `protectStyle`
    const auto season = War().Season();
    const auto joiner = War().Joiner();
    const config::season rules = War().GetWarCampaignTmpl();
    const bool isBeginner = CanReviveForFree() && rules && rules.warCount() == 0;
    const int64_t style = joiner ? joiner->protectStyle() : 0;
    const bool isSpared =
        isBeginner || (season && season->warStatus() != SeasonStage::Second && (style & isProtected));
    // The protection of weak players isn't mentioned in the war's tutorial, where the server decides about
    // losses.
    if (isSpared && !WarTutorial().isGuide)
        text += "<br/>" + GetUserRed(GetDesc(isBeginner || (style & revived)
                                                 ? "领主9级以内，自动恢复一半兵力，并可免费复活"
                                                 : "你的等级太低，受到系统保护，自动恢复一半兵力"));
    AskToVisitCity({text, army, now.cityId, [] {
                        if (WarTutorial().checkBigCityState() == GuideWarMgr::BigCityLeft)
                            TutorialSteps().onCityChanged();
                    }});
}

void ArmyNews::AskToVisitCity(Notice news) {
    if (asking_) return;
    const bool isWaiting = news_->has_value();
    if (isWaiting && !news.closed) news.closed = std::move((*news_)->closed);
    *news_ = std::move(news);
    if (!isWaiting) ShowWhenScreenIsFree(ScreenPriority::MapNews, [this] { ShowArmyQuestion(); });
}

void ArmyNews::ShowArmyQuestion() {
    const std::optional<Notice> news = std::exchange(*news_, {});
    if (!news || IsWarPaused() || !TheEngine().RunningScene()) return;
    const auto army = armies_->find(news->army);  // the army may have moved on while the news waited
    if (army == armies_->end() || army->second.state == State::Marching ||
        army->second.army.cityId != news->city) {
        if (news->closed) news->closed();
        return;
    }
    const ViewPtr question = Confirm(
        {.text = news->text, .ok = [city = news->city] { Campaign().ShowCity(city); }, .okTitle = "查看"});
    if (!question) return;
    asking_ = true;
    question->OnCleanup([this, closed = news->closed] {
        asking_ = false;
        if (closed) closed();
    });
}
