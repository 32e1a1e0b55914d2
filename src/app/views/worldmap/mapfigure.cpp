#include "app/views/worldmap/mapfigure.h"

#include <cmath>
#include <ranges>

#include "app/controls/portraitutil.h"
#include "app/views/worldmap/obstacle/looknode.h"
#include "engine/image.h"

using namespace engine;

namespace {
constexpr int copyOpacity = 80;
}

// Everything that stands in front of the rider, as one stencil.
class MapFigure::Covers final : public Node {
  public:
    std::vector<NodePtr> things;
    void Visit(Renderer& renderer) override {
        for (const NodePtr& thing : things) thing->Visit(renderer);
    }
};

MapFigure::MapFigure(Node& node, Node& holder, Node& ground, float mapHeight)
    : node_(node),
      holder_(holder),
      ground_(ground),
      mapHeight_(mapHeight),
      covers_(New<Covers>()),
      window_(New<ClippingNode>(covers_)) {
    node.SetCascadeOpacity(true);
    holder.SetCascadeOpacity(true);
    ground.AddChild(window_, static_cast<int>(mapHeight));
}

MapFigure::~MapFigure() = default;

void MapFigure::Show(const std::string& folder) {
    if (folder == folder_) return;
    folder_ = folder;
    for (auto* skeleton : {&figure_, &copy_})
        if (auto old = std::exchange(*skeleton, nullptr)) old->RemoveFromParent();
    if (folder.empty()) return;
    figure_ = SetSimpleSkeleton(holder_, folder);
    copy_ = SetSimpleSkeleton(*window_, folder);
    copy_->SetPosition(node_.Position());
    for (const auto& skeleton : {figure_, copy_}) skeleton->Play(playing_, true);
    figure_->SetEventHandler([this](const SkeletonEvent& event) {
        if (event.name == "sound" && onHoof) onHoof();
    });
    UpdateCopy();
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

void MapFigure::UpdateCopy() {
    covers_->things.clear();
    if (copy_ && node_.IsVisible()) FindCoveringThings();
    window_->SetVisible(!covers_->things.empty());
    if (copy_) copy_->SetOpacity(static_cast<uint8_t>(copyOpacity * node_.Opacity() / 255));
}

void MapFigure::FindCoveringThings() {
    constexpr Vec2 lower{-50, 0}, upper{50, 110};
    constexpr float largest = 1000;
    const Vec2 from = node_.ToWorld(lower), to = node_.ToWorld(upper);
    const Rect rider{from.x, from.y, to.x - from.x, to.y - from.y};
    for (const NodePtr& thing : std::views::reverse(ground_.Children())) {
        if (thing->Z() <= node_.Z()) break;
        const Vec2 way = thing->Position() - node_.Position();
        if (!thing->IsVisible() || std::max(std::abs(way.x), std::abs(way.y)) > largest) continue;
        if (!dynamic_cast<Image*>(thing.get()) && !dynamic_cast<LookNode*>(thing.get())) continue;
        if (thing->WorldBox().Intersects(rider)) covers_->things.push_back(thing);
    }
}
