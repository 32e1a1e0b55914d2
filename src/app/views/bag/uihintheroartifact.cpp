#include "app/controls/feedback.h"
#include "app/views/bag/equipstars.h"
#include "app/views/bag/equiptexts.h"
#include "app/views/bag/treasurehint.h"
#include "app/views/base/features.h"
#include "app/views/hero/heroequipment.h"
#include "config/equipment.h"
#include "record/army.h"
#include "record/goods.h"
#include "rules/economy/forgemanager.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

using namespace engine;

namespace {

class UIHintHeroArtifact final : public TreasureHint {
    Member<Node> lbRunes{*this, "lbRunes"};
    Members<RichText> lbRuneAttr{*this, "lbRuneAttr"};
    Member<Widget> btEquip{*this, "btEquip"}, btInlay{*this, "btInlay"};
    EquipStars stars{*this};

    void onCreate(CallArgs args) override {  // "equip" record, the hero wearing it
        const auto artifact = RecordArgument<record::equip>(args, 0);
        const auto hero = GetRecord<record::hero>(args[1]["dataId"].Int());
        const config::equipment tmpl = Items().GetEquipTemplate(artifact->tmplId());
        ShowPiece(tmpl);
        stars.Show(tmpl.star(), tmpl.star());
        ShowLines(lbAttr, AttributeTexts(tmpl.baseAttr(), AttributeText));
        const std::vector<std::string> runes = InlaidRuneTexts(artifact->dataId());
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

const ViewClass hintHeroArtifactView{
    "bag.uihintheroartifact", {.layout = "ui/treasure/hint_equip_treasure.csb"}, Make<UIHintHeroArtifact>};

}  // namespace
