#include "devserver/lord.h"

#include "base/scheduler.h"
#include "devserver/realm.h"

namespace dev {

Lord::Lord(Realm& realm, int64_t playerId)
    : RealmView(realm, {{Room::All, 0}, {Room::Lord, playerId}}), playerId_(playerId) {}

void Lord::Enter(Room room) {
    if (IsIn(room)) return;
    std::vector<Room> all = rooms();
    all.push_back(room);
    SetRooms(all);
    realm().unsavedLords_.insert(playerId_);
    realm().AddUndoStep([this, room] { Leave(room); });
    if (listener) listener->AddRoomChanges(room, false);
}

void Lord::Leave(Room room) {
    if (!IsIn(room)) return;
    std::vector<Room> rest = rooms();
    std::erase(rest, room);
    SetRooms(rest);
    realm().unsavedLords_.insert(playerId_);
    realm().AddUndoStep([this, room] { Enter(room); });
    if (listener) listener->AddRoomChanges(room, true);
}

void Lord::SendChanges() {
    if (realm().depth_ == 0) return realm().RunTransaction(*this, [] {});
    realm().RunChangeHandlers();
    if (listener) listener->AppendChanges();
}

void Lord::SendToClient(const std::vector<Row*>& rows) {
    if (listener) listener->SendToClient(rows);
}

void Lord::SendToClient(const TagName& tag, const Fields& fields) {
    if (listener) listener->SendToClient(tag, fields);
}

void Lord::Send(const TqrNetMsg& message) {
    if (!listener) return;
    SendChanges();
    listener->Send(message);
}

void Lord::RunAfter(double seconds, std::function<void()> work) {
    base::TheScheduler().Once(seconds, [this, visit = std::weak_ptr<char>(visit_), work = std::move(work)] {
        if (!visit.expired()) realm().RunTransaction(*this, work);
    });
}

}  // namespace dev
