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
    engine::Node& layout = *getResourceNode();
    frame = &FindPart<engine::Image>(layout, "image_icon");
    plate = &FindPart<engine::Image>(layout, "image_label");
    label = &FindPart<engine::Text>(layout, "label_name");
    learned = &FindPart<engine::Text>(layout, "label_learn");
    framePos = frame->Position();
    labelPos = label->Position();
    plateSize = plate->GetSize();
}

void BuildingTitle::SetName(const std::string& name, const std::string& mark) {
    constexpr float gap = 2, margin = 16;
    label->SetText(name);
    learned->SetVisible(!mark.empty());
    if (!mark.empty()) SetLocalString(*learned, GetDesc(mark));
    const float width = label->GetSize().width, marked = mark.empty() ? 0 : gap + learned->GetSize().width;
    widened = std::max(0.f, width + marked + 2 * margin - plateSize.width);
    plate->SetVisible(!name.empty());
    plate->SetSize({plateSize.width + widened, plateSize.height});
    // In some layouts the label is a child of the plate.
    const float shift = label->Parent() == plate ? widened / 2 : 0;
    label->SetPosition(labelPos.x + shift - marked / 2, labelPos.y);
    learned->SetPosition(label->Position().x + width / 2 + gap, learned->Position().y);
}

void BuildingTitle::SetIcon(const std::string& icon) {
    frame->SetVisible(!icon.empty());
    ::SetIcon(FindPart(*getResourceNode(), "panel_icon"), icon,
              {.stencil = icon.empty() ? "" : "clipping/solider", .async = false});
    frame->SetPosition(plate->IsVisible() ? framePos - engine::Vec2{widened / 2, 0} : engine::Vec2());
}

void BuildingTitle::SetGray(bool gray) {
    GrayNode(*frame, gray, false);
    GrayNode(*plate, gray, false);
}
