#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/views/base/dropwidgets.h"
#include "base/chance.h"
#include "base/format.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/timeline.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

// A chest that gives out one reward per touch. The touch after the last reward closes the popup.
class UIDropBoxOpen final : public ViewBase {
    Member<Node> ndBaoxiang{*this, "ndBaoxiang"};
    Member<engine::Text> lbRemain{*this, "lbRemain"};
    NodePtr chest;
    DropList drops;
    script::Function onDone;
    size_t next = 0;
    int flying = 0;
    bool closes = false;

    // Arguments: the chest's layout, which has an animation "open"; drops; callback for the end.
    void onCreate(CallArgs args) override {
        chest = LoadLayout(args[0].Text());
        ndBaoxiang->AddChild(chest);
        drops = ReadDrops(args[1].AsTable());
        onDone = args[2].AsFunction();
        ShowRemaining();
        OpenSecondaryView(*this, {.onTouchOutside = [this] { OpenNextReward(); }, .anyTouch = true});
    }

    void ShowRemaining() {
        double sum = 0;
        for (size_t i = next; i < drops.size(); ++i) sum += drops[i].amount;
        SetLocalString(*lbRemain, base::NumberText(sum));
    }

    void OpenNextReward() {
        if (next < drops.size()) return Open(drops[next++]);
        if (flying > 0 || std::exchange(closes, true)) return;
        CloseSecondaryView(*this);
        if (onDone) std::exchange(onDone, {})();
    }

    void Open(const Drop& drop) {
        ++flying;
        ShowRemaining();
        Timeline::Of(*chest).Play("open");
        CallLater(WeakCallback([this, drop] { FlyReward(drop); }), 0.2);
    }

    void FlyReward(const Drop& drop) {
        ViewPtr reward =
            AppStatic->createView("base.view.uiemptyview", "ui/barrack/barrack_draw_baoxiang_node_w.csb");
        auto text = [&](const char* name) { return &reward->Part<engine::Text>(name); };
        Node* frame = &reward->Part("imgQuality");
        SetDrop(drop, {.icon = &reward->Part("ndIcon"),
                       .amount = text("lbAmt"),
                       .name = text("lbName"),
                       .quality = frame});
        text("lbName")->SetTextColor(frame->Tint());
        Vec2 from = ToLocal(ndBaoxiang->ToWorld({}));
        Vec2 to = from + Vec2{base::RandomBetween(-200.f, 200.f), base::RandomBetween(50.f, 250.f)};
        reward->SetPosition(from);
        AddChild(reward);
        std::string shine = "quality_" + std::to_string(GetQualityByColor(frame->Tint()));
        reward->Run(Sequence({MoveTo(0.2, to), Call([this, shine, node = reward.get()] {
                                  SetSkeletonAnima(*node, "skeleton/ui/dropopen", shine,
                                                   WeakCallback([this, node] {
                                                       --flying;
                                                       node->Run(Sequence({FadeOut(1.5), RemoveSelf()}));
                                                   }));
                              })}));
    }
};

const ViewClass dropBoxOpenView{
    "bag.uidropboxopen", {.layout = "ui/barrack/barrack_draw_baoxiang.csb"}, Make<UIDropBoxOpen>};

}  // namespace
