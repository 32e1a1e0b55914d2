#include "app/views/worldmap/mapfigure.h"

#include "app/controls/portraitutil.h"

using namespace engine;

namespace {
constexpr int copyOpacity = 80;
}

MapFigure::MapFigure(Node& node, Node& holder, Node& ground, float mapHeight)
    : node_(node), holder_(holder), ground_(ground), mapHeight_(mapHeight) {
    node.SetCascadeOpacity(true);
    holder.SetCascadeOpacity(true);
}

MapFigure::~MapFigure() = default;

void MapFigure::Show(const std::string& folder) {
    if (folder == folder_) return;
    folder_ = folder;
    for (auto* skeleton : {&figure_, &copy_})
        if (auto old = std::exchange(*skeleton, nullptr)) old->RemoveFromParent();
    if (folder.empty()) return;
    figure_ = SetSimpleSkeleton(holder_, folder);
    copy_ = SetSimpleSkeleton(ground_, folder);
    copy_->SetZ(static_cast<int>(mapHeight_));
    copy_->SetPosition(node_.Position());
    for (const auto& skeleton : {figure_, copy_}) skeleton->Play(playing_, true);
    figure_->SetEventHandler([this](const SkeletonEvent& event) {
        if (event.name == "sound" && onHoof) onHoof();
    });
    Follow();
}

void MapFigure::Turn(Vec2 direction, const char* stance) {
    const std::string animation = std::string(stance) + GetAnimationDirection(direction);
    if (animation == playing_) return;
    playing_ = animation;
    if (!figure_) return;
    for (const auto& skeleton : {figure_, copy_}) skeleton->Play(animation, true);
}

void MapFigure::PlaceAt(Vec2 point) {
    node_.SetPosition(point);
    node_.SetZ(static_cast<int>(std::floor(mapHeight_ - point.y + 32)));
    if (copy_) copy_->SetPosition(point);
}

void MapFigure::SetVisible(bool visible) {
    node_.SetVisible(visible);
    if (copy_) copy_->SetVisible(visible);
}

void MapFigure::Follow() {
    if (copy_) copy_->SetOpacity(static_cast<uint8_t>(copyOpacity * node_.Opacity() / 255));
}
