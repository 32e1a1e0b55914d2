#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "app/views/worldmap/ui/buildinghints.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "config/lands.h"
#include "rules/hero/heroattributes.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

// A school, where the player learns a permanent bonus for all heroes.
class HintAttrSchool final : public HintCommonBuilding {
  public:
    HintAttrSchool() : HintCommonBuilding("worldmap.ui.uiattrschool", "ui/worldmap/hint_attrschool.csb") {}

  private:
    Members<Text> labelAttr{*this, "labelAttr"};
    Member<Node> ndLearned{*this, "ndLearned"};

    void ShowDesc(bool isHeld) override {
        HeroManager& heroes = GetManager<HeroManager>();
        const config::school school = heroes.GetSchoolAttrTmpl(tmpl.param());
        constexpr float apart = 29;
        int line = 0, shown = 0;
        for (const char* attribute : heroAttributes) {
            Text& label = labelAttr[++line];
            const double bonus = school.Number(attribute);
            label.SetVisible(bonus > 0);
            if (bonus <= 0) continue;
            SetLocalString(label, GetDesc(attribute), bonus);
            if (!IsPlacedByParent(label))
                label.SetPosition(label.Position().x, -apart * static_cast<float>(shown));
            ++shown;
        }
        const bool isLearned = isHeld && heroes.HasVisitAttrSchool(tmpl.param());
        ndLearned->SetVisible(isLearned);
        SetActionTitle(*btnVisit, GetDesc("特训"));
        if (isLearned) btnVisit->SetVisible(false);
    }
};

const ViewClass hintAttrSchoolView{"worldmap.ui.hintattrschool", {}, Make<HintAttrSchool>};

}  // namespace
