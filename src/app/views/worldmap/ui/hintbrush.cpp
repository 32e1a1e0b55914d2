#include "app/controls/binding.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "base/log.h"
#include "record/world.h"
#include "rules/records/records.h"
#include "rules/world/brushmgr.h"

namespace {

// A tower that is fought stage by stage.
class HintBrush final : public HintCommonBuilding {
  public:
    HintBrush() : HintCommonBuilding("worldmap.ui.uibrush") {}

  private:
    // Missing in layouts that show the table's own texts instead of these parts.
    Maybe<engine::Text> lbStages{*this, "lbStages"};
    Maybe<engine::Node> ndEnemyDesc{*this, "ndEnemyDesc"}, ndEnemyInfo{*this, "ndEnemyInfo"};

    void ShowDesc(bool isHeld) override {
        const script::Table stages = GetManager<BrushMgr>().GetBrushTmpl(tmpl.param());
        if (!stages) return printMismatch("can't find brush template %d", tmpl.param());
        const auto passed = OneRecord<record::brush>({.buildId = id});
        const bool isGuarded = tmpl.monsterId() > 0 && !OneRecord<record::building>({.tmplId = id});
        ndEnemyDesc->SetVisible(isGuarded);
        ndEnemyInfo->SetVisible(isGuarded);
        lbStages->SetVisible(isHeld);
        SetLocalString(*lbStages, passed ? passed->passLv() : 0, stages.Length());
        const Guards guards = GuardsOf(tmpl).value_or(Guards());
        UpdateComponent(*this, "bTmpl",
                        MergeInfo({tmpl, script::Table::New({{"monsterLv", guards.level},
                                                             {"monsterTeamNum", guards.teams}})}));
        UpdateComponent(*this, "tmpl", stages);
        UpdateComponent(*this, "data", OneRecord<record::building>({.tmplId = id}));
    }
};

const ViewClass hintBrushView{
    "worldmap.ui.hintbrush", {.layout = "ui/worldmap/hint_brush.csb"}, Make<HintBrush>};

}  // namespace
