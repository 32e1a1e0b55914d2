// Named holders switch all input off while any of them holds the lock. It holds on the scene that it was taken on: a panel that opens
// over that one takes touches, and once it has closed the lock goes on. It opens by itself when its scene ends.
#pragma once
#include <string>

#include "engine/node.h"

enum class LockHolds { OnItsScene, Everywhere };
void LockTouch(const std::string& tag, bool lock, LockHolds where = LockHolds::OnItsScene);
void LockTouchOf(engine::Node& node,
                 const std::string& tag);  // on its scene, also while a panel lies over that
bool IsTouchLocked();
