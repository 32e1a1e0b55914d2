#include "app/views/mail/uimailnodetempmail.h"

#include "app/controls/askserver.h"
#include "app/views/base/features.h"
#include "app/views/mail/mailtime.h"
#include "message/mail.h"
#include "rules/social/battlesummary.h"

void UIMailNodeTempMail::onCreate(CallArgs) {
    btDetail->OnClick([this] { OpenDetail(); });
}

void UIMailNodeTempMail::onUpdate(const RecordPtr& summary) {
    summary_ = summary;
    lbName->SetText(localization.GetRichDesc(summary->Text("name")));
    lbDesc->SetText(localization.GetRichDesc(summary->Text("desc")));
    lbTime->SetText(MailAge(summary->Int(summary->tag() == "tempmail" ? "refreshTime" : "time")));
    const int64_t result = summary->tag() == "mail" ? summary->Int("status") : 0;
    ShowResult(lbResult, result);
    lbFighting->SetVisible(result == 0);
    const SummaryTotals totals(*summary);
    lyDrops[1].Show(totals.gains);
    lyDrops[2].Show(totals.losses);
    lbNoLosses->SetVisible(totals.losses.empty());
}

void UIMailNodeTempMail::OpenDetail() {
    AskServer(*this, request::Mail_Detail{.exTag = summary_->Text("exTag")},
              [summary = summary_] { OpenFeature("mail.uimaildetail", summary); });
}

namespace {
const ViewClass mailNodeTempMailView{
    "mail.uimailnodetempmail", {.layout = "ui/mail/mail_inbox_battlefield.csb"}, Make<UIMailNodeTempMail>};
}
