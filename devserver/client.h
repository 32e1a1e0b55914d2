// Internal to the server: only server.cpp and requests.cpp include this file.
#pragma once
#include "devserver/server.h"

namespace dev {

// A connected client: a socket, or a client in this process.
struct Server::Client {
    int socket = -1;
    std::function<void(std::string)> back;  // delivers bytes to a client in this process; unset for a socket
    std::string incoming, outgoing;
    std::string leaving;  // outgoing bytes that may be sent, since the world has been saved
    DelayQueue delayQueue;
    std::unique_ptr<Listener> listener;  // null before the login
    Lord* lord = nullptr;
    bool closing = false, left = false;
    bool isCut = false;  // the connection is dead: bytes in both directions are dropped
    bool isIn = false;  // the reply to the login has been sent
    bool hasMore = false;  // more requests may be waiting for the next frame
    bool waits = false;  // a request waits until the realm has caught up
    std::shared_ptr<char> alive = std::make_shared<char>();

    void Send(const TqrNetMsg& message) { (listener ? listener->outgoing : outgoing) += message.Frame(); }
    void LogOut();
    ~Client();
};

}  // namespace dev
