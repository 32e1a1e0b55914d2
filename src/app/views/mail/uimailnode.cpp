#include "app/views/mail/uimailnode.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/layoutlook.h"
#include "app/controls/markup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/features.h"
#include "app/views/base/modelinits.h"
#include "app/views/mail/mailtime.h"
#include "app/views/worldmap/obstacle/treasure.h"
#include "base/files.h"
#include "engine/placement.h"
#include "message/alliance.h"
#include "message/mail.h"
#include "rules/economy/costmgr.h"
#include "rules/social/battlereport.h"
#include "rules/social/writtentext.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {
// Returns the mail's text. Texts from the system contain markup. Texts by players are shown as they were
// typed.
std::string MailText(const Record& mail) {
    const std::string& text = mail.Text("desc");
    const bool isTyped = MailKindOf(mail) == MailKind::Letter && LetterKindOf(mail) == LetterKind::Personal;
    return isTyped ? PlayerTextToMarkup(TranslateServerText(text)) : localization.GetRichDesc(text);
}
}  // namespace

void UIMailNode::onCreate(CallArgs) {
    constexpr float gap = 10;
    RowNodes sections{&*lbDesc, &*ndItems, &*lyBattle};
    for (int number : {1, 2})
        if (lyDrops.Has(number)) sections.push_back(&lyDrops[number].Root());
    StackInCell(sections, gap);
    EnsureWrapWidth(*lbDesc, 560);
    btTake->OnClick([this] { TakeAttachments(); });
    btDelete->OnClick([this] { Delete(); });
    btJoin->OnClick([this] { AcceptInvitation(); });
    btReply->OnClick([this] { OpenFeature("mail.uimailwrite", 1, mail_->Text("param")); });
}

void UIMailNode::onUpdate(const RecordPtr& mail) {
    mail_ = mail;
    const std::string icon = "mail/" + std::to_string(mail->Int("icon"));
    const bool isDrawn = base::TheFiles().Exists("icon/" + icon + ".png");
    ndIconBox->SetVisible(isDrawn);
    SetIcon(*ndIcon, isDrawn ? icon : "");
    lbName->SetText(localization.GetRichDesc(mail->Text("name")));
    MoveUpIfHidden(*lbName, *ndIconBox);
    lbDesc->SetText(MailText(*mail));
    lbTime->SetText(MailAge(mail->Int("time")));
    ShowAttachments();
    ShowBattle();
    ShowButtons();
}

// Shows what a battle yielded or, if it yielded nothing, what it cost.
void UIMailNode::ShowBattle() {
    const BattleReport report(mail_->dataId());
    const script::Table& battle = report.battle;
    DropList won = battle ? ReadDrops(battle.Sub("drops")) : DropList(), lost;
    if (battle && !battle.Has("drops")) lost = ReadDrops(battle.Sub("lostDrops"));
    for (Drop& drop : lost) drop.amount = -drop.amount;
    lyDrops[1].Show(won);
    lyDrops[1].lbTitle->SetText(GetDesc("获得资源："));
    lyDrops[2].Show(lost);
    lyDrops[2].lbTitle->SetText(GetDesc("损失资源："));
    ShowLosses(attackers_, "攻方损失", report.DeadSoldiers("atkDead"));
    ShowLosses(defenders_, "守方损失", report.DeadSoldiers("defDead"));
    lyBattle->SetVisible(attackers_ || defenders_);
}

void UIMailNode::ShowLosses(ViewPtr& panel, const char* title, const DropList& fallen) {
    if (fallen.empty()) return panel ? std::exchange(panel, nullptr)->RemoveFromParent() : void();
    if (!panel) {
        panel = AppStatic->createView("base.view.uiemptyview", "ui/mail/mail_inbox_battlelog_node.csb");
        panel->SetSize(panel->getResourceNode()->GetSize());
        panel->getResourceNode()->Place({.centerX = Length{}, .centerY = Length{}});
        FindOrAddColumn(*lyBattle).AddChild(panel);
        panel->Part<Text>("lbTitle").SetText(GetDesc(title));
    }
    ShowDropLine(panel->Part<Node>("ndDrops"), fallen);
}

void UIMailNode::ShowAttachments() {
    constexpr float gap = 6, scale = 0.8f;
    ShowCostLine(*ndItems, MailAttachments(*mail_), {.checksColour = false}, gap, scale);
    GrayNode(*ndItems, AttachmentStateOf(*mail_) == AttachmentState::Taken);
}

void UIMailNode::ShowButtons() {
    int64_t kind = MailKindOf(*mail_);
    bool letter = kind == MailKind::Letter, holds = kind == MailKind::Server || kind == MailKind::Reward;
    bool waiting = holds && AttachmentStateOf(*mail_) == AttachmentState::Waiting;
    btTake->SetVisible(waiting);
    btDelete->SetVisible(letter || (holds && !waiting));
    btReply->SetVisible(letter && LetterKindOf(*mail_) == LetterKind::Personal);
    btJoin->SetVisible(letter && LetterKindOf(*mail_) == LetterKind::Invitation);
}

void UIMailNode::TakeAttachments() {
    if (MailStatus(*mail_) != 0) return FloatMsg("已经领取附件", false);
    if (mail_->tag() == "dsmail")
        AskServer(request::Mail_DsTake{.dsmailId = mail_->dataId()});
    else
        AskServer(request::Mail_Take{.mailId = mail_->dataId()});
    for (const Cost& cost : MailAttachments(*mail_))
        AnimaTreasure({cost.type, cost.param, cost.value}, *ndItems);
}

void UIMailNode::Delete() {
    if (IsHastyTap("delete")) return;
    if (mail_->tag() == "dsmail") return AskServer(request::Mail_DsDelete{.dsmailId = mail_->dataId()});
    AskServer(request::Mail_Delete{.kind = MailKindOf(*mail_), .mailId = mail_->dataId()});
}

// Accepts an invitation to an alliance. The mail's `param` is the alliance's id and the letter's.
void UIMailNode::AcceptInvitation() {
    if (IsHastyTap()) return;
    const std::string& text = mail_->Text("param");
    size_t comma = text.find(',');
    if (comma == std::string::npos || text.find(',', comma + 1) != std::string::npos) return;
    AskServer(request::Guild_Join{.playerId = PlayerId(),
                                  .guildId = std::atoll(text.c_str()),
                                  .mailId = std::atoll(text.c_str() + comma + 1)},
              [] { FloatMsg("您已加入联盟", true); });
}

namespace {
const ViewClass mailNodeView{
    "mail.uimailnode", {.layout = "ui/mail/mail_inbox_announce.csb"}, Make<UIMailNode>};
}
