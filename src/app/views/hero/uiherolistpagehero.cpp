#include "app/models/guide/guideplaces.h"
#include "app/views/hero/uiherolistpagehero.h"
#include "native/tags/goods.h"
#include "rules/clock/servertime.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/timelineutil.h"
#include "app/controls/viewstack.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/hero/heroinfo.h"
#include "app/views/hero/uiheronode.h"
#include "engine/widget.h"
#include "rules/hero/equipment.h"
#include "rules/hero/heromanager.h"
#include "rules/hero/heroraising.h"
#include "rules/tables/localization.h"
#include "rules/tasks/strengthening.h"

using namespace engine;

void UIHeroListPageHero::onCreate(CallArgs) {
    GuideMgr& guides = GetManager<GuideMgr>();
    canTrain_ = guides.IsFuncOpen(GuideMgr::FuncDef_HeroTrain);
    grid_ = AddGrid(*panelHeroTable,
                    {.viewName = "hero.uiheronode",
                     .cellSize = {196, 245},
                     .update = [this](Node& cell, const RecordPtr& hero) { FillCell(cell, hero); },
                     .touched = [this](const RecordPtr& hero, int number) { Tapped(hero, number - 1); },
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
    SetUpdate([this](double elapsed) { Wait(elapsed); });
    const auto card = [this](const std::function<bool(const script::Value&)>& test) {
        // A tap opens the hero only outside of the dismissal mode, so that mode must be cancelled first.
        const GuidePlace place = RowPlace(grid_, test);
        return place && status_ == DISMISS ? GuidePlace{btnCancelDismiss->Self()} : place;
    };
    OfferGuidePlace(*this, "hero", [card](int64_t) {  // heroes that can gain experience
        if (!HasBooks()) return GuidePlace{};
        return card([](const script::Value& row) { return row["level"].Int() < NeedPlayer()->Int("level"); });
    });
    OfferGuidePlace(*this, "spare", [this](int64_t) {
        if (!picked_.empty()) return GuidePlace{buttonDismiss->Self()};
        // The guide's hand waits while the dismissed heroes disappear.
        if (!removing_.empty()) return GuidePlace{.show = [] {}};
        const RecordPtr spare = SpareHero();
        if (!spare || status_ != DISMISS) return spare ? GuidePlace{btnDismiss->Self()} : GuidePlace{};
        return RowPlace(grid_,
                        [&](const script::Value& row) { return row["dataId"].Int() == spare->dataId(); });
    });
    OfferGuidePlace(*this, "first", [card](int64_t) {  // heroes that can wear equipment from the bag
        return card([](const script::Value& row) { return CanWearMore(row["dataId"].Int()); });
    });
    const auto helped = [card](Help::Way way) {
        const int64_t hero = WhomToStrengthen(way);
        return hero ? card([hero](const script::Value& row) { return row["dataId"].Int() == hero; })
                    : GuidePlace{};
    };
    OfferGuidePlace(*this, "unarmed", [helped](int64_t) { return helped(Help::Arm); });
    OfferGuidePlace(*this, "pupil", [helped](int64_t) { return helped(Help::Teach); });
    const auto freePlace = [this] {
        const int next = static_cast<int>(trainings_.size()) + 1;
        return canTrain_ && next <= btTrain.Count() && IsSlotUnlocked(next)
                   ? GuidePlace{btTrain[next].Root().Self()}
                   : GuidePlace{};
    };
    OfferGuidePlace(*this, "training", [=](int64_t) { return freePlace(); });
    OfferGuidePlace(*this, "learning",
                    [=](int64_t) { return MayHeroesLearn() ? freePlace() : GuidePlace{}; });
    OfferGuidePlace(*this, "crash", [this](int64_t) {
        const bool isOffered = canTrain_ && !trainings_.empty() && Heroes().IsTrainCrashFree();
        return isOffered ? GuidePlace{btTrain[1].Root().Self()} : GuidePlace{};
    });
    OfferGuidePlace(*this, "finished", [this](int64_t) {
        return !trainings_.empty() && trainings_[0]->Int("endTime") <= ServerTime()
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

    RecordList heroes = Heroes().GetHeroList();
    SetLocalString(*labelHeroCount, heroes.size(), HeroManager::MAX_HERO);
    if (dismissing && !removing_.empty()) {  // shows the dismissed heroes once more for their final effect
        for (const auto& [id, hero] : removing_)
            if (!GetRecord("hero", id)) heroes.push_back(hero);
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
    bool busy = OneRecord("team", {{"heroId", id}}) || OneRecord("herotrain", {{"heroId", id}});
    auto& node = dynamic_cast<UIHeroNode&>(cell);
    node.Update(hero, selected, selected || (dismissing && busy));
    if (removed) node.Vanish();
}

void UIHeroListPageHero::Tapped(const RecordPtr& hero, int index) {
    if (status_ == DISMISS)
        Pick(hero, index);
    else
        Enter(hero);
}

void UIHeroListPageHero::Enter(const RecordPtr& hero) {
    ViewStack.pushView([] { AppStatic->enterScene("hero.uiherolist", 1); });
    if (hero->Int("new") == 1) {
        MsgDelegate.SendSimpleMsg(MSG_TAG::Item_ViewItem, "hero", hero->dataId());
        hero->Set("new", 0);
    }
    AppStatic->enterScene("hero.uihero", HeroKey(hero->dataId()), [] { return OwnedHeroEntries(); });
}

namespace {
const ViewClass heroListPageHeroView{"hero.uiherolistpagehero",
                                     {.layout = "ui/hero/hero_list_pagehero.csb", .autoLayout = true},
                                     Make<UIHeroListPageHero>};
}
