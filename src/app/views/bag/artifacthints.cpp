// Tooltips of drawings and runes, and of the artifact that a hero wears.
#include "app/controls/common/localization.h"
#include "app/controls/common/logicglobaldef.h"
#include "app/controls/component/baseutil.h"
#include "app/controls/component/hintbase.h"
#include "app/controls/component/portraitutil.h"
#include "app/controls/component/qualityutil.h"
#include "app/controls/component/viewutil.h"
#include "app/models/drop/dropmanager.h"
#include "app/models/item/forgemanager.h"
#include "app/models/item/itemmanager.h"
#include "app/models/vendor/vendormgr.h"
#include "app/views/bag/equipstars.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/runetexts.h"
#include "app/views/bag/synthesispage.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroequipment.h"

using namespace engine;

namespace {

class TreasureHint : public HintBase {
  protected:
    void ShowPiece(const script::Table& tmpl) {
        const int quality = static_cast<int>(tmpl.Int("quality"));
        lbName->SetText(tmpl.Text("name"));
        SetTextQuality(*lbName, quality);
        SetIcon(*ndIcon, "item/" + tmpl.Text("icon"), {.async = false});
        SetQuality(*iconBg, quality);
    }
    Member<engine::Text> lbName{*this, "lbName"};
    Member<Node> ndIcon{*this, "ndIcon"}, iconBg{*this, "iconBg"};
    Members<RichText> lbAttr{*this, "lbAttr"};
};

std::vector<std::string> BaseTexts(const script::Table& tmpl, std::string (*text)(const script::Table&)) {
    std::vector<std::string> texts;
    const script::Table attributes = tmpl ? tmpl.Sub("baseAttr") : script::Table();
    for (int i = 1; attributes && i <= attributes.Length(); ++i) texts.push_back(text(attributes.Sub(i)));
    return texts;
}

class UIHintArtifactChart final : public TreasureHint {
    struct Material : Scope {
        Member<Node> ndIcon{*this, "ndIcon"}, imgQuality{*this, "imgQuality"};
        Member<engine::Text> lbAmt{*this, "lbAmt"};
    };
    Member<engine::Text> lbMakes{*this, "lbMakes"};
    Members<Material> material{*this, "material"};
    EquipStars stars{*this};

    void onCreate(CallArgs args) override {  // the drawing's item template
        const script::Table item = args[0].AsTable(),
                            drawing = item ? Items().GetEquipChart(item.Int("param")) : script::Table();
        if (!drawing) return;
        ShowPiece(item);
        const int star = static_cast<int>(drawing.Int("star"));
        stars.Show(star, star);
        const script::Table row = Vendor().getVendorTmpl(drawing.Int("resId"));
        for (int i = 1; i <= material.Count(); ++i) {
            const Cost cost = row ? SynthesisPage::CostOf(row, i + 1) : Cost();
            const bool used = cost.type > 0 && cost.param > 0 && cost.value > 0;
            material[i].Root().SetVisible(used);
            if (used)
                Drops().SetDrop({cost.type, cost.param, cost.value}, {.icon = &*material[i].ndIcon,
                                                                      .amount = &*material[i].lbAmt,
                                                                      .quality = &*material[i].imgQuality,
                                                                      .keepsAmount = true});
        }
        const script::Table made = Items().GetEquipTemplate(drawing.Int("equipTmplId"));
        SetLocalString(*lbMakes, made ? made.Text("name") : "");
        ShowLines(lbAttr, BaseTexts(made, FullAttributeText));
    }
};

class UIHintArtifactEquip final : public TreasureHint {
    void onCreate(CallArgs args) override {  // the rune's item template
        const script::Table item = args[0].AsTable(),
                            symbol = Items().GetEquipSymbolExAttrTemplate(item.Int("param"));
        ShowPiece(item);
        std::vector<std::string> texts;
        for (int i = 1; symbol && i <= symbol.Sub("attr").Length(); ++i) {
            const script::Table entry = symbol.Sub("attr").Sub(i);
            const auto [text, description] = Items().GetEquipAttrTypeDescHtml(
                entry.Int("type"), entry.Int("param"), entry.Number("value"));
            texts.push_back(description.empty() ? text : description);  // a skill tells what it does
        }
        ShowLines(lbAttr, texts);
    }
};

class UIHintHeroArtifact final : public TreasureHint {
    Member<Node> lbRunes{*this, "lbRunes"};
    Members<RichText> lbRuneAttr{*this, "lbRuneAttr"};
    Member<Widget> btEquip{*this, "btEquip"}, btInlay{*this, "btInlay"};
    EquipStars stars{*this};

    void onCreate(CallArgs args) override {  // "equip" record, the hero who wears it
        const RecordPtr artifact = args[0].As<Record>(), hero = GetRecord("hero", args[1]["dataId"].Int());
        const script::Table tmpl = Items().GetEquipTemplate(artifact->Int("tmplId"));
        ShowPiece(tmpl);
        stars.Show(static_cast<int>(tmpl.Int("star")), static_cast<int>(tmpl.Int("star")));
        ShowLines(lbAttr, BaseTexts(tmpl, AttributeText));
        const std::vector<std::string> runes = InlaidTexts(artifact->dataId());
        lbRunes->SetVisible(!runes.empty());
        ShowLines(lbRuneAttr, runes);
        btEquip->OnClick([this, artifact, hero] {
            ChooseEquipment(HeroInfo(hero), treasureType, artifact);
            HideHint();
        });
        btInlay->OnClick([this, id = artifact->dataId()] {
            const int64_t needed = LogicGlobalDef.Int("EquipRand_BlackChartSmithLv");
            if (Forge().GetCurSmithLevel() < needed)
                return FloatMsg(GetDesc("需铁匠铺{1}级开启", needed), false);
            OpenFeature("bag.uitreasureaddrune", id);
            HideHint();
        });
    }
};

const ViewClass chart{"bag.uihintartifactchart",
                      {.layout = "ui/treasure/hint_equip_treasure_w.csb"},
                      Make<UIHintArtifactChart>};
const ViewClass rune{"bag.uihintartifactequip",
                     {.layout = "ui/treasure/hint_equip_treasure_a.csb"},
                     Make<UIHintArtifactEquip>};
const ViewClass worn{
    "bag.uihintheroartifact", {.layout = "ui/treasure/hint_equip_treasure.csb"}, Make<UIHintHeroArtifact>};

}  // namespace
