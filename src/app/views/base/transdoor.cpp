#include "app/controls/musicutil.h"
#include "app/controls/transutil.h"
#include "app/models/guide/guidemgr.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "engine/touch.h"
#include "packages/mvc/viewbase.h"
#include "packages/mvc/viewresource.h"

using namespace engine;

namespace {

constexpr double moveSeconds = 0.5, holdSeconds = 0.1;

// Scene transition: the two halves of a door close over the old scene and open on the new one.
class TransDoorView final : public ViewBase {
    std::string target;
    ViewArgs targetArgs;
    std::shared_ptr<Image> left, right;
    enum { closing, closed, changed, opening } status = closing;
    bool resourcesReady = false;
    double waited = 0;

    void onCreate(CallArgs args) override {  // the new scene's name, its arguments
        target = args[0].Text();
        CallArgs rest = args.From(1);
        targetArgs.assign(rest.begin(), rest.end());
        ListenTouch({[](const Touch&) { return true; }});
        Size screen = TheEngine().VisibleSize();
        left = AddDoorHalf({1, 0.5f}, {0, screen.height / 2}, 1);
        right = AddDoorHalf({1, 0.5f}, {screen.width, screen.height / 2}, -1);
        PlayEffect("audio/sound/switch/door_close.mp3");
        auto close = [&](Image& half) {
            return Sequence({Eased(MoveTo(moveSeconds, {screen.width / 2, screen.height / 2}),
                                   Ease(Curve::Quadratic, Direction::InOut)),
                             Wait(holdSeconds), Call([this, &half] {
                                 if (&half == left.get()) status = closed;
                             })});
        };
        left->Run(close(*left));
        right->Run(close(*right));
        ViewResLoader.LoadViewRes(*this, ViewResourceLoader::GetViewResTagAry(target), nullptr,
                                  [this] { resourcesReady = true; });
        SetUpdate([this](double elapsed) { UpdateDoor(elapsed); });
    }

    std::shared_ptr<Image> AddDoorHalf(Vec2 anchor, Vec2 position, float side) {
        auto half = New<Image>("door.jpg");
        Size screen = TheEngine().VisibleSize(), size = half->GetSize();
        float scale = std::max(screen.width / 2 / size.width, screen.height / size.height);
        half->SetAnchor(anchor);
        half->SetScale(scale * side, scale);
        half->SetPosition(position);
        AddChild(half);
        return half;
    }

    void UpdateDoor(double elapsed) {
        if (status == closed && resourcesReady) {
            TransUtil.exitOutScene();
            status = changed;
            waited = 0;
            TransUtil.setInScene(target, targetArgs);
        } else if (status == changed && (waited += elapsed) >= holdSeconds) {
            status = opening;
            Open();
        }
    }

    void Open() {
        PlayEffect("audio/sound/switch/door_open.mp3");
        Size screen = TheEngine().VisibleSize();
        auto ease = Ease(Curve::Quadratic, Direction::InOut);
        right->Run(Eased(MoveTo(moveSeconds, {screen.width, screen.height / 2}), ease));
        left->Run(Sequence({Eased(MoveTo(moveSeconds, {0, screen.height / 2}), ease), Call([] {
                                TransUtil.finish();
                                Guides().Trigger();
                            })}));
    }
};

const ViewClass transDoorView{"base.trans.transdoor", {}, Make<TransDoorView>};

}  // namespace
