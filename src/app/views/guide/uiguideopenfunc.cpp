// Announces a function of the game that has just been unlocked: its button appears in the highlight, and a
// hand can point at it. The announcement stays until the guides are evaluated again.
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/guide/guidescreen.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

class UIGuideOpenFunc final : public GuideScreen {
    int64_t funcId = 0;
    script::Table tmpl;
    // `hidden`: the part of the screen that hides the button, or the button itself.
    std::weak_ptr<Node> button, hidden;
    bool hasHand = true;
    float bob = 0;

    void onCreate(CallArgs args) override {
        HoldScreen(*this, ScreenPriority::News);  // until the button has appeared
        funcId = args[0].Int();
        tmpl = args[1].AsTable();
        Load(tmpl);
        if (tmpl.Has("at")) FindButton();
        if (UsesDefaultLayout(tmpl)) {
            Place();
            bob = handBob;
        }
        maskNode->SetCascadeOpacity(true);
        maskNode->SetOpacity(0);
        constexpr double untilOpen = 25 / 60.0;
        maskNode->Run(
            Sequence({FadeIn(0.1), Call([this] { Unlock(); }), Wait(untilOpen), Call([this] { Open(); })}));
        if (button.expired())
            ListenTouches([] { Guides().Trigger(); });
        else
            BlockTouches([this] {
                Guides().Trigger();
                if (const NodePtr shown = button.lock()) Guides().TapTarget(*shown);
            });
        TheEngine().RunningScene()->AddChild(Self(), 0);
    }

    // Shows the button's part of the screen transparently, so that the highlight is placed
    // where the button will appear.
    void FindButton() {
        const ViewPtr view = FindSceneView(tmpl.Text("viewName"));
        Node* found = view ? FindNamed(*view, tmpl.Text("at")) : nullptr;
        if (!found) return;
        button = found->Self();
        for (Node* node = found; node != view.get(); node = node->Parent())
            if (!node->IsVisible()) hidden = node->Self();
        if (const NodePtr part = hidden.lock()) {
            part->SetCascadeOpacity(true);
            part->SetOpacity(0);
            OnCleanup([this] { Reveal(); });
        }
        SetUpdate([this](double) {
            if (const NodePtr part = hidden.lock())
                part->SetVisible(true);  // the screen hides it again as long as the function isn't open
            Place();
        });
    }
    static Node* FindNamed(Node& from, const std::string& name) {
        if (from.IsNamed(name) || from.Name() == name) return &from;
        for (const NodePtr& child : from.Children())
            if (Node* found = FindNamed(*child, name)) return found;
        return nullptr;
    }
    void Reveal() {
        if (const NodePtr part = hidden.lock()) part->SetOpacity(255);
    }

    void Place() {
        const NodePtr shown = button.lock();
        hasHand = PlaceIn(shown ? shown->WorldBox() : WholeScreen(), tmpl);
    }
    void Open() {
        Reveal();
        if (!Guides().IsFuncOpen(funcId)) Guides().SetFuncOpen(funcId);
    }

    Vec2 Middle() const { return {imgTarget->GetSize().width / 2, imgTarget->GetSize().height / 2}; }

    void Unlock() {
        auto effect = New<Node>();
        effect->SetPosition(getResourceNode()->ToLocal(imgTarget->ToWorld(Middle())));
        getResourceNode()->AddChild(effect);
        SetSkeletonAnima(*effect, "skeleton/ui/btopen", "Effect", Tied([this] {
            ReleaseScreen(*this, ScreenPriority::News);
            // The effect can be missing or end before onCreate opens the function. The guides would announce
            // a function again that isn't open yet.
            Open();
            if (!hasHand) return Guides().Trigger();
            ShowHand([this] { AddHalo(*imgTarget, Middle()); }, bob);
        }));
    }
};

const ViewClass guideOpenFuncView{"guide.uiguideopenfunc", {}, Make<UIGuideOpenFunc>};

}  // namespace
