#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/askforpayment.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/base/modelinits.h"
#include "app/views/base/soldierwidgets.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "engine/button.h"
#include "message/soldiers.h"
#include "rules/economy/costmgr.h"

using namespace engine;
using script::Value;

namespace {

// Upgrades a soldier type by one level. All soldiers that are trained afterwards have the new level.
class UISoldierUpLv final : public ViewBase {
    struct Attribute : Scope {
        Member<Text> attrVal{*this, "attrVal"}, attrNext{*this, "attrNext"};
    };
    Member<Node> modelNode{*this, "modelNode"}, costNode{*this, "costNode"};
    Member<Widget> modelTouch{*this, "modelTouch"};
    Members<Node> pinzhi{*this, "pinzhi"}, soldierStar{*this, "soldierStar"};
    Member<Text> soldierName{*this, "soldierName"}, labelUpLv{*this, "labelUpLv"},
        lbSubLevel{*this, "lbSubLevel"}, lbErrDesc{*this, "lbErrDesc"};
    Maybe<Text> labelLevel{*this, "labelLevel"}, labelStar{*this, "labelStar"};
    Members<Attribute> soldierAttr{*this, "soldierAttr"};
    Member<Button> btUpgrade{*this, "btUpgrade"}, btClose{*this, "btClose"};
    Value soldier;

    void onCreate(CallArgs args) override {  // args: soldier
        soldier = args[0];
        auto tmpl = TemplateOf(soldier);
        int64_t tmplId = soldier["tmplId"].Int(), level = soldier["level"].Int();
        pinzhi.ShowOnly(tmpl.grade(1));
        SetSoldierModel(*modelNode, tmpl.resid(), &*modelTouch);
        soldierName->SetText(tmpl.name());
        if (labelLevel) SetSoldierLevelTag(tmplId, level, {.whole = &*labelLevel});
        if (labelStar) labelStar->SetText(soldier["star"].Text());
        ShowSoldierStars(soldierStar, soldier["star"].Int());
        SetSoldierLevelTag(tmplId, level + 1, {&*labelUpLv, &*lbSubLevel});
        ShowAttributes();
        ShowPrices(*costNode, NextLevelPrice(soldier));

        bool allowed = IsLevelAllowed(level + 1);
        btUpgrade->SetVisible(allowed);
        costNode->SetVisible(allowed);
        lbErrDesc->SetVisible(!allowed);
        SetLocalString(*lbErrDesc, Soldiers().GetSoldierNeedBarrack(level + 1));
        btUpgrade->OnClick([this] { Upgrade(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        RegisterGuidePlace(*this, "rise", [this, allowed, price = NextLevelPrice(soldier)](int64_t) {
            return allowed && CostMgr::CanPay(price) ? GuidePlace{btUpgrade->Self()} : GuidePlace{};
        });
    }

    void ShowAttributes() {
        static const char* const keys[] = {"兵种生命", "兵种攻击", "兵种防御", "兵种伤害"};
        std::vector<std::string> now = SoldierAttributeTexts(soldier, 0),
                                 next = SoldierAttributeTexts(soldier, 1);
        for (int i = 1; i <= HideUnusedAndCountUsed(soldierAttr, std::size(keys)); ++i) {
            auto index = static_cast<size_t>(i - 1);
            SetLocalString(*soldierAttr[i].attrVal, now[index]);
            SetLocalString(*soldierAttr[i].attrNext, next[index]);
            soldierAttr[i].RootAs<Widget>().OnClick(
                [this, i, index] { ExplainSoldierAttribute(soldierAttr[i].Root(), keys[index]); });
        }
    }

    void Upgrade() {
        if (!AskForPayment(NextLevelPrice(soldier))) return;
        if (!IsLevelAllowed(soldier["level"].Int() + 1)) return FloatMsg("兵营等级不足", false);
        AskServer(*this, request::Soldier_LevelUpgrade{.tmplId = soldier["tmplId"].Int()},
                  [this, former = soldier["level"].Int()] {
                      CelebrateSoldier(soldier, RaisedBy::Level, former);
                      CloseSecondaryView(*this);
                  });
    }
};

const ViewClass soldierUpLvView{
    "soldier.uisoldieruplv", {.layout = "ui/soldier/solider_lvup.csb", .popup = true}, Make<UISoldierUpLv>};

}  // namespace
