#include "app/controls/common/localization.h"
#include "app/controls/component/colorutil.h"
#include "app/controls/component/hintbase.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/qualityutil.h"
#include "app/controls/component/viewutil.h"
#include "app/models/item/itemmanager.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroequipment.h"
#include "engine/richtext.h"

using namespace engine;

namespace {

// One piece of equipment in full, with what can be done with it.
class UIHintHeroEquip final : public HintBase {
    struct SetLine : Scope {
        Member<engine::Text> lbCount{*this, "lbCount"};
        Member<RichText> lbValue{*this, "lbValue"};
    };
    Member<engine::Text> lbName{*this, "lbName"}, lbSympName{*this, "lbSympName"};
    Member<Node> ndIcon{*this, "ndIcon"}, iconBg{*this, "iconBg"}, ndSymp{*this, "ndSymp"}, ndExAttr{*this, "ndExAttr"}, ndButtons{*this, "ndButtons"};
    Members<RichText> lbBaseAttr{*this, "lbBaseAttr"}, lbExAttr{*this, "lbExAttr"};
    Members<SetLine> lbSympAttr{*this, "lbSympAttr"};
    Member<Widget> btRandExAttr{*this, "btRandExAttr"}, btEquip{*this, "btEquip"};

    void onCreate(CallArgs args) override {  // the "equip" record, the hero's dataId or 0, whether it only tells
        RecordPtr piece = args[0].As<Record>();
        int64_t heroId = args[1].Int();
        script::Table tmpl = Items().GetEquipTemplate(piece->Int("tmplId"));
        int quality = static_cast<int>(tmpl.Int("quality"));
        lbName->SetText(tmpl.Text("name"));
        SetTextQuality(*lbName, quality);
        SetIcon(*ndIcon, "item/" + tmpl.Text("icon"), {.async = false});
        SetQuality(*iconBg, quality);
        script::Table base = tmpl.Sub("baseAttr");
        for (int i = 1; i <= lbBaseAttr.Count(); ++i) {
            script::Table entry = base.Sub(i);
            lbBaseAttr[i].SetVisible(bool(entry));
            if (entry) lbBaseAttr[i].SetText(AttributeText(entry));
        }
        ShowSet(tmpl.Int("symp"), heroId);
        bool hasExtras = ShowExtras(piece->dataId());
        ndButtons->SetVisible(!args[2].Truth());
        GrayNode(*btRandExAttr, !hasExtras);
        btRandExAttr->OnClick([this, piece, hasExtras] {
            if (!hasExtras) return;
            OpenFeature("bag.uiequiprand", piece);
            HideHint();
        });
        btEquip->OnClick([this, piece, heroId, type = static_cast<int>(tmpl.Int("type"))] {
            RecordPtr hero = GetRecord("hero", heroId);
            ChooseEquipment(hero ? HeroInfo(hero) : HeroInfo(), type, piece);
            HideHint();
        });
    }

    // What pieces of one set give together; grey until the hero wears enough of them.
    void ShowSet(int64_t set, int64_t heroId) {
        script::Table tmpl = set > 0 ? Items().GetEquipSympTemplate(set) : nullptr;
        ndSymp->SetVisible(bool(tmpl));
        if (!tmpl) return;
        SetLocalString(*lbSympName, tmpl.Text("name"));
        int worn = 0;
        for (const auto& [type, piece] : WornEquipment(heroId)) worn += Items().GetEquipTemplate(piece->Int("tmplId")).Int("symp") == set;
        int line = 0;
        for (int count = 1; count <= 6 && line < lbSympAttr.Count(); ++count) {
            script::Table bonus = tmpl.Sub("attr").Sub(count);
            if (!bonus) continue;
            SetLine& shown = lbSympAttr[++line];
            SetLocalString(*shown.lbCount, count);
            shown.lbValue->SetText(SetBonusText(bonus));
            GrayNode(shown.Root(), worn < count);
        }
        for (int unused = line + 1; unused <= lbSympAttr.Count(); ++unused) lbSympAttr[unused].Root().SetVisible(false);
    }

    bool ShowExtras(int64_t equipId) {
        RecordList extras = AllRecords("equipExAttr", {{"equipId", equipId}});
        ndExAttr->SetVisible(!extras.empty());
        for (int i = 1; i <= lbExAttr.Count(); ++i) {
            bool used = i <= static_cast<int>(extras.size());
            lbExAttr[i].SetVisible(used);
            if (!used) continue;
            const RecordPtr& extra = extras[static_cast<size_t>(i - 1)];
            script::Table tmpl = Items().GetEquipExAttrTemplate(extra->Int("tmplId"));
            lbExAttr[i].SetText(GetDesc(lbExAttr[i].GetText(), ExtraAttributeText(tmpl, extra->Number("value")), tmpl["attrValueMax"]));
        }
        return !extras.empty();
    }
};

const ViewClass view{"hero.uihintheroequip", {.layout = "ui/hero/hint_equip_hero.csb"}, Make<UIHintHeroEquip>};

}  // namespace
