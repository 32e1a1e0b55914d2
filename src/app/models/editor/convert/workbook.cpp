#include "app/models/editor/convert/workbook.h"

#include <zip.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <pugixml.hpp>

#include "app/models/editor/editor.h"
#include "base/format.h"
#include "base/text.h"
#include "rules/tables/serialize.h"

namespace {

class ZipArchive {
  public:
    explicit ZipArchive(const std::string& path)
        : path_(path), zip_(zip_open(path.c_str(), ZIP_RDONLY, nullptr)) {
        if (!zip_) throw script::Error("can't read the workbook " + path);
    }
    ~ZipArchive() { zip_discard(zip_); }
    ZipArchive(const ZipArchive&) = delete;
    ZipArchive& operator=(const ZipArchive&) = delete;

    // Returns an empty document if there is no such file.
    pugi::xml_document Read(const std::string& name) const {
        pugi::xml_document document;
        zip_stat_t about;
        if (zip_stat(zip_, name.c_str(), 0, &about) != 0) return document;
        std::string text(about.size, '\0');
        zip_file_t* file = zip_fopen(zip_, name.c_str(), 0);
        const bool isRead =
            file && zip_fread(file, text.data(), text.size()) == static_cast<zip_int64_t>(text.size());
        if (file) zip_fclose(file);
        if (!isRead || !document.load_buffer(text.data(), text.size(),
                                             pugi::parse_default | pugi::parse_ws_pcdata_single))
            throw script::Error(base::Format("%s: %s is damaged", path_, name));
        return document;
    }

  private:
    std::string path_;
    zip_t* zip_;
};

// Returns the text of an element. It is either plain or split into runs with different formats.
std::string TextOf(const pugi::xml_node& node) {
    std::string text = node.child("t").text().get();
    for (const pugi::xml_node& run : node.children("r")) text += run.child("t").text().get();
    for (size_t at; (at = text.find("\\n")) != std::string::npos;)
        text.replace(at, 2, "\n");  // designers write a new line as \n
    return text;
}

int ColumnOf(std::string_view cell) {  // "AB12" -> 28
    int column = 0;
    for (char c : cell) {
        if (c < 'A' || c > 'Z') break;
        column = 26 * column + c - 'A' + 1;
    }
    return column;
}

script::Value ValueOf(const pugi::xml_node& cell, const std::vector<std::string>& texts) {
    const std::string type = cell.attribute("t").value(), value = cell.child("v").text().get();
    if (type == "inlineStr") return TextOf(cell.child("is"));
    if (type == "s") {
        const auto index = static_cast<size_t>(std::atoll(value.c_str()));
        return index < texts.size() ? texts[index] : std::string();
    }
    char* end = nullptr;
    const double number = std::strtod(value.c_str(), &end);
    const bool isNumber = (type.empty() || type == "n" || type == "b") && !value.empty() && *end == '\0';
    return isNumber ? script::Value(number) : script::Value(value);
}

Sheet ReadSheet(const std::string& book, const std::string& name, const pugi::xml_document& sheet,
                const std::vector<std::string>& texts, const std::vector<std::string>& textColumns) {
    std::map<int, std::string> columns;
    Sheet read{name, script::Table::New(), {}};
    int number = 0;  // line number
    for (const pugi::xml_node& line : sheet.child("worksheet").child("sheetData").children("row")) {
        script::Table row = script::Table::New();
        const bool isHeader = columns.empty();  // there may be empty lines above the header
        bool isEmpty = true;
        number = line.attribute("r").as_int(number + 1);
        int place = 0;
        for (const pugi::xml_node& cell : line.children("c")) {
            const int told = ColumnOf(cell.attribute("r").value());
            place = told > 0 ? told : place + 1;
            script::Value value = ValueOf(cell, texts);
            if (value.Text().empty()) continue;
            if (isHeader) {
                columns[place] = value.Text();
                continue;
            }
            const auto column = columns.find(place);
            if (column == columns.end()) continue;
            if (std::find(textColumns.begin(), textColumns.end(), column->second) != textColumns.end())
                value = value.Text();
            if (row.Has(column->second) && !(row[column->second] == value))
                throw script::Error(base::Format("%s, sheet %s, row %d: two columns are called %s", book,
                                                 name, number, column->second));
            row.Set(column->second, value);
            isEmpty = false;
        }
        if (isHeader ? !columns.empty() : !isEmpty) read.lines.push_back(number);
        if (!isEmpty) read.rows.Append(row);
    }
    return read;
}

}  // namespace

std::vector<Sheet> ReadWorkbook(const std::string& path, const std::vector<std::string>& textColumns) {
    const ZipArchive archive(path);
    std::vector<std::string> texts;
    const pugi::xml_document shared = archive.Read("xl/sharedStrings.xml");
    for (const pugi::xml_node& text : shared.child("sst").children("si")) texts.push_back(TextOf(text));
    std::map<std::string, std::string> files;
    const pugi::xml_document relations = archive.Read("xl/_rels/workbook.xml.rels");
    for (const pugi::xml_node& relation : relations.child("Relationships").children())
        files[relation.attribute("Id").value()] = relation.attribute("Target").value();
    std::vector<Sheet> sheets;
    const pugi::xml_document book = archive.Read("xl/workbook.xml");
    for (const pugi::xml_node& sheet : book.child("workbook").child("sheets").children("sheet")) {
        const std::string& file = files[sheet.attribute("r:id").value()];
        const std::string name = file.starts_with('/') ? file.substr(1) : "xl/" + file;
        sheets.push_back(ReadSheet(std::filesystem::path(path).filename(), sheet.attribute("name").value(),
                                   archive.Read(name), texts, textColumns));
    }
    if (sheets.empty()) throw script::Error(path + " has no sheet that can be read");
    return sheets;
}

void ConvertWorkbooks(const std::string& source, const std::string& folder, const std::string& sheetName,
                      const std::string& textColumns) {
    if (!std::filesystem::exists(source)) throw script::Error("there is no workbook " + source);
    const std::vector<std::string> files =
        std::filesystem::is_directory(source) ? ListFilesIn(source) : std::vector<std::string>{source};
    int others = 0, wanted = 0;  // numbers of sheets
    for (const std::string& file : files) {
        const std::filesystem::path path(file);
        if (path.filename().string().starts_with("~$")) continue;  // lock file of an open workbook
        std::string form = path.extension();
        std::ranges::transform(form, form.begin(), [](unsigned char c) { return std::tolower(c); });
        if (form == ".xls") throw script::Error(file + " is a workbook in the old format: save it as .xlsx");
        if (form != ".xlsx" && form != ".xlsm") {
            if (file == source) throw script::Error(file + " isn't a workbook");
            continue;
        }
        for (const Sheet& sheet : ReadWorkbook(file, base::Split(textColumns))) {
            const bool isWanted = sheetName.empty() || sheet.name == sheetName;
            ++(isWanted ? wanted : others);
            if (!isWanted) continue;
            const std::string table = sheetName.empty() ? sheet.name : path.stem().string();
            const script::Table places = script::Table::New(
                {{"book", path.filename().string()},
                 {"sheet", sheet.name},
                 {"lines", script::Table::List({sheet.lines.begin(), sheet.lines.end()})}});
            if (!WriteEditorFile(
                    folder + "/" + table + ".lua",
                    "return " + Serialize.serialize(sheet.rows) + ",\n" + Serialize.serialize(places) + "\n"))
                throw script::Error(base::Format("can't write %s/%s.lua", folder, table));
        }
    }
    if (others > 0 && wanted == 0)
        throw script::Error(base::Format("no workbook in %s has a sheet %s", source, sheetName));
}
