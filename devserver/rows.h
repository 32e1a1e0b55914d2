// Rows of the realm, and how whoever takes part sees them.
//
// A row stands in a room: a lord's own, that of a season, of a country, or everybody's. Those who are in the room see it, in the
// rules as on the screen. devserver/rooms.cpp says for each tag which room that is.
#pragma once
#include <compare>

#include "rules/clock/synctimer.h"
#include "rules/records/recordsource.h"

namespace dev {

class Realm;
class World;

struct Room {
    // Files keep the numbers: a new kind goes to the end. Nobody is in the archive: what only the server knows.
    enum Kind { All, Lord, Season, Country, Alliance, Archive, Team };
    Kind kind = All;
    int64_t id = 0;
    auto operator<=>(const Room&) const = default;

    static Room OfCountry(int64_t season, int64_t country) { return {Country, season * 16 + country}; }
};

class Row : public Record {
  public:
    Row(Realm& realm, Room room, const RecordSchema& schema, int64_t id) : Record(schema, id), realm_(realm), room_(room) {}
    int64_t id() const { return dataId(); }
    const Room& room() const { return room_; }
    Realm& realm() const { return realm_; }
    void Set(std::string_view field, const Datum& value) override;  // a refused request takes it back
    void Add(std::string_view field, int64_t amount) { Set(field, Int(field) + amount); }

  private:
    Realm& realm_;
    Room room_;
};

using Fields = RecordFilter;  // {{"tmplId", 3}, {"level", 1}}

// Throws unless rows of that kind have the field and it holds such values.
int ColumnFor(const RecordSchema& schema, std::string_view field, const Datum& value);

// The realm as somebody in some rooms sees it.
class World : public RecordSource {
  public:
    World(Realm& realm, const std::vector<Room>& rooms);
    World(const World&) = delete;

    Row* Find(const std::string& tag, int64_t id);
    Row* One(const std::string& tag, const Fields& filter = {});
    Row& Must(const std::string& tag, const Fields& filter = {});  // throws when there is none
    std::vector<Row*> All(const std::string& tag, const Fields& filter = {});
    Row& Add(const std::string& tag, const Fields& fields);  // into the tag's room
    Row& Add(Room room, const std::string& tag, const Fields& fields);
    void Delete(Row& row);
    void DeleteAll(const std::string& tag, const Fields& filter = {});
    void Clear(Room room);  // whatever stands there

    Realm& realm() const { return realm_; }
    const std::vector<Room>& rooms() const { return rooms_; }
    bool IsIn(Room room) const { return std::find(rooms_.begin(), rooms_.end(), room) != rooms_.end(); }
    std::optional<int64_t> RoomOf(Room::Kind kind) const;  // its id; nothing when he is in none
    int64_t Now() const;
    int64_t DayOf(int64_t time) const;  // its midnight before
    bool IsToday(int64_t time) const { return DayOf(time) == DayOf(Now()); }

    RecordPtr FindRecord(const std::string& tag, int64_t dataId) override;
    std::vector<RecordPtr> SelectRecords(const std::string& tag, const RecordFilter& filter, size_t limit) override;
    uint64_t ChangedAt(const std::string& tag) override;
    int64_t SourcePlayer() const override { return 0; }
    int64_t SourceTime() const override { return Now(); }
    int64_t SourceZone() const override;

  protected:
    void SetRooms(std::vector<Room> rooms) { rooms_ = std::move(rooms); }

  private:
    std::vector<RecordPtr> RecordsOf(const RecordSchema& schema, const RecordFilter& filter, size_t limit);
    std::vector<Row*> Select(const std::string& tag, const Fields& filter, size_t limit);

    Realm& realm_;
    std::vector<Room> rooms_;
};

}  // namespace dev
