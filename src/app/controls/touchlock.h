// Named locks that turn off touch input. A scene ignores touches while it has at least one lock. A
// full-screen panel over the scene still takes touches; once it has closed, the lock applies again. A lock is
// released when its scene ends.
#pragma once
#include <string>

#include "engine/node.h"

enum class LockScope { OwnScene, Everywhere };
void LockTouch(const std::string& tag, bool lock, LockScope where = LockScope::OwnScene);
void LockSceneTouch(engine::Node& node,
                    const std::string& tag);  // locks the node's scene, even while a panel covers it
bool IsTouchLocked();
