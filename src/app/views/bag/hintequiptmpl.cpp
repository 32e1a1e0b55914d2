#include "app/controls/common/localization.h"
#include "app/controls/component/hintbase.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/qualityutil.h"
#include "app/controls/component/viewutil.h"
#include "app/models/item/itemmanager.h"
#include "app/views/bag/equiptexts.h"
#include "engine/richtext.h"

using namespace engine;

namespace {

// A kind of equipment that the player may get.
class HintEquipTmpl final : public HintBase {
    struct SetLine : Scope {
        Member<engine::Text> lbCount{*this, "lbCount"};
        Member<RichText> lbValue{*this, "lbValue"};
    };
    Member<engine::Text> lbName{*this, "lbName"}, lbSympName{*this, "lbSympName"};
    Member<Node> ndIcon{*this, "ndIcon"}, iconBg{*this, "iconBg"}, ndSymp{*this, "ndSymp"},
        ndExAttr{*this, "ndExAttr"}, ndButtons{*this, "ndButtons"};
    Members<RichText> lbBaseAttr{*this, "lbBaseAttr"}, lbExAttr{*this, "lbExAttr"};
    Members<SetLine> lbSympAttr{*this, "lbSympAttr"};

    void onCreate(CallArgs args) override {  // the template
        script::Table tmpl = args[0].AsTable();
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
        ShowSet(tmpl.Int("symp"));
        int64_t extras = tmpl.Int("exAttr");
        ndExAttr->SetVisible(extras > 0);
        for (int i = 1; i <= lbExAttr.Count(); ++i) lbExAttr[i].SetVisible(i == 1);
        lbExAttr[1].SetText(GetDesc("随机{1}条", extras));
        ndButtons->SetVisible(false);
    }

    void ShowSet(int64_t set) {
        script::Table tmpl = set > 0 ? Items().GetEquipSympTemplate(set) : nullptr;
        ndSymp->SetVisible(bool(tmpl));
        if (!tmpl) return;
        SetLocalString(*lbSympName, tmpl.Text("name"));
        int line = 0;
        for (int count = 1; count <= 6 && line < lbSympAttr.Count(); ++count) {
            script::Table bonus = tmpl.Sub("attr").Sub(count);
            if (!bonus) continue;
            SetLine& shown = lbSympAttr[++line];
            SetLocalString(*shown.lbCount, count);
            shown.lbValue->SetText(SetBonusText(bonus));
        }
        while (line < lbSympAttr.Count()) lbSympAttr[++line].Root().SetVisible(false);
    }
};

const ViewClass view{"bag.hintequiptmpl", {.layout = "ui/hero/hint_equip_hero.csb"}, Make<HintEquipTmpl>};

}  // namespace
