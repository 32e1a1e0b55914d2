// Cameras that scripts in the data create for their own maps: one that pans and zooms, and one that only
// moves sideways. Both use the camera of the game's other maps, with limits from the scripts.
#include "app/controls/listening.h"
#include "app/controls/mapcamera.h"
#include "app/controls/scriptmodule.h"
#include "engine/engine.h"
#include "script/points.h"

namespace {

using engine::Node;
using engine::Rect;
using engine::TheEngine;
using engine::Vec2;
using script::Field;
using script::Function;
using script::Method;
using script::Methods;
using script::Object;
using script::PointTable;
using script::Results;
using script::Table;
using script::Value;
using script::Variable;

float SideOf(const Table& size, const char* side) { return static_cast<float>(size.Number(side)); }

// Makes the map the owner of its camera, which lives until the end of the frame in which the map is cleaned
// up.
void KeepAliveWith(Node& map, const std::shared_ptr<void>& camera) {
    map.OnCleanup([camera] { CallLater([camera] {}); });
}

class ScriptCamera : public Object {
  public:
    ScriptCamera(Node& map, Node& touched, Rect area, CameraOptions options, MapEdges edges,
                 std::function<void()> clicked)
        : map_(map.weak_from_this()),
          touched_(touched.weak_from_this()),
          life_(map.LifeToken()),
          clicked_(std::move(clicked)),
          edges_(edges) {
        options.touched = [this] { mayClick_ = true; };
        options.clicked = [this] {
            if (mayClick_) CallCopy(clicked_);
        };
        camera_.emplace(map, touched, area, std::move(options));
    }
    template <class T, class... Args>
    static Value Create(Node& map, Args&&... args) {
        auto camera = std::make_shared<T>(map, std::forward<Args>(args)...);
        KeepAliveWith(map, camera);
        return camera;
    }

    // Moves a script's view port, so that nothing beyond the map is shown.
    void FixPos(Table viewPort) {
        viewPort.Set("pos", PointTable(Camera().FixPos(CameraViewPort::From(viewPort)).pos));
    }
    void MoveCameraViewPort(const Table& viewPort, Kept<void()> done, bool animated) {
        Camera().MoveCameraViewPort(CameraViewPort::From(viewPort), std::move(done), animated);
    }
    Results isOutOfBoundary(int edges, bool wantsFix, const Table& viewPort) {
        return Camera().IsEdgeOnScreen(edges, edges_, wantsFix, viewPort);
    }
    void Update(double elapsed) { Camera().Update(elapsed); }
    void startInertiaScroll() { Camera().startInertiaScroll(); }
    bool startBounceBackIfNeeded() { return Camera().startBounceBackIfNeeded(); }

    bool IsTouched() { return mayClick_ && Camera().FingerCount() > 0; }
    bool IsDragged() { return Camera().m_bTouchMoved; }
    void SetTouched(bool is) { mayClick_ = is; }  // false: something on the map handles this touch
    Value Map() { return map_.lock(); }
    Value TouchedNode() { return touched_.lock(); }
    bool IsHeldWeaklyByScripts() const override { return true; }  // the map owns this camera

  protected:
    // Calls a copy of the function, because the function may replace itself.
    template <class... T>
    static void CallCopy(std::function<void(T...)> function, const std::type_identity_t<T>&... values) {
        if (function) function(values...);
    }
    bool IsMapGone() const { return life_.expired(); }
    MapCamera& Camera() {
        if (IsMapGone()) throw script::Error("this camera's map is gone");
        return *camera_;
    }
    static const Methods& CommonMethods() {
        static const Methods methods{
            {"FixPos", Method<&ScriptCamera::FixPos>},
            {"MoveCameraViewPort", Method<&ScriptCamera::MoveCameraViewPort>},
            {"isOutOfBoundary", Method<&ScriptCamera::isOutOfBoundary>},
            {"Update", Method<&ScriptCamera::Update>},
            {"startInertiaScroll", Method<&ScriptCamera::startInertiaScroll>},
            {"startBounceBackIfNeeded", Method<&ScriptCamera::startBounceBackIfNeeded>},
            {"m_bTouch", Variable<&ScriptCamera::IsTouched, &ScriptCamera::SetTouched>},
            {"m_bTouchMoved", Field<&ScriptCamera::IsDragged>},
            {"nodeMap", Field<&ScriptCamera::Map>},
            {"touchNode", Field<&ScriptCamera::TouchedNode>},
            {"clickFunc", Variable<&ScriptCamera::clicked_>}};
        return methods;
    }

  private:
    std::weak_ptr<Object> map_, touched_;
    std::weak_ptr<void> life_;
    std::function<void()> clicked_;
    std::optional<MapCamera> camera_;
    MapEdges edges_;
    bool mayClick_ = false;
};

// ---- camera of a map that pans and zooms

float PixelScale() { return engine::designSize.height / TheEngine().ScreenPixels().height; }

class WideMap final : public ScriptCamera {
  public:
    using Changed = std::function<void(const Value& former, const Table& now)>;
    WideMap(Node& map, Node& touched, const Table& size, float lowest, float highest, Changed changed,
            std::function<void()> clicked)
        : ScriptCamera(map, touched, {0, 0, SideOf(size, "width"), SideOf(size, "height")},
                       {.kind = MapKind::War,
                        .lowest = 0.6f * PixelScale(),
                        .highest = 1.5f * PixelScale(),
                        .changed = [this](const CameraViewPort&) { OnMapPlaced(); }},
                       {.left = 4, .right = 8, .top = 1, .bottom = 2}, std::move(clicked)),
          mapSize_(size),
          minScale_(lowest),
          maxScale_(highest),
          changed_(std::move(changed)) {}

    void SetCameraViewPort(const Table& viewPort) {
        Camera().SetCameraViewPort(CameraViewPort::From(viewPort));
    }
    Value GetRealViewPort() { return Camera().Current(); }
    void StartAutoScroll(const Table& goal, std::optional<double> seconds, std::function<void()> done,
                         int style) {
        Camera().StartAutoScroll(CameraViewPort::From(goal), seconds, std::move(done), style > 0);
    }
    void ApplyCameraViewPort() {
        const CameraViewPort now = Camera().FixPos(Camera().Current());
        if (shown_ && shown_->Equals(now)) return;
        const Value former = CurrentViewPort();
        shown_ = now;
        CallCopy(changed_, former, Value(now).AsTable());
    }
    Value CurrentViewPort() { return shown_ ? Value(*shown_) : Value(); }

    const Methods* ScriptMethods() const override {
        static const Methods methods{{{"SetCameraViewPort", Method<&WideMap::SetCameraViewPort>},
                                      {"GetRealViewPort", Method<&WideMap::GetRealViewPort>},
                                      {"ApplyCameraViewPort", Method<&WideMap::ApplyCameraViewPort>},
                                      {"StartAutoScroll", Method<&WideMap::StartAutoScroll>},
                                      {"m_curViewPort", Field<&WideMap::CurrentViewPort>},
                                      {"updateFunc", Variable<&WideMap::changed_>},
                                      {"mapSize", Field<&WideMap::mapSize_>},
                                      {"minScale", Field<&WideMap::minScale_>},
                                      {"maxScale", Field<&WideMap::maxScale_>}},
                                     &CommonMethods()};
        return &methods;
    }
    std::string ScriptName() const override { return "mapViewUtil"; }

  private:
    // Reports the camera's position to the script: the first one immediately, later ones once per frame.
    void OnMapPlaced() {
        if (!shown_) return ApplyCameraViewPort();
        if (std::exchange(isPlaced_, true)) return;
        CallLater([weak = weak_from_this()] {
            const auto self = std::static_pointer_cast<WideMap>(weak.lock());
            if (!self) return;
            self->isPlaced_ = false;
            if (!self->IsMapGone()) self->ApplyCameraViewPort();
        });
    }

    Table mapSize_;
    float minScale_, maxScale_;
    Changed changed_;
    std::optional<CameraViewPort> shown_;
    bool isPlaced_ = false;
};

const ScriptModule wideMaps{
    "component.mapViewUtil",
    {{"MAP_SCALE", Field<&PixelScale>},
     {"create", Method<[](Node& map, Node& touched, const Table& size, float lowest, float highest,
                          WideMap::Changed changed, std::function<void()> clicked) {
          return ScriptCamera::Create<WideMap>(map, touched, size, lowest, highest, std::move(changed),
                                               std::move(clicked));
      }>}}};

// ---- camera of a field that moves sideways

class Battlefield final : public ScriptCamera {
  public:
    using OnMapPlaced = std::function<void(float nodeX)>;
    Battlefield(Node& map, Node& touched, float left, float right, OnMapPlaced placed,
                std::function<void()> clicked)
        : ScriptCamera(
              map, touched, MapArea(left, right),
              {.kind = MapKind::Battle,
               .changed = [this, &map](const CameraViewPort&) { CallCopy(placed_, map.Position().x); }},
              {.left = 1, .right = 2}, std::move(clicked)),
          left_(left),
          right_(right),
          placed_(std::move(placed)) {}

    void SetCameraViewPort(Table viewPort, bool clamp) {
        Camera().SetCameraViewPort(CameraViewPort::From(viewPort), clamp);
        viewPort.Set("pos", PointTable(Camera().Current().pos));
    }
    void UpdateWidth(float right, float left) {
        left_ = left;
        right_ = right;
        Camera().SetArea(MapArea(left, right));
    }
    void startAutoScroll(float way, double seconds) {
        const CameraViewPort now = Camera().Current();
        Camera().StartAutoScroll({now.pos + Vec2{way, 0}, now.scale}, seconds);
    }
    Value CurrentViewPort() { return Camera().Current(); }

    const Methods* ScriptMethods() const override {
        static const Methods methods{{{"SetCameraViewPort", Method<&Battlefield::SetCameraViewPort>},
                                      {"UpdateWidth", Method<&Battlefield::UpdateWidth>},
                                      {"startAutoScroll", Method<&Battlefield::startAutoScroll>},
                                      {"m_curViewPort", Field<&Battlefield::CurrentViewPort>},
                                      {"updateFunc", Variable<&Battlefield::placed_>},
                                      {"leftWidth", Field<&Battlefield::left_>},
                                      {"rightWidth", Field<&Battlefield::right_>}},
                                     &CommonMethods()};
        return &methods;
    }
    std::string ScriptName() const override { return "worldMapViewUtil"; }

  private:
    static Rect MapArea(float left, float right) { return {-left, 0, left + right, 0}; }

    float left_, right_;
    OnMapPlaced placed_;
};

const ScriptModule battlefields{
    "component.worldMapViewUtil",
    {{"create", Method<[](Node& map, Node& touched, float left, float right, Battlefield::OnMapPlaced placed,
                          std::function<void()> clicked) {
          return ScriptCamera::Create<Battlefield>(map, touched, left, right, std::move(placed),
                                                   std::move(clicked));
      }>}}};

// ---- camera of a picture that always covers the screen

void SetScaledView(Node& map, const Table& size, std::optional<float> highest, std::optional<float> lowest,
                   const std::function<void(int fingers)>& changed) {
    const auto camera = std::make_shared<std::unique_ptr<MapCamera>>();
    const auto tell = [camera = camera.get(), changed](const CameraViewPort&) {
        if (changed) changed((*camera)->FingerCount());
    };
    const Rect area{0, 0, SideOf(size, "width"), SideOf(size, "height")};
    const engine::Size screen = TheEngine().VisibleSize();
    const CameraOptions options{
        .kind = MapKind::City,
        .lowest = lowest.value_or(std::max(screen.width / area.width, screen.height / area.height)),
        .highest = highest.value_or(1),
        .changed = tell};
    *camera = std::make_unique<MapCamera>(map, map, area, options);
    KeepAliveWith(map, camera);
    map.ScriptSet("minScale", options.lowest);
    map.ScriptSet("maxScale", options.highest);
}

const ScriptModule scaledViews{"component.viewUtil", {{"SetScaledView", Method<&SetScaledView>}}};

// ---- easing functions

// Scripts may also call these functions with values below 0 and above 1.
const ScriptModule ratesModule{
    "component.tweenfunc",
    {{"quartEaseOut", Method<[](double t) { return 1 - std::pow(t - 1, 4); }>},
     {"quintEaseOut", Method<[](double t) { return std::pow(t - 1, 5) + 1; }>},
     {"quadEaseIn", Method<[](double t) { return t * t; }>},
     {"quadEaseOut", Method<[](double t) { return -t * (t - 2); }>},
     {"quadEaseInOut", Method<[](double t) { return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t); }>}}};

}  // namespace
