// A projectile over the board, which takes effect when it arrives.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "battle/hex.h"
#include "config/names/skills.h"

namespace battle {

class CombatField;

// The table "config/projectiles/<id>.lua".
struct ProjectileTmpl {
    explicit ProjectileTmpl(const config::projectiletype& row);
    int resid;
    Point startoffset, endoffset, controloffset1, controloffset2;
    double startangle, endangle;
    int type;                    // 1: a beam, if `reswidth` is above 0
    double reswidth;             // 0: none
    std::optional<double> time;  // seconds; no value: depends on the distance
};
using ProjectileTmplPtr = std::shared_ptr<const ProjectileTmpl>;

namespace Projectile {
// `time`: flight time in seconds, replaces the template's.
void Launch(Point from, Point to, const ProjectileTmpl& tmpl, CombatField& field, bool isDefend,
            std::function<void()> onHit, std::optional<double> time = {});
}  // namespace Projectile

}  // namespace battle
