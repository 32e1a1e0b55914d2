#include "app/views/war/battle/battlewall.h"

#include <cmath>

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/musicutil.h"
#include "app/controls/portraitutil.h"
#include "app/views/war/battle/teamfigure.h"

using namespace engine;

namespace {
constexpr Vec2 inTheMiddle{0, 30}, firstAttacker{-525, 30};
}  // namespace

BattleWall::BattleWall(Scope& view, const Look& look, const char* wall, const char* bar, const char* label)
    : look_(look),
      wall_(view, wall),
      flagPlace_(view, "flagAnimationNode"),
      numberPlace_(view, "nddurable"),
      bar_(view, bar),
      label_(view, label) {}

Node& BattleWall::EnsurePart(NodePtr& part, Vec2 place, int z) {
    if (part) return *part;
    part = New<Node>();
    part->SetPosition(place);
    wall_->AddChild(part, z);
    return *part;
}

void BattleWall::Show(const Strength& strength) {
    strength_ = strength;
    const Stones& stones = IsBroken() ? look_.broken : look_.whole;
    bar_->SetPercent(strength.most > 0 ? static_cast<float>(std::ceil(strength.now * 100 / strength.most))
                                       : 0);
    SetLocalString(*label_, strength.now, strength.most);
    SetSkeletonAnima(flagPlace_ ? *flagPlace_ : EnsurePart(flag_, {}, -1),
                     IsBroken() ? "" : "skeleton/ui/warwallflag", "effect");
    SetSkeletonAnima(EnsurePart(stones_, {}, 0), stones.skeleton, stones.idle);
}

void BattleWall::ShowDamage(double amount, std::optional<double> devotion, const Strength& left) {
    if (!number_) {
        number_ = AppStatic->createViewAs<UIWarbattleDurable>("war.uiwarbattledurable");
        (numberPlace_ ? *numberPlace_ : *wall_).AddChild(number_, 2);
    }
    number_->Show(amount, devotion);
    strength_ = left;
    Shake();
}

void BattleWall::Shake() {
    const Stones& stones = IsBroken() ? look_.broken : look_.whole;
    SetSkeletonAnima(EnsurePart(stones_, {}, 0), stones.skeleton, stones.struck, [this] { Show(strength_); });
}

void BattleWall::PlayBlast(const char* effect, std::function<void()> ended) {
    PlayEffect("audio/sound/world/critblast.mp3");
    PlayOnce(EnsurePart(blast_, inTheMiddle, 1), effect, std::move(ended));
}

void BattleWall::PlayStrike(std::function<void()> arrived) {
    PlayOnce(EnsurePart(strike_, firstAttacker, 1), "skeleton/ui/warcrit",
             [this, arrived = std::move(arrived)] {
                 arrived();
                 PlayBlast("skeleton/ui/warcritblast");
             });
}
