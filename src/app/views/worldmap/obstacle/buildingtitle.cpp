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
    if (!mark.empty()) SetLocalString(*labelLearn, GetDesc(mark));
    const float marked = mark.empty() ? 0 : gap + labelLearn->GetSize().width,
                half = (labelName->GetSize().width + marked) / 2;
    labelName->SetPosition(-marked / 2, labelName->Position().y);
    labelLearn->SetPosition(half - labelLearn->GetSize().width, labelLearn->Position().y);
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
