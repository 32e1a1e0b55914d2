// Rows of the realm, and the view of them that a lord or a rule has.
//
// Each row is in a room: a lord's own, that of a season or of a country, or everybody's. Those who are in the
// room see the row, both in the rules and on the screen. devserver/rooms.cpp assigns each tag to a room.
#pragma once
#include <compare>

#include "rules/clock/synctimer.h"
#include "rules/records/recordsource.h"
#include "rules/records/typed.h"

namespace dev {

class Realm;
class RealmView;

struct Room {
    // The numbers of these kinds are stored in files, so add new kinds at the end. Nobody is in the room
    // `Archive`: its rows are known only to the server.
    enum Kind { All, Lord, Season, Country, Alliance, Archive, Team };
    Kind kind = All;
    int64_t id = 0;
    auto operator<=>(const Room&) const = default;

    static Room OfCountry(int64_t season, int64_t country) { return {Country, season * 16 + country}; }
};

// Rows are records that belong to a realm. If a request is refused, changes of its rows are rolled back.
using Row = Record;
const Room& RoomOf(const Row& row);
Realm& RealmOf(const Row& row);
std::shared_ptr<Row> MakeRow(Realm& realm, const Room& room, const RecordSchema& schema, int64_t id);

using Fields = RecordFilter;  // for example {{"tmplId", 3}, {"level", 1}}

// Makes a function for any row from one that takes a row's class.
template <class Result, class World, class Kind>
auto ForAnyRow(std::function<Result(World&, Kind&)> work) {
    using Any = std::conditional_t<std::is_const_v<Kind>, const Row, Row>;
    return std::function([work = std::move(work)](World& world, Any& row) -> Result {
        return work(world, As<std::remove_const_t<Kind>>(row));
    });
}

// Returns the field's column. Throws if the schema has no such field or the value has the wrong type.
int ColumnFor(const RecordSchema& schema, std::string_view field, const Datum& value);

// The realm as seen by someone who is in certain rooms.
class RealmView : public RecordSource {
  public:
    RealmView(Realm& realm, const std::vector<Room>& rooms);
    RealmView(const RealmView&) = delete;

    Row* Find(const TagName& tag, int64_t id);
    Row* FindOne(const TagName& tag, const Fields& filter = {});
    // Throws MissingRow if there is none.
    Row& FindOrThrow(const TagName& tag, const Fields& filter = {});
    std::vector<Row*> All(const TagName& tag, const Fields& filter = {});
    // Adds a row in the room that rooms.cpp assigns to the tag.
    Row& Add(const TagName& tag, const Fields& fields);
    Row& Add(Room room, const TagName& tag, const Fields& fields);
    void Delete(Row& row);
    void DeleteAll(const TagName& tag, const Fields& filter = {});
    void Clear(Room room);

    // The same with the row's class (rules/records/typed.h):
    //     lord.FindOne<record::wararmy>({.teamId = team, .pathKey = 0})
    template <class Kind>
    Kind* Find(int64_t id) {
        return static_cast<Kind*>(Find(Kind::recordTag, id));
    }
    template <class Kind>
    Kind* FindOne(const typename Kind::Fields& fields = {}) {
        return static_cast<Kind*>(FindOne(Kind::recordTag, fields));
    }
    template <class Kind>
    Kind& FindOrThrow(const typename Kind::Fields& fields = {}) {
        return static_cast<Kind&>(FindOrThrow(Kind::recordTag, fields));
    }
    template <class Kind>
    std::vector<Kind*> All(const typename Kind::Fields& fields = {}) {
        std::vector<Kind*> rows;
        for (Row* row : All(Kind::recordTag, fields)) rows.push_back(static_cast<Kind*>(row));
        return rows;
    }
    template <class Kind>
    Kind& Add(const typename Kind::Fields& fields) {
        return static_cast<Kind&>(Add(Kind::recordTag, fields));
    }
    template <class Kind>
    Kind& Add(Room room, const typename Kind::Fields& fields) {
        return static_cast<Kind&>(Add(room, Kind::recordTag, fields));
    }
    template <class Kind>
    void DeleteAll(const typename Kind::Fields& fields = {}) {
        DeleteAll(Kind::recordTag, fields);
    }

    Realm& realm() const { return realm_; }
    const std::vector<Room>& rooms() const { return rooms_; }
    bool IsIn(Room room) const { return std::find(rooms_.begin(), rooms_.end(), room) != rooms_.end(); }
    // The id of the room of that kind; empty if the lord is in none.
    std::optional<int64_t> RoomOf(Room::Kind kind) const;
    int64_t Now() const;
    int64_t DayOf(int64_t time) const;  // the midnight at which the day of `time` began
    bool IsToday(int64_t time) const { return DayOf(time) == DayOf(Now()); }

    RecordPtr FindRecord(const std::string& tag, int64_t dataId) override;
    std::vector<RecordPtr> SelectRecords(const std::string& tag, const RecordFilter& filter,
                                         size_t limit) override;
    uint64_t LastChangeNumber(const std::string& tag) override;
    int64_t SourcePlayerId() const override { return 0; }
    double SourceTime() const override { return static_cast<double>(Now()); }
    int64_t SourceTimeZone() const override;
    std::string DescribeForPlayer(const std::string& text, const std::string& translation,
                                  const std::vector<script::Value>& values) const override;

  protected:
    void SetRooms(std::vector<Room> rooms) { rooms_ = std::move(rooms); }

  private:
    std::vector<RecordPtr> RecordsOf(const RecordSchema& schema, const RecordFilter& filter, size_t limit);
    std::vector<Row*> Select(const std::string& tag, const Fields& filter, size_t limit);

    Realm& realm_;
    std::vector<Room> rooms_;
};

}  // namespace dev
