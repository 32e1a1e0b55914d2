// Sends requests of data/messages/ (docs/data.md, "Requests"):
//
//     AskServer(*this, request::Hero_Train{.heroId = hero}, [this] { ... });
//     AskServer(*this, request::Equip_RandChart{...}, [this](const reply::Equip_RandChart& won) { Show(won.item); });
//
// If the callback doesn't take the reply's values, the server may leave them out.
#pragma once
#include "app/controls/askserver.h"
#include "native/typed.h"

MessageDelegate::Values ValuesOf(const TypedRequest auto& request) {
    MessageDelegate::Values values;
    ForEachValue(request, [&](const auto& value) { values.emplace_back(value); });
    return values;
}

// Returns `agreed`, or a callback that reads the reply for it.
template <TypedRequest Request, class F>
auto ReadReplyFor(F agreed) {
    using Reply = typename Request::Reply;
    static_assert(!std::is_void_v<Reply>, "this request has no reply: use TellServer");
    if constexpr (std::invocable<F, const Reply&>)
        return [agreed = std::move(agreed)](const TqrNetMsg& reply) { agreed(ReadTyped<Reply>(reply)); };
    else
        return agreed;
}

template <TypedRequest Request, class F = std::nullptr_t>
void AskServer(const engine::Node& owner, const Request& request, F agreed = {}, Failed failed = nullptr) {
    AskServer(owner, request.messageTag, ValuesOf(request), ReadReplyFor<Request>(std::move(agreed)),
              std::move(failed));
}
template <TypedRequest Request, class F = std::nullptr_t>
void AskServer(const Request& request, F agreed = {}, Kept<Failed> failed = nullptr) {
    AskServer(request.messageTag, ValuesOf(request), ReadReplyFor<Request>(std::move(agreed)),
              std::move(failed));
}

// Sends a request that has no reply.
template <TypedRequest Request>
requires std::is_void_v<typename Request::Reply>
void TellServer(const Request& request) {
    MsgDelegate.SendSimpleWaitingMsg(request.messageTag, ValuesOf(request), false);
}
