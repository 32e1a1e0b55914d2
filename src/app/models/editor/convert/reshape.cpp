// Steps that give a table other keys, join it with another table or split it into files.
#include <set>

#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/convert/sheetrows.h"
#include "app/models/editor/templateconvertor.h"
#include "base/format.h"
#include "base/log.h"
#include "rules/tables/serialize.h"

using script::Table;
using script::Value;

namespace {

Value GetOrThrow(const Table& row, const std::string& column, const char* complaint) {
    const Value value = row[column];
    if (value.IsNil()) throw script::Error(base::Format(complaint, column));
    return value;
}

Table CopyWithout(const Table& row, const std::set<std::string>& columns) {
    Table copy = Table::New();
    for (const auto& [key, value] : row.Entries())
        if (!columns.contains(key.Text())) copy.Set(AsKey(key), value);
    return copy;
}

// Parameters: column, table file, key column, sub-key column. Replaces the column's values
// by the file's matching rows.
Value JoinRows(const Value& data, const Table& parameters) {
    const std::string column = parameters.Text(1), file = parameters.Text(2), key = parameters.Text(3),
                      subKey = parameters.Text(4);
    Table index = Table::New();
    const Table added = ReadRequiredDataFile(file);
    NamePlacesInErrors(file, [&] {
        ForEachRow(added, [&](const Table& row) {
            for (const std::string& needed : {key, subKey})
                if (row[needed].IsNil())
                    throw script::Error(base::Format("nil column %s at concattmpl %s", needed, file));
            if (!index.Has(AsKey(row[key]))) index.Set(AsKey(row[key]), Table::New());
            index.Sub(AsKey(row[key])).Set(AsKey(row[subKey]), CopyWithout(row, {key, subKey}));
        });
    });
    CheckColumns(data.AsTable(), {}, {column});
    ForEachRow(data.AsTable(), [&](Table row) {
        const Value wanted = row[column];
        if (wanted.IsNil()) return;
        const Value rows = index[AsKey(wanted)];
        const bool isNone = wanted.type() == script::Type::Number && wanted.Number() == 0;
        if (rows.IsNil() && !isNone)
            throw script::Error(
                base::Format("can't find concattmpl %s column %s key %s", file, column, wanted.Text()));
        row.Set(column, rows);
    });
    return data;
}

// Parameters: key columns, sub-key column, field for the rows of a group (optional).
Value GroupRows(const Value& data, const Table& parameters) {
    constexpr const char* missing = "can't find groupTmpl column %s";
    const std::vector<std::string> columns = parameters.Sub(1).Texts();
    const std::string subColumn = parameters.Text(2), nest = parameters.Text(3);
    std::set<std::string> taken(columns.begin(), columns.end());
    taken.insert(subColumn);
    std::map<std::string, Table> groups;
    Table result = Table::New();
    ForEachRow(data.AsTable(), [&](const Value& key, const Table& row) {
        std::string groupKey;
        for (const std::string& column : columns) groupKey += "_" + GetOrThrow(row, column, missing).Text();
        Table& group = groups[groupKey];
        if (!group) {
            group = Table::New();
            for (const std::string& column : columns) group.Set(column, row[column]);
            result.Set(AsKey(key), group);
        }
        if (!nest.empty() && !group.Has(nest)) group.Set(nest, Table::New());
        Table container = nest.empty() ? group : group.Sub(nest);
        const Value subKey = GetOrThrow(row, subColumn, missing);
        if (container.Has(AsKey(subKey)))
            throw script::Error(base::Format("duplicate subKey %s at group key %s", subKey.Text(), groupKey));
        container.Set(AsKey(subKey), CopyWithout(row, taken));
    });
    return result;
}

// Parameters: key column, whether it is removed from the rows.
Value RekeyRows(const Value& data, const Table& parameters) {
    const std::string column = parameters.Text(1);
    const std::set<std::string> dropped = parameters.IsTrue(2) ? std::set{column} : std::set<std::string>();
    Table result = Table::New();
    ForEachRow(data.AsTable(), [&](const Table& row) {
        result.Set(AsKey(GetOrThrow(row, column, "can't find keytmpl column %s")), CopyWithout(row, dropped));
    });
    return result;
}

// Parameters: output path, split column or columns, whether each file holds a single row.
Value SplitIntoFiles(const Value& data, const Table& parameters) {
    const std::string path = parameters.Text(1);
    const Table list = parameters[2].AsTable();
    const bool isSingle = parameters.IsTrue(3);
    std::map<std::string, Table> files;
    int64_t place = 0;
    ForEachRow(data.AsTable(), [&](const Table& row) {
        ++place;
        std::string key;
        if (list)
            for (const std::string& column : list.Texts())
                key += (key.empty() ? "" : "_") + GetOrThrow(row, column, "can't find column %s").Text();
        else
            key = GetOrThrow(row, parameters.Text(2), "can't find splitTmpl column %s").Text();
        Table& file = files[key];
        if (isSingle) {
            file = row;
        } else {
            if (!file) file = Table::New();
            file.Set(place, row);
        }
    });
    for (const auto& [key, rows] : files)
        Convertor().WriteStringToFile(path + key + ".lua", Serialize.serialize(rows));
    return {};
}

// A chain of tasks can lead through several chapters. For each task, returns how many tasks of each chapter
// the chain has from its start up to this task, which is counted too.
std::map<int64_t, Table> CountChapters(const std::string& relations, const std::string& configs) {
    std::map<int64_t, int64_t> before, next, chapters;
    for (const std::string& file : Convertor().List(configs + "/tasks")) {
        if (file.find(".lua") == std::string::npos || file.find("chapter") != std::string::npos) continue;
        printInfo("load task tmpl %s", file);
        const Table task = ReadRequiredDataFile(file);
        before[task.Int("id")] = task.Int("prevId");
    }
    const std::string relation = relations + "/task/taskchapterrelation.lua";
    const Table rows = ReadRequiredDataFile(relation);
    NamePlacesInErrors(relation, [&] {
        CheckColumns(rows, {"id", "chapterId"});
        ForEachRow(rows, [&](const Table& row) { chapters[IdIn(row, "id")] = IdIn(row, "chapterId"); });
    });
    for (const auto& [task, former] : before)
        if (former && before.contains(former)) next.emplace(former, task);

    std::map<int64_t, Table> counts;
    for (const auto& [head, former] : before) {
        if (former) continue;
        std::map<int64_t, int> sums;
        for (int64_t task = head; task && !counts.contains(task);
             task = next.contains(task) ? next[task] : 0) {
            if (chapters.contains(task)) ++sums[chapters[task]];
            Table& count = counts[task] = Table::New();
            for (const auto& [chapter, sum] : sums) count.Set(chapter, sum);
        }
    }
    return counts;
}

// Results of CountChapters by task, which are computed once in a conversion.
std::map<int64_t, Table>& ChapterCounts() {
    static std::map<int64_t, Table> counts;
    return counts;
}

// Parameters: the folder of the relations, the folder of the game's tables.
Value FindChapterCounts(const Value& task, const Table& parameters) {
    std::map<int64_t, Table>& counts = ChapterCounts();
    if (counts.empty()) counts = CountChapters(parameters.Text(1), parameters.Text(2));
    const auto found = counts.find(task["id"].Int());
    return found == counts.end() ? Value() : Value(found->second);
}

}  // namespace

void ForgetTaskChapters() { ChapterCounts().clear(); }

void AddReshapeHooks(ConvertHooks& hooks) {
    hooks.extra["extratmplconcat"] = JoinRows;
    hooks.extra["extratmplgroup"] = GroupRows;
    hooks.extra["extratmplkey"] = RekeyRows;
    hooks.extra["extratmplsplit"] = SplitIntoFiles;
    hooks.extra["taskchapterexport"] = FindChapterCounts;
}
