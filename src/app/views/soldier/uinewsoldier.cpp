#include "app/controls/layoutlook.h"
#include "app/controls/musicutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/views/base/animationutil.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "record/army.h"

using namespace engine;

namespace {

// Presents a new soldier type of the player. Further new types follow one after the other.
class UINewSoldier final : public ViewBase {
    Members<Particles> particle{*this, "particle"};
    Members<Node> cardBg{*this, "cardBg"};
    Member<Node> skNode{*this, "skNode"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Member<Text> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"};
    Member<Button> btClose{*this, "btClose"};

    void onCreate(CallArgs args) override {  // args: the type's dataId
        HoldScreen(*this);
        const auto soldier = RecordArgument<record::soldier>(args, 0);
        auto tmpl = TemplateOf(soldier);
        SetSimpleSkeleton(*skNode, "skeleton/soldier/" + tmpl.resid())->Play("walk", true);
        lbName->SetText(tmpl.name());
        lbDesc->SetText(tmpl.desc());
        lbDesc->SetVisible(!tmpl.desc().empty());
        if (cardBg.Count() && UsesNewDesign(*cardBg[1].Parent())) cardBg.ShowOnly(tmpl.grade(1));
        btClose->OnClick([this] { RemoveFromParent(); });
        PlayCelebration(*this, particle, "start", nullptr);
        Celebrate(*ndCelebration, "rise");
        PlayEffect("audio/sound/base/getsoldier.mp3");
    }
};

const ViewClass newSoldierView{"soldier.uinewsoldier",
                               {.layout = "ui/soldier/soldier_getnew.csb", .autoLayout = true},
                               Make<UINewSoldier>};

}  // namespace
