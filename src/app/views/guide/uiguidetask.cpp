// One step of a guide: the screen is dimmed but for the target, and the tap on it goes through.
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/views/guide/guidescreen.h"
#include "engine/engine.h"
#include "native/tags/tasks.h"

using namespace engine;

namespace {

constexpr int overlayZ = 4;  // over stories

class UIGuideTask final : public GuideScreen, public GuideOverlay {
    Maybe<Node> bigskeleton{*this, "bigskeleton"};
    script::Table step;
    std::weak_ptr<Node> target;
    Rect box = WholeScreen(), screen;
    Rect seen;  // the target's box when the overlay was last placed
    NodePtr halo;
    bool checkWaits = false;
    double sinceLook = 0;

    void onCreate(CallArgs args) override {
        step = args[0].AsTable();
        Load(step);
        if (NodePtr node = args[1].As<Node>())
            SetTarget(*node);
        else
            LayOut();
        Begin();
        if (step["at"].IsNil())
            ListenTouches([this] { CheckSoon(); });
        else
            TakeTaps([this] {
                CheckSoon();
                if (const NodePtr node = target.lock()) Guides().FollowStep(step, *node);
            });
        if (!step["guideComplete"].IsNil())
            OnCleanup(
                [id = step.Int("guideComplete")] { MsgDelegate.SendSimpleMsg(MSG_TAG::Guide_Complete, id); });
        ListenPlayerDataChange(*this, {}, [this] { Check(); });
        AddToScene();
    }

    void CheckSoon() {
        if (std::exchange(checkWaits, true)) return;
        CallLater(Tied([this] {
                      checkWaits = false;
                      Check();
                  }),
                  0.1);
    }

    const script::Table& tmpl() const override { return step; }
    bool IsPressed() const override { return touchArea->IsPressed(); }
    void AddToScene() override { TheEngine().RunningScene()->AddChild(Self(), overlayZ); }

    void SetTarget(Node& node) override {
        target = node.Self();
        SetUpdate([this](double elapsed) { Follow(elapsed); });
        LayOut();
    }

    void LayOut() {
        screen = WholeScreen();
        if (getResourceNode()) getResourceNode()->SetSize({screen.width, screen.height});
        if (NodePtr node = target.lock()) {
            Rect world = node->WorldBox();
            seen = world;
            // The season panel is pointed at by its own box even where it fills the screen.
            if (node->Name() == "war.season.uiseason")
                box = world;
            else if (auto smaller = TargetBox(*node))
                box = *smaller;
        }
        if (!PlacesNodes(step)) return;
        PlaceIn(box, step);
        if (halo) halo->SetPosition(Middle());
        maskNode->SetVisible(step["hideMask"].IsNil());
        constexpr uint8_t full = 255, half = 128;  // a popup darkens the map itself, and is read all the same
        maskNode->SetCascadeOpacity(true);
        maskNode->SetOpacity(OpenSecondaryViews().empty() ? full : half);
    }

    Vec2 Middle() const {
        Rect given = ReadRect(step.Sub("touchArea"));
        Size area = given.width > 0 ? Size{given.width, given.height} : touchArea->GetSize();
        return {area.width / 2, area.height / 2};
    }

    void Follow(double elapsed) {
        NodePtr node = target.lock();
        if (!node || !node->IsRunning()) {
            ClearUpdate();
            return CheckSoon();
        }
        Rect now = node->WorldBox();
        bool drifts = node->Name() == "worldmap.uiexplore";  // by itself, a little
        if (drifts ? std::abs(now.x - seen.x) > 15 || std::abs(now.y - seen.y) > 1
                   : now != seen || screen != WholeScreen())
            LayOut();
        if (step["at"].IsNil()) return;
        if (!IsOnScreen(*node)) return Check();  // the hand waits until it is back
        constexpr double often = 0.2;
        if ((sinceLook += elapsed) < often) return;
        sinceLook = 0;
        if (!StandsAt(*node, step["at"]))
            Guides().Trigger();  // a popup covers it, or a list has given its row to another
    }

    void Begin() {
        if (bigskeleton) {
            constexpr const char* big = "skeleton/ui/taskguide";
            SetSkeletonAnima(*bigskeleton, IsSkeletonExist(big) ? big : "");
            animaEnd = true;
            halo = AddHalo(*touchArea, Middle());
            return;
        }
        ShowHand([this] { halo = AddHalo(*touchArea, Middle()); });
    }

    void Check() { Guides().CheckTaskGuideChange(step); }
};

const ViewClass guideTaskView{"guide.uiguidetask", {}, Make<UIGuideTask>};

}  // namespace
