#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "app/controls/screenturn.h"
#include "app/controls/timelineutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/animationutil.h"
#include "app/views/hero/uiherohead.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/army.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr double fade = 0.25;

// Shows the heroes that have gained a level, one after another.
class UIHeroUpgradeLevel final : public ViewBase {
    Member<Widget> lyRoot{*this, "lyRoot"};
    Member<Node> ndRoot{*this, "ndRoot"}, ndHeroIcon{*this, "ndHeroIcon"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Member<engine::Text> lbPrevLv{*this, "lbPrevLv"}, lbCurLv{*this, "lbCurLv"},
        lbSoldiersNum{*this, "lbSoldiersNum"};
    Members<engine::Text> lbAttr{*this, "lbAttr"};
    std::deque<int64_t> heroIdList;
    int64_t heroId = 0;
    std::shared_ptr<UIHeroHead> head;

    void onCreate(CallArgs args) override {  // args: dataIds in the order in which the heroes gained levels
        for (const script::Entry& entry : args[0].AsTable().Entries())
            heroIdList.push_back(entry.value.Int());
        head = AddHeroHead(*ndHeroIcon);
        TheEngine().RunningScene()->AddChild(Self(), 5);
        HoldScreen(*this);
        lyRoot->SetOpacity(0);
        lyRoot->Run(FadeIn(fade));
        ndRoot->SetOpacity(0);
        nextHero();
    }

    void nextHero() {
        lyRoot->OnClick([] {});  // ignores taps until the animation has ended
        while (!heroIdList.empty() && !GetRecord<record::hero>(heroIdList.front())) heroIdList.pop_front();
        if (heroIdList.empty()) {
            lyRoot->Run(Sequence({FadeOut(fade), Call([this] { RemoveFromParent(); })}));
            return;
        }
        bool first = std::exchange(heroId, heroIdList.front()) == 0;
        heroIdList.pop_front();
        ndRoot->Run(
            Sequence({FadeOut(first ? 0 : fade), Call([this] { updateHero(); }), FadeIn(fade), Call([this] {
                          PlayTimeline(*this, "test", [this] { lyRoot->OnClick([this] { nextHero(); }); }, 1);
                      })}));
    }

    void updateHero() {
        auto hero = GetRecord<record::hero>(heroId);
        if (!hero) return;
        int level = static_cast<int>(hero->level()), star = static_cast<int>(hero->star());
        head->Update(hero);
        Celebrate(*ndCelebration, "rise");
        AttributeMap before = Heroes().GetHeroAttrs(heroId, hero->tmplId(), star, level - 1);
        AttributeMap now = Heroes().GetHeroAttrs(heroId, hero->tmplId(), star, level);
        SetLocalString(*lbPrevLv, level - 1);
        SetLocalString(*lbCurLv, level);
        for (int i = 1; i <= HideUnusedAndCountUsed(lbAttr, std::size(heroAttributes)); ++i) {
            const char* attribute = heroAttributes[i - 1];
            lbAttr[i].SetText(GetDesc("hero_uplevel_" + std::to_string(i), before[attribute],
                                      now[attribute] - before[attribute]));
            if (i > 1) AvoidOverlap(lbAttr[i], lbAttr[i - 1]);
        }
        lbSoldiersNum->SetText(GetDesc("带兵上限提升至 {1}", now["soldiers"]));
    }
};

const ViewClass heroUpgradeLevelView{"hero.uiheroupgradelevel",
                                     {.layout = "ui/hero/hero_upgratelevel.csb", .autoLayout = true},
                                     Make<UIHeroUpgradeLevel>};

}  // namespace
