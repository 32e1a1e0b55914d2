#include "app/models/campaignmap/battlesteps.h"

#include "base/log.h"
#include "record/battles.h"
#include "rules/clock/servertime.h"

namespace {

constexpr double patience = 20;  // seconds after which an animation that can't start is skipped

std::vector<BattleAnima> AnimationsFor(const BattleStep& step, const BattleStep* last) {
    std::vector<BattleAnima> list;
    const bool waited = last && last->WaitsAtTheWall();
    if (waited && last->durable > 0) list.push_back(BattleAnima::ThrowStone);
    const bool meets = step.atkQueue[0] > 0 && step.defQueue[0] > 0;
    if (meets && waited) list.push_back(BattleAnima::WarnCombat);
    list.push_back(BattleAnima::Move);
    if (meets) list.push_back(BattleAnima::DoCombat);
    return list;
}

}  // namespace

BattleStep::BattleStep(const record::warcitybattle& battle) : durable(battle.durable()) {
    for (size_t i = 0; i < atkQueue.size(); ++i) {
        const std::string place = std::to_string(i + 1);
        atkQueue[i] = battle.Int("atkQueue" + place);
        defQueue[i] = battle.Int("defQueue" + place);
    }
}

void BattleSteps::Record(const ::record::warcitybattle& battle) {
    BattleStep step(battle);
    if (last_ && last_->atkQueue[0] == step.atkQueue[0] && last_->defQueue[0] == step.defQueue[0] &&
        last_->durable == step.durable)
        return;
    for (BattleAnima anima : AnimationsFor(step, last_ ? &*last_ : nullptr)) step.optList.push_back(anima);
    printInfo("curBattleStep %d/%d/%d %d/%d/%d", step.atkQueue[0], step.atkQueue[1], step.atkQueue[2],
              step.defQueue[0], step.defQueue[1], step.defQueue[2]);
    last_ = step;
    waiting_.push_back(std::move(step));
}

void BattleSteps::PlayNextIfDue() {
    const auto now = static_cast<double>(ServerTime());
    if (now < animaEnd_) return;
    anima_.reset();
    if (!playing_ || playing_->optList.empty()) {
        if (waiting_.empty()) return;
        played_ = std::exchange(playing_, std::move(waiting_.front()));
        waiting_.pop_front();
    }
    const BattleAnima anima = playing_->optList.front();
    const std::optional<double> seconds = play_(anima, *playing_, played_ ? &*played_ : nullptr);
    if (seconds) {
        animaEnd_ = now + *seconds;
        anima_ = anima;
    } else if (now - stuckSince_.value_or(now) < patience) {
        if (!stuckSince_) stuckSince_ = now;
        return;
    }
    stuckSince_.reset();
    playing_->optList.pop_front();
}

bool BattleSteps::EndAnimation(BattleAnima anima) {
    if (anima_ != anima) return false;
    animaEnd_ = 0;
    return true;
}
