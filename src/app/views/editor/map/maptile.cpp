#include "app/views/editor/map/maptile.h"

#include "base/files.h"

using namespace engine;

namespace {

constexpr Color open{120, 120, 120, 120}, blocked{224, 0, 0, 128}, edge{0, 0, 0, 128};

Color InvertedColor(Color color) {
    auto turn = [](uint8_t part) { return static_cast<uint8_t>(255 - part); };
    return {turn(color.r), turn(color.g), turn(color.b), color.a};
}

}  // namespace

MapTile::MapTile(const battle::Hex& coord) : coord(coord), shape_(New<Shapes>()), icon_(New<Image>()) {
    AddChild(shape_);
    AddChild(icon_);
}

void MapTile::Show(const battle::Layout& outline, const script::Table& obstacle, bool selected) {
    std::vector<Vec2> corners;
    for (int corner = 1; corner <= 6; ++corner) corners.push_back(battle::hex_corner_offset(outline, corner));
    Color fill = obstacle && obstacle.Number("cost") < 0 ? blocked : open;
    shape_->Clear();
    shape_->AddPolygon(corners, selected ? InvertedColor(fill) : fill, 1, edge);

    int64_t icon = obstacle ? obstacle.Int("icon") : 0;
    std::string picture = "combat/map/obstacle/" + std::to_string(icon) + ".png";
    bool hasIcon = icon > 0 && base::TheFiles().Exists(picture);
    icon_->SetVisible(hasIcon);
    if (hasIcon) icon_->SetPicture(picture);
}
