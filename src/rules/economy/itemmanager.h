// Templates of items and equipment, and where items come from.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ItemManager final : public ManagerBase {
  public:
    enum Type : int { Tp_Normal = 1, Tp_Skill, Tp_Treasure, Tp_EquipChart, Tp_EquipFuwen };
    enum TreasureSubType : int { ItemType_General = 1, ItemType_Choose, ItemType_Const };

    void init() override;

    // Each gives no table when there is no such template.
    script::Table GetItemTemplate(int64_t id) { return items_.Get(id); }
    script::Table GetEquipTemplate(int64_t id) { return equips_.Get(id); }
    script::Table GetEquipSympTemplate(int64_t id) { return sets_.Get(id); }
    script::Table GetEquipExAttrTemplate(int64_t id) { return exAttrs_.Get(id); }
    script::Table GetEquipSymbolExAttrTemplate(int64_t id) { return symbols_.Get(id); }
    script::Table GetEquipChartTemplate(int64_t id) { return charts_.Get(id); }
    script::Table GetEquipChart(int64_t id) { return charts_.Get(id); }
    script::Table GetRandSuitCost(int64_t grade) { return suitCosts_.Get(grade); }
    script::Table GetSourceGotoTemplate(int64_t id) { return sources_.Get().Sub(id); }
    script::Table Getblacksmithlevel(int64_t level) { return smithLevels_.Get().Sub(level); }
    const script::Table& GetexchartequipList() { return exchartEquip_.Get(); }

    script::Table GetEquipRandExAttrTemplate(int64_t grade);
    // Rows in the order of the file.
    std::vector<script::Table> GetEquipRandExAttrDescTemplate(int64_t grade, int64_t star, int64_t quality,
                                                              int64_t type);
    std::vector<script::Table> GetRandSuitList(int64_t grade, int64_t type);

    struct ExtavernGroup {
        int64_t groupId = 0, bkSmithLevel = 0;
        std::string bkName;
        std::vector<script::Table> ary;  // rows by id
    };
    std::vector<ExtavernGroup> GetExtavernTmpl();

    // What a drop or a price of this id is: the item, else the equipment, else nothing.
    script::Table GetItemOrEquip(int64_t id);
    std::string GetItemName(int64_t id);  // "" when there is none

    // An attribute in the markup of rich texts; for a skill bonus also the skill's description
    // at that level.
    struct AttrText {
        std::string text, description;
    };
    AttrText GetEquipAttrTypeDescHtml(int64_t type, int64_t param, double value);

    bool HaveItemNew() { return false; }
    bool HaveSkillBook();
    RecordPtr GetGradeRandEquip();       // whose rolled suit waits for a decision
    RecordList GetGradeRandEquipList();  // that may get a random suit

    const script::Methods* ScriptMethods() const override;

  private:
    Templates items_{"item"}, equips_{"equips"}, sets_{"equipsymp"}, exAttrs_{"equipexattr"},
        symbols_{"equipsymbol"};
    Templates charts_{"equipchart"}, suitCosts_{"equiprandcost"};
    ConfigTable sources_{"itemsource/source"}, smithLevels_{"home/blacksmithlevel"},
        exchartEquip_{"tavern/exchartequip"};
    ConfigTable rolls_{"equip/randexattr"}, rollTexts_{"equip/randexattrdesc"}, suits_{"equip/randsuitdesc"};
    ConfigTable extavern_{"tavern/extavern"};
};

inline ItemManager& Items() { return GetManager<ItemManager>(); }
