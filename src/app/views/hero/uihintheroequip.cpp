#include "app/controls/colorutil.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/views/bag/equiplines.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroequipment.h"
#include "config/equipment.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

// Full details of a piece of equipment, with buttons for it.
class UIHintHeroEquip final : public HintBase {
    Member<Node> iconBg{*this, "iconBg"}, ndSymp{*this, "ndSymp"}, ndExAttr{*this, "ndExAttr"};
    EquipLines lines{*this};
    Member<Widget> btRandExAttr{*this, "btRandExAttr"}, btEquip{*this, "btEquip"};

    // args: the "equip" record, the hero's dataId or 0, true to hide the buttons
    void onCreate(CallArgs args) override {
        const auto piece = RecordArgument<record::equip>(args, 0);
        int64_t heroId = args[1].Int();
        config::equipment tmpl = Items().GetEquipTemplate(piece->tmplId());
        int64_t set = tmpl.symp();
        int worn = 0;
        for (const auto& [type, other] : WornEquipment(heroId))
            worn += Items().GetEquipTemplate(other->tmplId()).symp() == set;
        lines.ShowPiece(tmpl, *iconBg);
        ndSymp->SetVisible(lines.ShowSetBonuses(set, worn));
        bool hasExtras = lines.ShowExtraAttributes(piece->dataId());
        ndExAttr->SetVisible(hasExtras);
        ShowWithBackground({&*btRandExAttr, &*btEquip}, !args[2].IsTrue());
        GrayNode(*btRandExAttr, !hasExtras);
        btRandExAttr->OnClick([this, piece, hasExtras] {
            if (!hasExtras) return;
            OpenFeature("bag.uiequiprand", piece);
            HideHint();
        });
        btEquip->OnClick([this, piece, heroId, type = static_cast<int>(tmpl.type())] {
            auto hero = GetRecord<record::hero>(heroId);
            ChooseEquipment(hero ? HeroInfo(hero) : HeroInfo(), type, piece);
            HideHint();
        });
    }
};

const ViewClass hintHeroEquipView{
    "hero.uihintheroequip", {.layout = "ui/hero/hint_equip_hero.csb"}, Make<UIHintHeroEquip>};

}  // namespace
