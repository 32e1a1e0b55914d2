// One row of the server's data about the player. Views may keep reading a record after the store has dropped
// it.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "script/object.h"

class RecordTable;

// A field's value: a number or a text. Integers are stored exactly. Kept small, because a large account has
// half a million of them.
class Datum {
  public:
    Datum() = default;
    Datum(int64_t value) : value_(value) {}
    Datum(int value) : value_(int64_t{value}) {}
    Datum(bool value) : value_(int64_t{value}) {}
    Datum(double value) : value_(value) {}
    Datum(std::string_view value);
    Datum(const std::string& value) : Datum(std::string_view(value)) {}
    Datum(const char* value) : Datum(std::string_view(value)) {}
    Datum(const Datum& other) : value_(other.Copy()) {}
    Datum(Datum&& other) = default;
    Datum& operator=(const Datum& other) { return value_ = other.Copy(), *this; }
    Datum& operator=(Datum&& other) = default;
    static Datum From(const script::Value& value);
    script::Value AsValue() const;
    bool operator==(const Datum& other) const;

    bool IsText() const { return std::holds_alternative<OwnText>(value_); }
    int64_t AsInt() const;  // 0 for a text and for values of 2^63 or more
    double AsDouble() const;  // 0 for a text
    const std::string& Text() const;  // "" for a number

  private:
    using OwnText = std::unique_ptr<const std::string>;  // null for ""
    using Content = std::variant<int64_t, double, OwnText>;
    Content Copy() const;
    Content value_;
};

struct RecordSchema {
    struct Column {
        std::string name;
        bool isText;
    };
    std::string tag, parentTag;
    std::vector<Column> columns;
    // Tags of the child records, and the field of each that holds the parent's dataId.
    std::map<std::string, std::string> children;
    uint32_t structtag = 0;  // checksum of the columns; must match the server's

    int IndexOf(std::string_view name) const;  // -1 if there is no such column
    void Finish();  // call after all columns have been added

  private:
    std::unordered_map<std::string_view, int> indexes_;
};

class Record : public script::Object {
  public:
    Record(const RecordSchema& schema, int64_t dataId);
    ~Record() override;

    int64_t dataId() const { return dataId_; }
    int64_t id() const { return dataId_; }
    const std::string& tag() const { return schema_.tag; }
    const RecordSchema& schema() const { return schema_; }

    // These throw if the schema has no such field, since the name must be a typing error.
    int64_t Int(std::string_view name) const { return Get(name).AsInt(); }
    double Number(std::string_view name) const { return Get(name).AsDouble(); }
    const std::string& Text(std::string_view name) const { return Get(name).Text(); }
    const Datum& Get(std::string_view name) const;
    virtual const Datum* Find(std::string_view name) const;  // null if there is no such field

    // Changes the field locally. The change is announced like the server's.
    void Set(std::string_view name, const Datum& value) { Write(name, value); }
    void Add(std::string_view name, int64_t amount) { Set(name, Int(name) + amount); }

    script::Value ScriptGet(std::string_view name) override;
    void ScriptSet(std::string_view name, const script::Value& value) override;
    std::string ScriptName() const override { return "record " + schema_.tag; }

  protected:
    virtual void Write(std::string_view name, const Datum& value);

  private:
    friend class PlayerDataMgr;
    friend class RecordTable;
    const RecordSchema& schema_;
    int64_t dataId_;
    std::unique_ptr<Datum[]> data_;  // one per column; a vector would take 16 bytes more for each record
    RecordTable* table_ = nullptr;  // null after the record was removed from its table
};

[[noreturn]] void ThrowMissingRecord();
[[noreturn]] void ThrowOtherKind(const Record& record, const char* wanted);

// A record or null. Dereferencing null throws, which aborts the current callback instead of crashing the
// program.
template <class Kind>
class PtrTo : public std::shared_ptr<Kind> {
  public:
    using std::shared_ptr<Kind>::shared_ptr;
    PtrTo(std::shared_ptr<Kind> record) : std::shared_ptr<Kind>(std::move(record)) {}
    Kind& operator*() const { return *operator->(); }
    Kind* operator->() const {
        if (!this->get()) ThrowMissingRecord();
        return this->get();
    }
};
using RecordPtr = PtrTo<Record>;
