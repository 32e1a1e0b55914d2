// A minimal client that speaks the protocol without the game's client.
#pragma once
#include "devserver/server.h"
#include "native/network.h"

struct RawClient {
    std::string heard;
    std::shared_ptr<NetWork::LocalServer> server;
    explicit RawClient(const dev::Server& to)
        : server(
              NetWork::LocalServers().at(to.Port())([this](const std::string& bytes) { heard += bytes; })) {}

    void Send(const TqrNetMsg& request) { server->Take(request.ToBytes()); }
    void LogIn(const std::string& account) {
        Send(request::MsgTpChannelLogin{
            .account = account, .password = "word", .version = 0, .serviceKey = 0});
    }
    int ReceivedCount(int tag) {
        std::string_view bytes = heard;
        int count = 0;
        for (TqrNetMsg message; TqrNetMsg::ExtractFirst(bytes, message);) count += message.Tag() == tag;
        return count;
    }
};
