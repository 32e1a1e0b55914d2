// Adds the list of possible drops to each drop id of a table, since the game reads only these lists.
#include <filesystem>

#include "app/models/editor/convert/droptemplate.h"
#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/convert/sheetrows.h"
#include "base/format.h"
#include "rules/economy/itemmanager.h"

using script::Table;

namespace {

// Drop tables by their folder. Each folder is read once in a conversion. A step whose folder has no drop
// tables uses those that were read last.
std::map<std::string, DropTemplates> sharedDrops;
const DropTemplates* dropsBefore = nullptr;

const DropTemplates& SharedDrops(const std::string& folder) {
    if (!sharedDrops.contains(folder) && dropsBefore && !std::filesystem::exists(folder + "/dropgroup.lua"))
        return *dropsBefore;
    return *(dropsBefore = &sharedDrops.try_emplace(folder, folder).first->second);
}

struct Column {
    const char *id, *list;
    // The first words of the error message for an id without a drop. If null, this is no error, and the row
    // gets no list.
    const char* complaint = nullptr;
};

void SetDropList(Table row, const Column& column, const Table& list) {
    const int64_t id = row.Int(column.id);
    if (list) return row.Set(column.list, list);
    if (column.complaint && id > 0)
        throw script::Error(base::Format("%s dropId %d not config", column.complaint, id));
}

using FindDrop = std::function<Table(int64_t id)>;

void SetDropLists(const Table& rows, const std::vector<Column>& columns, const FindDrop& find) {
    std::vector<std::string> ids;
    for (const Column& column : columns) ids.emplace_back(column.id);
    CheckColumns(rows, {}, ids);
    ForEachRow(rows, [&](const Table& row) {
        for (const Column& column : columns) SetDropList(row, column, find(IdIn(row, column.id)));
    });
}

DivideHook AddSharedDrops(std::vector<Column> columns) {
    return [columns = std::move(columns)](const Table& rows, const std::string& folder) {
        const DropTemplates& drops = SharedDrops(folder);
        SetDropLists(rows, columns, [&](int64_t id) { return drops.Drop(id); });
    };
}

// Returns a hook that reads the drop tables again at each call, and keeps the order in which they list drops.
DivideHook AddRereadDrops(std::vector<Column> columns) {
    return [columns = std::move(columns)](const Table& rows, const std::string& folder) {
        const DropTemplates drops(folder);
        SetDropLists(rows, columns, [&](int64_t id) { return drops.DropInOrder(id); });
    };
}

void AddChestDrops(const Table& rows, const std::string& folder) {
    const DropTemplates& drops = SharedDrops(folder);
    CheckColumns(rows, {}, {"type", "param"});
    ForEachRow(rows, [&](const Table& item) {
        if (IdIn(item, "type") == ItemManager::Tp_Treasure)
            SetDropList(item, {"param", "dropList", "itemtmpl treasure param"},
                        drops.Drop(IdIn(item, "param")));
    });
}

void AddOfficeDrops(const Table& rows, const std::string& folder) {
    constexpr Column day{"dropId", "dropList", "country work reward"},
        season{"seasonDropId", "seasonDropList", "country work season reward"};
    const DropTemplates& drops = SharedDrops(folder);
    CheckColumns(rows, {}, {"work"});
    ForEachRow(rows, [&](const Table& country) {
        for (const Table& work : country.Sub("work").Rows())
            for (const Column& column : {day, season})
                for (const Table& reward : work.Sub(column.id).Rows())
                    SetDropList(reward, column, drops.Drop(IdIn(reward, column.id)));
    });
}

// Parameters: the drop tables' folder, the column with the id, and the column for the list.
script::Value AddDropsToColumn(const script::Value& data, const Table& parameters) {
    const Table table = data.AsTable();
    if (!table) return data;
    const DropTemplates& drops = SharedDrops(parameters.Text(1));
    const std::string id = parameters.Text(2), list = parameters.Text(3);
    const auto put = [&](Table row) {
        const int64_t wanted = IdIn(row, id);
        const Table found = drops.Drop(wanted);
        if (!found && wanted > 0) throw script::Error(base::Format("dropId %d not config", wanted));
        if (found) row.Set(list, found);
    };
    if (table.Length() == 0) {
        put(table);
    } else {
        CheckColumns(table, {}, {id});
        ForEachRow(table, put);
    }
    return data;
}

}  // namespace

void ForgetDrops() {
    sharedDrops.clear();
    dropsBefore = nullptr;
}

void AddDropHooks(ConvertHooks& hooks) {
    hooks.divide = {
        {"arenascoregroup", AddSharedDrops({})},
        {"buildingdrop", AddSharedDrops({{"dropId", "dropList"}, {"firstDropId", "firstDropList"}})},
        {"countrywork", AddOfficeDrops},
        {"dailysellreward", AddSharedDrops({{"dropId", "dropList", "dailysell reward"}})},
        {"exploredrop", AddSharedDrops({{"dropId", "dropList", "explore"}})},
        {"explorereward", AddSharedDrops({{"dropId", "dropList", "explore reward"}})},
        {"exportitemdrop", AddChestDrops},
        {"giftcodereward", AddSharedDrops({{"dropId", "dropList", "giftcode reward"}})},
        {"signreward", AddSharedDrops({{"dropId", "dropList", "sign reward"}})},
        {"warreward", AddSharedDrops({{"dropId", "dropList", "war reward"}})},
        {"brush", AddRereadDrops({{"dropId", "dropList"}, {"secdropId", "secdropList"}})},
        {"guilddevotereward", AddRereadDrops({{"dropid", "dropList", "devote reward"}})},
        {"respoint", AddRereadDrops({{"dropId", "dropList"}})},
    };
    hooks.extra["extratmpldrop"] = AddDropsToColumn;
}
