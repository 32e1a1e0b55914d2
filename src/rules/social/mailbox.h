// The player's mail: the mails in each tab of the mailbox, and their attachments.
#pragma once
#include "record/names/mail.h"
#include "rules/economy/cost.h"
#include "rules/records/records.h"

namespace MailKind {
// Server-wide mails are "dsmail" records, all others are "mail" records.
enum : int64_t { Server = 1, Report, Reward, Letter };
}  // namespace MailKind
namespace LetterKind {
enum : int64_t { Personal = 1, Invitation };
}

int64_t MailKindOf(const Record& mail);
int64_t LetterKindOf(const Record& mail);
// True for a mail that summarises many fights, or a "tempmail", which the server keeps up to date.
bool IsSummary(const Record& mail);

constexpr int mailTabs = 4;
// Tab 1 lists server-wide mails and rewards. Any other tab lists the kind with its number.
int64_t MailKindOfTab(int tab);
RecordList MailsOfTab(int tab);  // unread mails first, then newest first
// Id for requesting older mails from the server; 0 if the list has none.
int64_t OldestMail(const RecordList& mails);
bool HasNewMail(int64_t kind);

PtrsTo<record::mailitem> MailItems(const Record& mail);  // of a "mail", "dsmail" or "tempmail"
CostList MailAttachments(const Record& mail);
int64_t MailStatus(const Record& mail);  // 0 for a new mail
enum class AttachmentState { None, Waiting, Taken, OnlyShown };
AttachmentState AttachmentStateOf(const Record& mail);

// The mail's structured data, merged from its pieces; null if there is none.
script::Table GetMailExParam(int64_t mailId);
