// The player's marker. It walks along the paths that the ground finds, reports its position to the server,
// and can be moved elsewhere at once. The player's heroes follow it.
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
    // Walks along these points, the first of which is the marker's own place. A new path replaces the
    // previous one, whose callback then never runs. `arrived` gets whether the end was reached. Without
    // points the marker stops.
    void MoveTo(std::vector<engine::Vec2> path, std::function<void(bool reached)> arrived = nullptr,
                std::optional<bool> follow = {});
    bool IsWalking() const { return !curPath_.empty(); }
    void assembleTrain(bool clear);  // gathers the heroes at the marker
    void SyncMapPos();
    const script::Methods* ScriptMethods() const override;
    // Call after the marker was placed without a walk: its position isn't reported until it walks.
    void ForgetSyncedPosition() { lastSyncPos_.reset(); }

    bool cameraFollow = false;
    std::optional<engine::Vec2> m_playerTarget;  // set by a guide; an arrow points there from afar

  private:
    void Update(double elapsed);
    void Walk(double elapsed);
    bool Step(float budget, engine::Vec2& place);
    void StorePosition(engine::Vec2 point);
    void MoveHeroTrain();
    void FollowWithCamera();
    void PointAtTarget();

    void StartBlink(MapNewsList::Blink blink);
    void MoveToBlinkTarget();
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

    std::optional<int64_t> blinkEnd_;  // server time at which an unfinished move is completed
    std::optional<engine::Vec2> blinkTarget_;  // empty once the marker stands there
    std::function<void()> blinkCallBack_;
    std::optional<ScreenLock> blinkLock_;
    engine::NodePtr arrow_;
};
