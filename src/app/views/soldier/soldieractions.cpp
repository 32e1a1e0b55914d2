// Handlers for the buttons on a soldier type's screen.
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/recordwait.h"
#include "app/models/askforpayment.h"
#include "app/views/base/features.h"
#include "app/views/soldier/soldierentry.h"
#include "app/views/soldier/soldierlook.h"
#include "app/views/soldier/uisoldiermain.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

using namespace engine;
using script::Table;

void UISoldierMain::ExplainAttribute(int row) {
    auto tmpl = TemplateOf(soldierData);
    Node& node = soldierAttr[row].Root();
    if (row == 5) {
        if (std::string feature = tmpl.effectDesc(); !feature.empty())
            HintTitleString(GetDesc("士兵特色"), feature, node, 270);
        return;
    }
    static const char* const words[] = {"生命", "攻击", "防御", "伤害", "", "类型", "速度", "种族"};
    const std::string key = std::string("兵种") + words[row - 1];
    const bool ofItsKind = row == 6 || row == 8;  // type and race: the text's key depends on the soldier
    ExplainSoldierAttribute(node, ofItsKind ? GetDesc(key, tmpl) : key);
}

void UISoldierMain::OpenUpgrade(const char* view) {
    OpenFeature(view, MergeInfo({soldierData, TemplateOf(soldierData)}));
}

void UISoldierMain::ResetLevelOrStar(bool level) {
    auto tmpl = TemplateOf(soldierData);
    bool isRaised =
        level ? soldierData["level"].Int() > tmpl.initLv(1) : soldierData["star"].Int() > tmpl.initStar();
    if (!isRaised) return FloatMsg(level ? "该兵种无需重置等级" : "该兵种无需重置星级", false);
    if (!IsResetOpen()) return FloatMsg("功能暂未开启", false);
    AppStatic->createView("soldier.uisoldierreset", soldierData, level ? 1 : 0);
}

void UISoldierMain::Unlock() {
    auto tmpl = TemplateOf(soldierData);
    if (!AskForPayment({DROP_TYPE::Item, tmpl.itemid(), static_cast<double>(tmpl.amount())})) return;
    AskServer(*this, request::Soldier_Buy{.tmplId = soldierData["tmplId"].Int()},
              [this, id = soldierData["tmplId"].Int()] {
                  const auto isOwned = [id] {
                      const auto type = OneRecord<record::soldier>({.tmplId = id});
                      return type && type->level() > 0;
                  };
                  AwaitRecords(isOwned, WeakCallback([this] { onUpdateInfo(soldierData); }));
              });
}
