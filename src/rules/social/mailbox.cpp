#include "rules/social/mailbox.h"

#include <algorithm>
#include <tuple>

#include "record/mail.h"
#include "rules/economy/droptypes.h"
#include "rules/social/mailexparam.h"

namespace {

enum StatusBit : int64_t { Taken = 1, Deleted = 4 };
// Flag in a mail's type: the attachments have already been given and are only shown.
constexpr int64_t onlyShown = 1;

PtrTo<record::dsmailstatus> ServerMailStatus(const Record& mail) {
    return OneRecord<record::dsmailstatus>({.mailId = mail.dataId(), .mailPlayerId = PlayerId()});
}

}  // namespace

int64_t MailKindOf(const Record& mail) { return mail.Int("type") & 0xff; }
int64_t LetterKindOf(const Record& mail) { return std::max<int64_t>(1, mail.Int("type") >> 8 & 0xff); }

bool IsSummary(const Record& mail) { return mail.tag() != "dsmail" && !mail.Text("exTag").empty(); }

int64_t MailKindOfTab(int tab) { return tab == 1 ? static_cast<int64_t>(MailKind::Reward) : tab; }

RecordList MailsOfTab(int tab) {
    RecordList mails;
    for (const auto& mail : AllRecords<record::mail>())
        if (MailKindOf(*mail) == MailKindOfTab(tab)) mails.push_back(mail);
    if (tab == 1)
        for (const auto& mail : AllRecords<record::dsmail>())
            if (!(MailStatus(*mail) & Deleted)) mails.push_back(mail);
    if (tab == MailKind::Report)
        for (const auto& summary : AllRecords<record::tempmail>({.type = MailKind::Report}))
            mails.push_back(summary);
    auto order = [](const RecordPtr& mail) {
        constexpr int64_t first = -100;
        int64_t status = mail->tag() == "tempmail" ? first : IsSummary(*mail) ? 0 : MailStatus(*mail);
        return std::tuple(status, -mail->Int("time"), -mail->Int("sortId"), -mail->dataId());
    };
    std::stable_sort(mails.begin(), mails.end(),
                     [&](const RecordPtr& a, const RecordPtr& b) { return order(a) < order(b); });
    return mails;
}

int64_t OldestMail(const RecordList& mails) {
    const Record* oldest = nullptr;
    auto age = [](const Record& mail) { return std::pair(mail.Int("time"), mail.dataId()); };
    for (const RecordPtr& mail : mails)
        if (mail->tag() == "mail" && (!oldest || age(*mail) < age(*oldest))) oldest = mail.get();
    return oldest ? oldest->dataId() : 0;
}

bool HasNewMail(int64_t kind) {
    const auto seen = OneRecord<record::playermail>({.type = kind});
    return seen && seen->curMailId() != seen->lastMailId();
}

PtrsTo<record::mailitem> MailItems(const Record& mail) {
    const record::mailitem::Fields own{.mailId = mail.dataId()};
    return AsKind<record::mailitem>(AllRecords(mail.tag() + "item", own));
}

CostList MailAttachments(const Record& mail) {
    CostList costs;
    for (const auto& item : MailItems(mail)) costs.emplace_back(item->type(), item->param(), item->value());
    return costs;
}

int64_t MailStatus(const Record& mail) {
    if (mail.tag() != "dsmail") return mail.Int("status");
    const auto status = ServerMailStatus(mail);
    return status ? status->status() : 0;
}

AttachmentState AttachmentStateOf(const Record& mail) {
    CostList costs = MailAttachments(mail);
    if (mail.Int("type") >> 16 & onlyShown) return AttachmentState::OnlyShown;
    bool worth = std::any_of(costs.begin(), costs.end(),
                             [](const Cost& cost) { return cost.value > 0 || cost.type == DROP_TYPE::Hero; });
    int64_t status = MailStatus(mail);
    if (!worth && status == 0) return AttachmentState::None;
    return status & Taken ? AttachmentState::Taken : AttachmentState::Waiting;
}

script::Table GetMailExParam(int64_t mailId) {
    script::Table merged;
    for (const auto& piece : AllRecords<record::mailexitemparam>({.mailId = mailId}))
        merged = ReadMailExParam(piece->val(), merged);
    return merged;
}
