#include "app/views/hero/uiherolistpagehero.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/timelineutil.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/uiheronode.h"
#include "engine/widget.h"
#include "message/smithy.h"
#include "record/army.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"

using namespace engine;

void UIHeroListPageHero::onCreate(CallArgs) {
    GuideMgr& guides = GetManager<GuideMgr>();
    canTrain_ = guides.IsFuncOpen(GuideMgr::FuncDef_HeroTrain);
    grid_ = AddGrid(
        *panelHeroTable,
        {.viewName = "hero.uiheronode",
         .cellSize = {196, 245},
         .update = [this](Node& cell, const RecordPtr& hero) { FillCell(cell, hero); },
         .touched = [this](const PtrTo<record::hero>& hero, int number) { HandleTap(hero, number - 1); },
         .spread = true});
    btnDismiss->OnClick([this] { SetStatus(DISMISS); });
    btnCancelDismiss->OnClick([this] {
        ClearPicks();
        SetStatus(NORMAL);
    });
    buttonDismiss->OnClick([this] { Dismiss(); });
    panelDismiss->SetVisible(guides.IsFuncOpen(GuideMgr::FuncDef_HeroSacrifice));
    for (int number = 1; number <= selQuality.Count(); ++number)
        selQuality[number].RootAs<Widget>().OnClick([this, number] { PickQuality(number); });
    for (int number = 1; number <= btTrain.Count(); ++number)
        btTrain[number].RootAs<Widget>().OnClick([this, number] { TapTrainSlot(number); });
    ClearPicks();
    SetStatus(std::exchange(initStatus, NORMAL));
    grid_->ScrollToStart();
    SetUpdate([this](double elapsed) { CheckTimeout(elapsed); });
    const auto card = [this](const std::function<bool(const script::Value&)>& test) {
        // In the dismissal mode a tap doesn't open the hero, so guides first point at the cancel button.
        const GuidePlace place = FindRowPlace(grid_, test);
        return place && status_ == DISMISS ? GuidePlace{btnCancelDismiss->Self()} : place;
    };
    RegisterGuidePlace(*this, "hero", [card](int64_t) {  // heroes that can gain experience
        if (!HasExperienceItems()) return GuidePlace{};
        return card([](const script::Value& row) { return row["level"].Int() < PlayerRecord()->level(); });
    });
    RegisterGuidePlace(*this, "spare", [this](int64_t) {
        if (!picked_.empty()) return GuidePlace{buttonDismiss->Self()};
        // The guide's hand waits while the dismissed heroes disappear.
        if (!removing_.empty()) return GuidePlace{.show = [] {}};
        const auto spare = FindSpareHero();
        if (!spare || status_ != DISMISS) return spare ? GuidePlace{btnDismiss->Self()} : GuidePlace{};
        return FindRowPlace(grid_,
                            [&](const script::Value& row) { return row["dataId"].Int() == spare->dataId(); });
    });
    RegisterGuidePlace(*this, "first", [card](int64_t) {  // heroes that can wear equipment from the bag
        return card([](const script::Value& row) { return CanWearMoreEquipment(row["dataId"].Int()); });
    });
    const auto helped = [card](Improvement::Way way) {
        const int64_t hero = FindImprovementTarget(way);
        return hero ? card([hero](const script::Value& row) { return row["dataId"].Int() == hero; })
                    : GuidePlace{};
    };
    RegisterGuidePlace(*this, "unarmed", [helped](int64_t) { return helped(Improvement::EquipHero); });
    RegisterGuidePlace(*this, "pupil", [helped](int64_t) { return helped(Improvement::TeachHero); });
    const auto freePlace = [this] {
        const int next = static_cast<int>(trainings_.size()) + 1;
        return canTrain_ && next <= btTrain.Count() && IsSlotUnlocked(next)
                   ? GuidePlace{btTrain[next].Root().Self()}
                   : GuidePlace{};
    };
    RegisterGuidePlace(*this, "training", [=](int64_t) { return freePlace(); });
    RegisterGuidePlace(*this, "learning",
                       [=](int64_t) { return CanAnyHeroLearn() ? freePlace() : GuidePlace{}; });
    RegisterGuidePlace(*this, "crash", [this](int64_t) {
        const bool isOffered = canTrain_ && !trainings_.empty() && Heroes().IsTrainCrashFree();
        return isOffered ? GuidePlace{btTrain[1].Root().Self()} : GuidePlace{};
    });
    RegisterGuidePlace(*this, "finished", [this](int64_t) {
        return !trainings_.empty() && trainings_[0]->endTime() <= ServerTime()
                   ? GuidePlace{btTrain[1].Root().Self()}
                   : GuidePlace{};
    });
}

void UIHeroListPageHero::SetStatus(Status status) {
    status_ = status;
    Refresh();
    PlayTimeline(*this, status == DISMISS ? "movein" : "moveout", [] {});
}

void UIHeroListPageHero::Refresh() {
    const KeepCurrent kept(*this, [this] { Refresh(); });
    if (refreshPause_ > 0) return;
    bool dismissing = status_ == DISMISS;
    btnDismiss->SetTouchEnabled(!dismissing);
    buttonDismiss->SetTouchEnabled(dismissing);
    btnCancelDismiss->SetTouchEnabled(dismissing);
    for (int number = 1; number <= btTrain.Count(); ++number)
        btTrain[number].RootAs<Widget>().SetTouchEnabled(!dismissing);
    lyNormal->SetVisible(!dismissing);
    lyHeroSacrifice->SetVisible(dismissing);

    PtrsTo<record::hero> heroes = Heroes().GetHeroList();
    SetLocalString(*labelHeroCount, heroes.size(), HeroManager::MAX_HERO);
    if (dismissing && !removing_.empty()) {  // shows the dismissed heroes once more for their final effect
        for (const auto& [id, hero] : removing_)
            if (!GetRecord<record::hero>(id)) heroes.push_back(hero);
        Heroes().SortHeroAry(heroes);
        refreshPause_ = 1;
    }
    shown_ = heroes;
    grid_->UpdateData({heroes.begin(), heroes.end()});
    ShowTraining();
}

void UIHeroListPageHero::FillCell(Node& cell, const RecordPtr& hero) {
    int64_t id = hero->dataId();
    bool dismissing = status_ == DISMISS, removed = dismissing && removing_.contains(id);
    bool selected = removed || picked_.contains(id);
    bool busy = OneRecord<record::team>({.heroId = id}) || OneRecord<record::herotrain>({.heroId = id});
    auto& node = dynamic_cast<UIHeroNode&>(cell);
    node.Update(hero, selected, selected || (dismissing && busy));
    if (removed) node.PlayDismissEffect();
}

void UIHeroListPageHero::HandleTap(const PtrTo<record::hero>& hero, int index) {
    if (status_ == DISMISS)
        ToggleForDismissal(hero, index);
    else
        OpenHero(hero);
}

void UIHeroListPageHero::OpenHero(const PtrTo<record::hero>& hero) {
    ViewStack.pushView([] { AppStatic->enterScene("hero.uiherolist", 1); });
    if (hero->new_() == 1) {
        TellServer(request::Item_ViewItem{.tag = "hero", .dataId = hero->dataId()});
        hero->Set({.new_ = 0});
    }
    AppStatic->enterScene("hero.uihero", HeroKey(hero->dataId()), [] { return OwnedHeroEntries(); });
}

namespace {
const ViewClass heroListPageHeroView{"hero.uiherolistpagehero",
                                     {.layout = "ui/hero/hero_list_pagehero.csb", .autoLayout = true},
                                     Make<UIHeroListPageHero>};
}
