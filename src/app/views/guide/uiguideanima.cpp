// A guide step that plays an animation at its place. The player can still use the whole screen.
#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/guide/guidescreen.h"
#include "engine/engine.h"
#include "message/tasks.h"

using namespace engine;

namespace {

class UIGuideAnima final : public ViewBase {
    void onCreate(CallArgs args) override {
        script::Table tmpl = args[0].AsTable();
        NodePtr target = args[1].As<Node>();
        Rect box = target ? TargetBox(*target).value_or(WholeScreen()) : WholeScreen();
        Vec2 corner = AnchorPointInBox(box, tmpl);
        Rect rect = ReadRect(tmpl.Sub("rect"));

        auto ndAnima = New<Node>();
        ndAnima->SetPosition(corner.x + rect.x + rect.width / 2, corner.y + rect.y + rect.height / 2);
        AddChild(ndAnima);
        SetSkeletonAnima(*ndAnima, tmpl.Text("animaPath"), tmpl.Text("animaName", "animation"));

        auto check = [tmpl] { Guides()._checkGuideInfoChange(tmpl); };
        SetFrequenceCall(*this, 0.3, check);
        ListenPlayerDataChange(*this, {}, check);
        if (!tmpl["guideComplete"].IsNil())
            OnCleanup(
                [id = tmpl.Int("guideComplete")] { TellServer(request::Guide_Complete{.tmplId = id}); });
        TheEngine().RunningScene()->AddChild(Self(), 3);
    }
};

const ViewClass guideAnimaView{"guide.uiguideanima", {}, Make<UIGuideAnima>};

}  // namespace
