// The screen has one owner. Code that needs the player's full attention holds the screen, and what the game
// shows by itself asks for its turn (docs/screens.md describes the order):
//
//     HoldScreen(*this);                                         // a story, in onCreate: until it ends
//     ShowWhenScreenIsFree(ScreenPriority::News, WeakCallback([this] { Confirm(...); }));  // when nothing blocks it
//     ShowWhenScreenIsFree(ScreenPriority::News, *this, [this] { FlyThere(); });   // for this map: once the player sees it
//
// When its turn has come, the code must check again whether its reason still applies.
#pragma once
#include <functional>
#include <string>

#include "engine/node.h"

// From the least to the most urgent. What the player opens doesn't need a turn.
enum class ScreenPriority {
    MapNews,  // news for any map, but not for a panel that covers it
    News,  // news, questions, and tooltips after the player was led somewhere
    Celebration,  // celebrations: over popups, but not during a battle
    Guide,  // stories and the guide's hand: also in battles
    Announcement,  // announcements by the server: over stories, but not during the login
    Alert  // errors and a lost connection: over everything
};

// Blocks the turns from `from` to `upTo` while the node is on the running scene, until it is cleaned up or
// released.
void HoldScreen(engine::Node& node, ScreenPriority upTo = ScreenPriority::Guide,
                ScreenPriority from = ScreenPriority::MapNews);
void ReleaseScreen(engine::Node& node, ScreenPriority upTo = ScreenPriority::Guide);
bool HoldsScreen(const engine::Node& node);  // whether it blocks all turns up to Guide

// Holds the screen and locks its touches, e.g. for a camera's flight. Both are released with this object, or
// when the scene ends. A panel that opens over the scene still takes touches.
class ScreenLock {
  public:
    explicit ScreenLock(engine::Node& node);
    ~ScreenLock();
    ScreenLock(const ScreenLock&) = delete;
    ScreenLock& operator=(const ScreenLock&) = delete;

  private:
    void Unlock();
    std::weak_ptr<engine::Node> node_;
    const std::string lock_;
    uint64_t patience_;
};

bool IsScreenFree(ScreenPriority turn);
// Calls `show` when it is its turn on the screen. More urgent requests come first, then older ones. Each
// request waits at least a frame, in which the guides can take the screen. Only a celebration starts
// immediately if the screen is free.
void ShowWhenScreenIsFree(ScreenPriority turn, Kept<void()> show);
// Does the same for something that belongs to a node. The request waits until the player sees the node. It is
// dropped when the node is cleaned up.
void ShowWhenScreenIsFree(ScreenPriority turn, const engine::Node& place, std::function<void()> show);
// `listener` is called when the guides may have lost the screen or got it back.
void OnScreenOwnerChange(Kept<void()> listener);
