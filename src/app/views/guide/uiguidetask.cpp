// A guide step that dims the screen except for its target. A tap on the target reaches the game.
#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/views/guide/guidescreen.h"
#include "engine/engine.h"
#include "message/tasks.h"

using namespace engine;

namespace {

constexpr int overlayZ = 4;  // above stories

class UIGuideTask final : public GuideScreen, public GuideOverlay {
    Maybe<Node> bigskeleton{*this, "bigskeleton"};
    script::Table step;
    std::weak_ptr<Node> target;
    Rect box = WholeScreen(), screen;
    Rect seen;  // the target's box when the overlay was last laid out
    NodePtr halo;
    bool checkWaits = false;
    double sinceLook = 0;

    void onCreate(CallArgs args) override {
        step = args[0].AsTable();
        LoadLayout(step);
        if (NodePtr node = args[1].As<Node>())
            SetTarget(*node);
        else
            FitToTarget();
        StartAnimation();
        if (step["at"].IsNil())
            ListenTouches([this] { ScheduleCheck(); });
        else
            BlockTouches([this] {
                ScheduleCheck();
                if (const NodePtr node = target.lock()) Guides().TapStepTarget(step, *node);
            });
        if (!step["guideComplete"].IsNil())
            OnCleanup(
                [id = step.Int("guideComplete")] { TellServer(request::Guide_Complete{.tmplId = id}); });
        ListenPlayerDataChange(*this, {}, [] { Guides().Trigger(); });
        AddToScene();
    }

    void ScheduleCheck() {
        if (std::exchange(checkWaits, true)) return;
        CallLater(WeakCallback([this] {
                      checkWaits = false;
                      Guides().Trigger();
                  }),
                  0.1);
    }

    const script::Table& tmpl() const override { return step; }
    bool IsPressed() const override { return touchArea->IsPressed(); }
    void AddToScene() override { TheEngine().RunningScene()->AddChild(Self(), overlayZ); }

    void SetTarget(Node& node) override {
        target = node.Self();
        SetUpdate([this](double elapsed) { FollowTarget(elapsed); });
        FitToTarget();
    }

    void FitToTarget() {
        screen = WholeScreen();
        if (getResourceNode()) getResourceNode()->SetSize({screen.width, screen.height});
        if (NodePtr node = target.lock()) {
            Rect world = node->WorldBox();
            seen = world;
            // TargetBox() returns no box for a target that is as large as the screen. The season panel's box
            // is used anyway.
            if (node->Name() == "war.season.uiseason")
                box = world;
            else if (auto smaller = TargetBox(*node))
                box = *smaller;
        }
        if (!UsesDefaultLayout(step)) return;
        PlaceHighlight(box, step);
        if (halo) halo->SetPosition(HighlightMiddle());
        maskNode->SetVisible(step["hideMask"].IsNil());
        constexpr uint8_t full = 255, half = 128;  // a popup already darkens the map and must stay readable
        maskNode->SetCascadeOpacity(true);
        maskNode->SetOpacity(ShownSecondaryViews().empty() ? full : half);
    }

    Vec2 HighlightMiddle() const {
        Rect given = ReadRect(step.Sub("touchArea"));
        Size area = given.width > 0 ? Size{given.width, given.height} : touchArea->GetSize();
        return {area.width / 2, area.height / 2};
    }

    void FollowTarget(double elapsed) {
        NodePtr node = target.lock();
        if (!node || !node->IsRunning()) {
            ClearUpdate();
            return ScheduleCheck();
        }
        Rect now = node->WorldBox();
        bool drifts = node->Name() == "worldmap.uiexplore";  // this target moves slightly by itself
        if (drifts ? std::abs(now.x - seen.x) > 15 || std::abs(now.y - seen.y) > 1
                   : now != seen || screen != WholeScreen())
            FitToTarget();
        if (step["at"].IsNil()) return;
        // The target has left the screen, so the guides check the step again.
        if (!IsOnScreen(*node)) return Guides().Trigger();
        constexpr double often = 0.2;
        if ((sinceLook += elapsed) < often) return;
        sinceLook = 0;
        if (!IsGuidePlace(*node, step["at"]))
            Guides().Trigger();  // a popup covers the target, or a list has reused its row for another entry
    }

    void StartAnimation() {
        if (bigskeleton) {
            constexpr const char* big = "skeleton/ui/taskguide";
            SetSkeletonAnima(*bigskeleton, IsSkeletonExist(big) ? big : "");
            animaEnd = true;
            halo = AddHalo(*touchArea, HighlightMiddle());
            return;
        }
        ShowHand([this] { halo = AddHalo(*touchArea, HighlightMiddle()); });
    }
};

const ViewClass guideTaskView{"guide.uiguidetask", {}, Make<UIGuideTask>};

}  // namespace
