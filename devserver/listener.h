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

    void Show(const std::vector<Row*>& rows);  // also when they haven't changed

    void Tell();     // appends the changed records to `outgoing`
    void TellAll();  // all that he may see: after his login
    void Send(const TqrNetMsg& message) { Tell(), outgoing += message.Frame(); }
    std::optional<TqrNetMsg> TakeChanges();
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
    Lord& lord_;
    News news_;
};

}  // namespace dev
