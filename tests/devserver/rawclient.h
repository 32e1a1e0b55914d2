// A minimal client that speaks the protocol without the game's client.
#pragma once
#include "devserver/server.h"
#include "native/network.h"
#include "native/tags/session.h"

struct RawClient {
    std::string heard;
    std::shared_ptr<NetWork::LocalServer> server;
    explicit RawClient(const dev::Server& to)
        : server(
              NetWork::LocalServers().at(to.Port())([this](const std::string& bytes) { heard += bytes; })) {}

    template <class... T>
    void Send(int tag, const T&... values) {
        TqrNetMsg message(tag);
        (message.Write(values), ...);
        server->Take(message.ToBytes());
    }
    void LogIn(const std::string& account) { Send(MSG_TAG::MsgTpChannelLogin, account, "word", 0, 0); }
    int ReceivedCount(int tag) {
        std::string_view bytes = heard;
        int count = 0;
        for (TqrNetMsg message; TqrNetMsg::ExtractFirst(bytes, message);) count += message.Tag() == tag;
        return count;
    }
};
