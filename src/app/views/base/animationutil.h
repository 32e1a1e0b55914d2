// Animations for rewards that fly from their source to their icon in
// the currency bar, and other small effects.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/text.h"

// A point in world coordinates. A target of nullopt means the icon of the reward in the visible currency bar.
using FlyPoint = std::optional<engine::Vec2>;

// Lets icons of the currency fly from `source` to the currency bar. The bar keeps its old amount at first.
// With `feeds`, each icon that lands adds its share of the amount.
void ResourceGet(int currencyType, int64_t amount, FlyPoint source, FlyPoint target = {}, bool feeds = true);
void PlayerXPGet(int64_t amount, FlyPoint source, FlyPoint target = {});
void TeamHeroXPGet(int64_t amount, FlyPoint source, FlyPoint target = {});
void ItemGet(int64_t templateId, int64_t count, FlyPoint source, FlyPoint target = {});
struct CurrencyPlace {
    engine::Vec2 place;
    engine::NodePtr bar;
};
// These functions return where such icons land now, or nullopt if no visible bar shows the reward.
std::optional<CurrencyPlace> SearchCurrencyGetDestPos(int currencyType);
FlyPoint SearchPlayerXPGetDestPos();
FlyPoint SearchTeamHeroXPGetDestPos();
FlyPoint SearchItemGetDestPos();
// Plays the same flight with other nodes, which `make` creates. `source` and `target` are in coordinates of
// their parent.
void CreateResourceAnima(int count, const std::function<engine::NodePtr(int index)>& make,
                         engine::Vec2 source, engine::Vec2 target,
                         std::function<void(int index)> arrived = nullptr);

// Plays a celebration with a sound: rays, paper, and a ribbon for a title. Occasions are "levelup", "rise" (a
// figure stands on the ribbon), "reward", "victory", "triumph" (an emblem is on the ribbon), and "built",
// which has no ribbon (data/rooms/celebration.lua). `begun` runs when the celebration becomes visible.
void Celebrate(engine::Node& place, const std::string& occasion, std::function<void()> begun = nullptr,
               bool sounds = true);

void PopIn(engine::Node& node, double delay);  // grows from zero size, with a sound
void Flip(engine::Node& node);  // flips a card that has been sold
// Counts up (in green) or down (in red) to the amount that the text already shows.
void AnimateNumber(engine::Text& text, double from, double to);
void blink(engine::Node& node);  // two flashes
// Fades the node out and in until its actions are stopped.
void blinkFade(engine::Node& node, double seconds = 0.5, uint8_t low = 0);
