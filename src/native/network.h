// The client's only connection to a game server. Its own thread sends, receives and decodes. Messages are
// passed to their services on the game thread, in order.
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

    // Starts to connect and returns at once. The message `MsgTpSessionConnect` follows when the session is
    // up, and `MsgTpSocketDisConnect` when connecting fails or the connection ends, also by Close. A
    // connection that is still open is closed without this message.
    void Connect(const std::string& address, int port);
    void Connect() { Connect(address_, port_); }  // to the last address
    void Close();  // sends queued messages first
    void SendMsg(const TqrNetMsg& message);
    Status GetStatus() const;
    uint64_t ReceivedBytes() const { return heard_; }  // bytes received over all connections
    bool HasPartialMessage() const;  // a message has arrived only in part
    // Seconds after which a connection counts as lost when nothing arrives and nothing can be sent. A slow
    // server doesn't count as lost, because its device still acknowledges the data.
    static inline int deadSeconds = 12;
    // While the player is away the connection isn't probed, so that a phone's radio can rest. After the
    // return the server must respond quickly, since most connections don't survive a phone's sleep.
    void SetAway(bool away);

    // A server in the same process: bytes sent in one frame arrive in the next, without a socket.
    struct LocalServer {
        virtual ~LocalServer() = default;
        virtual void Take(const std::string& bytes) = 0;
        virtual void Leave() = 0;
    };
    using LocalConnector =
        std::function<std::shared_ptr<LocalServer>(std::function<void(std::string bytes)> back)>;
    static std::map<int, LocalConnector>& LocalServers();  // by port

    // Sets the function that handles messages with this tag, and replaces an earlier one. The service for
    // tag -1 receives the messages without a service of their own.
    void RegService(int tag, Service service);
    // Handles a message as if it came from the server. For replies of the channel's kit
    // (tags 201 to 203) and for tests.
    void Deliver(const TqrNetMsg& message);
    // Runs `work` after the messages that arrive together with the current one: when nothing has arrived for
    // two frames, or after six frames. If no message is being handled and no other work is waiting, `work`
    // runs at once.
    void RunAfterMessages(std::function<void()> work);

  private:
    struct Connection;
    void DeliverAll(Connection& connection);
    void RunDeferredWorkIfQuiet();  // called each frame
    void RunDeferredWork();
    std::shared_ptr<Connection> connection_;
    std::pair<std::string, int> reached_;  // the last address that was reached
    std::map<int, Service> services_;
    std::string address_;
    int port_ = 0;
    std::atomic<uint64_t> heard_{0};  // updated by the connection's thread
    uint64_t heardBefore_ = 0;
    bool isDelivering_ = false;
    std::vector<std::function<void()>> last_;
    int quietFrames_ = 0, frames_ = 0;  // counted since the first work was added to `last_`
};
