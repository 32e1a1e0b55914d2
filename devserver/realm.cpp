#include "devserver/realm.h"

#include <numeric>

#include "base/format.h"
#include "devserver/refused.h"
#include "devserver/rooms.h"
#include "devserver/schemas.h"

namespace dev {
namespace {

struct ChangeHandler {
    std::vector<std::string> tags;
    void (*follow)(Lord&);
};
std::vector<ChangeHandler>& ChangeHandlers() {
    static auto* followers = new std::vector<ChangeHandler>;
    return *followers;
}

}  // namespace

OnChange::OnChange(void (*follow)(Lord&)) : OnChange({}, follow) {}
OnChange::OnChange(std::vector<std::string> tags, void (*follow)(Lord&)) {
    ChangeHandlers().push_back({std::move(tags), follow});
}

Realm::Realm(uint64_t seed) : randomState_(seed) { dailyUntil_ = Now(); }
Realm::~Realm() = default;

int64_t Realm::RandomBelow(int64_t count) {
    if (count <= 1) return 0;
    uint64_t lot = randomState_ += 0x9e3779b97f4a7c15;  // the SplitMix64 generator
    lot = (lot ^ (lot >> 30)) * 0xbf58476d1ce4e5b9;
    lot = (lot ^ (lot >> 27)) * 0x94d049bb133111eb;
    return static_cast<int64_t>(((lot ^ (lot >> 31)) >> 1) % static_cast<uint64_t>(count));
}

size_t Realm::RandomByWeight(const std::vector<int64_t>& weights) {
    int64_t lot = RandomBelow(std::accumulate(weights.begin(), weights.end(), int64_t{0}));
    for (size_t i = 0; i < weights.size(); ++i)
        if ((lot -= weights[i]) < 0) return i;
    throw std::logic_error("can't draw from an empty list");
}

void Realm::ChangeRandomSeed(uint64_t luck) { randomState_ += luck << 32; }

// ---- lords

Lord& Realm::NewLord() {
    constexpr int64_t before = 1000;  // some records use smaller ids for places and countries
    int64_t id = before + ++numbers_["lord"];  // a refused request doesn't give the number back
    unsavedLords_.insert(id);
    AddUndoStep([this, id] { lords_.erase(id); });
    return *(lords_[id] = std::make_unique<Lord>(*this, id));
}

Lord* Realm::Find(int64_t playerId) {
    auto found = lords_.find(playerId);
    return found == lords_.end() ? nullptr : found->second.get();
}

Lord& Realm::FindOrThrow(int64_t playerId) {
    if (Lord* lord = Find(playerId)) return *lord;
    throw Refused("玩家不存在");
}

std::vector<Lord*> Realm::Lords() {
    std::vector<Lord*> lords;
    for (auto& [id, lord] : lords_) lords.push_back(lord.get());
    return lords;
}

// ---- rows

std::vector<int64_t> Realm::RoomsOf(Room::Kind kind) const {
    std::vector<int64_t> ids;
    for (const auto& [room, tables] : rooms_)
        if (room.kind == kind &&
            std::ranges::any_of(tables, [](const auto& table) { return table && !table->All().empty(); }))
            ids.push_back(room.id);
    return ids;
}

std::vector<Row*> Realm::RowsIn(const Room& room) {
    std::vector<Row*> rows;
    if (auto tables = rooms_.find(room); tables != rooms_.end())
        for (const auto& table : tables->second)
            if (table)
                for (const auto& [id, row] : table->All()) rows.push_back(row.get());
    return rows;
}

RecordTable* Realm::Table(const Room& room, const RecordSchema& schema) {
    const auto tables = rooms_.find(room);
    const size_t place = SchemaIndex(schema);
    return tables == rooms_.end() || place >= tables->second.size() ? nullptr : tables->second[place].get();
}

RecordTable& Realm::TableFor(const Room& room, const RecordSchema& schema) {
    Tables& tables = rooms_[room];
    if (tables.size() <= SchemaIndex(schema)) tables.resize(SchemaIndex(schema) + 1);
    auto& table = tables[SchemaIndex(schema)];
    if (!table) table = std::make_unique<RecordTable>(schema);
    return *table;
}

std::shared_ptr<Row> Realm::MakeRow(const Room& room, const std::string& tag, const Fields& fields,
                                    int64_t id) {
    const RecordSchema& schema = SchemaOf(tag);
    std::vector<Datum> values;
    for (const RecordSchema::Column& column : schema.columns)
        values.push_back(column.isText ? Datum("") : Datum(0));
    for (const FieldValue& field : fields) {
        if (field.name == "dataId")
            id = field.value.AsInt() ? field.value.AsInt() : id;
        else
            values[static_cast<size_t>(ColumnFor(schema, field.name, field.value))] = field.value;
    }
    auto row = dev::MakeRow(*this, room, schema, id);
    RecordTable::Fill(*row, std::move(values));
    return row;
}

Row& Realm::Add(Room room, const std::string& tag, const Fields& fields) {
    int64_t &own = numbers_[tag], &last = numbers_[IdSeriesOf(tag)];
    auto row = MakeRow(room, tag, fields, std::max(own, last) + 1);
    own = last = std::max({own, last, row->id()});
    if (RecordTable* table = Table(room, row->schema()); table && table->Find(row->id()))
        throw std::logic_error(base::Format("the row %s %d exists already", tag, row->id()));
    InsertRow(row);
    return *row;
}

void Realm::InsertRow(const std::shared_ptr<Row>& row) {
    TableFor(RoomOf(*row), row->schema()).Add(row);
    AddUndoStep([this, row] { RemoveRow(row); });
    HandleChange(*row, false);
}

void Realm::RemoveRow(const std::shared_ptr<Row>& row) {
    RecordTable* table = Table(RoomOf(*row), row->schema());
    if (!table || !table->Remove(row->id())) return;  // already deleted
    AddUndoStep([this, row, past = PastTimes(*row)] {
        InsertRow(row);
        RestorePastTimes(*row, past);
    });
    HandleChange(*row, true);
}

void Realm::Change(Row& row, int column, const Datum& value) {
    RecordTable* table = Table(RoomOf(row), row.schema());
    if (!table || table->Find(row.id()).get() != &row)
        throw std::logic_error("a deleted " + row.tag() + " was changed");
    auto self = std::static_pointer_cast<Row>(row.shared_from_this());
    AddUndoStep(
        [this, self, column, former = row.Get(row.schema().columns[column].name), past = PastTimes(row)] {
        Change(*self, column, former);
        RestorePastTimes(*self, past);
    });
    table->Change(row, column, value);
    HandleChange(row, false, IsClientColumn(row.schema(), column));
}

void Realm::HandleChange(Row& row, bool gone, bool isTold) {
    Schedule(row, gone);
    const Room& room = RoomOf(row);
    if (hasWorldFile_) unsaved_.emplace(row.tag(), room, row.id());
    if (room.kind == Room::Lord) changedLords_.insert(room.id);
    if (!isTold) return;
    auto self = std::static_pointer_cast<Row>(row.shared_from_this());
    for (Listener* listener : listeners_)
        if (listener->lord_.IsIn(room)) listener->AddChange(self, gone);
}

// ---- transactions

bool Realm::HaveTagsChanged(Lord& lord, size_t follower) {
    const std::vector<std::string>& tags = ChangeHandlers()[follower].tags;
    if (tags.empty()) return true;
    uint64_t changed = 1;
    for (const std::string& tag : tags) changed = changed * 31 + lord.LastChangeNumber(tag);
    lord.followed_.resize(ChangeHandlers().size());
    const uint64_t former = std::exchange(lord.followed_[follower], changed);
    if (former != changed) AddUndoStep([&lord, follower, former] { lord.followed_[follower] = former; });
    return former != changed;
}

void Realm::RunChangeHandlers() {
    constexpr int enough = 50;
    for (int round = 0; !changedLords_.empty(); ++round) {
        if (round == enough) throw std::logic_error("changes of rows cause further changes without end");
        for (int64_t id : std::exchange(changedLords_, {}))
            if (Lord* lord = Find(id)) {
                ScopedRecordSource rules(*lord);
                for (size_t i = 0; i < ChangeHandlers().size(); ++i)
                    if (HaveTagsChanged(*lord, i)) ChangeHandlers()[i].follow(*lord);
            }
    }
}

void Realm::RunTransaction(RealmView& who, const std::function<void()>& work) {
    ScopedRecordSource rules(who);
    const size_t done = undo_.size();
    std::vector<std::tuple<size_t, Listener::News, decltype(Listener::sentRows_)>> before;
    for (Listener* listener : listeners_)
        before.emplace_back(listener->outgoing.size(), listener->news_, listener->sentRows_);
    const bool isWhole = depth_++ == 0;
    if (int64_t player = who.SourcePlayerId()) changedLords_.insert(player);
    try {
        work();
        if (isWhole) RunChangeHandlers();
    } catch (...) {
        const int depth = std::exchange(depth_, 0);  // the rollback must not record steps to undo
        std::vector<std::function<void()>> steps(
            std::make_move_iterator(undo_.begin() + static_cast<std::ptrdiff_t>(done)),
            std::make_move_iterator(undo_.end()));
        undo_.resize(done);
        for (auto step = steps.rbegin(); step != steps.rend(); ++step) (*step)();
        for (size_t i = 0; i < before.size(); ++i) {
            auto& [told, news, heard] = before[i];
            listeners_[i]->outgoing.resize(told);
            listeners_[i]->news_ = std::move(news);
            listeners_[i]->sentRows_ = std::move(heard);
        }
        depth_ = depth - 1;
        if (isWhole) changedLords_.clear();
        throw;
    }
    --depth_;
    if (!isWhole) return;
    undo_.clear();
    for (Listener* listener : listeners_) listener->AppendChanges();
}

}  // namespace dev
