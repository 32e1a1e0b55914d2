// Spreadsheets as designers write them (.xlsx), turned into data files that give a table's rows.
#pragma once
#include <string>
#include <vector>

#include "script/value.h"

struct Sheet {
    std::string name;
    script::Table rows;      // {column = value, ...}; the first line of the sheet names the columns
    std::vector<int> lines;  // where that one stands, and each row
};
// Numbers stay numbers except in `textColumns`. Empty cells and columns without a name are left out. Throws
// with the file's name when it isn't a workbook.
std::vector<Sheet> ReadWorkbook(const std::string& path, const std::vector<std::string>& textColumns = {});

// Each table of the workbooks at `source`, a file or a folder, becomes "<folder>/<table>.lua". With a sheet
// name only that sheet of each workbook counts and the workbook names the table; without one every sheet is a
// table.
void ConvertWorkbooks(const std::string& source, const std::string& folder, const std::string& sheetName,
                      const std::string& textColumns);
