#include "devserver/lord.h"

#include "base/scheduler.h"
#include "devserver/realm.h"

namespace dev {

Lord::Lord(Realm& realm, int64_t playerId) : RealmView(realm, {{Room::All, 0}, {Room::Lord, playerId}}), playerId_(playerId) {}

void Lord::Enter(Room room) {
    if (IsIn(room)) return;
    std::vector<Room> all = rooms();
    all.push_back(room);
    SetRooms(all);
    realm().unsavedLords_.insert(playerId_);
    realm().Undo([this, room] { Leave(room); });
    if (listener) listener->ShowRoom(room, false);
}

void Lord::Leave(Room room) {
    if (!IsIn(room)) return;
    std::vector<Room> rest = rooms();
    std::erase(rest, room);
    SetRooms(rest);
    realm().unsavedLords_.insert(playerId_);
    realm().Undo([this, room] { Enter(room); });
    if (listener) listener->ShowRoom(room, true);
}

void Lord::Sync() {
    if (realm().depth_ == 0) return realm().Do(*this, [] {});
    realm().Follow();
    if (listener) listener->AppendChanges();
}

void Lord::Show(const std::vector<Row*>& rows) {
    if (listener) listener->Show(rows);
}

void Lord::Show(const std::string& tag, const Fields& fields) {
    if (listener) listener->Show(tag, fields);
}

void Lord::Send(const TqrNetMsg& message) {
    if (!listener) return;
    Sync();
    listener->Send(message);
}

void Lord::After(double seconds, std::function<void()> work) {
    base::TheScheduler().Once(seconds, [this, visit = std::weak_ptr<char>(visit_), work = std::move(work)] {
        if (!visit.expired()) realm().Do(*this, work);
    });
}

}  // namespace dev
