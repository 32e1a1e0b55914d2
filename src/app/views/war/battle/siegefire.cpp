#include "app/views/war/battle/siegefire.h"

#include <cmath>

#include "app/controls/musicutil.h"
#include "app/views/combat/battleeffect.h"
#include "base/chance.h"
#include "engine/action.h"

using namespace engine;

namespace {

constexpr int overTeams = 1000;
constexpr float speed = 500, hand = 60;

void PlayAt(Node& layer, const char* effect, Vec2 place, std::function<void()> then = nullptr) {
    const SkeletonPtr skeleton = NewSkeleton(effect);
    skeleton->SetPosition(place);
    layer.AddChild(skeleton, overTeams);
    PlayAndRemove(*skeleton, "effect", std::move(then));
}

}  // namespace

void SiegeFire::ThrowStone() {
    const std::vector<UIWarOutWardNode*> throwers = lines_.StoneThrowers();
    if (throwers.empty() || blast_.Count() < 2) return;
    const UIWarOutWardNode& thrower = *base::RandomElement(throwers);
    const int point = base::RandomBetween(1, static_cast<int>(blast_.Count()) - 1);
    const float share = base::RandomBetween(0.f, 1.f);
    const Vec2 from = thrower.Position() + Vec2{hand, hand}, above = lines_.PositionOf(blast_[point]);
    const Vec2 to = above + (lines_.PositionOf(blast_[point + 1]) - above) * share;
    Node& layer = *thrower.Parent();
    PlayAt(layer, "skeleton/ui/wargather", from,
           layer.WeakCallback([this, &layer, from, to] { FlyStone(layer, from, to); }));
}

void SiegeFire::FlyStone(Node& layer, Vec2 from, Vec2 to) {
    const auto stone = New<Image>("combat/map/background/trajectory.png");
    stone->SetPosition(from);
    stone->SetRotation(-std::atan2(to.y - from.y, to.x - from.x) * 180 / static_cast<float>(M_PI));
    layer.AddChild(stone, overTeams);
    stone->Run(Sequence({MoveTo(from.Distance(to) / speed, to), Call([this, &layer, to] {
                             PlayAt(layer, "skeleton/ui/warblast", to);
                             PlayEffect("audio/sound/world/blast.mp3");
                             wall_.Shake();
                         }),
                         RemoveSelf()}));
}
