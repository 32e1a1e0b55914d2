#include "rules/economy/itemmanager.h"

#include <algorithm>
#include <map>

#include "config/equipment.h"
#include "record/goods.h"
#include "rules/records/records.h"
#include "rules/tables/findrow.h"

namespace {
const ManagerClass<ItemManager> itemManager{"item.itemmanager"};
const ConfigCompletion engravings{"tavern/extavern", SetRowIds};
}  // namespace

void ItemManager::init() { Config("itemsource/source"); }

config::item ItemManager::GetItemOrEquip(int64_t id) {
    script::Table row = GetItemTemplate(id);
    return row ? row : GetEquipTemplate(id);
}

std::string ItemManager::GetItemName(int64_t id) {
    config::item row = GetItemOrEquip(id);
    return row ? row.name() : std::string();
}

namespace {

std::vector<script::Table> MatchingRows(const script::Table& rows,
                                        std::initializer_list<std::pair<const char*, int64_t>> fields) {
    std::vector<script::Table> found;
    for (const script::Entry& entry : rows.Entries()) {
        script::Table row = entry.value.AsTable();
        if (std::all_of(fields.begin(), fields.end(),
                        [&](const auto& f) { return row.Int(f.first) == f.second; }))
            found.push_back(row);
    }
    return found;
}

}  // namespace

config::attributereroll ItemManager::GetEquipRandExAttrTemplate(int64_t grade) {
    auto rows = MatchingRows(Config("equip/randexattr"), {{"grade", grade}});
    return rows.empty() ? script::Table() : rows.back();
}

std::vector<script::Table> ItemManager::GetEquipRandExAttrDescTemplate(int64_t grade, int64_t star,
                                                                       int64_t quality, int64_t type) {
    return MatchingRows(
        Config("equip/randexattrdesc"),
        {{"equipGrade", grade}, {"equipStar", star}, {"equipQuality", quality}, {"equipType", type}});
}

config::drawing ItemManager::GetEquipChartTemplate(int64_t id) { return Config<config::drawing>(id); }
config::equipment ItemManager::GetEquipTemplate(int64_t id) { return Config<config::equipment>(id); }

std::vector<config::setpiece> ItemManager::GetRandSuitList(int64_t grade, int64_t type) {
    const auto rows =
        MatchingRows(Config("equip/randsuitdesc"), {{"equipGrade", grade}, {"equipType", type}});
    return {rows.begin(), rows.end()};
}

std::vector<ItemManager::ExtavernGroup> ItemManager::GetExtavernTmpl() {
    std::map<int64_t, ExtavernGroup> groups;
    for (const script::Entry& entry : Config("tavern/extavern").Entries()) {  // sorted by id
        config::engraving row = entry.value.AsTable();
        ExtavernGroup& group = groups[row.groupId()];
        if (group.ary.empty()) {
            group.groupId = row.groupId();
            group.bkSmithLevel = row.bkSmithLevel();
            group.bkName = row.bkName();
        }
        group.ary.push_back(row);
    }
    std::vector<ExtavernGroup> list;
    for (auto& [id, group] : groups) list.push_back(std::move(group));
    return list;
}

bool ItemManager::HaveSkillBook() {
    for (const auto& item : AllRecords<record::item>()) {
        config::item row = GetItemTemplate(item->tmplId());
        if (row && row.type() == Tp_Skill) return true;
    }
    return false;
}

PtrTo<record::equip> ItemManager::GetGradeRandEquip() {
    for (const auto& equip : AllRecords<record::equip>())
        if (equip->randTmplId() > 0) return equip;
    return nullptr;
}

PtrsTo<record::equip> ItemManager::GetGradeRandEquipList() {
    // Sorts worn equipment first, then by the template's `sortid`.
    std::vector<std::tuple<bool, double, int64_t, PtrTo<record::equip>>> order;
    for (const auto& equip : AllRecords<record::equip>()) {
        config::equipment row = GetEquipTemplate(equip->tmplId());
        if (!row || row.grade() < 2 || row.star() < 3 || equip->forgeEndtime() != 0) continue;
        order.emplace_back(equip->heroId() <= 0, static_cast<double>(row.sortid()), equip->dataId(), equip);
    }
    std::sort(order.begin(), order.end());
    PtrsTo<record::equip> list;
    for (const auto& entry : order) list.push_back(std::get<3>(entry));
    return list;
}

ItemManager::ExtavernGroup::operator script::Value() const {
    return script::Table::New({{"groupId", groupId},
                               {"bkSmithLevel", bkSmithLevel},
                               {"bkName", bkName},
                               {"ary", script::ToScript(ary).first}});
}

namespace {

script::Table TreasureSubTypes() {
    return script::Table::New({{"ItemType_General", ItemManager::ItemType_General},
                               {"ItemType_Choose", ItemManager::ItemType_Choose},
                               {"ItemType_Const", ItemManager::ItemType_Const}});
}

}  // namespace

const script::Methods* ItemManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"Tp_Normal", Field<ItemManager::Tp_Normal>},
        {"Tp_Skill", Field<ItemManager::Tp_Skill>},
        {"Tp_Treasure", Field<ItemManager::Tp_Treasure>},
        {"Tp_EquipChart", Field<ItemManager::Tp_EquipChart>},
        {"Tp_EquipFuwen", Field<ItemManager::Tp_EquipFuwen>},
        {"TreasureSubTypeDef", Field<&TreasureSubTypes>},
        {"GetItemTemplate", Method<&ItemManager::GetItemTemplate>},
        {"GetEquipTemplate", Method<&ItemManager::GetEquipTemplate>},
        {"GetEquipSympTemplate", Method<&ItemManager::GetEquipSympTemplate>},
        {"GetEquipExAttrTemplate", Method<&ItemManager::GetEquipExAttrTemplate>},
        {"GetEquipSymbolExAttrTemplate", Method<&ItemManager::GetEquipSymbolExAttrTemplate>},
        {"GetEquipChartTemplate", Method<&ItemManager::GetEquipChartTemplate>},
        {"GetEquipChart", Method<&ItemManager::GetEquipChart>},
        {"GetRandSuitCost", Method<&ItemManager::GetRandSuitCost>},
        {"GetEquipRandExAttrTemplate", Method<&ItemManager::GetEquipRandExAttrTemplate>},
        {"GetEquipRandExAttrDescTemplate", Method<&ItemManager::GetEquipRandExAttrDescTemplate>},
        {"GetRandSuitList", Method<&ItemManager::GetRandSuitList>},
        {"GetExtavernTmpl", Method<&ItemManager::GetExtavernTmpl>},
        {"GetexchartequipList", Method<&ItemManager::GetexchartequipList>},
        {"Getblacksmithlevel", Method<&ItemManager::Getblacksmithlevel>},
        {"GetSourceGotoTemplate", Method<&ItemManager::GetSourceGotoTemplate>},
        {"HaveItemNew", Method<&ItemManager::HaveItemNew>},
        {"HaveSkillBook", Method<&ItemManager::HaveSkillBook>},
        {"GetGradeRandEquip", Method<&ItemManager::GetGradeRandEquip>},
        {"GetGradeRandEquipList", Method<&ItemManager::GetGradeRandEquipList>},
    };
    return &methods;
}
