// Puts beside each drop id of a table what that drop may bring: the game reads these lists alone.
#include <filesystem>

#include "app/models/editor/convert/droptemplate.h"
#include "app/models/editor/convert/hooks.h"
#include "base/format.h"
#include "rules/economy/itemmanager.h"

using script::Table;

namespace {

// Each folder's are read once in a run of the editor. A step whose folder has none takes those that were read before.
const DropTemplates& SharedDrops(const std::string& folder) {
    static std::map<std::string, DropTemplates> drops;
    static const DropTemplates* before = nullptr;
    if (!drops.contains(folder) && before && !std::filesystem::exists(folder + "/dropgroup.lua"))
        return *before;
    return *(before = &drops.try_emplace(folder, folder).first->second);
}

struct Column {
    const char *id, *list;
    const char* complaint = nullptr;  // when an id names no drop; none: then the row simply gets no list
};

void PutList(Table row, const Column& column, const Table& list) {
    const int64_t id = row.Int(column.id);
    if (list) return row.Set(column.list, list);
    if (column.complaint && id > 0)
        throw script::Error(base::Format("%s dropId %d not config", column.complaint, id));
}

DivideHook Shared(std::vector<Column> columns) {
    return [columns = std::move(columns)](const Table& rows, const std::string& folder) {
        const DropTemplates& drops = SharedDrops(folder);
        for (const script::Entry& row : rows.Entries())
            for (const Column& column : columns)
                PutList(row.value.AsTable(), column, drops.Drop(row.value.AsTable().Int(column.id)));
    };
}

// Follows the drop tables as they are now, and keeps their order.
DivideHook Fresh(std::vector<Column> columns) {
    return [columns = std::move(columns)](const Table& rows, const std::string& folder) {
        const DropTemplates drops(folder);
        for (const script::Entry& row : rows.Entries())
            for (const Column& column : columns)
                PutList(row.value.AsTable(), column, drops.DropInOrder(row.value.AsTable().Int(column.id)));
    };
}

void Chests(const Table& rows, const std::string& folder) {
    const DropTemplates& drops = SharedDrops(folder);
    for (const script::Entry& entry : rows.Entries()) {
        const Table item = entry.value.AsTable();
        if (item.Int("type") == ItemManager::Tp_Treasure)
            PutList(item, {"param", "dropList", "itemtmpl treasure param"}, drops.Drop(item.Int("param")));
    }
}

void Offices(const Table& rows, const std::string& folder) {
    constexpr Column day{"dropId", "dropList", "country work reward"},
        season{"seasonDropId", "seasonDropList", "country work season reward"};
    const DropTemplates& drops = SharedDrops(folder);
    for (const script::Entry& country : rows.Entries())
        for (const script::Entry& work : country.value.AsTable().Sub("work").Entries())
            for (const Column& column : {day, season})
                for (const script::Entry& reward : work.value.AsTable().Sub(column.id).Entries())
                    PutList(reward.value.AsTable(), column,
                            drops.Drop(reward.value.AsTable().Int(column.id)));
}

// Parameters: the drop tables' folder, the column with the id and the one for the list.
script::Value AnyColumn(const script::Value& data, const Table& parameters) {
    const Table table = data.AsTable();
    if (!table) return data;
    const DropTemplates& drops = SharedDrops(parameters.Text(1));
    const std::string id = parameters.Text(2), list = parameters.Text(3);
    const auto put = [&](Table row) {
        if (!row.Has(id)) return;
        const Table found = drops.Drop(row.Int(id));
        if (!found && row.Int(id) > 0) throw script::Error(base::Format("dropId %d not config", row.Int(id)));
        if (found) row.Set(list, found);
    };
    if (table.Length() == 0)
        put(table);
    else
        for (const script::Entry& row : table.Entries()) put(row.value.AsTable());
    return data;
}

}  // namespace

void AddDropHooks(ConvertHooks& hooks) {
    hooks.divide = {
        {"arenascoregroup", Shared({})},
        {"buildingdrop", Shared({{"dropId", "dropList"}, {"firstDropId", "firstDropList"}})},
        {"countrywork", Offices},
        {"dailysellreward", Shared({{"dropId", "dropList", "dailysell reward"}})},
        {"exploredrop", Shared({{"dropId", "dropList", "explore"}})},
        {"explorereward", Shared({{"dropId", "dropList", "explore reward"}})},
        {"exportitemdrop", Chests},
        {"giftcodereward", Shared({{"dropId", "dropList", "giftcode reward"}})},
        {"signreward", Shared({{"dropId", "dropList", "sign reward"}})},
        {"warreward", Shared({{"dropId", "dropList", "war reward"}})},
        {"brush", Fresh({{"dropId", "dropList"}, {"secdropId", "secdropList"}})},
        {"guilddevotereward", Fresh({{"dropid", "dropList", "devote reward"}})},
        {"respoint", Fresh({{"dropId", "dropList"}})},
    };
    hooks.extra["extratmpldrop"] = AnyColumn;
}
