// The screen has one owner. Whoever wants the player's eye for himself says so, and what the game shows by itself asks for its
// turn (docs/screens.md tells who waits for whom):
//
//     HoldScreen(*this);                                         // a story, in its onCreate: until it has gone
//     AskForScreen(Turn::News, Tied([this] { Confirm(...); }));  // once nobody holds the screen against news
//     AskForScreen(Turn::News, *this, [this] { FlyThere(); });   // of this map: once he sees it, too
//
// Whoever has waited looks again whether it still holds.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

// From the most patient to the least. What the player opens himself asks nobody.
enum class Turn {
    MapNews,  // news that belong on a map, whichever it is, not on a panel that covers it
    News,  // news, questions, tooltips at the end of a way
    Feast,  // comes over popups, and waits for a battle's end
    Guide,  // stories and the hand: in battles, too
    Line,  // what the server tells: over stories, but not while the login still runs
    Alert  // errors and a lost connection: over whatever shows
};

// Nothing from one turn up to another comes while the node is on the running scene, until it is cleaned up or released.
void HoldScreen(engine::Node& node, Turn upTo = Turn::Guide, Turn from = Turn::MapNews);
void ReleaseScreen(engine::Node& node, Turn upTo = Turn::Guide);
bool HoldsScreen(const engine::Node& node);  // against everything

// The screen and its touches, for a camera's flight for instance: both come back with this object, and with the scene at the latest.
// A panel that opens over it takes touches.
class TakenScreen {
  public:
    explicit TakenScreen(engine::Node& node);
    ~TakenScreen();
    TakenScreen(const TakenScreen&) = delete;
    TakenScreen& operator=(const TakenScreen&) = delete;

  private:
    void GiveBack();
    std::weak_ptr<engine::Node> node_;
    const std::string lock_;
    uint64_t patience_;
};

bool IsScreenFree(Turn turn);
// Whatever is more urgent comes first, then who has asked first. The guides choose before, except for a feast: that comes at once.
void AskForScreen(Turn turn, std::function<void()> show);
// It belongs on that node: it waits until he sees it again, and ends with it.
void AskForScreen(Turn turn, const engine::Node& place, std::function<void()> show);
// Called when the guides may have lost the screen or got it back.
void OnGuidesTurn(std::function<void()> listener);
