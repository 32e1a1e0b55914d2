// The development server: the game's protocol over TCP on the loopback address, for playing while developing and for tests.
//
// It runs on the game thread: once a frame it takes what has come and answers. A feature's handlers stand in a file of
// their own below devserver/features/:
//
//     const dev::On buy{MSG_TAG::Item_UseItem, [](dev::Session& session, const TqrNetMsg& request) {
//         dev::Row& item = session.world().Must("item", {{"dataId", request.ReadLLong()}});
//         item.Add("stack", -1);
//         session.Reply(request, "");       // changed records go first, then the reply
//     }};
//
// An exception refuses the request with its text.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "devserver/world.h"
#include "native/netmsg.h"

namespace dev {

class Server;

constexpr int serverZone = 8 * 3600;

class Session {
  public:
    World& world() { return *world_; }
    int64_t playerId() const { return playerId_; }
    int64_t Now() const;
    bool IsToday(int64_t time) const { return (time + serverZone) / 86400 == (Now() + serverZone) / 86400; }

    template <class... T>
    void Reply(const TqrNetMsg& request, const T&... values) {
        TqrNetMsg reply(request.ReadType());
        (reply.Write(values), ...);
        Send(reply);
    }
    void Send(const TqrNetMsg& message);  // after the records that changed
    void Refuse(const TqrNetMsg& request, const std::string& text);
    void Sync();
    void After(double seconds, std::function<void()> work);  // forgotten when the client leaves

  private:
    friend class Server;
    void Login(const TqrNetMsg& request);
    void Follow();
    void Take(const TqrNetMsg& request);

    Server* server_ = nullptr;
    int socket_ = -1;
    std::string incoming_, outgoing_;
    std::shared_ptr<World> world_;
    int64_t playerId_ = 0;
    bool closing_ = false, following_ = false;
    std::shared_ptr<char> alive_ = std::make_shared<char>();
    std::function<void(std::string)> back_;  // of a client in this process
    bool left_ = false;
};

using Handler = void (*)(Session&, const TqrNetMsg& request);
struct On {
    On(int tag, Handler handler);
};

// Runs when a player has logged in and before the records are sent: to go on with works that take time.
struct OnLogin {
    explicit OnLogin(void (*resume)(Session&));
};

// Runs before changed records are sent: for what follows from them.
struct OnSync {
    explicit OnSync(void (*follow)(Session&));
};

// Runs after every request that was answered.
struct OnRequest {
    explicit OnRequest(void (*follow)(Session&, int tag));
};

class Server {
  public:
    explicit Server(int port = 0);  // 0: any free one
    ~Server();
    int Port() const { return port_; }

    // Switches for tests.
    void RefuseNext(int tag, const std::string& text) { refusals_[tag] = text; }
    void Delay(int tag, double seconds) { delays_[tag] = seconds; }
    void DropConnections();
    void SetListening(bool on);  // off: connecting fails
    void Push(const TqrNetMsg& message);  // to every client
    Session* FirstSession();
    Session* SessionOf(int64_t playerId);
    std::map<int, int> requests;  // how many of each tag came
    int64_t timeOffset = 0;       // the server's clock runs this much ahead of the device's
    std::string password;         // empty: every password is right

    // Waits up to some milliseconds for something to do. For the stand-alone program.
    void WaitForWork(int milliseconds);

  private:
    friend class Session;
    void Listen();
    void Run();
    bool Exchange(Session& session);

    int listener_ = -1, port_ = 0;
    uint64_t timer_ = 0;
    int lastSession_ = 0;
    std::vector<std::unique_ptr<Session>> sessions_;
    std::map<std::string, std::shared_ptr<World>> worlds_;  // by account, kept over a reconnect
    std::map<int, std::string> refusals_;
    std::map<int, double> delays_;
};

}  // namespace dev
