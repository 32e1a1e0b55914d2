#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/views/combat/layoutsize.h"
#include "app/views/hero/heroparts.h"
#include "engine/loadingbar.h"
#include "engine/timeline.h"
#include "record/army.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

namespace {

// Shows the experience that a hero has gained in a battle, with an animated level bar.
class NodeResultHero final : public ViewBase {
    Member<engine::Node> nodeIcon{*this, "nodeIcon"};
    Member<engine::Text> labelExp{*this, "labelExp"};
    Member<engine::LoadingBar> loadingbarExp{*this, "loadingbarExp"};
    PtrTo<record::hero> hero;
    float target = 0, shown = 0;

    void onCreate(CallArgs args) override {  // "hero" record, gained experience
        hero = RecordArgument<record::hero>(args, 0);
        SetLocalString(*labelExp, args[1].Number());
        loadingbarExp->SetVisible(false);
        Refresh();
        engine::Timeline::Of(*getResourceNode()).PlayWithEvents("show", {{"showProgress", [this] {
                                                                              SetUpdate([this](double) {
                                                                                  AdvanceBar();
                                                                              });
                                                                          }}});
        AdoptLayoutSize(*this);
    }

    // Shows the hero's level and experience. Runs again when the record changes, because that can happen
    // after the result has arrived.
    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const HeroFacts facts = HeroFactsOf(hero);
        ShowCutPortrait(*nodeIcon, facts.tmpl, "clipping/herohead");
        ShowHeroDetails(*this, facts);
        const double whole = Heroes().GetLevelMaxExp(facts.tmpl.quality(), facts.level).Number();
        target = whole > 0 ? static_cast<float>(hero->exp() / whole * 100) : 0;
    }

    void AdvanceBar() {
        constexpr float frames = 25, least = 16;  // `least`: percent, minimum width of a nine-slice bar
        if (shown == target) return;
        shown = shown < target ? std::min(shown + target / frames, target) : target;
        loadingbarExp->SetVisible(target > 0);
        loadingbarExp->SetPercent(std::max(shown, least));
    }
};

const ViewClass nodeResultHeroView{
    "combat.noderesulthero", {.layout = "ui/combat/node_result_hero.csb"}, Make<NodeResultHero>};

}  // namespace
