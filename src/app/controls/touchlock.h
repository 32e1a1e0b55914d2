// Named holders switch all input off while any of them holds the lock. It holds on the scene that it was taken on: a panel that opens
// over that one takes touches, and once it has closed the lock goes on. It opens by itself when its scene ends.
#pragma once
#include <string>

enum class LockHolds { OnItsScene, Everywhere };
void LockTouch(const std::string& tag, bool lock, LockHolds where = LockHolds::OnItsScene);
bool IsTouchLocked();
