// All records of one tag, with an index for each field that a query has filtered by.
#pragma once
#include <map>

#include "rules/records/record.h"

struct FieldValue {
    std::string name;
    Datum value;
};
using RecordFilter = std::vector<FieldValue>;

// A record's tag that is first known at run time. A tag that is written in the code doesn't compile: name the
// record's class instead, as in OneRecord<record::hero>() (typed.h).
class TagName {
  public:
    TagName(const std::string& tag) : text_(tag) {}
    template <class Text>
    requires std::is_same_v<Text, const char*>
    TagName(Text tag) : own_(tag), text_(own_) {}
    template <size_t N>
    TagName(const char (&tag)[N]) = delete;
    TagName(const TagName&) = delete;
    operator const std::string&() const { return text_; }

  private:
    const std::string own_;
    const std::string& text_;
};

class RecordTable {
  public:
    explicit RecordTable(const RecordSchema& schema) : schema_(schema) {}
    ~RecordTable();

    const std::map<int64_t, RecordPtr>& All() const { return records_; }
    RecordPtr Find(int64_t dataId) const;
    // Returns matching records by ascending dataId. The cost depends on the most selective field of the
    // filter, not on the size of the table.
    std::vector<RecordPtr> Select(const RecordFilter& filter, size_t limit = SIZE_MAX);
    void ForgetIndexes() { indexes_.clear(); }

    void Add(const RecordPtr& record);
    RecordPtr Remove(int64_t dataId);
    void Assign(Record& record, std::vector<Datum> values);  // one value per column
    static void Fill(Record& record, std::vector<Datum> values);  // for a record that isn't in a table
    void Change(Record& record, int column, const Datum& value);

    // Increases with every change in any table, so tables of the same tag never return equal numbers.
    uint64_t LastChangeNumber() const { return lastChangeNumber_; }

  private:
    struct Hash {
        size_t operator()(const Datum& datum) const;
    };
    struct Index {
        int column;
        std::unordered_map<Datum, std::map<int64_t, Record*>, Hash> places;
    };
    Index& IndexFor(int column);
    static void RemoveFromIndex(Index& index, const Record& record);
    const std::map<int64_t, Record*>* Candidates(const RecordFilter& filter, bool& none);
    static uint64_t NextChangeNumber();
    static bool Matches(const Record& record, const RecordFilter& filter);

    const RecordSchema& schema_;
    std::map<int64_t, RecordPtr> records_;
    std::vector<std::unique_ptr<Index>> indexes_;
    uint64_t lastChangeNumber_ = NextChangeNumber();
};
