// Changed records and messages that a client hasn't been sent yet, in order. Each
// client has its own Listener.
#pragma once
#include <map>
#include <set>

#include "devserver/rows.h"
#include "native/netmsg.h"

namespace dev {

class Lord;

class Listener {
  public:
    explicit Listener(Lord& lord);
    ~Listener();
    Listener(const Listener&) = delete;

    void SendToClient(const std::vector<Row*>& rows);
    void SendToClient(const std::string& tag, const Fields& fields);

    // Sets what the player is looking at: "battle" with a city's id, or "map" with 1. An `id` of 0 means that
    // they have stopped looking at it. Rows that are only sent while the player looks at something (see
    // SendFilter) are then sent or deleted on the client.
    void Watch(const std::string& what, int64_t id);
    bool Watches(const std::string& what, int64_t id = 1) const {
        auto watched = watched_.find(what);
        return watched != watched_.end() && watched->second == id;
    }

    void AppendChanges();  // appends the changed records to `outgoing`
    void AppendAllRows();  // all rows that the lord can see; called after the login
    void Send(const TqrNetMsg& message) { AppendChanges(), outgoing += message.ToBytes(); }
    std::vector<TqrNetMsg> TakeChanges();
    std::string outgoing;

  private:
    friend class Realm;
    friend class Lord;
    void AddChange(const std::shared_ptr<Row>& row, bool gone);
    void AddRoomChanges(Room room, bool gone);  // the lord has entered the room, or left it (`gone`)

    struct News {
        std::map<std::string, std::map<int64_t, std::shared_ptr<Row>>> changed;
        std::map<std::string, std::set<int64_t>> deleted;
    };
    void ApplySendFilters(News& news);
    static TqrNetMsg Message(const News& news, int64_t source);

    Lord& lord_;
    News news_;
    std::map<std::string, int64_t> watched_;
    // Rows with a SendFilter that the client knows, by tag.
    std::map<std::string, std::set<int64_t>> sentRows_;
};

// Restricts which lords in a room are sent the rows of a class. The server's rules see all rows regardless.
//
//     const SendFilter battles{[](Lord& lord, const row::warcitybattle& battle) {
//         return lord.Watches("battle", battle.cityId());
//     }};
struct SendFilter {
    template <class By>
    explicit SendFilter(By by) : SendFilter(std::function(by)) {}
    template <class Kind>
    explicit SendFilter(std::function<bool(Lord&, const Kind&)> by) {
        Add(Kind::recordTag, ForAnyRow(by));
    }

  private:
    static void Add(const std::string& tag, std::function<bool(Lord& lord, const Row& row)> by);
};

}  // namespace dev
