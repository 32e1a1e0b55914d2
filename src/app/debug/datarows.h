// The record store as rows of a list: all tags, and the records of expanded tags.
#pragma once
#include <string>
#include <vector>

#include "rules/records/record.h"

class DataRows {
  public:
    struct Row {
        int tag;           // index of the tag
        std::string name;  // name of the tag
        RecordPtr record;  // null for the tag's own row
        std::string text;
    };
    DataRows();  // reads the current content of the store
    const std::vector<Row>& Rows() const { return rows_; }
    // Handles a tap on a row. If the row is a tag, expands or collapses it and returns false. If the row is a
    // record, returns true.
    bool TapRow(size_t row);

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

// Converts text that a developer has entered to a field's value. Throws a readable error if that isn't
// possible. Numbers must be written exactly as the program would write them.
Datum ParseDatum(const RecordSchema::Column& column, const std::string& text);
