// Something that flies over the board and does its work when it arrives.
#pragma once
#include <functional>
#include <memory>
#include <optional>

#include "battle/hex.h"
#include "script/value.h"

namespace battle {

class CombatField;

// The table "config/projectiles/<id>.lua".
struct ProjectileTmpl {
    explicit ProjectileTmpl(const script::Table& table);
    int resid;
    Point startoffset, endoffset, controloffset1, controloffset2;
    double startangle, endangle;
    int type;                    // 1 with a width: a beam
    double reswidth;             // 0: none
    std::optional<double> time;  // seconds; none: by the distance
};
using ProjectileTmplPtr = std::shared_ptr<const ProjectileTmpl>;

namespace Projectile {
// `time` in seconds replaces the template's.
void Launch(Point from, Point to, const ProjectileTmpl& tmpl, CombatField& field, bool isDefend,
            std::function<void()> onHit, std::optional<double> time = {});
}  // namespace Projectile

}  // namespace battle
