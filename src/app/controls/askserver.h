// Sends requests to the game server. A refusal is shown as a message that floats over the scene, and exactly
// one of `agreed` and `failed` is called. A reply may take any time; the request fails when the connection is
// lost.
#pragma once
#include "app/controls/messagedelegate.h"

namespace engine {
class Node;
}

// A callback that may omit its parameter.
template <class Argument>
struct OptionalArgCallback : std::function<void(Argument)> {
    using std::function<void(Argument)>::function;
    OptionalArgCallback(std::function<void()> call) {
        if (call) *this = OptionalArgCallback([call = std::move(call)](Argument) { call(); });
    }
    template <std::invocable F>
    OptionalArgCallback(F call) : OptionalArgCallback(std::function<void()>(std::move(call))) {}
};
using AcceptedCallback =
    OptionalArgCallback<const TqrNetMsg&>;  // gets the reply; its refusal text was read already
using Failed = OptionalArgCallback<NoReply>;

// Sends a request and locks the player's input until the reply arrives. Once the owner has been cleaned up,
// neither callback is called.
void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values = {},
               AcceptedCallback agreed = nullptr, Failed failed = nullptr);
// Sends a request in the same way, but always calls one of the callbacks. For models, and for rows of lists
// that may be gone when the reply arrives.
void AskServer(int tag, const MessageDelegate::Values& values = {}, Kept<AcceptedCallback> agreed = nullptr,
               Kept<Failed> failed = nullptr);
void AskServer(const TqrNetMsg& request, Kept<AcceptedCallback> agreed = nullptr,
               Kept<Failed> failed = nullptr);
// Sends a request without locking the player's input.
void AskServerInBackground(int tag, const MessageDelegate::Values& values = {},
                           Kept<AcceptedCallback> agreed = nullptr, Kept<Failed> failed = nullptr);
