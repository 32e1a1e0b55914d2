#include "battle/projectile.h"

#include <cmath>
#include <numbers>

#include "battle/field.h"
#include "battle/rows.h"
#include "config/skills.h"

namespace battle {
namespace {

Point RotatePoint(Point point, double angle) {
    const double sine = std::sin(angle), cosine = std::cos(angle);
    return {static_cast<float>(point.x * cosine - point.y * sine),
            static_cast<float>(point.x * sine + point.y * cosine)};
}

// Shows the projectile's flight. Its art points to the right and is mirrored for the defender.
void ShowProjectile(BattleView& view, Point start, Point end, const ProjectileTmpl& tmpl, bool isDefend,
                    double time) {
    const float side = isDefend ? -1 : 1;
    const double rise = std::atan2((end.y - start.y) * side, (end.x - start.x) * side);
    const double degrees = -rise * 180 / std::numbers::pi;  // sprites rotate clockwise
    const auto control = [&](Point offset) { return RotatePoint({offset.x * side, offset.y}, rise); };
    const ProjectileShow show{.resid = tmpl.resid,
                              .reswidth = tmpl.reswidth,
                              .time = time,
                              .start = start,
                              .end = end,
                              .control1 = start + control(tmpl.controloffset1),
                              .control2 = end + control(tmpl.controloffset2),
                              .startAngle = degrees + side * tmpl.startangle,
                              .endAngle = degrees + side * tmpl.endangle,
                              .isDefend = isDefend};
    constexpr int beam = 1;
    if (tmpl.type == beam && tmpl.reswidth > 0)
        view.CreateBackProjectile(show);
    else
        view.CreateProjectile(show);
}

}  // namespace

ProjectileTmpl::ProjectileTmpl(const config::projectiletype& row)
    : resid(Int(row.resid())),
      startoffset(script::ReadPoint(row.startoffset())),
      endoffset(script::ReadPoint(row.endoffset())),
      controloffset1(script::ReadPoint(row.controloffset1())),
      controloffset2(script::ReadPoint(row.controloffset2())),
      startangle(row.startangle()),
      endangle(row.endangle()),
      type(Int(row.type())),
      reswidth(row.reswidth()) {
    if (row.Has("time")) time = row.time();
}

void Projectile::Launch(Point from, Point to, const ProjectileTmpl& tmpl, CombatField& field, bool isDefend,
                        std::function<void()> onHit, std::optional<double> time) {
    const Point start = from + (isDefend ? tmpl.endoffset : tmpl.startoffset);
    const Point end = to + (isDefend ? tmpl.startoffset : tmpl.endoffset);
    constexpr double speed = 1500;  // points per second
    const double flight = time ? *time : tmpl.time ? *tmpl.time : point_distance(start, end) / speed;
    field.m_combatTimers.CallOnceAt(field.m_nCombatTime + std::floor(flight * 1000), std::move(onHit));
    if (BattleView* view = field.View()) ShowProjectile(*view, start, end, tmpl, isDefend, flight);
}

}  // namespace battle
