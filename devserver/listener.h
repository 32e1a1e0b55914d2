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

    // He also hears what those in that room hear, as long as he looks: a battle, the war map.
    void Look(Room room);
    void LookAway(Room room);
    void Show(const std::vector<Row*>& rows);  // once; he asked for them

    void Tell();     // appends the changed records to `outgoing`
    void TellAll();  // all that he may see: after his login
    void Send(const TqrNetMsg& message) { Tell(), outgoing += message.Frame(); }
    std::optional<TqrNetMsg> TakeChanges();
    std::string outgoing;

  private:
    friend class Realm;
    friend class Lord;
    void Notice(const std::shared_ptr<Row>& row, bool gone);
    void LookAgain(Room room);  // after he came into the room or left it
    bool Hears(const Row& row) const;

    Lord& lord_;
    std::set<Room> looks_;
    std::map<std::string, std::set<int64_t>> known_, deleted_;  // ids of rows that the client holds; that he shall drop
    std::map<std::string, std::map<int64_t, std::shared_ptr<Row>>> changed_;
};

}  // namespace dev
