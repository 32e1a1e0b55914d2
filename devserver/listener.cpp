#include "devserver/listener.h"

#include "devserver/realm.h"
#include "devserver/rooms.h"
#include "devserver/schemas.h"
#include "native/tags/session.h"

namespace dev {
namespace {

using Filter = std::function<bool(Lord&, const Row&)>;
std::map<std::string, Filter>& SendFilters() {
    static auto* onlookers = new std::map<std::string, Filter>;
    return *onlookers;
}

}  // namespace

void SendFilter::Add(const std::string& tag, Filter by) { SendFilters()[tag] = std::move(by); }

Listener::Listener(Lord& lord) : lord_(lord) { lord.realm().listeners_.push_back(this); }

Listener::~Listener() { std::erase(lord_.realm().listeners_, this); }

void Listener::AddChange(const std::shared_ptr<Row>& row, bool gone) {
    if (!ClientSchema(row->tag())) return;
    if (gone)  // a row that is also in another of the lord's rooms stays visible
        if (Row* still = lord_.Find(row->tag(), row->id())) return SendToClient({still});
    news_.changed[row->tag()].erase(row->id());
    news_.deleted[row->tag()].erase(row->id());
    if (gone)
        news_.deleted[row->tag()].insert(row->id());
    else
        news_.changed[row->tag()][row->id()] = row;
}

void Listener::AddRoomChanges(Room room, bool gone) {
    for (Row* row : lord_.realm().RowsIn(room))
        AddChange(std::static_pointer_cast<Row>(row->shared_from_this()), gone);
}

void Listener::SendToClient(const std::vector<Row*>& rows) {
    for (Row* row : rows) AddChange(std::static_pointer_cast<Row>(row->shared_from_this()), false);
}

void Listener::Watch(const std::string& what, int64_t id) {
    watched_[what] = id;
    for (const auto& [tag, hears] : SendFilters())
        for (Row* row : lord_.All(tag))
            if (hears(lord_, *row) != sentRows_[tag].contains(row->id())) SendToClient({row});
}

// Removes changes of rows that the lord isn't sent (see SendFilter). If the client has such a row, it is
// sent the deletion instead.
void Listener::ApplySendFilters(News& news) {
    for (const auto& [tag, hears] : SendFilters()) {
        std::set<int64_t>&heard = sentRows_[tag], &deleted = news.deleted[tag];
        std::erase_if(news.changed[tag], [&, &hears = hears](const auto& row) {
            const bool isHeard = hears(lord_, *row.second);
            (isHeard ? heard : deleted).insert(row.first);
            return !isHeard;
        });
        std::erase_if(deleted, [&](int64_t id) { return heard.erase(id) == 0; });
    }
}

void Listener::SendToClient(const std::string& tag, const Fields& fields) {
    AddChange(lord_.realm().MakeRow({Room::Lord, lord_.playerId()}, tag, fields), false);
}

void Listener::AppendAllRows() {
    news_ = {};
    for (const Room& room : lord_.rooms()) AddRoomChanges(room, false);
    AppendChanges();
}

void Listener::AppendChanges() {
    for (const TqrNetMsg& changes : TakeChanges()) outgoing += changes.ToBytes();
}

// Returns the messages with all changes since the last call. Rows of the war (IsWarData) are sent in a
// message of their own, since a client may hold back the season's end until it has left the war.
std::vector<TqrNetMsg> Listener::TakeChanges() {
    News news = std::exchange(news_, {});
    ApplySendFilters(news);
    std::vector<TqrNetMsg> messages;
    for (bool ofSeason : {true, false}) {
        auto isOther = [&](const auto& entry) {
            return entry.second.empty() || IsWarData(SchemaOf(entry.first)) != ofSeason;
        };
        News part = news;
        std::erase_if(part.changed, isOther);
        std::erase_if(part.deleted, isOther);
        constexpr int64_t fromSeason = 3, fromRealm = 256;
        if (!part.changed.empty() || !part.deleted.empty())
            messages.push_back(Message(part, ofSeason ? fromSeason : fromRealm));
    }
    return messages;
}

TqrNetMsg Listener::Message(const News& news, int64_t source) {
    TqrNetMsg message(MSG_TAG::MsgTpLogicSyncData);
    auto head = [&](const std::string& tag, size_t count) {
        int64_t structtag = ClientSchema(tag)->structtag;
        message.Write(tag).Write(structtag).Write(static_cast<int64_t>(count));
    };
    message.Write(source).Write(static_cast<int64_t>(news.changed.size()));
    for (const auto& [tag, rows] : news.changed) {
        head(tag, rows.size());
        for (const auto& [id, row] : rows) {
            message.Write(id);
            for (const RecordSchema::Column& column : ClientSchema(tag)->columns) {
                const Datum& value = row->Get(column.name);
                if (value.IsText())
                    message.Write(value.Text());
                else if (static_cast<double>(value.AsInt()) == value.AsDouble())
                    message.Write(value.AsInt());
                else
                    message.Write(value.AsDouble());
            }
        }
    }
    message.Write(static_cast<int64_t>(news.deleted.size()));
    for (const auto& [tag, ids] : news.deleted) {
        head(tag, ids.size());
        for (int64_t id : ids) message.Write(id);
    }
    return message;
}

}  // namespace dev
