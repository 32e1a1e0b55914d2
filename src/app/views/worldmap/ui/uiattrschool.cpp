#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "engine/button.h"
#include "native/tags/lands.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

constexpr const char* attributes[] = {"attack", "defence", "magic", "soldiers"};

// The lord learns here what all his heroes can do better then.
class UIAttrSchool final : public ViewBase {
    struct Line : Scope {
        Member<Text> lbDesc{*this, "lbDesc"};
    };
    Members<Line> attr{*this, "attr"};  // in the order of the attributes
    Member<Text> lbName{*this, "lbName"};
    Member<Node> ndBuildIcon{*this, "ndBuildIcon"};
    Member<Button> btClose{*this, "btClose"}, btInfo{*this, "btInfo"}, btLearn{*this, "btLearn"};
    std::string learned;  // "attack+5,magic+2" in the player's words

    void onCreate(CallArgs args) override {  // the building's id
        const int64_t id = args[0].Int();
        const script::Table building = Buildings().GetBuildingTmpl(id);
        if (!building) return;
        lbName->SetText(building.Text("name"));
        ShowBuildingPicture(*ndBuildIcon, id);
        ShowBonuses(Heroes().GetSchoolAttrTmpl(building.Int("param")));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        SetHintString(*btInfo, GetDesc("领主属性可对所有英雄进行加成"), *btInfo, HintSide::Down, 320);
        btLearn->OnClick([this, id] { Learn(id); });
    }

    void ShowBonuses(const script::Table& school) {
        for (int i = 1; i <= attr.Count(); ++i) {
            const char* attribute = attributes[i - 1];
            const double bonus = school ? school.Number(attribute) : 0;
            attr[i].Root().SetVisible(bonus > 0);
            if (bonus <= 0) continue;
            SetLocalString(*attr[i].lbDesc, GetDesc(attribute), bonus);
            learned += (learned.empty() ? "" : ",") + GetDesc("{1}+{2}", GetDesc(attribute), bonus);
        }
    }

    void Learn(int64_t id) {
        AskServer(
            *this, MSG_TAG::Building_AttrSchoolCombat, {id},
            [this] {
                CloseSecondaryView(*this);
                FloatMsg(GetDesc("{1}{2}", GetDesc("领主"), learned), true);
            },
            [this] { CloseSecondaryView(*this); });
    }
};

const ViewClass attrSchoolView{"worldmap.ui.uiattrschool",
                               {.layout = "ui/worldmap/map_attrschool.csb", .popup = true},
                               Make<UIAttrSchool>};

}  // namespace
