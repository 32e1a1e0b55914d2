#include "app/models/editor/convert/droptemplate.h"

#include <algorithm>
#include <tuple>

#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/convert/sheetrows.h"
#include "base/format.h"

namespace {
constexpr double certain = 100000000;
enum GroupKind : int64_t { All = 1, Choice };
}  // namespace

namespace {

void ReadRows(const std::string& file, const std::vector<std::string>& needed,
              const std::vector<std::string>& others, const std::function<void(script::Table row)>& use) {
    const script::Table rows = ReadRequiredDataFile(file);
    NamePlacesInErrors(file, [&] {
        CheckColumns(rows, needed, others);
        ForEachRow(rows, use);
    });
}

}  // namespace

DropTemplates::DropTemplates(const std::string& folder) {
    ReadRows(folder + "/dropitem.lua", {"groupid", "itemtype", "tmplid", "amount", "probablity"},
             {"randamount"}, [this](const script::Table& row) {
                 const double random = NumberIn(row, "randamount");
                 items_[RequiredIdIn(row, "groupid")].push_back(
                     {RequiredIdIn(row, "itemtype"), IdIn(row, "tmplid"),
                      random > 0 ? NumberIn(row, "amount") : RequiredNumberIn(row, "amount"), random,
                      NumberIn(row, "probablity")});
             });
    ReadRows(
        folder + "/dropgroup.lua", {"dropid", "groupid", "droptype", "probablity"}, {},
        [this](const script::Table& row) {
            const int64_t id = RequiredIdIn(row, "dropid"), items = RequiredIdIn(row, "groupid"),
                          kind = RequiredIdIn(row, "droptype");
            if (!items_.contains(items)) throw script::Error(base::Format("can't find drop group %d", items));
            if (kind != All && kind != Choice)
                throw script::Error(base::Format("drop %d has a group of the unknown kind %d", id, kind));
            drops_[id].push_back({items, kind == Choice, NumberIn(row, "probablity")});
        });
}

std::vector<DropTemplates::Entry> DropTemplates::FlattenDropGroups(int64_t id) const {
    std::vector<Entry> entries;
    for (const Group& group : drops_.at(id))
        for (const std::vector<Item>& items = items_.at(group.items); const Item& item : items) {
            const bool isOnly = group.isChoice ? items.size() == 1 : item.chance == certain;
            entries.push_back({item, group.chance == certain && isOnly && item.randomAmount <= 0});
        }
    return entries;
}

script::Table DropTemplates::Drop(int64_t id) const {
    if (!drops_.contains(id)) return {};
    std::vector<Entry> entries = FlattenDropGroups(id);
    const auto order = [](const Entry& entry) {
        return std::tuple(entry.item.type, entry.item.param, entry.item.amount);
    };
    std::stable_sort(entries.begin(), entries.end(),
                     [&](const Entry& a, const Entry& b) { return order(a) < order(b); });
    script::Table list = script::Table::New();
    for (const auto& [item, isCertain] : entries)
        list.Append(script::Table::New({{"type", item.type},
                                        {"param", item.param},
                                        {"amount", item.amount},
                                        {"randamount", item.randomAmount},
                                        {"const", isCertain}}));
    return list;
}

script::Table DropTemplates::DropInOrder(int64_t id) const {
    if (!drops_.contains(id)) return {};
    script::Table list = script::Table::New();
    for (const auto& [item, isCertain] : FlattenDropGroups(id))
        list.Append(script::Table::New(
            {{"type", item.type}, {"param", item.param}, {"amount", item.amount}, {"const", isCertain}}));
    return list;
}
