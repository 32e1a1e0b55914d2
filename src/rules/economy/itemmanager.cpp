#include "rules/economy/itemmanager.h"

#include <algorithm>
#include <map>

#include "config/city.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/records/records.h"
#include "rules/tables/findrow.h"

namespace {
const ManagerClass<ItemManager> itemManager{"item.itemmanager"};
const ConfigCompletion engravings{"tavern/extavern", SetRowIds};
}  // namespace

void ItemManager::init() { Config<config::itemsource>(); }

config::item ItemManager::GetItemOrEquip(int64_t id) {
    const script::Table item = GetItemTemplate(id);
    return item ? item : GetEquipTemplate(id);
}

std::string ItemManager::GetItemName(int64_t id) { return GetItemOrEquip(id).name(); }

config::item ItemManager::GetItemTemplate(int64_t id) { return Config<config::item>(id); }
config::equipment ItemManager::GetEquipTemplate(int64_t id) { return Config<config::equipment>(id); }
config::equipmentset ItemManager::GetEquipSympTemplate(int64_t id) {
    return Config<config::equipmentset>(id);
}
config::extraattribute ItemManager::GetEquipExAttrTemplate(int64_t id) {
    return Config<config::extraattribute>(id);
}
config::rune ItemManager::GetEquipSymbolExAttrTemplate(int64_t id) { return Config<config::rune>(id); }
config::drawing ItemManager::GetEquipChartTemplate(int64_t id) { return Config<config::drawing>(id); }
config::drawing ItemManager::GetEquipChart(int64_t id) { return GetEquipChartTemplate(id); }
config::recastprice ItemManager::GetRandSuitCost(int64_t grade) { return Config<config::recastprice>(grade); }
config::itemsource ItemManager::GetSourceGotoTemplate(int64_t id) {
    return Config<config::itemsource>().Sub(id);
}
config::smithy ItemManager::Getblacksmithlevel(int64_t level) { return Config<config::smithy>().Sub(level); }

config::attributereroll ItemManager::GetEquipRandExAttrTemplate(int64_t grade) {
    config::attributereroll last;
    for (const config::attributereroll& row : Config<config::attributereroll>().Rows())
        if (row.grade() == grade) last = row;
    return last;
}

std::vector<config::attributechance> ItemManager::GetEquipRandExAttrDescTemplate(int64_t grade, int64_t star,
                                                                                 int64_t quality,
                                                                                 int64_t type) {
    auto rows = Config<config::attributechance>().Rows();
    std::erase_if(rows, [&](const config::attributechance& row) {
        return row.equipGrade() != grade || row.equipStar() != star || row.equipQuality() != quality ||
               row.equipType() != type;
    });
    return rows;
}

std::vector<config::setpiece> ItemManager::GetRandSuitList(int64_t grade, int64_t type) {
    auto rows = Config<config::setpiece>().Rows();
    std::erase_if(rows, [&](const config::setpiece& row) {
        return row.equipGrade() != grade || row.equipType() != type;
    });
    return rows;
}

std::vector<ItemManager::ExtavernGroup> ItemManager::GetExtavernTmpl() {
    std::map<int64_t, ExtavernGroup> groups;
    for (const config::engraving& row : Config<config::engraving>().Rows()) {  // sorted by id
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
    for (const auto& item : AllRecords<record::item>())
        if (GetItemTemplate(item->tmplId()).type() == Tp_Skill) return true;
    return false;
}

PtrTo<record::equip> ItemManager::GetGradeRandEquip() {
    for (const auto& equip : AllRecords<record::equip>())
        if (equip->randTmplId() > 0) return equip;
    return nullptr;
}

PtrsTo<record::equip> ItemManager::GetGradeRandEquipList() {
    // Sorts worn equipment first, then by the template's `sortid`.
    std::vector<std::tuple<bool, int64_t, int64_t, PtrTo<record::equip>>> order;
    for (const auto& equip : AllRecords<record::equip>()) {
        const config::equipment row = GetEquipTemplate(equip->tmplId());
        if (row.grade() < 2 || row.star() < 3 || equip->forgeEndtime() != 0) continue;
        order.emplace_back(equip->heroId() <= 0, row.sortid(), equip->dataId(), equip);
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
