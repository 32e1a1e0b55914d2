// Announces a function of the game that has just opened: its button appears in the light, and a hand may
// point at it.
#include "app/controls/component/portraitutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/guide/guidescreen.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

class UIGuideOpenFunc final : public GuideScreen {
    int64_t funcId = 0;
    bool hasHand = true;
    float bob = 0;

    void onCreate(CallArgs args) override {
        funcId = args[0].Int();
        script::Table tmpl = args[1].AsTable();
        Load(tmpl);
        if (PlacesNodes(tmpl)) {
            hasHand = PlaceIn(WholeScreen(), tmpl);
            bob = handBob;
        }
        maskNode->SetCascadeOpacity(true);
        maskNode->SetOpacity(0);
        constexpr double untilOpen = 25 / 60.0;
        maskNode->Run(Sequence({FadeIn(0.1), Call([this] { Unlock(); }), Wait(untilOpen),
                                Call([this] { Guides().SetFuncOpen(funcId); })}));
        ListenTouches();
        TheEngine().RunningScene()->AddChild(Self(), 0);
    }

    Vec2 Middle() const { return {imgTarget->GetSize().width / 2, imgTarget->GetSize().height / 2}; }

    void Unlock() {
        auto effect = New<Node>();
        effect->SetPosition(getResourceNode()->ToLocal(imgTarget->ToWorld(Middle())));
        getResourceNode()->AddChild(effect);
        SetSkeletonAnima(*effect, "skeleton/ui/btopen", "Effect", Tied([this] {
            if (!hasHand) return Guides().Trigger();
            ShowHand([this] { AddHalo(*imgTarget, Middle()); }, bob);
        }));
    }
};

const ViewClass view{"guide.uiguideopenfunc", {}, Make<UIGuideOpenFunc>};

}  // namespace
