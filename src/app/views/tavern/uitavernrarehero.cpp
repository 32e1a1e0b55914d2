#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/hero/uiherohead.h"
#include "app/views/tavern/rarehero.h"
#include "config/heroes.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/timeline.h"
#include "script/points.h"

using namespace engine;

namespace {

constexpr double flight = 0.2;

// Presents a rare hero on the whole screen. A tap moves the hero to its place.
class UITavernRareHero final : public ViewBase {
    Member<Node> heroIcon{*this, "heroIcon"}, heroQuality{*this, "heroQuality"},
        nodeEffect{*this, "nodeEffect"}, nodeBG{*this, "nodeBG"}, heroLayout{*this, "heroLayout"};
    Member<engine::Text> heroName{*this, "heroName"}, heroLevel{*this, "heroLevel"};
    Member<Widget> touchNode{*this, "touchNode"};
    std::string effect;

    // args: template, level, target position on the screen, callback
    void onCreate(CallArgs args) override {
        const config::hero hero = args[0].AsTable();
        ShowHeroFigure(*heroIcon, hero);
        SetQuality(*heroQuality, hero.quality());
        heroName->SetText(hero.name());
        SetLocalString(*heroLevel, args[1]);
        effect = hero.quality() >= 5 ? "skeleton/ui/recruit2" : "skeleton/ui/recruit";
        SetSkeletonAnima(*nodeEffect, effect, "start",
                         WeakCallback([this] { SetSkeletonAnima(*nodeEffect, effect, "loop"); }));
        const Vec2 target = script::ReadPoint(args[2].ReadTable());
        touchNode->OnClick([this, target, then = args[3].AsFunction()] {
            touchNode->SetTouchEnabled(false);
            FlyToCard(target, then);
        });
        touchNode->SetTouchEnabled(false);
        Timeline::Of(*getResourceNode()).PlayWithEvents("show", {{"playEnd", [this] {
                                                                      touchNode->SetTouchEnabled(true);
                                                                  }}});
    }

    void FlyToCard(Vec2 target, const script::Function& then) {
        SetSkeletonAnima(*nodeEffect, effect, "end", [] {});
        nodeBG->Run(FadeOut(flight));
        heroLayout->Run(
            Parallel({MoveTo(flight, heroLayout->Parent()->ToLocal(target)), ScaleTo(flight, 0.3f)}));
        Run(Sequence({Wait(flight), Call([this, then] {
                          auto alive = Self();
                          RemoveFromParent();
                          if (then) then();
                      })}));
    }
};

const ViewClass tavernRareHeroView{"tavern.uitavernrarehero",
                                   {.layout = "ui/tavern/tavern_result_rarehero.csb", .autoLayout = true},
                                   Make<UITavernRareHero>};

}  // namespace

void ShowRareHero(const config::hero& hero, int64_t level, base::Vec2 place, Kept<void()> then) {
    TheEngine().RunningScene()->AddChild(
        AppStatic->createView("tavern.uitavernrarehero", hero, level, script::PointTable(place), then), 3);
}
