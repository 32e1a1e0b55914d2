#include "app/controls/qualityutil.h"

#include <typeinfo>

#include "app/controls/portraitutil.h"
#include "base/log.h"
#include "engine/image.h"
#include "engine/loadingbar.h"
#include "rules/army/tiredness.h"

using engine::Color;
using engine::Node;

namespace {

// These colours are prescribed, and don't change with the design of the screens.
constexpr Color white{255, 255, 255};
constexpr Color qualities[] = {white,           {88, 251, 114}, {90, 177, 252},
                               {228, 104, 246}, {245, 152, 70}, {255, 255, 0}};
constexpr Color grades[] = {{0, 255, 60}, {244, 11, 244}, {255, 114, 0}};

constexpr Color green{40, 238, 40}, yellow{255, 255, 0}, orange{251, 127, 24}, red{255, 0, 0};
struct TirednessStyle {
    Color bar, text;
    const char* effect;
    int icon;
};
// clang-format off
constexpr TirednessStyle tirednessStyles[] = {{green, white, "0", -1},    {yellow, yellow, "-30", -1}, {orange, orange, "-60", -2}, {orange, orange, "-70", -2},
                          {orange, orange, "-80", -2}, {orange, orange, "-90", -3}, {red, red, "-99", -3}};
// clang-format on

const TirednessStyle& TirednessStyleOf(double tiredness) { return tirednessStyles[TiredLevel(tiredness)]; }

void ColorTree(Node& node, Color color, bool recurse) {
    // Only plain images and texts are coloured. The classes that are derived from them have colours of their
    // own.
    if (typeid(node) == typeid(engine::Image))
        node.SetTint(color);
    else if (typeid(node) == typeid(engine::Text))
        static_cast<engine::Text&>(node).SetSignalColor(color);
    if (!recurse) return;
    SetIconCompleteCallBack(node, "ColorUtil_Overlay", [&node, color] { ColorTree(node, color, true); });
    for (const engine::NodePtr& child : std::vector(node.Children())) ColorTree(*child, color, true);
}

}  // namespace

Color GetQualityColor(int64_t quality) {
    return quality > 6 ? white : qualities[std::max<int64_t>(quality, 1) - 1];
}
Color GetSoldierQualityColor(int64_t quality) {
    return grades[quality >= 2 && quality <= 3 ? quality - 1 : 0];
}

int GetQualityByColor(Color color) {
    color.a = 255;
    auto found = std::find(std::begin(qualities), std::end(qualities), color);
    return found == std::end(qualities) ? 1 : static_cast<int>(found - qualities) + 1;
}

void SetSpriteQuality(Node& node, int64_t quality) { node.SetTint(GetQualityColor(quality)); }
void SetTextQuality(engine::Text& text, int64_t quality) { text.SetSignalColor(GetQualityColor(quality)); }
void SetQuality(Node& node, int64_t quality, bool recurse) {
    ColorTree(node, GetQualityColor(quality), recurse);
}
void SetSoliderQuality(Node& node, int64_t quality, bool recurse) {
    ColorTree(node, GetSoldierQualityColor(quality), recurse);
}

void SetHeroImageQuality(Node& node, int64_t quality) {
    auto* image = dynamic_cast<engine::Image*>(&node);
    if (!image) return printFlaw("can't SetHeroImageQuality of %s", node.Name());
    image->SetPicture(base::Format("uipreparecombat/iconbg%d.png", quality));
}

void SetTiredColor(Node& node, double tiredness) {
    const TirednessStyle& style = TirednessStyleOf(tiredness);
    if (dynamic_cast<engine::LoadingBar*>(&node))
        node.SetTint(style.bar);
    else if (auto* text = dynamic_cast<engine::Text*>(&node))
        text->SetSignalColor(style.text);
}
std::string GetTiredEffect(double tiredness) { return TirednessStyleOf(tiredness).effect; }
std::optional<int> GetTiredIcon(double tiredness) {
    constexpr double fresh = 30;
    return tiredness > fresh ? std::optional(TirednessStyleOf(tiredness).icon) : std::nullopt;
}
