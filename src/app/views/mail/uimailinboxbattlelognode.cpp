#include "app/views/mail/uimailinboxbattlelognode.h"

#include "app/controls/feedback.h"
#include "app/models/combat/combatmanager.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/mail/mailtime.h"
#include "rules/economy/dropmanager.h"
#include "rules/social/battlereport.h"
#include "rules/tables/localization.h"

using namespace engine;

void UIMailinboxBattlelogNode::onCreate(CallArgs) {
    btReplay->OnClick([this] { Replay(); });
}

void UIMailinboxBattlelogNode::onUpdate(const RecordPtr& mail) {
    mail_ = mail;
    const BattleReport report(mail->dataId());
    ShowResult(lbResult, report.won ? BattleResult::Won : BattleResult::Lost);
    lbName->SetText(localization.GetRichDesc(mail->Text("name")));
    lbDesc->SetText(localization.GetRichDesc(mail->Text("desc")));
    lbTime->SetText(MailAge(mail->Int("time")));
    lbResources->SetText(GetDesc(report.defended ? "损失资源：" : "获得资源："));
    lyResources->SetVisible(!report.resources.empty());
    ShowDropLine(*ndResources, report.resources);
    for (int i = 1; i <= lyLosses.Count(); ++i) {
        auto team = static_cast<size_t>(i - 1);
        lyLosses[i].Show(team < report.losses.size() ? report.losses[team] : DropList());
    }
    lbNoLosses->SetVisible(report.losses.empty());
}

void UIMailinboxBattlelogNode::Replay() {
    const BattleReport report(mail_->dataId());
    if (!report.CanReplay()) return FloatMsg("无回放", false);
    Combats().PlayCombatCamera(report.battle);
}

namespace {
const ViewClass mailinboxBattlelogNodeView{"mail.uimailinboxbattlelognode",
                                           {.layout = "ui/mail/mail_battle_node.csb"},
                                           Make<UIMailinboxBattlelogNode>};
}
