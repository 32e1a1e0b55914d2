// The client of the one game-server connection. A thread of its own sends, receives and decodes; messages reach their
// services on the game thread, in order.
#pragma once
#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "native/netmsg.h"

class NetWork {
  public:
    using Service = std::function<void(const TqrNetMsg& message)>;
    enum class Status { Closed, Connecting, Connected };

    static NetWork* getInstance();

    // Returns at once. `MsgTpSessionConnect` follows when the session is up, `MsgTpSocketDisConnect` when connecting fails
    // or the connection ends, also by Close. A connection still open is left without a word.
    void Connect(const std::string& address, int port);
    void Connect() { Connect(address_, port_); }  // where it was last
    void Close();  // what was sent before goes first
    void SendMsg(const TqrNetMsg& message);
    Status GetStatus() const;
    uint64_t Heard() const { return heard_; }  // how many bytes have come, over all connections
    bool IsWithinMessage() const;  // its end is still on the way
    // After so long a line on which nothing arrives and nothing can be sent counts as lost. A server that only takes its time
    // isn't: its device goes on answering for it.
    static inline int deadSeconds = 12;
    // While the player is away nobody asks whether the line still holds, so that a phone's radio rests. When he is back it must
    // answer soon: most lines don't outlast a phone's sleep.
    void SetAway(bool away);

    // A server of the same process: bytes that are sent in one frame arrive in the next, without a socket.
    struct Near {
        virtual ~Near() = default;
        virtual void Take(const std::string& bytes) = 0;
        virtual void Leave() = 0;
    };
    using Door = std::function<std::shared_ptr<Near>(std::function<void(std::string bytes)> back)>;
    static std::map<int, Door>& Doors();  // by port

    // One service for each tag; -1 serves all others. A later one replaces the earlier.
    void RegService(int tag, Service service);
    // As if the message had come from the server: for native answers (tags 201 to 203) and tests.
    void Deliver(const TqrNetMsg& message);
    // From a service: once the server has said all that came with this message, which is when nothing has come for two
    // frames. A talkative server is waited for six. From elsewhere at once, but in turn.
    void RunLast(std::function<void()> work);

  private:
    struct Connection;
    void DeliverAll(Connection& connection);
    void LookForLast();  // each frame
    void RunAllLast();
    std::shared_ptr<Connection> connection_;
    std::pair<std::string, int> reached_;  // where a connection has stood last
    std::map<int, Service> services_;
    std::string address_;
    int port_ = 0;
    std::atomic<uint64_t> heard_{0};  // the connection's thread counts
    uint64_t heardBefore_ = 0;
    bool isDelivering_ = false;
    std::vector<std::function<void()>> last_;
    int quietFrames_ = 0, frames_ = 0;  // since the first of them
};
