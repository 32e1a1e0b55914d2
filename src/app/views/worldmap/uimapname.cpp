#include "app/controls/screenturn.h"
#include "app/models/guide/guideview.h"
#include "engine/engine.h"
#include "engine/text.h"
#include "engine/timeline.h"
#include "rules/tables/localization.h"

namespace {

// Shows the name of the map that was just entered.
class UIMapName final : public ViewBase {
    Member<engine::Text> lbName{*this, "lbName"};

    void onCreate(CallArgs args) override {  // args: source text of the name
        lbName->SetText(GetDesc(args[0].Text()));
        engine::Node& scene = *engine::TheEngine().RunningScene();
        SetPosition(scene.GetSize().width / 2, scene.GetSize().height / 2);
        Attach<IgnoredByGuides>();
        scene.AddChild(Self(), 2);
        HoldScreen(*this, ScreenPriority::Announcement,
                   ScreenPriority::Announcement);  // messages would float over the name
        engine::Timeline::Of(*getResourceNode()).PlayWithEvents("", {{"playend", [this] {
                                                                          RemoveFromParent();
                                                                      }}});
    }
};

const ViewClass mapNameView{
    "worldmap.uimapname", {.layout = "ui/worldmap/map_name_w.csb", .parentFirst = true}, Make<UIMapName>};

}  // namespace
