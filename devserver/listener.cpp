#include "devserver/listener.h"

#include "devserver/realm.h"
#include "native/msgtag.h"
#include "rules/records/playerdatamgr.h"

namespace dev {

Listener::Listener(Lord& lord) : lord_(lord) { lord.realm().listeners_.push_back(this); }

Listener::~Listener() { std::erase(lord_.realm().listeners_, this); }

void Listener::Notice(const std::shared_ptr<Row>& row, bool gone) {
    news_.changed[row->tag()].erase(row->id());
    news_.deleted[row->tag()].erase(row->id());
    if (gone)
        news_.deleted[row->tag()].insert(row->id());
    else
        news_.changed[row->tag()][row->id()] = row;
}

void Listener::ShowRoom(Room room, bool gone) {
    auto tables = lord_.realm().rooms_.find(room);
    if (tables == lord_.realm().rooms_.end()) return;
    for (const auto& [tag, table] : tables->second)
        for (const auto& [id, row] : table->All()) Notice(std::static_pointer_cast<Row>(row), gone);
}

void Listener::Show(const std::vector<Row*>& rows) {
    for (Row* row : rows) Notice(std::static_pointer_cast<Row>(row->shared_from_this()), false);
}

void Listener::TellAll() {
    news_ = {};
    for (const Room& room : lord_.rooms()) ShowRoom(room, false);
    Tell();
}

void Listener::Tell() {
    if (auto changes = TakeChanges()) outgoing += changes->Frame();
}

std::optional<TqrNetMsg> Listener::TakeChanges() {
    auto [changed, deleted] = std::exchange(news_, {});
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
