#include "app/views/war/battle/appear.h"

#include "app/views/combat/battleeffect.h"

void PlayAppearEffect(engine::Node& node) {
    const SkeletonPtr light = NewSkeleton("skeleton/effect/warteamappear");
    light->SetPosition(0, 34);
    node.AddChild(light, 1);
    PlayAndRemove(*light);
}
