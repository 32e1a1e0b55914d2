#include "app/views/worldmap/obstacle/buildingtitle.h"

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "rules/tables/localization.h"

namespace {
const ViewClass buildingTitleView{
    "worldmap.buildingtitle", {.layout = "ui/worldmap/map_buildingtitle.csb"}, Make<BuildingTitle>};
}

void BuildingTitle::onCreate(CallArgs) {
    iconPos = firstIconPos = imageIcon->Position();
    plateSize = imageLabel->GetSize();
}

void BuildingTitle::SetName(const std::string& name, const std::string& mark) {
    constexpr float gap = 2, margin = 16;
    imageLabel->SetVisible(!name.empty());
    labelName->SetText(name);
    labelLearn->SetVisible(!mark.empty());
    float half = labelName->GetSize().width / 2;
    if (!mark.empty()) {
        SetLocalString(*labelLearn, GetDesc(mark));
        labelLearn->SetPosition(labelName->Position().x + half + gap, labelLearn->Position().y);
        half += gap + labelLearn->GetSize().width;
    }
    const engine::Size plate{std::max(plateSize.width, 2 * (half + margin)), plateSize.height};
    imageLabel->SetSize(plate);
    iconPos.x = firstIconPos.x - (plate.width - plateSize.width) / 2;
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
