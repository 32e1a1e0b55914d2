// The world map's camera: fingers pan and zoom, the map glides on after a fling, stretches beyond its limits and springs back.
#pragma once
#include <functional>
#include <optional>

#include "app/controls/component/fingers.h"
#include "app/controls/component/mapviewutil.h"

class MapCamera {
  public:
    static constexpr float MAP_SCALE = 0.7f, lowest = 0.6f * MAP_SCALE, highest = 1.5f * MAP_SCALE;

    // `changed` hears of every placement. Works until the map node is cleaned up; call Update once a frame.
    MapCamera(engine::Node& map, engine::Size mapSize, std::function<void(const CameraViewPort&)> changed);

    const CameraViewPort& Current() const { return current_; }
    void SetCameraViewPort(CameraViewPort viewPort, bool clamp);
    bool Shows(engine::Vec2 place) const;
    CameraViewPort FixPos(CameraViewPort viewPort) const;  // the nearest one that shows only map
    // Touches wait until an animated move has ended.
    void MoveCameraViewPort(const CameraViewPort& viewPort, std::function<void()> done, bool animate);
    // Softly to another scale; `ended` comes also when something else takes the camera over.
    void ScaleTo(float scale, std::function<void()> ended = nullptr);

    void Listen(engine::Node& touched, std::function<void()> onTouch);
    void Update(double elapsed);

  private:
    struct Move {
        CameraViewPort target;
        std::function<void()> done;
    };
    struct Scroll {
        engine::Vec2 start, delta;
        double elapsed = 0;
    };
    struct Zoom {
        float start, delta;
        std::function<void()> ended;
        double elapsed = 0;
    };
    struct Glide {
        double seconds, elapsed = 0;
    };
    void Stop();
    void StepMove();
    void StepDrag(double elapsed);
    void StepScroll(double elapsed);
    void StepGlide(double elapsed);
    void StepZoom(double elapsed);
    void Drag();
    void Release();
    bool SpringBack();
    engine::Vec2 NodePosition(const CameraViewPort& viewPort) const;
    engine::Vec2 Correction(const CameraViewPort& viewPort) const;  // the way back into the edges, in map points

    engine::Node& map_;
    engine::Size size_, screen_;
    std::function<void(const CameraViewPort&)> changed_;
    CameraViewPort current_, target_, start_;  // what shows, where the fingers want it, where they took it
    engine::Vec2 velocity_;
    std::optional<Move> move_;
    std::optional<Scroll> scroll_;
    std::optional<Zoom> zoom_;
    std::optional<Glide> glide_;
    Fingers fingers_;
    bool isTouched_ = false, isFollowed_ = false;  // by the camera, since the first finger came
};
