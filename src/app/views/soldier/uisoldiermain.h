// The page of one soldier type: its figure, attributes, skills and upgrades. Arrows and swipes lead to
// the other types in its list.
#pragma once
#include "app/controls/tableviewutil.h"
#include "app/views/soldier/skilltabs.h"
#include "config/soldiers.h"
#include "engine/button.h"
#include "engine/text.h"
#include "packages/mvc/viewbase.h"
#include "rules/economy/cost.h"

class UISoldierMain final : public ViewBase {
  public:
    void onUpdateInfo(const script::Value& entry);
    void swapToSoldierTmpl(int64_t tmplId);
    void onUpdate();
    void showEffectTab(int tab) { tabs_->Show(tab); }
    void refreshUnite() { tabs_->ShowUniteSkills(); }

  private:
    struct Attribute : Scope {
        Member<engine::Text> attrVal{*this, "attrVal"};
        Maybe<engine::Node> nodeIcon{*this, "nodeIcon"};
        Maybe<engine::Button> btHint{*this, "btHint"};
    };
    void onCreate(CallArgs args) override;
    script::Value ScriptGet(std::string_view name) override;

    void ShowFigure(const config::soldiertype& tmpl);
    void ShowAttributes(const config::soldiertype& tmpl);
    void ShowStars(const config::soldiertype& tmpl);
    void CelebrateStar(int star);
    void ShowUpgradeButtons();
    void ShowResetButtons(const config::soldiertype& tmpl);
    void ShowHowToGet(const config::soldiertype& tmpl);
    void ExplainAttribute(int row);
    void OpenUpgrade(const char* view);
    void ResetLevelOrStar(bool level);
    void Unlock();

    Member<engine::Node> modelNode{*this, "modelNode"}, ndReset{*this, "ndReset"},
        ndObtain{*this, "ndObtain"}, ndUnlock{*this, "ndUnlock"}, ndItem{*this, "ndItem"},
        unlockDot{*this, "unlockDot"};
    Member<engine::Widget> modelTouch{*this, "modelTouch"};
    Member<engine::Text> soldierName{*this, "soldierName"}, labelLevel{*this, "labelLevel"},
        lbSubLevel{*this, "lbSubLevel"}, lbReserve{*this, "lbReserve"}, lbFormer{*this, "lbFormer"},
        lbReset{*this, "lbReset"}, lbObtain{*this, "lbObtain"}, lbItemAmount{*this, "lbItemAmount"};
    Maybe<engine::Text> labelStar{*this, "labelStar"};
    Members<Attribute> soldierAttr{*this, "soldierAttr"};
    Members<engine::Node> soldierStar{*this, "soldierStar"}, gradeBadge{*this, "gradeBadge"},
        gradeRibbon{*this, "gradeRibbon"}, ndTypeAttr{*this, "ndTypeAttr"};
    Member<engine::Button> btnUpLv{*this, "btnUpLv"}, btnUpStar{*this, "btnUpStar"},
        btResetLv{*this, "btResetLv"}, btResetStar{*this, "btResetStar"}, btUnlock{*this, "btUnlock"},
        btSwapLeft{*this, "btSwapLeft"}, btSwapRight{*this, "btSwapRight"};
    Member<engine::Node> lyTableview{*this, "lyTableview"}, lyTableviewUnite{*this, "lyTableviewUnite"};
    Members<engine::Button> effectTab{*this, "effectTab"};

    script::Value soldierData;
    ListRows allSoldier;
    int64_t lastSoldierId = 0;
    int lastSoldierStar = 0;
    engine::Node* sparkling_ = nullptr;
    std::optional<SkillTabs> tabs_;
};
