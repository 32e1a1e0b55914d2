// Named holders switch all input off while any of them holds the lock. It opens by itself when the scene that it was taken
// on ends.
#pragma once
#include <string>

void LockTouch(const std::string& tag, bool lock);
bool IsTouchLocked();
