#include "app/views/worldmap/playernode.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/mapnews.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "rules/records/playerdatamgr.h"

using namespace engine;

namespace {

constexpr float speed = 250, cardSpeed = 1.5f, arrowDistance = 100;
constexpr double reportSeconds = 5;

// Static, so that the heroes stand as before when the player returns to the map.
HeroTrain& TheHeroTrain() {
    static HeroTrain train;
    return train;
}

}  // namespace

PlayerNode::PlayerNode(MapScene& scene)
    : scene_(scene), figure_(*this, *this, *scene.m_groundLayer, scene.m_tMapConfig->height) {
    figure_.Show("worldmap/player");
    figure_.onHoof = [this] { PlayEffect("audio/sound/outside/horse" + scene_.SoundId() + ".mp3"); };
    for (int slot = 1; slot <= HeroTrain::heroes; ++slot) {
        teamNodes_.push_back(AppStatic->createViewAs<HeroNode>("worldmap.heronode", slot, scene.m_groundLayer,
                                                               scene.m_tMapConfig->height));
        scene.m_groundLayer->AddChild(teamNodes_.back());
    }
    SetUpdate([this](double elapsed) { Update(elapsed); });
    OnCleanup([this] { SyncMapPos(); });
}

void PlayerNode::SetNodePosition(Vec2 point) { figure_.PlaceAt(point); }

void PlayerNode::MoveTo(std::vector<Vec2> path, std::function<void(bool)> arrived,
                        std::optional<bool> follow) {
    if (follow) cameraFollow = *follow;
    if (path.size() < 2) {
        curPath_.clear();
        callback_ = nullptr;
        figure_.Turn(direction_, stance_ = "Stand");
        if (arrived) arrived(true);
        return;
    }
    curPath_ = std::move(path);
    next_ = 0;
    callback_ = std::move(arrived);
}

void PlayerNode::Update(double elapsed) {
    if (FindSceneView(scene_.Name()).get() != &scene_)
        return;  // this scene is being left: pending moves wait for the next map
    if (!blinkEnd_) {
        if (auto blink = MapNews().PopBlinkPosition()) StartBlink(std::move(*blink));
    } else if (ServerTime() > *blinkEnd_) {
        EndBlink();
    }
    if (!curPath_.empty()) Walk(elapsed);
    PointAtTarget();
    figure_.UpdateCopy();
    for (const auto& hero : teamNodes_) hero->Figure().UpdateCopy();
}

// ---- walking

// Moves `place` along the path, at most by `budget`. Returns false at the end of the path.
bool PlayerNode::Step(float budget, Vec2& place) {
    while (budget > 0) {
        if (next_ >= curPath_.size()) return false;
        const Vec2 wayPoint = curPath_[next_];
        const float distance = place.Distance(wayPoint);
        if (distance <= budget || next_ == 0) {
            budget -= next_ == 0 ? 0 : distance;
            place = wayPoint;
            if (++next_ < curPath_.size()) {
                direction_ = curPath_[next_] - wayPoint;
                stance_ = "Move";
            }
        } else {
            place += (wayPoint - place) * (budget / distance);
            budget = 0;
        }
    }
    return true;
}

void PlayerNode::Walk(double elapsed) {
    bool goesOn = false;
    if (!blinkEnd_) {
        if (!lastSyncPos_) {
            lastSyncPos_ = Position();
            sinceSync_ = 0;
        }
        Vec2 place = Position();
        goesOn = Step(speed * static_cast<float>(elapsed) * (Activities().HaveMonthlyCard() ? cardSpeed : 1),
                      place);
        if (!goesOn) stance_ = "Stand";
        figure_.Turn(direction_, stance_);
        StorePosition(place);
        SetNodePosition(place);
        TheHeroTrain().AddToTrail(place, direction_);
        MoveHeroTrain();
        if (cameraFollow) FollowWithCamera();
        sinceSync_ += elapsed;
        if (sinceSync_ >= reportSeconds || !goesOn) SyncMapPos();
    }
    if (goesOn) return;
    curPath_.clear();
    if (auto arrived = std::exchange(callback_, nullptr)) arrived(!blinkEnd_);
}

// Changes the record without notifying its listeners, since this happens in each frame.
void PlayerNode::StorePosition(Vec2 point) {
    const auto map = OneRecord<record::map>();
    if (!map) return;
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    data.PauseAutoNotify();
    map->Set({.posX = static_cast<int64_t>(point.x), .posY = static_cast<int64_t>(point.y)});
    data.ResumeAutoNotify();
}

void PlayerNode::SyncMapPos() {
    const auto map = lastSyncPos_ ? OneRecord<record::map>() : nullptr;
    if (!map) return;
    const int64_t x = map->posX(), y = map->posY();
    TellServer(request::Map_PosMove{.x = x, .y = y, .mapId = map->mapId()});
    lastSyncPos_ = Vec2{static_cast<float>(x), static_cast<float>(y)};
    sinceSync_ = 0;
}

void PlayerNode::FollowWithCamera() {
    constexpr float share = 0.1f;
    const CameraViewPort now = scene_.Camera().Current();
    if (scene_.Camera().IsFlying() || scene_.Camera().ViewAfterMotion().scale != now.scale)
        return;  // doesn't disturb a camera that still zooms, or shows something that the player asked for
    scene_.Camera().MoveCameraViewPort({now.pos + (Position() - now.pos) * share, now.scale}, nullptr, false);
}

void PlayerNode::assembleTrain(bool clear) {
    if (clear) TheHeroTrain().Clear();
    TheHeroTrain().AddToTrail(Position(), direction_);
    MoveHeroTrain();
}

void PlayerNode::MoveHeroTrain() {
    for (int hero = 1; hero <= HeroTrain::heroes; ++hero) {
        const HeroTrain::Place place = TheHeroTrain().PlaceOf(hero);
        MapFigure& figure = teamNodes_[static_cast<size_t>(hero - 1)]->Figure();
        figure.PlaceAt(place.point);
        figure.Turn(place.direction, stance_);
    }
}

void PlayerNode::PointAtTarget() {
    if (!m_playerTarget) {
        if (auto old = std::exchange(arrow_, nullptr)) old->RemoveFromParent();
        return;
    }
    if (!arrow_) {
        constexpr float squash = 0.7f;  // flattened, as if it lay on the ground
        arrow_ = New<Node>();
        arrow_->SetScale(1, squash);
        AddChild(arrow_);
        SetSimpleSkeleton(*arrow_, "skeleton/ui/maparrow")->Play("animation", true);
    }
    const Vec2 way = *m_playerTarget - Position();
    arrow_->Children()[0]->SetRotation(std::atan2(-way.x, -way.y) * 180 / static_cast<float>(M_PI));
    arrow_->SetVisible(way.Length() > arrowDistance);
}
