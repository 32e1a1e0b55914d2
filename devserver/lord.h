// A player of the realm, whether he sits at a device, is away, or is played by the server itself.
#pragma once
#include "devserver/listener.h"
#include "devserver/rows.h"
#include "native/netmsg.h"

namespace dev {

class Lord : public World {
  public:
    Lord(Realm& realm, int64_t playerId);
    int64_t playerId() const { return playerId_; }
    int64_t SourcePlayer() const override { return playerId_; }

    // Rooms that he shares with others: a season, a country, an alliance.
    void Enter(Room room);
    void Leave(Room room);

    // Nobody hears a lord's messages while he is away.
    bool IsOnline() const { return listener != nullptr; }
    // What he looks at (Listener::Watch). Without a session of his own a lord hears everything.
    void Watch(const std::string& what, int64_t id) {
        if (listener) listener->Watch(what, id);
    }
    bool Watches(const std::string& what, int64_t id = 1) const { return !listener || listener->Watches(what, id); }
    template <class... T>
    void Reply(const TqrNetMsg& request, const T&... values) {
        TqrNetMsg reply(request.ReadType());
        (reply.Write(values), ...);
        Send(reply);
    }
    void Send(const TqrNetMsg& message);  // after the records that changed
    void Sync();                          // the records that changed, now: for what must be seen by itself
    void Show(const std::vector<Row*>& rows);                 // also when they haven't changed
    void Show(const std::string& tag, const Fields& fields);  // a row that nobody keeps, made for an answer

    void After(double seconds, std::function<void()> work);  // forgotten when he leaves; what must happen is a Due

    std::string account, secret;  // the secret's digest; none: any word opens the account
    Listener* listener = nullptr;
    std::shared_ptr<class OpenFight> fight;  // his latest; it waits for him while he is away

  private:
    friend class Server;
    friend class Realm;
    int64_t playerId_;
    std::vector<uint64_t> followed_;  // by OnChange: when what it looks at had changed
    std::shared_ptr<char> visit_ = std::make_shared<char>();  // until he leaves
};

}  // namespace dev
