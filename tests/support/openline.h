// A connection to a server that accepts all messages and never replies. Without a connection the client
// wouldn't wait for replies.
#pragma once
#include "native/network.h"

struct OpenLine {
    OpenLine() {
        struct Silent : NetWork::Near {
            void Take(const std::string&) override {}
            void Leave() override {}
        };
        NetWork::Doors()[port] = [](const std::function<void(std::string)>&) {
            return std::make_shared<Silent>();
        };
        NetWork::getInstance()->Connect("", port);
    }
    ~OpenLine() {
        NetWork::getInstance()->Close();
        NetWork::Doors().erase(port);
    }
    OpenLine(const OpenLine&) = delete;
    OpenLine& operator=(const OpenLine&) = delete;

  private:
    static constexpr int port = 2;
};
