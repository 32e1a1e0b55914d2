// The usual request: it waits, a refusal floats over the scene, and `agreed` runs when the server has done
// it.
#pragma once
#include "app/controls/message/messagedelegate.h"
#include "engine/node.h"

using Agreed = std::function<void(const TqrNetMsg& reply)>;

// The reply is read up to its error text. `over` runs however it ended, before `agreed`: what was switched
// off while waiting comes back there. Once the owner has been cleaned up nothing runs any more.
void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values = {},
               Agreed agreed = nullptr, std::function<void()> over = nullptr);
// The same for rows of lists, which may be gone when the answer comes: it waits for the running scene.
void AskServer(int tag, const MessageDelegate::Values& values = {}, Agreed agreed = nullptr);
