// The record store as rows of a list: every tag, and under an open one its records.
#pragma once
#include <string>
#include <vector>

#include "rules/records/record.h"

class DataRows {
  public:
    struct Row {
        int tag;           // index
        std::string name;  // of the tag
        RecordPtr record;  // null: the tag's own row
        std::string text;
    };
    DataRows();  // what the store holds now
    const std::vector<Row>& Rows() const { return rows_; }
    // Opens or closes a tag. True when the row is a record instead.
    bool Touch(size_t row);

  private:
    struct Tag {
        std::string name;
        std::vector<RecordPtr> records;
        bool open = false;
    };
    void Build();
    std::vector<Tag> tags_;
    std::vector<Row> rows_;
};

// The value that a typed text means for a field; throws with a warning's text when it means none. A number must be written
// as the program itself would write it.
Datum TypedDatum(const RecordSchema::Column& column, const std::string& text);
