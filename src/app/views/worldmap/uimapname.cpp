#include "app/controls/timelineutil.h"
#include "app/models/guide/guideview.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "rules/tables/localization.h"

namespace {

// The name of the map that was just entered.
class UIMapName final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"};

    void onCreate(CallArgs args) override {  // the name's source text
        lbName->SetText(GetDesc(args[0].Text()));
        engine::Node& scene = *engine::TheEngine().RunningScene();
        SetPosition(scene.GetSize().width / 2, scene.GetSize().height * 0.7f);
        Attach<GuidesLookPast>();
        scene.AddChild(Self(), 2);
        PlayTimeline(*this, "play", [this] { RemoveFromParent(); });
    }
};

const ViewClass mapNameView{
    "worldmap.uimapname", {.layout = "ui/worldmap/map_name_w.csb", .parentFirst = true}, Make<UIMapName>};

}  // namespace
