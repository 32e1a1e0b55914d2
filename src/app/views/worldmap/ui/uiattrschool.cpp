#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/deliveredart.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "config/lands.h"
#include "engine/button.h"
#include "message/lands.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

// Names of the attributes, and the icons to use where an attribute has no picture.
constexpr std::pair<const char*, const char*> attributes[] = {{"attack", "other/attack1"},
                                                              {"defence", "other/defence1"},
                                                              {"magic", "currency/skillExp"},
                                                              {"soldiers", "currency/soldierium"}};

// Here the player learns a permanent bonus for all heroes.
class UIAttrSchool final : public ViewBase {
    Maybe<Text> lbName{*this, "lbName"};
    Member<Node> ndBuildIcon{*this, "ndBuildIcon"}, ndAttrs{*this, "ndAttrs"};
    Member<Button> btClose{*this, "btClose"}, btInfo{*this, "btInfo"}, btLearn{*this, "btLearn"};
    std::string learned;  // e.g. "attack+5,magic+2", translated

    void onCreate(CallArgs args) override {  // args: building id
        const int64_t id = args[0].Int();
        const config::landplace building = Buildings().GetBuildingTmpl(id);
        if (!building) return CloseSecondaryView(*this);
        lbName->SetText(building.name());
        ShowBuildingPicture(*ndBuildIcon, id);
        ShowBonuses(Heroes().GetSchoolAttrTmpl(building.param()));
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        SetHintString(*btInfo, GetDesc("领主属性可对所有英雄进行加成"), *btInfo, HintSide::Down, 320);
        btLearn->OnClick([this, id] { Learn(id); });
    }

    void ShowBonuses(const script::Table& school) {
        RowNodes lines;
        for (const auto& [attribute, icon] : attributes) {
            const double bonus = school ? school.Number(attribute) : 0;
            if (bonus <= 0) continue;
            const ViewPtr line =
                AppStatic->createView("base.view.uiemptyview", "ui/worldmap/map_attrschool_node.csb");
            SetIcon(line->Part("ndIcon"), DeliveredOrDrawnIcon(std::string("feat/") + attribute, icon));
            SetLocalString(line->Part<Text>("lbDesc"), GetDesc(attribute), bonus);
            FindOrAddCenterNode(*ndAttrs).AddChild(line);
            lines.push_back(line.get());
            learned += (learned.empty() ? "" : ",") + GetDesc("{1}+{2}", GetDesc(attribute), bonus);
        }
        constexpr float apart = 80, smaller = 0.8f;
        CenterVisibleNodes(lines, 0, apart);
        if (lines.size() == std::size(attributes)) ndAttrs->SetScale(smaller);
    }

    void Learn(int64_t id) {
        AskServer(
            *this, request::Building_AttrSchoolCombat{.buildId = id},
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
