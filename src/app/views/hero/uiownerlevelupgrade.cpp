#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/rowplaces.h"
#include "app/controls/screenturn.h"
#include "app/controls/timelineutil.h"
#include "app/views/base/animationutil.h"
#include "config/city.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/player.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

constexpr double fadeSeconds = 0.25;

// Shows the player's new level and what it unlocks.
class UIOwnerLevelUpgrade final : public ViewBase {
    Member<Widget> lyRoot{*this, "lyRoot"};
    Member<Node> touchNode{*this, "touchNode"}, lbHomeDesc{*this, "lbHomeDesc"},
        lbHeroDesc{*this, "lbHeroDesc"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Member<engine::Text> lboldlevel{*this, "lboldlevel"}, lbnewlevel{*this, "lbnewlevel"},
        lblevel{*this, "lblevel"}, lbhomelevel{*this, "lbhomelevel"};
    int64_t oldlevel = 0, newLevel = 0;

    void onCreate(CallArgs args) override {  // args: the previous level, unused, callback
        oldlevel = args[0].Int();
        newLevel = PlayerRecord()->level();
        TheEngine().RunningScene()->AddChild(Self(), 5);
        HoldScreen(*this);
        // The callback shows the heroes' new levels. It also runs if the scene ends before the player closes
        // this view.
        if (script::Function closed = args[2].AsFunction())
            OnCleanup([closed] { CallLater([closed] { closed(); }); });
        lyRoot->SetOpacity(0);
        lyRoot->Run(FadeIn(fadeSeconds));
        lyRoot->OnClick([this] {
            lyRoot->OnClick([] {});
            lyRoot->Run(Sequence({FadeOut(fadeSeconds), Call([this] { RemoveFromParent(); })}));
        });
        showView();
    }

    void showView() {
        SetLocalString(*lboldlevel, oldlevel);
        SetLocalString(*lbnewlevel, newLevel);
        SetLocalString(*lblevel, newLevel);
        int64_t hall = HallLevel();
        constexpr float lineHeight = 20;
        for (Node* part : {&*lbHomeDesc, static_cast<Node*>(&*lbhomelevel)}) part->SetVisible(hall > 0);
        if (hall == 0 && !IsPlacedByParent(*lbHeroDesc))  // moves to the line of the hall's hidden text
            lbHeroDesc->SetPosition(lbHeroDesc->Position() - Vec2{0, lineHeight});
        SetLocalString(*lbhomelevel, hall);
        touchNode->SetOpacity(0);
        touchNode->Run(FadeIn(fadeSeconds));
        Celebrate(*ndCelebration, "levelup", WeakCallback([this] { PlayTimeline(*this, "open", [] {}); }));
    }

    // Returns the highest level of the hall that requires exactly the new player level, or 0. Row L is
    // the upgrade to level L + 1.
    int64_t HallLevel() const {
        const config::building hall = City().BuildingOfFunc(CityMgr::BuildingFunc_Hall);
        int64_t level = 0;
        for (const script::Entry& step : hall.upgrade().Entries())
            if (config::buildingstep(step.value.AsTable()).condition().playerLv() == newLevel)
                level = std::max(level, step.key.Int() + 1);
        return level;
    }
};

const ViewClass ownerLevelUpgradeView{"hero.uiownerlevelupgrade",
                                      {.layout = "ui/hero/owner_upgrade.csb", .autoLayout = true},
                                      Make<UIOwnerLevelUpgrade>};

}  // namespace
