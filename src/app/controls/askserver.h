// The one way to ask the game server for something: a refusal floats over the scene, and exactly one of
// `agreed` and `failed` runs. An answer may take any time; it fails when the connection is lost.
#pragma once
#include "app/controls/messagedelegate.h"

namespace engine {
class Node;
}

// A callback that may leave out what it is told.
template <class Told>
struct Heeding : std::function<void(Told)> {
    using std::function<void(Told)>::function;
    Heeding(std::function<void()> call) {
        if (call) *this = Heeding([call = std::move(call)](Told) { call(); });
    }
    template <std::invocable F>
    Heeding(F call) : Heeding(std::function<void()>(std::move(call))) {}
};
using Agreed = Heeding<const TqrNetMsg&>;  // the reply, read up to its refusal
using Failed = Heeding<NoReply>;

// The player waits. Once the owner has been cleaned up neither callback runs.
void AskServer(const engine::Node& owner, int tag, const MessageDelegate::Values& values = {},
               Agreed agreed = nullptr, Failed failed = nullptr);
// For models, and for rows of lists that may be gone when the answer comes.
void AskServer(int tag, const MessageDelegate::Values& values = {}, Agreed agreed = nullptr,
               Failed failed = nullptr);
void AskServer(const TqrNetMsg& request, Agreed agreed = nullptr, Failed failed = nullptr);
// The player goes on meanwhile.
void AskQuietly(int tag, const MessageDelegate::Values& values = {}, Agreed agreed = nullptr,
                Failed failed = nullptr);
