// The camera of a wide field: it slides sideways under the finger, glides on and springs back.
#pragma once
#include <functional>
#include <optional>

#include "app/controls/component/fingers.h"
#include "engine/node.h"

class WorldMapViewUtil {
  public:
    // The map node's x stays between the screen's width - rightWidth and leftWidth.
    WorldMapViewUtil(engine::Node& map, engine::Node& touched, float leftWidth, float rightWidth,
                     std::function<void(float nodeX)> changed = nullptr, std::function<void()> clicked = nullptr);
    ~WorldMapViewUtil();
    WorldMapViewUtil(const WorldMapViewUtil&) = delete;

    void UpdateWidth(float rightWidth, float leftWidth);
    // The field's point in the middle of the screen.
    void SetCameraViewPort(float x, bool fix = false);
    void MoveCameraViewPort(float x, std::function<void()> done = nullptr, bool animated = true);
    float Current() const { return current_; }

    bool m_bTouch = false, m_bTouchMoved = false;  // as in MapViewUtil

  private:
    struct Eased {
        float from, delta;
        double seconds, elapsed = 0;
    };
    struct Gliding {
        double seconds, elapsed = 0;
    };
    struct Move {
        float target;
        std::function<void()> done;
    };
    void Update(double elapsed);
    void Listen(engine::Node& touched);
    float Correction(float x) const;  // the way back into the bounds
    bool SpringBack();

    engine::Node& map_;
    float left_, right_;
    std::function<void(float)> changed_;
    std::function<void()> clicked_;
    float current_ = 0, target_ = 0, start_ = 0, velocity_ = 0;
    std::optional<Move> move_;
    std::optional<Eased> spring_;
    std::optional<Gliding> glide_;
    Fingers fingers_;
    uint64_t timer_ = 0;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
};
