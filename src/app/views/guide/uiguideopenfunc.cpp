// Announces a function of the game that has just been unlocked: its button appears in the highlight, and a
// hand can point at it. The announcement stays until the guides are evaluated again.
#include "app/controls/feedback.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/guide/guidescreen.h"
#include "config/tasks.h"
#include "engine/action.h"
#include "engine/engine.h"

using namespace engine;

namespace {

class UIGuideOpenFunc final : public GuideScreen {
    int64_t funcId = 0;
    config::unlockedfunction tmpl;
    // `hidden`: the outermost invisible node among the button and its parents. Null if the button is visible.
    std::weak_ptr<Node> button, hidden;
    bool hasHand = true;
    float bob = 0;

    void onCreate(CallArgs args) override {
        HoldScreen(*this, ScreenPriority::News);  // until the button has appeared
        funcId = args[0].Int();
        tmpl = args[1].AsTable();
        LoadLayout(tmpl);
        if (tmpl.Has("at")) FindButton();
        if (UsesDefaultLayout(tmpl)) {
            PlaceAtButton();
            bob = handBob;
        }
        maskNode->SetCascadeOpacity(true);
        maskNode->SetOpacity(0);
        constexpr double untilOpen = 25 / 60.0;
        maskNode->Run(Sequence({FadeIn(0.1), Call([this] { PlayUnlockEffect(); }), Wait(untilOpen),
                                Call([this] { OpenFunction(); })}));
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
        const ViewPtr view = FindSceneView(tmpl.viewName());
        Node* found = view ? FindNamed(*view, tmpl.at()) : nullptr;
        if (!found) return;
        button = found->Self();
        for (Node* node = found; node != view.get(); node = node->Parent())
            if (!node->IsVisible()) hidden = node->Self();
        if (const NodePtr part = hidden.lock()) {
            part->SetCascadeOpacity(true);
            part->SetOpacity(0);
            OnCleanup([this] { ShowHiddenPart(); });
        }
        SetUpdate([this](double) {
            if (const NodePtr part = hidden.lock())
                part->SetVisible(true);  // the screen hides it again until the feature is unlocked
            PlaceAtButton();
        });
    }
    static Node* FindNamed(Node& from, const std::string& name) {
        if (from.IsNamed(name) || from.Name() == name) return &from;
        for (const NodePtr& child : from.Children())
            if (Node* found = FindNamed(*child, name)) return found;
        return nullptr;
    }
    void ShowHiddenPart() {
        if (const NodePtr part = hidden.lock()) part->SetOpacity(255);
    }

    void PlaceAtButton() {
        const NodePtr shown = button.lock();
        hasHand = PlaceHighlight(shown ? shown->WorldBox() : WholeScreen(), tmpl);
    }
    void OpenFunction() {
        ShowHiddenPart();
        if (!Guides().IsFuncOpen(funcId)) Guides().SetFuncOpen(funcId);
    }

    Vec2 HighlightMiddle() const { return {imgTarget->GetSize().width / 2, imgTarget->GetSize().height / 2}; }

    void PlayUnlockEffect() {
        auto effect = New<Node>();
        effect->SetPosition(getResourceNode()->ToLocal(imgTarget->ToWorld(HighlightMiddle())));
        getResourceNode()->AddChild(effect);
        SetSkeletonAnima(*effect, "skeleton/ui/btopen", "Effect", WeakCallback([this] {
            ReleaseScreen(*this, ScreenPriority::News);
            // Unlocks the feature here too, since the effect can be missing or end before onCreate() does it.
            // The guides announce a feature again until it is unlocked.
            OpenFunction();
            if (!hasHand) return Guides().Trigger();
            ShowHand([this] { AddHalo(*imgTarget, HighlightMiddle()); }, bob);
        }));
    }
};

const ViewClass guideOpenFuncView{"guide.uiguideopenfunc", {}, Make<UIGuideOpenFunc>};

}  // namespace
