// For the server's own sources.
#pragma once
#include "devserver/server.h"

namespace dev {

// Somebody's device: a socket, or a client in this process.
struct Server::Client {
    int socket = -1;
    std::function<void(std::string)> back;  // of one in this process
    std::string incoming, outgoing;
    std::string leaving;  // of what goes out, the part that may: it is kept
    Courier courier;
    std::unique_ptr<Listener> listener;  // once he has logged in
    Lord* lord = nullptr;
    bool closing = false, left = false;
    bool isCut = false;  // what either side says is lost
    bool isIn = false;  // he has been told so
    bool hasMore = false;  // requests that wait for the next frame
    bool waits = false;  // one of his does until the world has caught up
    std::shared_ptr<char> alive = std::make_shared<char>();

    void Send(const TqrNetMsg& message) { (listener ? listener->outgoing : outgoing) += message.Frame(); }
    void LogOut();
    ~Client();
};

}  // namespace dev
