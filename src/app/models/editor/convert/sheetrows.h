// Rows from the designers' sheets. Errors name the place in the sheet.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "script/value.h"

// An error in one row of a table; the table's file isn't known yet.
struct RowFault : script::Error {
    RowFault(const script::Value& row, const std::string& text) : Error(text), row(row) {}
    script::Value row;  // the row's key; 0 is the header line
};

// Calls `use` for each row, optionally with its key. Errors become RowFaults.
template <class Use>
void ForEachRow(const script::Table& rows, const Use& use) {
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
// The number in a cell, 0 if the cell is empty. Throws for anything else; IdIn accepts only whole numbers.
double NumberIn(const script::Table& row, const std::string& column);
int64_t IdIn(const script::Table& row, const std::string& column);
// Return the number in a cell, like NumberIn and IdIn, but throw if the cell is empty.
double RequiredNumberIn(const script::Table& row, const std::string& column);
int64_t RequiredIdIn(const script::Table& row, const std::string& column);

// Throws if no row has a column of `needed`, or if a column of `others` has a slightly different name.
void CheckColumns(const script::Table& rows, const std::vector<std::string>& needed,
                  const std::vector<std::string>& others = {});
// Throws if a cell contains a formula's error. Throws also if a column of numbers contains a number with
// spaces ("200 000"), since that is a text.
void CheckCells(const script::Table& rows);

// Runs a function that reads the rows of this data file. A RowFault becomes an error that names workbook,
// sheet and line. The file returns these as a second value after its rows: {book, sheet, lines = {of the
// header, of row 1, ...}}.
void NamePlacesInErrors(const std::string& file, const std::function<void()>& read);
