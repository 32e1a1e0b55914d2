#include "app/views/city/citymap.h"

#include "app/controls/portraitutil.h"
#include "app/views/city/cityviews.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

constexpr float tileScale = 0.76f;  // pixels of a tile per unit of the map
constexpr float tileSize = 1024;
constexpr float speed = 1200;
constexpr int moveTag = 3101;
constexpr Vec2 cloudDrift{4318.7f / CityMap::size.width,
                          3321.31f / CityMap::size.height};  // clouds move faster than the ground

Vec2 ScreenCentre() { return {TheEngine().VisibleSize().width / 2, TheEngine().VisibleSize().height / 2}; }
float LayerScale(float mapScale) { return std::sqrt(mapScale * 1.666f); }

}  // namespace

CityMap::CityMap() {
    auto add = [this] {
        auto node = engine::New<Node>();
        node->SetAnchor({0, 0});
        AddChild(node);
        return node;
    };
    ground_ = add();
    overlay_ = add();
    overlay_->SetPosition(ScreenCentre());
    surface_ = AddScenery("skeleton/ui/citysurface");
    for (NodePtr& layer : layers_) layer = add();
    clouds_ = AddScenery("skeleton/ui/citycloud");
    ground_->SetSize(size);
    BuildGround();
    SetUpdate([this](double) { UpdateLayers(); });
    ground_->ListenTouch({[](const Touch&) {
                              CityViews().SetTouchUsed(false);
                              return true;
                          },
                          nullptr,
                          [this](const Touch&) {
                              if (!WasDragged() && CityViews().IsTouchUsed() == false)
                                  CityViews().SetCitySceneOptBuilding({}, nullptr);
                              return false;
                          },
                          nullptr, false});
    camera_ = std::make_unique<MapCamera>(*ground_, *ground_, Rect{0, 0, size.width, size.height},
                                          CameraOptions{.kind = MapKind::City});
}

float CityMap::LowestScale() const {
    Size screen = TheEngine().VisibleSize();
    return std::max(screen.width / size.width, screen.height / size.height);
}

void CityMap::BuildGround() {
    auto whole = engine::New<Image>("icon/city/minibg.jpg");
    whole->SetAnchor({0, 0});
    whole->SetScale(size.width / whole->GetSize().width, size.height / whole->GetSize().height);
    ground_->AddChild(whole);
    for (int column = 0; column * tileSize < size.width * tileScale; ++column)
        for (int row = 0; row * tileSize < size.height * tileScale; ++row) {
            auto tile = engine::New<Node>();
            tile->SetPosition(column * tileSize / tileScale, row * tileSize / tileScale);
            tile->SetScale(1 / tileScale);
            ground_->AddChild(tile);
            SetIcon(*tile, "city/bg_" + std::to_string(column) + "_" + std::to_string(row),
                    {.ext = ".jpg", .anchor = {0, 0}});
        }
}

NodePtr CityMap::AddScenery(const char* skeleton) {
    auto node = engine::New<Node>();
    AddChild(node);
    SetSkeletonAnima(*node, skeleton);
    return node;
}

// ---- layout

void CityMap::PlacePinned(const PinnedNode& pin) const {
    NodePtr node = pin.node.lock();
    if (!node) return;
    float grown = scale_ / LayerScale(scale_);
    node->SetPosition(pin.point * grown);
    if (pin.growingSize > 0) node->SetScale(pin.growingSize * grown);
}

void CityMap::Pin(Node& node, Vec2 point, float growingSize) {
    std::erase_if(
        pins_, [&](const PinnedNode& pin) { return pin.life.expired() || pin.node.lock().get() == &node; });
    pins_.push_back({node.Self(), node.LifeToken(), point, growingSize});
    if (scale_ > 0) PlacePinned(pins_.back());
}

// Moves the layers with the ground. Does nothing if the camera hasn't changed. Panning only moves the layers;
// the nodes on them are repositioned when the scale changes.
void CityMap::UpdateLayers() {
    float scale = ground_->Scale();
    if (ground_->Position() == position_ && scale == scale_) return;
    position_ = ground_->Position();
    for (const NodePtr& layer : layers_) layer->SetPosition(position_);
    Vec2 middle = Vec2{size.width / 2, size.height / 2} * scale;
    surface_->SetPosition(position_ + middle);
    clouds_->SetPosition(Vec2{position_.x * cloudDrift.x, position_.y * cloudDrift.y} + middle);
    if (scale != scale_) {
        scale_ = scale;
        for (const NodePtr& layer : layers_) layer->SetScale(LayerScale(scale));
        for (const NodePtr& scenery : {surface_, clouds_}) scenery->SetScale(scale);
        for (const PinnedNode& pin : pins_) PlacePinned(pin);
    }
    CityViews().lastBgInfo = {scale, scale, position_.x, position_.y};
}

void CityMap::Visit(Renderer& renderer) {
    UpdateLayers();  // the ground may have moved since this node's last update
    Node::Visit(renderer);
}

// ---- camera

Vec2 CityMap::GroundPositionFor(Vec2 point, float scale) const {
    return ScreenCentre() - camera_->FixPos({point, scale}).pos * scale;
}

bool CityMap::IsAt(Vec2 point) const { return camera_->IsAt({point, MapScale()}); }

double CityMap::DistanceTo(Vec2 point) const {
    return ground_->Position().Distance(GroundPositionFor(point, MapScale()));
}

void CityMap::SetScaleTo(Vec2 point, float scale) {
    ground_->StopActions();
    flight_.reset();
    camera_->SetCameraViewPort({point, scale}, true);
    UpdateLayers();
}

void CityMap::ScaleTo(Vec2 point, float scale, std::function<void()> done) {
    Vec2 target = GroundPositionFor(point, scale);
    float distance = ground_->Position().Distance(target);
    if (distance < 0.01f && std::abs(scale - MapScale()) < 0.0001f) {
        if (done) done();
        return;
    }
    flight_.emplace(*this);
    ground_->StopActions();
    double seconds = distance / speed;
    auto ease = Ease(Curve::Quadratic, Direction::InOut);
    ground_->Run(Sequence({Parallel({Eased(MoveTo(seconds, target), ease),
                                     Eased(engine::ScaleTo(seconds, scale), ease)}),
                           Call([this, done = std::move(done)] {
                               flight_.reset();
                               UpdateLayers();
                               if (done) done();
                           })}),
                 moveTag);
}
