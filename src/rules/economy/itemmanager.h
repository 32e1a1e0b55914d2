// Templates of items and equipment, and where items can be obtained.
#pragma once
#include "config/names/city.h"
#include "config/names/equipment.h"
#include "record/names/goods.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ItemManager final : public ManagerBase {
  public:
    enum Type : int { Tp_Normal = 1, Tp_Skill, Tp_Treasure, Tp_EquipChart, Tp_EquipFuwen };
    enum TreasureSubType : int { ItemType_General = 1, ItemType_Choose, ItemType_Const };

    void init() override;

    // These return a null table if there is no such template.
    config::item GetItemTemplate(int64_t id);
    config::equipment GetEquipTemplate(int64_t id);
    config::equipmentset GetEquipSympTemplate(int64_t id);
    config::extraattribute GetEquipExAttrTemplate(int64_t id);
    config::rune GetEquipSymbolExAttrTemplate(int64_t id);
    config::drawing GetEquipChartTemplate(int64_t id);
    config::drawing GetEquipChart(int64_t id);
    config::recastprice GetRandSuitCost(int64_t grade);
    config::itemsource GetSourceGotoTemplate(int64_t id);
    config::smithy Getblacksmithlevel(int64_t level);
    script::Table GetexchartequipList() { return Config("tavern/exchartequip"); }

    config::attributereroll GetEquipRandExAttrTemplate(int64_t grade);
    // Rows in file order.
    std::vector<config::attributechance> GetEquipRandExAttrDescTemplate(int64_t grade, int64_t star,
                                                                        int64_t quality, int64_t type);
    std::vector<config::setpiece> GetRandSuitList(int64_t grade, int64_t type);

    struct ExtavernGroup {
        int64_t groupId = 0, bkSmithLevel = 0;
        std::string bkName;
        std::vector<config::engraving> ary;  // sorted by id
        operator script::Value() const;
    };
    std::vector<ExtavernGroup> GetExtavernTmpl();

    // The template of an item or, if there is none, of a piece of equipment with this id. Null if neither
    // exists.
    config::item GetItemOrEquip(int64_t id);
    std::string GetItemName(int64_t id);  // "" if there is no such item

    bool HaveItemNew() { return false; }
    bool HaveSkillBook();
    // A piece with rerolled attributes that aren't accepted or rejected yet.
    PtrTo<record::equip> GetGradeRandEquip();
    PtrsTo<record::equip> GetGradeRandEquipList();  // pieces whose attributes can be rerolled

    const script::Methods* ScriptMethods() const override;
};

inline ItemManager& Items() { return GetManager<ItemManager>(); }
