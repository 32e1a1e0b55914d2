// Selection and dismissal of heroes in the hero list.
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/qualityutil.h"
#include "app/controls/usedup.h"
#include "app/views/base/floatbonus.h"
#include "app/views/hero/uiherolistpagehero.h"
#include "config/heroes.h"
#include "message/heroes.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"

using namespace engine;

namespace {

constexpr double longestWait = 10;
constexpr int firstQuality = 3;  // quality of the first button that selects all heroes of one quality

bool LeadsTeam(int64_t heroId) { return OneRecord<record::team>({.heroId = heroId}) != nullptr; }
bool IsInTraining(int64_t heroId) { return OneRecord<record::herotrain>({.heroId = heroId}) != nullptr; }

}  // namespace

void UIHeroListPageHero::ToggleForDismissal(const PtrTo<record::hero>& hero, int index) {
    int64_t id = hero->dataId();
    if (LeadsTeam(id)) return FloatMsg("该英雄已组建部队，无法分解", false);
    if (IsInTraining(id)) return FloatMsg("该英雄在训练中，无法分解", false);
    if (!picked_.erase(id)) picked_[id] = hero;
    grid_->RefreshRow(index);
}

void UIHeroListPageHero::PickQuality(int number) {
    Node& check = *selQuality[number].qualityGou;
    bool picks = !check.IsVisible();
    check.SetVisible(picks);
    for (const auto& hero : shown_) {
        int64_t id = hero->dataId();
        if (Heroes().GetHeroTemplate(hero->tmplId()).quality() != number + firstQuality - 1) continue;
        if (!picks)
            picked_.erase(id);
        else if (!LeadsTeam(id) && !IsInTraining(id))
            picked_[id] = hero;
    }
    Refresh();
}

void UIHeroListPageHero::ClearPicks() {
    picked_.clear();
    for (int number = 1; number <= selQuality.Count(); ++number) {
        SetQuality(*selQuality[number].qualityBG, number + firstQuality - 1);
        selQuality[number].qualityGou->SetVisible(false);
    }
}

void UIHeroListPageHero::Dismiss() {
    std::erase_if(picked_, [](const auto& entry) { return !GetRecord<record::hero>(entry.first); });
    if (picked_.empty() || IsHastyTap()) return;
    request::Hero_HeroSacrifice request{.skillTmplId = 0, .heroIds = {}};
    for (const auto& [id, hero] : picked_) request.heroIds.push_back(id);
    refreshPause_ = longestWait;
    removing_ = picked_;
    ClearPicks();
    ExpectRecordChange("hero");
    AskServer(
        *this, request,
        [this, before = FloatBonusBefore()] {
            FloatBonus(before);
            refreshPause_ = 0;
            Refresh();
        },
        [this] { EndDismissal(); });
}

void UIHeroListPageHero::EndDismissal() {
    refreshPause_ = 0;
    removing_.clear();
    Refresh();
}

void UIHeroListPageHero::CheckTimeout(double elapsed) {
    if (refreshPause_ > 0 && (refreshPause_ -= elapsed) <= 0) EndDismissal();
}
