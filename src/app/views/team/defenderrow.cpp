#include "app/views/team/defenderrow.h"

#include "app/controls/binding.h"
#include "rules/tables/localization.h"

using namespace engine;

void DefenderRow::Build() {
    head_ = AddHeroHead(*nodeHero_, 0.74f);
    for (Node& cell : nodeSoldier_) {
        cards_.push_back(AddTeamSoldier(cell, 0.84f));
        cards_.back()->GetTouchNode().SetTouchEnabled(false);
    }
    Show({});
}

void DefenderRow::Show(const Defender& defender, bool hidesHints) {
    head_->Update(defender.hero);
    for (size_t i = 0; i < cards_.size(); ++i) {
        const script::Value troop = i < defender.troops.size() ? defender.troops[i] : script::Value();
        cards_[i]->SetVisible(!troop.IsNil());
        if (!troop.IsNil()) cards_[i]->Update(troop, defender.capacity, {.hidesHints = hidesHints});
    }
}
