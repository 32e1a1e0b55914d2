#include "devserver/rows.h"

#include <cmath>
#include <set>

#include "base/format.h"
#include "devserver/markup.h"
#include "devserver/realm.h"
#include "devserver/refused.h"
#include "devserver/rooms.h"
#include "devserver/schemas.h"
#include "row/all.h"
#include "rules/records/makerecord.h"

namespace dev {
MissingRow::MissingRow(const std::string& tag) : Refused("the player has no such " + tag) {
    static const std::set<std::string> events{"recharge", "bigwheel", "greatvalue", "greatvalueItem",
                                              "dslimitedheroplayer"};
    told = events.contains(tag) ? "活动已结束" : "已经不存在了";
}

int ColumnFor(const RecordSchema& schema, std::string_view field, const Datum& value) {
    const int column = schema.IndexOf(field);
    if (column < 0) throw std::logic_error(base::Format("the row %s has no field %s", schema.tag, field));
    if (value.IsText() != schema.columns[static_cast<size_t>(column)].isText ||
        !std::isfinite(value.AsDouble()))
        throw std::logic_error(
            base::Format("%s.%s can't be %s", schema.tag, field,
                         value.IsText() ? "the text " + value.Text() : std::to_string(value.AsDouble())));
    return column;
}

class Place {
  public:
    Realm& realm;
    Room room;

  protected:
    void Write(Row& row, std::string_view field, const Datum& value) {
        const int column = ColumnFor(row.schema(), field, value);
        if (!(row.Get(field) == value)) realm.Change(row, column, value);
    }
};

namespace {

template <class Kind>
class Placed final : public Kind, public Place {
  public:
    Placed(const Place& place, const RecordSchema* schema, int64_t id) : Kind(*schema, id), Place(place) {}
    void Write(std::string_view field, const Datum& value) override { Place::Write(*this, field, value); }
};

}  // namespace

std::shared_ptr<Row> MakeRow(Realm& realm, const Room& room, const RecordSchema& schema, int64_t id) {
    return MakeRecord<Placed, row::All>(schema.tag, Place{realm, room}, &schema, id);
}

const Room& RoomOf(const Row& row) { return dynamic_cast<const Place&>(row).room; }
Realm& RealmOf(const Row& row) { return dynamic_cast<const Place&>(row).realm; }

RealmView::RealmView(Realm& realm, const std::vector<Room>& rooms) : realm_(realm), rooms_(rooms) {}

int64_t RealmView::Now() const { return realm_.Now(); }
int64_t RealmView::DayOf(int64_t time) const { return realm_.DayOf(time); }
int64_t RealmView::SourceTimeZone() const { return realm_.zone; }
std::string RealmView::DescribeForPlayer(const std::string& text, const std::string&,
                                         const std::vector<script::Value>& values) const {
    std::vector<PlaceholderValue> places;
    for (const script::Value& value : values)
        places.push_back({std::to_string(places.size() + 1), value.Text()});
    return Markup(text, places);
}

std::optional<int64_t> RealmView::RoomOf(Room::Kind kind) const {
    for (const Room& room : rooms_)
        if (room.kind == kind) return room.id;
    return {};
}

Row* RealmView::Find(const TagName& tag, int64_t id) {
    SchemaOf(tag);
    return FindRecord(tag, id).get();
}

std::vector<Row*> RealmView::Select(const std::string& tag, const Fields& filter, size_t limit) {
    const RecordSchema& schema = SchemaOf(tag);
    for (const FieldValue& field : filter)
        if (field.name != "dataId") ColumnFor(schema, field.name, field.value);
    std::vector<Row*> rows;
    for (const RecordPtr& row : RecordsOf(schema, filter, limit)) rows.push_back(row.get());
    return rows;
}

std::vector<Row*> RealmView::All(const TagName& tag, const Fields& filter) {
    return Select(tag, filter, SIZE_MAX);
}

Row* RealmView::FindOne(const TagName& tag, const Fields& filter) {
    auto rows = Select(tag, filter, 1);
    return rows.empty() ? nullptr : rows.front();
}

Row& RealmView::FindOrThrow(const TagName& tag, const Fields& filter) {
    if (Row* row = FindOne(tag, filter)) return *row;
    throw MissingRow(tag);
}

Row& RealmView::Add(const TagName& tag, const Fields& fields) {
    Room::Kind kind = RoomKind(SchemaOf(tag));
    for (const Room& room : rooms_)
        if (room.kind == kind) return Add(room, tag, fields);
    throw std::runtime_error(base::Format("these rooms can't contain the record %s", SchemaOf(tag).tag));
}

Row& RealmView::Add(Room room, const TagName& tag, const Fields& fields) {
    SchemaOf(tag);
    return realm_.Add(room, tag, fields);
}

void RealmView::Delete(Row& row) { realm_.RemoveRow(std::static_pointer_cast<Row>(row.shared_from_this())); }

void RealmView::DeleteAll(const TagName& tag, const Fields& filter) {
    for (Row* row : All(tag, filter)) Delete(*row);
}

void RealmView::Clear(Room room) {
    for (Row* row : realm_.RowsIn(room)) Delete(*row);
}

// ---- RecordSource: what the rules read

RecordPtr RealmView::FindRecord(const std::string& tag, int64_t dataId) {
    const RecordSchema* schema = FindSchema(tag);
    if (!schema) return nullptr;
    for (const Room& room : rooms_)
        if (RecordTable* table = realm_.Table(room, *schema))
            if (RecordPtr row = table->Find(dataId)) return row;
    return nullptr;
}

std::vector<RecordPtr> RealmView::SelectRecords(const std::string& tag, const RecordFilter& filter,
                                                size_t limit) {
    const RecordSchema* schema = FindSchema(tag);
    return schema ? RecordsOf(*schema, filter, limit) : std::vector<RecordPtr>();
}

std::vector<RecordPtr> RealmView::RecordsOf(const RecordSchema& schema, const RecordFilter& filter,
                                            size_t limit) {
    std::vector<RecordPtr> rows;
    int parts = 0;
    for (const Room& room : rooms_) {
        if (rows.size() >= limit) break;
        RecordTable* table = realm_.Table(room, schema);
        if (!table) continue;
        auto found = table->Select(filter, limit - rows.size());
        parts += !found.empty();
        if (rows.empty())
            rows = std::move(found);
        else
            rows.insert(rows.end(), found.begin(), found.end());
    }
    if (parts > 1) {  // rows with the same id in different rooms are the same thing
        std::stable_sort(rows.begin(), rows.end(),
                         [](const auto& a, const auto& b) { return a->dataId() < b->dataId(); });
        rows.erase(std::unique(rows.begin(), rows.end(),
                               [](const auto& a, const auto& b) { return a->dataId() == b->dataId(); }),
                   rows.end());
    }
    return rows;
}

uint64_t RealmView::LastChangeNumber(const std::string& tag) {
    uint64_t changed = 0;
    const RecordSchema* schema = FindSchema(tag);
    if (!schema) return changed;
    for (const Room& room : rooms_)
        if (RecordTable* table = realm_.Table(room, *schema))
            changed = changed * 1000003 + table->LastChangeNumber();
    return changed;
}

}  // namespace dev
