#include "devserver/listener.h"

#include "devserver/realm.h"
#include "devserver/rooms.h"
#include "native/msgtag.h"
#include "rules/records/playerdatamgr.h"

namespace dev {

Listener::Listener(Lord& lord) : lord_(lord) { lord.realm().listeners_.push_back(this); }

Listener::~Listener() { std::erase(lord_.realm().listeners_, this); }

bool Listener::Hears(const Row& row) const {
    auto isHere = [this](const Room& room) { return lord_.IsIn(room) || looks_.contains(room); };
    auto rooms = Hearers(row);
    return std::any_of(rooms.begin(), rooms.end(), isHere);
}

void Listener::Notice(const std::shared_ptr<Row>& row, bool gone) {
    const std::string& tag = row->tag();
    if (!gone && Hears(*row)) {
        changed_[tag][row->id()] = row;
        deleted_[tag].erase(row->id());
        return;
    }
    changed_[tag].erase(row->id());
    if (known_[tag].erase(row->id())) deleted_[tag].insert(row->id());
}

void Listener::LookAgain(Room room) {
    Realm& realm = lord_.realm();
    auto look = [&](const RecordTable& table) {
        for (const auto& [id, record] : table.All()) {
            auto row = std::static_pointer_cast<Row>(record);
            bool known = known_[row->tag()].contains(id) || changed_[row->tag()].contains(id);
            if (Hears(*row) != known) Notice(row, false);
        }
    };
    if (auto tables = realm.rooms_.find(room); tables != realm.rooms_.end())
        for (const auto& [tag, table] : tables->second) look(*table);
    for (const std::string& tag : TagsHeardElsewhere())
        for (const auto& [other, tables] : realm.rooms_)
            if (auto table = tables.find(tag); other != room && table != tables.end()) look(*table->second);
}

void Listener::Look(Room room) {
    if (looks_.insert(room).second) LookAgain(room);
}

void Listener::LookAway(Room room) {
    if (looks_.erase(room)) LookAgain(room);
}

void Listener::Show(const std::vector<Row*>& rows) {
    for (Row* row : rows) changed_[row->tag()][row->id()] = std::static_pointer_cast<Row>(row->shared_from_this());
}

void Listener::TellAll() {
    known_.clear(), deleted_.clear(), changed_.clear();
    for (const auto& [room, tables] : lord_.realm().rooms_) {
        bool isHere = lord_.IsIn(room);
        for (const auto& [tag, table] : tables)
            for (const auto& [id, record] : table->All()) {
                auto row = std::static_pointer_cast<Row>(record);
                if (!isHere && Hearers(*row) == std::vector{room}) break;  // the whole table is others'
                if (Hears(*row)) changed_[tag][id] = row;
            }
    }
    Tell();
}

void Listener::Tell() {
    if (auto changes = TakeChanges()) outgoing += changes->Frame();
}

std::optional<TqrNetMsg> Listener::TakeChanges() {
    auto changed = std::exchange(changed_, {});
    auto deleted = std::exchange(deleted_, {});
    auto isEmpty = [](const auto& entry) { return entry.second.empty(); };
    std::erase_if(changed, isEmpty);
    std::erase_if(deleted, isEmpty);
    if (changed.empty() && deleted.empty()) return std::nullopt;

    TqrNetMsg message(MSG_TAG::MsgTpLogicSyncData);
    auto head = [&](const std::string& tag, size_t count) {
        int64_t structtag = GetManager<PlayerDataMgr>().Schema(tag)->structtag;
        message.Write(tag).Write(structtag).Write(static_cast<int64_t>(count));
    };
    message.Write(256).Write(static_cast<int64_t>(changed.size()));
    for (const auto& [tag, rows] : changed) {
        head(tag, rows.size());
        for (const auto& [id, row] : rows) {
            known_[tag].insert(id);
            message.Write(id);
            for (const RecordSchema::Column& column : row->schema().columns) {
                const Datum& value = row->Get(column.name);
                if (value.isText)
                    message.Write(value.text);
                else if (static_cast<double>(value.whole) == value.real)
                    message.Write(value.whole);
                else
                    message.Write(value.real);
            }
        }
    }
    message.Write(static_cast<int64_t>(deleted.size()));
    for (const auto& [tag, ids] : deleted) {
        head(tag, ids.size());
        for (int64_t id : ids) message.Write(id);
    }
    return message;
}

}  // namespace dev
