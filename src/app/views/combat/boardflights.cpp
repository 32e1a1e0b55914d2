// Projectiles and effects on a board.
#include "app/views/combat/combatboard.h"
#include "app/views/combat/projectilesprite.h"
#include "engine/action.h"

using namespace engine;

namespace {

const Rate flight = EaseRate(Direction::InOut, 0.65);
constexpr int TOP = 1;

}  // namespace

void CombatBoard::CreateProjectile(const battle::ProjectileShow& show) {
    auto sprite = New<ProjectileSprite>(show.resid);
    sprite->SetScale(show.isDefend ? -1 : 1, 1);
    sprite->SetPosition(show.start);
    sprite->SetRotation(static_cast<float>(show.startAngle));
    m_nodeProjectile->AddChild(sprite);
    const auto way = Parallel({BezierTo(show.time, show.control1, show.control2, show.end),
                               RotateTo(show.time, static_cast<float>(show.endAngle))});
    sprite->Run(Sequence({Eased(way, flight), RemoveSelf()}));
}

// Creates a beam that extends to its target and retracts.
void CombatBoard::CreateBackProjectile(const battle::ProjectileShow& show) {
    auto holder = New<Node>();
    auto sprite = New<ProjectileSprite>(show.resid);
    sprite->SetPosition(static_cast<float>(show.reswidth / 2), 0);
    holder->AddChild(sprite);
    const float side = show.isDefend ? -1 : 1;
    const float length =
        static_cast<float>(battle::point_distance(show.start, show.end) / show.reswidth) * side;
    holder->SetScale(side, 1);
    holder->SetPosition(show.start);
    holder->SetRotation(static_cast<float>(show.startAngle));
    m_nodeProjectile->AddChild(holder);
    const auto stretch = [&](float scale, double angle) {
        return Eased(Parallel({ScaleTo(show.time, scale, 1), RotateTo(show.time, static_cast<float>(angle))}),
                     flight);
    };
    holder->Run(Sequence({stretch(length, show.endAngle), stretch(side, show.startAngle), RemoveSelf()}));
}

void CombatBoard::CreateFieldAnima(const std::string& folder, const std::string& animation, bool isDefend) {
    const SkeletonPtr skeleton = NewSkeleton(folder, "effect");
    skeleton->SetTimeScale(field_->m_nTimeScale);
    skeleton->SetScale(isDefend ? -1 : 1, 1);
    fieldAnima->AddChild(skeleton);
    PlayAndRemove(*skeleton, animation.empty() ? "Effect" : animation);
}

void CombatBoard::PlayFieldEffect(int effect, battle::Point position, int zorder) {
    const SkeletonPtr skeleton = NewSkeleton("skeleton/effect/" + std::to_string(effect));
    skeleton->SetPosition(position);
    AddChild(skeleton, zorder == TOP ? static_cast<int>(m_tSoldiers.size()) : 0);
    PlayAndRemove(*skeleton);
}
