#include "app/models/editor/convert/sheetrows.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/templateconvertor.h"
#include "base/format.h"
#include "script/script.h"

using script::Table;
using script::Value;

double NumberIn(const Table& row, const std::string& column) {
    const Value value = row[column];
    const double number = value.IsNil() ? 0 : value.Number(std::nan(""));
    if (std::isnan(number))
        throw script::Error(base::Format("%s holds \"%s\", which isn't a number", column, value.Text()));
    return number;
}

int64_t IdIn(const Table& row, const std::string& column) {
    const double number = NumberIn(row, column);
    if (number != std::trunc(number) || std::abs(number) > 9e15)
        throw script::Error(
            base::Format("%s holds %s, which isn't a whole number", column, row.Text(column)));
    return static_cast<int64_t>(number);
}

namespace {
void ThrowIfCellEmpty(const Table& row, const std::string& column) {
    if (row[column].IsNil()) throw script::Error(base::Format("%s is empty", column));
}
}  // namespace

double RequiredNumberIn(const Table& row, const std::string& column) {
    ThrowIfCellEmpty(row, column);
    return NumberIn(row, column);
}

int64_t RequiredIdIn(const Table& row, const std::string& column) {
    ThrowIfCellEmpty(row, column);
    return IdIn(row, column);
}

namespace {

// Whether two names differ by one wrong, missing or extra letter or by two swapped neighbours, ignoring case.
// Names that differ only in their digits belong to different columns.
bool IsMisspelled(std::string wanted, std::string found) {
    for (std::string* text : {&wanted, &found})
        std::ranges::transform(*text, text->begin(), [](unsigned char c) { return std::tolower(c); });
    const auto letters = [](std::string text) {
        std::erase_if(text, [](unsigned char c) { return std::isdigit(c); });
        return text;
    };
    if (wanted != found && letters(wanted) == letters(found)) return false;
    if (wanted.size() > found.size()) std::swap(wanted, found);
    if (found.size() - wanted.size() > 1) return false;
    const auto [from, at] = std::ranges::mismatch(wanted, found);
    const std::string_view restWanted(from, wanted.end()), restFound(at, found.end());
    if (restFound.size() <= 1) return true;
    if (wanted.size() < found.size()) return restWanted == restFound.substr(1);
    return restWanted.substr(1) == restFound.substr(1) ||
           (restWanted[0] == restFound[1] && restWanted[1] == restFound[0] &&
            restWanted.substr(2) == restFound.substr(2));
}

}  // namespace

void CheckColumns(const Table& rows, const std::vector<std::string>& needed,
                  const std::vector<std::string>& others) {
    std::set<std::string> columns;
    for (const Table& row : rows.Rows())
        for (const script::Entry& cell : row.Entries()) columns.insert(cell.key.Text());
    if (columns.empty()) return;
    const auto need = [&](const std::string& wanted, bool isNeeded) {
        if (columns.contains(wanted)) return;
        for (const std::string& column : columns)
            if (IsMisspelled(wanted, column))
                throw RowFault(0, base::Format("there is no column %s, but a column %s: correct its name",
                                               wanted, column));
        if (isNeeded) throw RowFault(0, base::Format("there is no column %s", wanted));
    };
    for (const std::string& column : needed) need(column, true);
    for (const std::string& column : others) need(column, false);
}

namespace {

bool IsNumberWithGaps(std::string text) {
    // Spaces that spreadsheet programs and web pages use in numbers.
    for (const char* gap : {"\u00a0", "\u202f", "\u2009"})
        for (size_t at; (at = text.find(gap)) != std::string::npos;)
            text.replace(at, std::string_view(gap).size(), " ");
    size_t digits = 0, gaps = 0;
    for (char c : text) {
        if (c == ' ' && (gaps ? digits == 3 : digits > 0 && digits <= 3)) {
            ++gaps;
            digits = 0;
        } else if (c >= '0' && c <= '9') {
            ++digits;
        } else {
            return false;
        }
    }
    return gaps > 0 && digits == 3;
}

}  // namespace

void CheckCells(const Table& rows) {
    static const std::set<std::string> faults{"#DIV/0!", "#N/A",  "#NAME?", "#NULL!",
                                              "#NUM!",   "#REF!", "#VALUE!"};
    struct Column {
        bool hasNumbers = false, hasTexts = false;
        Value row;  // the first one that has a number with gaps
    };
    std::map<std::string, Column> columns;
    for (const auto& [key, row] : rows.Entries())
        for (const auto& [name, value] : row.AsTable().Entries()) {
            Column& column = columns[name.Text()];
            if (value.type() == script::Type::Number) {
                column.hasNumbers = true;
            } else if (faults.contains(value.RawText())) {
                throw RowFault(key, base::Format("%s holds %s", name.Text(), value.RawText()));
            } else if (!IsNumberWithGaps(value.RawText())) {
                column.hasTexts = true;
            } else if (column.row.IsNil()) {
                column.row = key;
            }
        }
    for (const auto& [name, column] : columns)
        if (column.hasNumbers && !column.hasTexts && !column.row.IsNil())
            throw RowFault(column.row, base::Format("%s holds \"%s\", which isn't a number", name,
                                                    rows.Sub(AsKey(column.row)).Text(name)));
}

namespace {

std::string SheetPlace(const std::string& file, const Value& row) {
    const std::string data = Convertor().DataFileOf(file), text = Convertor().Read(data).value_or("");
    const std::vector<Value> results =
        text.starts_with("return") ? script::Compile(text, data).CallAll({nullptr, 0}) : std::vector<Value>();
    if (results.size() < 2) return base::Format("%s, row %s", file, row.Text());
    const Table sheet = results[1].AsTable();
    return base::Format("%s, sheet %s, row %d", sheet.Text("book"), sheet.Text("sheet"),
                        sheet.Sub("lines").Int(row.Int() + 1));
}

}  // namespace

void NamePlacesInErrors(const std::string& file, const std::function<void()>& read) {
    try {
        read();
    } catch (const RowFault& fault) {
        throw script::Error(SheetPlace(file, fault.row) + ": " + fault.what());
    }
}
