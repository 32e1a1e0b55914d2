// Sends requests to the game server. A refusal is shown as a message that floats over the scene, and exactly
// one of `agreed` and `failed` is called. A reply may take any time; the request fails when the connection is
// lost.
#pragma once
#include "app/controls/messagedelegate.h"

namespace engine {
class Node;
}

// A callback that may omit its parameter.
template <class Told>
struct Heeding : std::function<void(Told)> {
    using std::function<void(Told)>::function;
    Heeding(std::function<void()> call) {
        if (call) *this = Heeding([call = std::move(call)](Told) { call(); });
    }
    template <std::invocable F>
    Heeding(F call) : Heeding(std::function<void()>(std::move(call))) {}
};
using Agreed = Heeding<const TqrNetMsg&>;  // gets the reply, read up to its refusal
using Failed = Heeding<NoReply>;

// The player waits for the reply. Once the owner has been cleaned up, neither callback is called.
void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values = {},
               Agreed agreed = nullptr, Failed failed = nullptr);
// For models, and for rows of lists that may be gone when the reply arrives.
void AskServer(int tag, const MessageDelegate::Values& values = {}, Agreed agreed = nullptr,
               Failed failed = nullptr);
void AskServer(const TqrNetMsg& request, Agreed agreed = nullptr, Failed failed = nullptr);
// The player can go on while the request is running.
void AskQuietly(int tag, const MessageDelegate::Values& values = {}, Agreed agreed = nullptr,
                Failed failed = nullptr);
