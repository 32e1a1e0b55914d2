#include "devserver/features/fights.h"

#include "base/log.h"
#include "base/scheduler.h"
#include "devserver/economy.h"
#include "devserver/features/armylife.h"
#include "native/tags/army.h"
#include "record/army.h"
#include "row/own.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/logicglobaldef.h"

namespace dev {
namespace {

constexpr double look = 60;  // seconds between checks whether an absent lord has come back
constexpr int64_t patience = 600;  // seconds that a decided fight waits for an absent lord

TqrNetMsg FightEndMessage(int64_t playerExp, const std::vector<int64_t>& heroExp, const DropList& drops) {
    TqrNetMsg push(MSG_TAG::Combat_End);
    push.Write(playerExp).Write(static_cast<int64_t>(heroExp.size()));
    for (int64_t exp : heroExp) push.Write(exp);
    push.Write(0).Write(static_cast<int64_t>(drops.size()));
    for (const Drop& drop : drops) push.Write(drop.type).Write(drop.param).Write(drop.amount);
    return push;
}

uint32_t ChooseSeed(Lord& lord, int64_t wanted) {
    return static_cast<uint32_t>(wanted ? wanted : 1 + lord.realm().RandomBelow(UINT32_MAX));
}

}  // namespace

std::vector<ReportedTeam> ReadLosses(const TqrNetMsg& request) {
    std::vector<ReportedTeam> teams;
    for (int count = request.ReadCount(); count > 0; --count) {
        ReportedTeam& team = teams.emplace_back();
        team.id = request.ReadLLong();
        for (int stacks = request.ReadCount(); stacks > 0; --stacks) {
            const int64_t kind = request.ReadLLong(), lost = request.ReadLLong();
            const int startSlot = request.ReadInt();
            team.stacks.push_back({kind, lost, startSlot});
        }
    }
    return teams;
}

void SendNoFight(Lord& lord) { lord.Send(FightEndMessage(0, {}, {})); }

OpenFight::OpenFight(Lord& lord, const Fight& fight)
    : terms(fight),
      seed(ChooseSeed(lord, fight.seed)),
      lord_(lord),
      timer_(base::TheScheduler().Every(look, [this](double) { SettleIfLordIsAway(); })) {}
OpenFight::~OpenFight() { base::TheScheduler().Cancel(timer_); }

void OpenFight::SetArmies(const TeamInfoList& own, const TeamInfoList& enemies, bool lent) {
    const FieldPtr field = Battles().NewField(true, false);
    field->SetPackedSource(terms.source);
    field->m_fMaxTime = terms.seconds;
    Battles().SetMap(*field, terms.map);
    field->SetDefArmy(Battles().NewArmy(enemies, *field));
    field->SetAtkArmy(Battles().NewArmy(own, *field));
    field->SetRandomSeed(seed);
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
    field_->m_roundInitPos.resize(static_cast<size_t>(field_->m_nCurRound));
    field_->m_roundInitPos.back() = startSlots;
    field_->PrepareCombat();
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
    TqrNetMsg push(MSG_TAG::Combat_TinyRoundResult);
    push.Write(0).Write(next).Write(static_cast<int64_t>(Lines().size()));
    for (const std::string& line : Lines()) push.Write(line);
    lord_.Send(push);
}

void OpenFight::FightMissedRounds(const std::vector<ReportedTeam>& teams) {
    for (size_t i = CountFoughtTeams(); i < teams.size() && CountFrontStacks(); ++i) {
        std::vector<int> slots;
        for (const ReportedTeam::Stack& stack : teams[i].stacks) slots.push_back(stack.startSlot);
        slots.resize(CountFrontStacks());
        FightRound(slots);
    }
}

void OpenFight::CompareEnd(battle::RESULT result, const std::vector<ReportedTeam>& teams) {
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
        differs("the team is", team.info->teamId, teams[i].id);
        for (size_t place = 0; place < std::min(teams[i].stacks.size(), team.info->soldiers.size());
             ++place) {
            // `slot` isn't compared, since the check value covers it.
            const auto& [kind, lost, slot] = teams[i].stacks[place];
            differs("a stack's kind is", team.m_tSoldiers[place]->tmplid, kind);
            differs("a stack lost",
                    static_cast<int64_t>(team.info->soldiers[place].count - team.m_tSoldiers[place]->count),
                    lost);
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

DropList OpenFight::Reward(std::vector<int64_t>& heroExp) {
    for (size_t i = 0; i < std::min(CountFoughtTeams(), heroExp.size()); ++i) {
        auto* hero = LeaderOf(i);
        if (!hero) continue;
        heroExp[i] = GainHeroExp(lord_, *hero, City().WithHeroExpBonus(terms.heroExp));
    }
    GainPlayerExp(lord_, terms.playerExp);
    return terms.won ? Give(lord_, terms.won(lord_)) : DropList();
}

void OpenFight::Settle(bool isGivenUp, int64_t checkValue) {
    hasWon_ = !isGivenUp && field_ && field_->m_bBattleEnd && field_->m_nResult == battle::RESULT::WIN;
    std::vector<int64_t> heroExp(field_ && !lent_ ? field_->m_tAtkArmy->m_tTeamList.size() : 0);
    DropList drops;
    if (field_ && !lent_) TakeLosses();
    if (hasWon_) drops = Reward(heroExp);
    if (!hasWon_ && terms.lost) terms.lost(lord_);
    end_ = FightEndMessage(hasWon_ ? terms.playerExp : 0, heroExp, drops);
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
    const std::string name = leader ? Heroes().GetHeroTemplate(leader->tmplId()).Text("name") : "";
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
