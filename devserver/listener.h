// What a client has yet to hear: changed records and messages, in their order. Each client has its own.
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

    void Show(const std::vector<Row*>& rows);
    void Show(const std::string& tag, const Fields& fields);

    // What the player looks at besides: "battle" and a city, "map" and 1; 0: no more. Rows that only
    // onlookers hear of (Heard) come and go with it.
    void Watch(const std::string& what, int64_t id);
    bool Watches(const std::string& what, int64_t id = 1) const {
        auto watched = watched_.find(what);
        return watched != watched_.end() && watched->second == id;
    }

    void Tell();     // appends the changed records to `outgoing`
    void TellAll();  // all that he may see: after his login
    void Send(const TqrNetMsg& message) { Tell(), outgoing += message.Frame(); }
    std::vector<TqrNetMsg> TakeChanges();
    std::string outgoing;

  private:
    friend class Realm;
    friend class Lord;
    void Notice(const std::shared_ptr<Row>& row, bool gone);
    void ShowRoom(Room room, bool gone);  // he came into it, or left it

    struct News {
        std::map<std::string, std::map<int64_t, std::shared_ptr<Row>>> changed;
        std::map<std::string, std::set<int64_t>> deleted;
    };
    void Sift(News& news);
    static TqrNetMsg Message(const News& news, int64_t source);

    Lord& lord_;
    News news_;
    std::map<std::string, int64_t> watched_;
    std::map<std::string, std::set<int64_t>> heard_;  // of rows that not everybody hears of
};

// Rows of which not everybody in their room hears. The server's rules see them all the same.
//
//     const Heard battles{"warcitybattle", [](Lord& lord, const Row& battle) {
//         return lord.Watches("battle", battle.Int("cityId"));
//     }};
struct Heard {
    Heard(const char* tag, bool (*by)(Lord& lord, const Row& row));
};

}  // namespace dev
