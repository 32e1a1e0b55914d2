#include "app/views/base/dropflight.h"

#include "app/views/base/animationutil.h"

void FlyDrop(const Drop& drop, engine::Vec2 source) {
    auto amount = static_cast<int64_t>(drop.amount);
    switch (GetRootDropType(drop.type)) {
        case DROP_TYPE::Currency: return ResourceGet(static_cast<int>(drop.param), amount, source);
        case DROP_TYPE::PlayerXP: return PlayerXPGet(amount, source);
        case DROP_TYPE::TeamHeroXP: return TeamHeroXPGet(amount, source);
        case DROP_TYPE::Item: return ItemGet(drop.param, amount, source);
    }
}

void PlayPurchaseAnimation(engine::Node& card, const Drop& goods) {
    Flip(card);
    FlyDrop(goods, card.ToWorld({card.GetSize().width / 2, card.GetSize().height / 2}));
}
