#include "devserver/features/fights.h"

#include "base/log.h"
#include "base/scheduler.h"
#include "config/heroes.h"
#include "devserver/economy.h"
#include "devserver/features/armylife.h"
#include "message/fights.h"
#include "record/army.h"
#include "row/own.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr double look = 60;  // seconds between checks whether an absent lord has come back
constexpr int64_t patience = 600;  // seconds that a decided fight waits for an absent lord

const push::Combat_End nothing{.playerExp = 0, .heroExp = {}, .protect = 0, .prizes = {}};

uint32_t ChooseSeed(Lord& lord, int64_t wanted) {
    return static_cast<uint32_t>(wanted ? wanted : 1 + lord.realm().RandomBelow(UINT32_MAX));
}

}  // namespace

void SendNoFight(Lord& lord) { lord.Send(nothing); }

OpenFight::OpenFight(Lord& lord, const Fight& fight)
    : terms(fight),
      seed(ChooseSeed(lord, fight.seed)),
      lord_(lord),
      timer_(base::TheScheduler().Every(look, [this](double) { SettleIfLordIsAway(); })) {}
OpenFight::~OpenFight() { base::TheScheduler().Cancel(timer_); }

void OpenFight::SetArmies(const TeamInfoList& own, const TeamInfoList& enemies, bool lent) {
    battle::FightSetup setup{.map = CombatMaps().GetMapTemplate(terms.map),
                             .seed = seed,
                             .maxTime = terms.seconds,
                             .attack = Battles().Read(own),
                             .defence = Battles().Read(enemies),
                             .gathersLog = true};
    setup.SetPackedSource(terms.source);
    const FieldPtr field = Battles().NewField(setup);
    // The battlefield or its teams may have been deleted from the tables.
    Require(field->CanBegin(), "战场已不存在");
    field_ = field;
    lent_ = lent;
}

size_t OpenFight::CountFrontStacks() const {
    const battle::CombatTeam* front =
        field_ && !field_->m_bBattleEnd ? field_->m_tAtkArmy->GetCombatTeam() : nullptr;
    return front ? front->info->soldiers.size() : 0;
}

void OpenFight::FightRound(const std::vector<int>& startSlots) {
    field_->PrepareCombat(startSlots);
    field_->StartCombat(false);
    checkValue_ = field_->GetCombatStatus().checkTag;
}

void OpenFight::Restart() {
    if (field_) field_->ReStart();
}

// ---- comparison with the client's results

void OpenFight::CompareRound(int64_t checkValue) {
    if (!HasBegun() || checkValue == checkValue_) return;
    const int next = field_->m_nCurRound;
    base::ReportError(
        base::Format("round %d of player %d's fight differs on the client: check values %d / %d, seed %d",
                     next - 1, lord_.playerId(), checkValue_, checkValue, seed),
        base::Harm::None);
    lord_.Send(push::Combat_TinyRoundResult{.unused = 0, .nextRound = next, .lines = Lines()});
}

void OpenFight::FightMissedRounds(const FoughtTeams& teams) {
    for (size_t i = CountFoughtTeams(); i < teams.size() && CountFrontStacks(); ++i) {
        std::vector<int> slots;
        for (const auto& stack : teams[i].stacks) slots.push_back(static_cast<int>(stack.startSlot));
        slots.resize(CountFrontStacks());
        FightRound(slots);
    }
}

void OpenFight::CompareEnd(battle::RESULT result, const FoughtTeams& teams) {
    const auto differs = [this](const char* what, int64_t own, int64_t said) {
        if (own != said)
            base::ReportError(base::Format("player %d's fight: %s %d, but the client reported %d",
                                           lord_.playerId(), what, own, said),
                              base::Harm::None);
    };
    const bool isDecided = field_ && field_->m_bBattleEnd;
    differs("the result is", static_cast<int>(isDecided ? field_->m_nResult : battle::RESULT::NONE),
            static_cast<int>(result));
    if (!isDecided) return;
    differs("the number of teams that fought is", static_cast<int64_t>(CountFoughtTeams()),
            std::ssize(teams));
    for (size_t i = 0; i < std::min(CountFoughtTeams(), teams.size()); ++i) {
        const battle::CombatTeam& team = *field_->m_tAtkArmy->m_tTeamList[i];
        differs("the team is", team.info->teamId, teams[i].teamId);
        for (size_t place = 0; place < std::min(teams[i].stacks.size(), team.info->soldiers.size());
             ++place) {
            // `startSlot` isn't compared, since the check value covers it.
            const auto& stack = teams[i].stacks[place];
            differs("a stack's kind is", team.m_tSoldiers[place]->tmplid, stack.tmplId);
            differs("a stack lost",
                    static_cast<int64_t>(team.info->soldiers[place].count - team.m_tSoldiers[place]->count),
                    static_cast<int64_t>(stack.lost));
        }
    }
}

// ---- the end

size_t OpenFight::CountFoughtTeams() const {
    return field_ ? std::min(field_->m_tAtkArmy->m_tTeamList.size(),
                             static_cast<size_t>(field_->m_nCurRound - 1))
                  : 0;
}

void OpenFight::TakeLosses() {
    const double rate = City().GetChurchProtectSource(field_->m_source, true);
    for (size_t i = 0; i < CountFoughtTeams(); ++i)
        dev::TakeLosses(lord_, *field_->m_tAtkArmy->m_tTeamList[i], rate);
}

record::hero* OpenFight::LeaderOf(size_t place) const {
    const auto* team = lord_.Find<record::team>(field_->m_tAtkArmy->m_tTeamList[place]->info->teamId);
    return team ? lord_.Find<record::hero>(team->heroId()) : nullptr;
}

void OpenFight::Reward(push::Combat_End& end) {
    for (size_t i = 0; i < std::min(CountFoughtTeams(), end.heroExp.size()); ++i)
        if (auto* hero = LeaderOf(i))
            end.heroExp[i] =
                static_cast<double>(GainHeroExp(lord_, *hero, City().WithHeroExpBonus(terms.heroExp)));
    GainPlayerExp(lord_, terms.playerExp);
    end.playerExp = static_cast<double>(terms.playerExp);
    if (terms.won) end.prizes = Give(lord_, terms.won(lord_));
}

void OpenFight::Settle(bool isGivenUp, int64_t checkValue) {
    hasWon_ = !isGivenUp && field_ && field_->m_bBattleEnd && field_->m_nResult == battle::RESULT::WIN;
    push::Combat_End end = nothing;
    if (field_ && !lent_) {
        end.heroExp.resize(field_->m_tAtkArmy->m_tTeamList.size());
        TakeLosses();
    }
    if (hasWon_) Reward(end);
    if (!hasWon_ && terms.lost) terms.lost(lord_);
    end_ = std::move(end);
    endedWith_ = checkValue;
    field_ = nullptr;  // frees its memory, which may not be needed again for days
}

void OpenFight::SendEnd(int64_t checkValue) const {
    if (end_ && checkValue == endedWith_)
        lord_.Send(*end_);
    else
        SendNoFight(lord_);
}

void OpenFight::SettleWithoutClient() {
    if (IsSettled() || !field_ || !field_->m_bBattleEnd) return;
    const auto* leader = LeaderOf(0);
    const std::string name = leader ? Heroes().GetHeroTemplate(leader->tmplId()).name() : "";
    Settle(false, checkValue_);
    if (name.empty()) return;
    FindOrAdd<row::unseenend>(lord_).Set({.won = hasWon_ ? 1 : 0, .leader = name, .place = terms.place});
}

void OpenFight::SettleIfLordIsAway() {
    if (IsSettled() || lord_.IsOnline()) {
        awaySince_ = 0;
        return;
    }
    if (awaySince_ == 0) awaySince_ = lord_.Now();
    if (lord_.Now() - awaySince_ >= patience)
        lord_.realm().RunTransaction(lord_, [this] { SettleWithoutClient(); });
}

}  // namespace dev
