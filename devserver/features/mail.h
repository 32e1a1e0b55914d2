// Mails to a lord: letters, rewards and reports. The player may be offline.
#pragma once
#include "devserver/server.h"
#include "record/names/mail.h"
#include "rules/economy/droptypes.h"
#include "rules/social/mailbox.h"

namespace dev {

struct Mail {
    int64_t kind = MailKind::Reward;
    std::string name, text;  // markup; Markup() writes texts that each client shows in its own language
    std::string param = {};  // in letters: the sender's name, or the alliance that invites
    int64_t sort = 0;  // in letters: a LetterKind
    DropList gifts = {};
    std::string battle = {};  // in reports: the battle's record, written with Serialize
    std::string fights = {};  // in summaries: the tag that connects a summary with its fights
    int64_t status = 0;  // in summaries: the result
};
record::mail& Send(Lord& lord, const Mail& mail);
// Sends rewards that were earned but not claimed when an event ended. Sends nothing if there are none.
void MailUnclaimedRewards(Lord& lord, const std::string& event, const std::vector<DropList>& rewards);
void RemoveMail(Lord& lord, record::mail& mail);

// The request with which a player writes to another one.
TqrNetMsg LetterTo(const std::string& name, const std::string& text);

}  // namespace dev
