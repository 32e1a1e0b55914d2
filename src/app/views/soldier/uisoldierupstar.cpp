#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/musicutil.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/models/askforpayment.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "config/skills.h"
#include "engine/button.h"
#include "message/soldiers.h"
#include "rules/army/skillmanager.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

// Upgrades a soldier type by one star. Shows the type before and after.
class UISoldierUpStar final : public ViewBase {
    Member<Node> modelNode{*this, "modelNode"}, nextModelNode{*this, "nextModelNode"},
        costNode{*this, "costNode"}, skIcon{*this, "skIcon"};
    Member<Widget> modelTouch{*this, "modelTouch"}, nextModelTouch{*this, "nextModelTouch"},
        nodeSkill{*this, "nodeSkill"};
    Members<Node> pinzhi{*this, "pinzhi"}, nextPinzhi{*this, "nextPinzhi"}, soldierStar{*this, "soldierStar"},
        nextSoldierStar{*this, "nextSoldierStar"};
    Member<Text> soldierName{*this, "soldierName"}, nextSoldierName{*this, "nextSoldierName"},
        labelLevel{*this, "labelLevel"}, nextLabelLevel{*this, "nextLabelLevel"}, skName{*this, "skName"},
        lbErrDesc{*this, "lbErrDesc"}, costLabel{*this, "costLabel"};
    Maybe<Text> labelStar{*this, "labelStar"}, nextLabelStar{*this, "nextLabelStar"};
    Member<Button> btUpgrade{*this, "btUpgrade"}, btClose{*this, "btClose"};
    Value soldier;

    struct Side {
        Node& model;
        Widget& touch;
        const Members<Node>&grades, &stars;
        Text &name, &level;
        const Maybe<Text>& star;
    };

    void onCreate(CallArgs args) override {  // args: soldier
        soldier = args[0];
        int64_t star = soldier["star"].Int();
        ShowSide({*modelNode, *modelTouch, pinzhi, soldierStar, *soldierName, *labelLevel, labelStar}, star);
        ShowSide({*nextModelNode, *nextModelTouch, nextPinzhi, nextSoldierStar, *nextSoldierName,
                  *nextLabelLevel, nextLabelStar},
                 star + 1);
        ShowSkill(SkillOfStar(soldier, star + 1));
        ShowPrice();

        bool allowed = IsStarAllowed(star + 1);
        btUpgrade->SetVisible(allowed);
        costNode->SetVisible(allowed);
        costLabel->SetVisible(allowed);
        lbErrDesc->SetVisible(!allowed);
        SetLocalString(*lbErrDesc, Soldiers().GetSoldierStarNeedBarrack(star + 1));
        btUpgrade->OnClick([this] { Upgrade(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
    }

    void ShowSide(const Side& side, int64_t star) {
        auto tmpl = TemplateOf(soldier);
        side.grades.ShowOnly(tmpl.grade(1));
        SetSoldierModel(side.model, tmpl.resid(), &side.touch);
        side.name.SetText(tmpl.name());
        SetSoldierLevelTag(soldier["tmplId"].Int(), soldier["level"].Int(), {.whole = &side.level});
        if (side.star) side.star->SetText(std::to_string(star));
        ShowSoldierStars(side.stars, star);
    }

    // Places the price at the right end of its row, and the label to the left of the price.
    void ShowPrice() {
        constexpr float apart = 18;
        CostList price = NextStarPrice(soldier);
        std::ranges::reverse(price);
        const auto line = New<Node>();
        costNode->AddChild(line);
        line->SetPosition(costNode->GetSize().width - ShowCostLine(*line, price, {}, apart), 0);
        const float end = costLabel->Parent()->ToLocal(line->ToWorld({})).x - apart / 2;
        costLabel->SetPosition(costLabel->Position() + Vec2{end - costLabel->Box().Right(), 0});
    }

    void ShowSkill(const config::skill& skill) {
        nodeSkill->SetVisible(static_cast<bool>(skill));
        if (!skill) return;
        skName->SetText(skill.name());
        SetIcon(*skIcon, "skill/" + skill.icon());
        nodeSkill->OnClick([this, skill] {
            AppStatic->createViewAs<HintBase>("hint.hintskill", skill, 1)
                ->ShowBeside(*nodeSkill, HintSide::Right);
        });
    }

    void Upgrade() {
        if (!AskForPayment(NextStarPrice(soldier))) return;
        if (!IsStarAllowed(soldier["star"].Int() + 1)) return FloatMsg("兵营等级不足", false);
        AskServer(*this, request::Soldier_StarUpgrade{.tmplId = soldier["tmplId"].Int()},
                  [this, former = soldier["star"].Int()] {
                      PlayEffect("audio/sound/soldier/upstar.mp3");
                      CelebrateSoldier(soldier, RaisedBy::Star, former);
                      CloseSecondaryView(*this);
                  });
    }
};

const ViewClass soldierUpStarView{"soldier.uisoldierupstar",
                                  {.layout = "ui/soldier/solider_starup.csb", .popup = true},
                                  Make<UISoldierUpStar>};

}  // namespace
