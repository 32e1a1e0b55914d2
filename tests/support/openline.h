// A connection to a server that accepts all messages and never replies. Without a connection the client
// wouldn't wait for replies.
#pragma once
#include "native/network.h"

struct SilentConnection {
    SilentConnection() {
        struct Silent : NetWork::LocalServer {
            void Take(const std::string&) override {}
            void Leave() override {}
        };
        NetWork::LocalServers()[port] = [](const std::function<void(std::string)>&) {
            return std::make_shared<Silent>();
        };
        NetWork::getInstance()->Connect("", port);
    }
    ~SilentConnection() {
        NetWork::getInstance()->Close();
        NetWork::LocalServers().erase(port);
    }
    SilentConnection(const SilentConnection&) = delete;
    SilentConnection& operator=(const SilentConnection&) = delete;

  private:
    static constexpr int port = 2;
};
