// A player's character in the realm. The player may be online or offline, or the
// server plays the lord itself.
#pragma once
#include "devserver/listener.h"
#include "devserver/rows.h"
#include "native/netmsg.h"

namespace dev {

class Lord : public RealmView {
  public:
    Lord(Realm& realm, int64_t playerId);
    int64_t playerId() const { return playerId_; }
    int64_t SourcePlayerId() const override { return playerId_; }

    // Adds the lord to a room that they share with others, or removes them: a season, a country, an alliance.
    void Enter(Room room);
    void Leave(Room room);

    // True if a client is connected for this lord. Messages to a lord who is offline are dropped.
    bool IsOnline() const { return listener != nullptr; }
    // Watch() sets what the player is looking at (see Listener::Watch). A lord without a
    // client watches everything.
    void Watch(const std::string& what, int64_t id) {
        if (listener) listener->Watch(what, id);
    }
    bool Watches(const std::string& what, int64_t id = 1) const {
        return !listener || listener->Watches(what, id);
    }
    template <class... T>
    void Reply(const TqrNetMsg& request, const T&... values) {
        TqrNetMsg reply(request.Tag());
        (reply.Write(values), ...);
        Send(reply);
    }
    void Send(const TqrNetMsg& message);  // sends the changed records first, then the message
    void SendChanges();  // sends the changed records now, for changes that the client must receive separately
    void SendToClient(const std::vector<Row*>& rows);  // sends the rows even if they haven't changed
    // Sends a temporary row that isn't stored, as part of a reply.
    void SendToClient(const TagName& tag, const Fields& fields);
    template <class Kind>
    void SendToClient(const std::vector<Kind*>& rows) {
        SendToClient(std::vector<Row*>(rows.begin(), rows.end()));
    }
    template <class Kind>
    void SendToClient(const typename Kind::Fields& fields) {
        SendToClient(Kind::recordTag, fields);
    }

    // Dropped when the player leaves; use RowTimer for work that must happen.
    void RunAfter(double seconds, std::function<void()> work);

    // `secret` is the password's digest; while it is empty, any password is accepted.
    std::string account, secret;
    Listener* listener = nullptr;
    std::shared_ptr<class OpenFight> fight;  // the latest fight; it waits while the player is offline

  private:
    friend class Server;
    friend class Realm;
    int64_t playerId_;
    std::vector<uint64_t> followed_;  // for each OnChange: the state of its tags when it last ran
    // Replaced when the player leaves, which drops the work of RunAfter().
    std::shared_ptr<char> visit_ = std::make_shared<char>();
};

}  // namespace dev
