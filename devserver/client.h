// Internal to the server: only server.cpp and requests.cpp include this file.
#pragma once
#include "devserver/server.h"

namespace dev {

// A connected client: a socket, or a client in this process.
struct Server::Client {
    int socket = -1;
    // Delivers bytes to a client in this process; unset for a socket.
    std::function<void(std::string)> sendBack;
    std::string incoming, outgoing;
    std::string readyToSend;  // outgoing bytes that may be sent, since the world has been saved
    DelayQueue delayQueue;
    std::unique_ptr<Listener> listener;  // null before the login
    Lord* lord = nullptr;
    bool closing = false, left = false;
    bool isCut = false;  // the connection is dead: bytes in both directions are dropped
    bool isLoginAnswered = false;
    bool hasMore = false;  // more requests may be waiting for the next frame
    bool waits = false;  // a request waits until the realm has caught up
    std::shared_ptr<char> alive = std::make_shared<char>();

    void Send(const TqrNetMsg& message) { (listener ? listener->outgoing : outgoing) += message.ToBytes(); }
    void LogOut();
    ~Client();
};

}  // namespace dev
