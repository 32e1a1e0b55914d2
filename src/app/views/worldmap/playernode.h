// The player's marker: it walks the ways that the ground gives it, tells the server where it is, and blinks from place to
// place. His heroes follow.
#pragma once
#include <optional>

#include "app/controls/screenturn.h"
#include "app/models/mapnews.h"
#include "app/views/worldmap/heronode.h"
#include "app/views/worldmap/herotrain.h"
#include "rules/world/mapmanager.h"

class MapScene;

class PlayerNode final : public engine::Node {
  public:
    explicit PlayerNode(MapScene& scene);

    void SetNodePosition(engine::Vec2 point);
    // Along these points, the first of which is where it stands. A new way replaces the former, whose end is never told.
    // `arrived` hears whether the end was reached. Without points it stands still.
    void MoveTo(std::vector<engine::Vec2> path, std::function<void(bool reached)> arrived = nullptr,
                std::optional<bool> follow = {});
    bool IsWalking() const { return !curPath_.empty(); }
    void assembleTrain(bool clear);  // the heroes gather where it stands
    void SyncMapPos();
    const script::Methods* ScriptMethods() const override;
    void ForgetSync() { lastSyncPos_.reset(); }  // it was placed anew: nothing is told until it walks

    bool cameraFollow = false;
    std::optional<engine::Vec2> m_playerTarget;  // of a guide; an arrow points at it from afar

  private:
    void Update(double elapsed);
    void Walk(double elapsed);
    bool Step(float budget, engine::Vec2& place);
    void StorePosition(engine::Vec2 point);
    void MoveTrain();
    void FollowWithCamera();
    void PointAtTarget();

    void StartBlink(MapNewsList::Blink blink);
    void PlaceAnew();
    void Appear();
    void EndBlink();

    MapScene& scene_;
    MapFigure figure_;
    std::vector<std::shared_ptr<HeroNode>> teamNodes_;
    engine::Vec2 direction_{1, 0};
    const char* stance_ = "Stand";

    std::vector<engine::Vec2> curPath_;
    size_t next_ = 0;
    std::function<void(bool)> callback_;
    std::optional<engine::Vec2> lastSyncPos_;
    double sinceSync_ = 0;

    std::optional<int64_t> overBlink_;  // when a blink is ended by force
    std::optional<engine::Vec2> blinkTo_;  // until it stands there
    std::function<void()> blinkCallBack_;
    std::optional<TakenScreen> blink_;
    engine::NodePtr arrow_;
};
