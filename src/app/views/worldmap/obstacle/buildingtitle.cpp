#include "app/views/worldmap/obstacle/buildingtitle.h"

#include "app/controls/common/localization.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/viewutil.h"

namespace {
const ViewClass view{
    "worldmap.buildingtitle", {.layout = "ui/worldmap/map_buildingtitle.csb"}, Make<BuildingTitle>};
}

void BuildingTitle::onCreate(CallArgs) { iconPos = imageIcon->Position(); }

void BuildingTitle::SetName(const std::string& name, const std::string& mark) {
    constexpr float gap = 2;
    imageLabel->SetVisible(!name.empty());
    labelName->SetText(name);
    labelLearn->SetVisible(!mark.empty());
    if (mark.empty()) return;
    SetLocalString(*labelLearn, GetDesc(mark));
    labelLearn->SetPosition(labelName->Position().x + labelName->GetSize().width / 2 + gap,
                            labelLearn->Position().y);
}

void BuildingTitle::SetIcon(const std::string& icon) {
    imageIcon->SetVisible(!icon.empty());
    ::SetIcon(*panelIcon, icon, {.stencil = icon.empty() ? "" : "clipping/solider", .async = false});
    imageIcon->SetPosition(imageLabel->IsVisible() ? iconPos : engine::Vec2());
}

void BuildingTitle::SetGray(bool gray) {
    GrayNode(*imageIcon, gray, false);
    GrayNode(*imageLabel, gray, false);
}
