// A frame with a hand at a given position. The next touch anywhere removes it.
#include "app/controls/layoutlook.h"
#include "app/views/guide/guidescreen.h"
#include "engine/touch.h"

using namespace engine;

namespace {

class UIGuideFrame final : public ViewBase {
    Member<Node> imgTarget{*this, "imgTarget"}, imgHand{*this, "imgHand"};

    void onCreate(CallArgs args) override {  // args: centre and size of the frame, side of the hand
        Rect rect = ReadRect(args[0].AsTable());
        Rect box{rect.x - rect.width / 2, rect.y - rect.height / 2, rect.width, rect.height};
        SetScreenBox(*imgTarget, box);  // in screen coordinates, since the view has no parent yet
        BobHand(*imgHand, PlaceHand(*imgHand, box, args[1].Text()).value_or(Vec2{}) * handBob);
        ListenTouch({.began =
                         [this](const Touch&) {
                             RemoveFromParent();
                             return true;
                         },
                     .swallow = false});
    }
};

const ViewClass guideFrameView{
    "guide.uiguideframe", {.layout = "ui/guild/guild_lightframe.csb"}, Make<UIGuideFrame>};

}  // namespace
