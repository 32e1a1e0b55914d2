// Rewards that fly from where they came from into their place on the bars.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/text.h"

using FlyPoint = std::optional<engine::Vec2>;  // in the world; nothing: the bar's own place is looked up

// While the pieces fly the bar keeps its old value; each piece that lands brings its share.
void ResourceGet(int currencyType, int64_t amount, FlyPoint source, FlyPoint target = {}, bool feeds = true);
void PlayerXPGet(int64_t amount, FlyPoint source, FlyPoint target = {});
void TeamHeroXPGet(int64_t amount, FlyPoint source, FlyPoint target = {});
void ItemGet(int64_t templateId, int64_t count, FlyPoint source, FlyPoint target = {});
// Where such pieces land now; nothing when no bar shows it.
struct CurrencyPlace {
    engine::Vec2 place;
    engine::NodePtr bar;
};
std::optional<CurrencyPlace> SearchCurrencyGetDestPos(int currencyType);
FlyPoint SearchPlayerXPGetDestPos();
FlyPoint SearchTeamHeroXPGetDestPos();
FlyPoint SearchItemGetDestPos();
// The same flight for nodes of one's own, in their parent's space.
void CreateResourceAnima(int count, const std::function<engine::NodePtr(int index)>& make,
                         engine::Vec2 source, engine::Vec2 target,
                         std::function<void(int index)> arrived = nullptr);

// Rays, paper, a ribbon to write on and a sound, for "levelup", "rise" (somebody stands on the ribbon), "reward",
// "victory", "triumph" (its emblem stands on the ribbon), or without a ribbon "built" (data/rooms/celebration.lua).
// `begun` is called when it is seen first.
void Celebrate(engine::Node& place, const std::string& occasion, std::function<void()> begun = nullptr,
               bool sounds = true);

void PopIn(engine::Node& node, double delay);  // grows out of nothing, with a sound
void Flip(engine::Node& node);  // a card that is sold turns over
// The amount that a text has just been given is counted up to in green, or down in red.
void CountTo(engine::Text& text, double from, double to);
void blink(engine::Node& node);  // two flashes
void blinkFade(engine::Node& node, double seconds = 0.5, uint8_t low = 0);  // until its actions are stopped
