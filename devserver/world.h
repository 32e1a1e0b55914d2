// One player's state as the development server keeps it: rows of the record schemas that client and server share.
#pragma once
#include <map>
#include <set>

#include "native/netmsg.h"
#include "rules/records/recordtable.h"

namespace dev {

class World;

class Row {
  public:
    int64_t id() const { return id_; }
    const std::string& tag() const { return schema_->tag; }
    int64_t Int(std::string_view field) const { return Get(field).whole; }
    double Number(std::string_view field) const { return Get(field).real; }
    const std::string& Text(std::string_view field) const { return Get(field).text; }
    const Datum& Get(std::string_view field) const;
    void Set(std::string_view field, const Datum& value);  // reaches the client with the next sync
    void Add(std::string_view field, int64_t amount) { Set(field, Int(field) + amount); }

  private:
    friend class World;
    World* world_;
    const RecordSchema* schema_;
    int64_t id_;
    std::vector<Datum> values_;
};

using Fields = RecordFilter;  // {{"tmplId", 3}, {"level", 1}}

class World {
  public:
    // Everything below devserver/world/: each file is a table of record tags with lists of rows. A row without dataId
    // gets the next free one. They read the globals `playerId` and `account`.
    static std::shared_ptr<World> Load(int64_t playerId, const std::string& account);

    Row* Find(const std::string& tag, int64_t id);
    Row* One(const std::string& tag, const Fields& filter = {});
    Row& Must(const std::string& tag, const Fields& filter = {});  // throws when there is none
    std::vector<Row*> All(const std::string& tag, const Fields& filter = {});
    Row& Add(const std::string& tag, const Fields& fields);
    void Delete(Row& row);
    void Resend(Row& row) { changed_[row.tag()].insert(row.id()); }  // to a client that has dropped it

    // The sync message of all that changed since the last one, or of everything; nothing when nothing changed.
    std::optional<TqrNetMsg> TakeChanges(bool everything = false);

  private:
    friend class Row;
    static const RecordSchema& Schema(const std::string& tag);

    std::map<std::string, std::map<int64_t, std::unique_ptr<Row>>> tables_;
    std::map<std::string, std::set<int64_t>> changed_, deleted_;
};

}  // namespace dev
