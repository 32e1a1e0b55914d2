// Rows as the designers' sheets gave them. What is wrong with one is told with its place in the sheet.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

// A fault in one row of a table, which doesn't know where it came from.
struct RowFault : script::Error {
    RowFault(const script::Value& row, const std::string& text) : Error(text), row(row) {}
    script::Value row;  // its key; 0 is the line of headings
};

// Calls `use` for each row, on request with its key; its errors become RowFaults.
template <class Use>
void ForRows(const script::Table& rows, const Use& use) {
    for (const auto& [key, row] : rows.Entries()) try {
            if constexpr (std::is_invocable_v<Use, script::Value, script::Table>)
                use(key, row.AsTable());
            else
                use(row.AsTable());
        } catch (const RowFault&) {
            throw;
        } catch (const script::Error& error) {
            throw RowFault(key, error.what());
        }
}
// What a cell holds, 0 when it is empty. Throws for anything but a number, or a whole number.
double NumberIn(const script::Table& row, const std::string& column);
int64_t IdIn(const script::Table& row, const std::string& column);
// The same for a cell that may not be empty.
double NeedNumber(const script::Table& row, const std::string& column);
int64_t NeedId(const script::Table& row, const std::string& column);

// Throws when no row has a column of `needed`, or when one of `others` stands there under nearly the same name.
void NeedColumns(const script::Table& rows, const std::vector<std::string>& needed,
                 const std::vector<std::string>& others = {});
// Throws for a formula that has failed, and for a number with gaps ("200 000"), which is a text, among numbers.
void NeedValues(const script::Table& rows);

// Runs what reads the rows of this data file: a RowFault becomes an error that names book, sheet and line, which stand
// behind the file's rows as a second value, {book, sheet, lines = {of the headings, of row 1, ...}}.
void WithPlaces(const std::string& file, const std::function<void()>& read);
