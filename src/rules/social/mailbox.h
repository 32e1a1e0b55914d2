// The player's mail: what each tab of the mailbox lists, and what a mail carries.
#pragma once
#include "rules/economy/cost.h"
#include "rules/records/records.h"

namespace MailKind {
enum : int64_t {
    Server = 1,
    Report,
    Reward,
    Letter
};  // server-wide mails are "dsmail" records, all others "mail"
}
namespace LetterKind {
enum : int64_t { Personal = 1, Invitation };
}

int64_t MailKindOf(const Record& mail);
int64_t LetterKindOf(const Record& mail);
// Of many fights: a mail, or a "tempmail" that the server keeps up to date
bool IsSummary(const Record& mail);

constexpr int mailTabs = 4;
// Tab 1 lists server-wide mails and rewards, each other tab the kind of its number.
int64_t MailKindOfTab(int tab);
RecordList MailsOfTab(int tab);                   // unread ones first, then the newest
int64_t OldestMail(const RecordList& mails);      // from where the server goes on; 0 without any
bool HasNewMail(int64_t kind);

CostList MailAttachments(const Record& mail);
int64_t MailStatus(const Record& mail);  // 0: untouched
enum class Attached { None, Waiting, Taken, OnlyShown };
Attached AttachedState(const Record& mail);

// The mail's structured data, merged from its pieces; no table without any.
script::Table GetMailExParam(int64_t mailId);
