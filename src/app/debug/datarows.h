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
    // Expands or collapses a tag. Returns true if the row is a record instead.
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

// Converts a typed text to a field's value. Throws an error with a readable text if that isn't possible.
// Numbers must be written exactly as the program would write them.
Datum TypedDatum(const RecordSchema::Column& column, const std::string& text);
