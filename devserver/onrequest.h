// Handles requests of data/messages/ (docs/data.md, "Requests"):
//
//     const OnRequest buy{[](Lord& lord, const request::Item_UseItem& request) {
//         lord.FindOrThrow<record::item>({.dataId = request.itemId}).Add({.stack = -request.amount});
//     }};
//
// The reply is sent after the function. The function returns the reply's values if it has any.
#pragma once
#include "devserver/server.h"
#include "native/typed.h"

namespace dev {

struct OnRequest : OnMessage {
    template <class F>
    OnRequest(F handler) : OnRequest(handler, &F::operator()) {}

  private:
    template <class F, class Values, TypedRequest Request>
    OnRequest(F, Values (F::*)(Lord&, const Request&) const)
        : OnMessage(Request::messageTag, Handle<F, Values, Request>) {}

    template <class F, class Values, TypedRequest Request>
    static void Handle(Lord& lord, const TqrNetMsg& message) {
        using Reply = typename Request::Reply;
        constexpr bool hasValues = !std::is_void_v<Reply> && !std::is_same_v<Reply, NoValues>;
        static_assert(hasValues ? std::is_same_v<Values, Reply> : std::is_void_v<Values>,
                      "the function must return the reply if it has values, and else nothing");
        const auto request = ReadTyped<Request>(message);
        TqrNetMsg reply(message.Tag());
        if (Request::repliesWithText) reply.Write("");
        if constexpr (hasValues)
            ForEachValue(F()(lord, request), [&](const auto& value) { reply.Write(value); });
        else
            F()(lord, request);
        if (!std::is_void_v<Reply>) lord.Send(reply);
    }
};

}  // namespace dev
