// A minimal client that speaks the protocol without the game's client.
#pragma once
#include "devserver/server.h"
#include "native/network.h"
#include "native/tags/session.h"

struct Speaker {
    std::string heard;
    std::shared_ptr<NetWork::Near> server;
    explicit Speaker(const dev::Server& to)
        : server(NetWork::Doors().at(to.Port())([this](const std::string& bytes) { heard += bytes; })) {}

    template <class... T>
    void Say(int tag, const T&... values) {
        TqrNetMsg message(tag);
        (message.Write(values), ...);
        server->Take(message.Frame());
    }
    void LogIn(const std::string& account) { Say(MSG_TAG::MsgTpChannelLogin, account, "word", 0, 0); }
    int Heard(int tag) {
        std::string_view bytes = heard;
        int count = 0;
        for (TqrNetMsg message; TqrNetMsg::Take(bytes, message);) count += message.ReadType() == tag;
        return count;
    }
};
