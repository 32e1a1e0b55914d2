// Sends requests of data/messages/ (docs/data.md, "Requests") to the game server:
//
//     AskServer(*this, request::Hero_Train{.heroId = hero}, [this] { ... });
//     AskServer(*this, request::Equip_RandChart{...}, [this](const reply::Equip_RandChart& won) { Show(won.item); });
//
// A refusal is shown as a message that floats over the scene, and exactly one of `agreed` and `failed` is called. A
// reply may take any time; the request fails when the connection is lost. If `agreed` doesn't take the reply's
// values, the server may leave them out.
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
void AskServer(const engine::Node& owner, const TqrNetMsg& request, AcceptedCallback agreed = nullptr,
               Failed failed = nullptr);
// Sends a request in the same way, but always calls one of the callbacks. For models, and for rows of lists
// that may be gone when the reply arrives.
void AskServer(const TqrNetMsg& request, Kept<AcceptedCallback> agreed = nullptr,
               Kept<Failed> failed = nullptr);
// Sends a request without locking the player's input.
void AskServerInBackground(const TqrNetMsg& request, Kept<AcceptedCallback> agreed = nullptr,
                           Kept<Failed> failed = nullptr);

// Returns `agreed`, or a callback that reads the reply for it.
template <TypedRequest Request, class F>
auto ReadReplyFor(F agreed) {
    using Reply = typename Request::Reply;
    static_assert(!std::is_void_v<Reply>, "this request has no reply: use TellServer");
    if constexpr (std::invocable<F, const Reply&>)
        return [agreed = std::move(agreed)](const TqrNetMsg& reply) { agreed(Reply::Read(reply)); };
    else
        return agreed;
}

// The same functions for the requests of data/messages/.
template <TypedRequest Request, class F = std::nullptr_t>
void AskServer(const engine::Node& owner, const Request& request, F agreed = {}, Failed failed = nullptr) {
    AskServer(owner, TqrNetMsg(request), ReadReplyFor<Request>(std::move(agreed)), std::move(failed));
}
template <TypedRequest Request, class F = std::nullptr_t>
void AskServer(const Request& request, F agreed = {}, Kept<Failed> failed = nullptr) {
    AskServer(TqrNetMsg(request), ReadReplyFor<Request>(std::move(agreed)), std::move(failed));
}
template <TypedRequest Request, class F = std::nullptr_t>
void AskServerInBackground(const Request& request, F agreed = {}, Kept<Failed> failed = nullptr) {
    AskServerInBackground(TqrNetMsg(request), ReadReplyFor<Request>(std::move(agreed)), std::move(failed));
}

// Sends a request in the same way, but passes the text of a refusal to `refused` instead of showing it.
void AskServerQuietly(const engine::Node& owner, const TqrNetMsg& request, AcceptedCallback agreed,
                      std::function<void(const std::string& refusal)> refused);
template <TypedRequest Request, class F>
void AskServerQuietly(const engine::Node& owner, const Request& request, F agreed,
                      std::function<void(const std::string& refusal)> refused) {
    AskServerQuietly(owner, TqrNetMsg(request), ReadReplyFor<Request>(std::move(agreed)), std::move(refused));
}

// Sends a request whose reply doesn't matter or that has none. A refusal is shown.
inline void TellServer(const TqrNetMsg& request) { MsgDelegate.SendMsg(request); }
