#include "app/controls/binding.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "base/log.h"
#include "rules/records/records.h"
#include "rules/world/brushmgr.h"

namespace {

// A tower that is fought up stage by stage.
class HintBrush final : public HintCommonBuilding {
  public:
    HintBrush() : HintCommonBuilding("worldmap.ui.uibrush") {}

  private:
    Member<engine::Text> lbStages{*this, "lbStages"};

    void ShowDesc(bool isHeld) override {
        const script::Table stages = GetManager<BrushMgr>().GetBrushTmpl(tmpl.Int("param"));
        if (!stages) return printMismatch("can't find brush template %d", tmpl.Int("param"));
        const RecordPtr passed = OneRecord("brush", {{"buildId", id}});
        lbStages->SetVisible(isHeld);
        SetLocalString(*lbStages, passed ? passed->Int("passLv") : 0, stages.Length());
        UpdateComponent(*this, "bTmpl", tmpl);
        UpdateComponent(*this, "tmpl", stages);
        UpdateComponent(*this, "data", OneRecord("building", {{"tmplId", id}}));
    }
};

const ViewClass hintBrushView{
    "worldmap.ui.hintbrush", {.layout = "ui/worldmap/hint_brush.csb"}, Make<HintBrush>};

}  // namespace
