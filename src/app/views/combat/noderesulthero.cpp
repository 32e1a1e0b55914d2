#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/views/combat/layoutsize.h"
#include "app/views/hero/heroparts.h"
#include "engine/loadingbar.h"
#include "engine/timeline.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

// What a hero learned from a battle; the bar of its level fills.
class NodeResultHero final : public ViewBase {
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};
    Member<engine::Text> labelExp{*this, "labelExp"};
    Member<engine::LoadingBar> loadingbarExp{*this, "loadingbarExp"};
    RecordPtr hero;
    float target = 0, shown = 0;

    void onCreate(CallArgs args) override {  // the hero's record, the experience gained
        hero = NeedRecord(args, 0, {"hero"});
        SetLocalString(*labelExp, args[1].Number());
        loadingbarExp->SetVisible(false);
        Refresh();
        engine::Timeline::Of(*getResourceNode()).PlayWith("show", {{"showProgress", [this] {
                                                                        SetUpdate([this](double) { Fill(); });
                                                                    }}});
        TakeLayoutSize(*this);
    }

    // His record may tell what he learned only after the server has told it.
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const HeroFacts facts = FactsOf(hero);
        ShowCutPortrait(*nodeIcon, facts.tmpl, "clipping/herohead");
        ShowHeroParts(*this, facts);
        const double whole = Heroes().GetLevelMaxExp(facts.tmpl.Int("quality"), facts.level).Number();
        target = whole > 0 ? static_cast<float>(hero->Number("exp") / whole * 100) : 0;
    }

    void Fill() {
        constexpr float frames = 25, least = 16;  // percent: a sliced bar can't be narrower
        if (shown == target) return;
        shown = shown < target ? std::min(shown + target / frames, target) : target;
        loadingbarExp->SetVisible(target > 0);
        loadingbarExp->SetPercent(std::max(shown, least));
    }
};

const ViewClass nodeResultHeroView{
    "combat.noderesulthero", {.layout = "ui/combat/node_result_hero.csb"}, Make<NodeResultHero>};

}  // namespace
