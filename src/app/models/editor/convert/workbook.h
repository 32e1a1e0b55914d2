// Converts the designers' spreadsheets (.xlsx) into data files that return a table's rows.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

struct Sheet {
    std::string name;
    script::Table rows;      // {column = value, ...}; the first line of the sheet names the columns
    std::vector<int> lines;  // line numbers of the header and of each row
};
// Numbers stay numbers except in `textColumns`. Empty cells and columns without a name are omitted. Throws
// with the file's name if it isn't a workbook.
std::vector<Sheet> ReadWorkbook(const std::string& path, const std::vector<std::string>& textColumns = {});

// Converts each table of the workbooks at `source`, a file or a folder, into "<folder>/<table>.lua". With a
// sheet name only that sheet of each workbook is used, and the table is named after the workbook. Without one
// every sheet is a table.
void ConvertWorkbooks(const std::string& source, const std::string& folder, const std::string& sheetName,
                      const std::string& textColumns);
