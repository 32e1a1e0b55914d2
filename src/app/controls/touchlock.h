// Locks with names: all input is off while there is any. A lock applies to the scene on which it was taken: a
// panel that opens over that scene takes touches, and the lock applies again once the panel has closed. A
// lock is released when its scene ends.
#pragma once
#include <string>

#include "engine/node.h"

enum class LockHolds { OnItsScene, Everywhere };
void LockTouch(const std::string& tag, bool lock, LockHolds where = LockHolds::OnItsScene);
void LockTouchOf(engine::Node& node,
                 const std::string& tag);  // on its scene, even while a panel covers it
bool IsTouchLocked();
