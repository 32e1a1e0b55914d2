// Letters, rewards and reports to a lord, whether he is there or not.
#pragma once
#include "devserver/server.h"
#include "rules/economy/droptypes.h"
#include "rules/social/mailbox.h"

namespace dev {

struct Mail {
    int64_t kind = MailKind::Reward;
    std::string name, text;      // markup: Markup() writes what each client reads in his own language
    std::string param = {};      // of letters: who wrote, or the alliance that invites
    int64_t sort = 0;            // of letters: LetterKind
    DropList gifts = {};
    std::string battle = {};     // a report's record, written with Serialize
    std::string fights = {};     // a summary's mark: its details have it too
    int64_t status = 0;          // of summaries: the result
};
Row& Send(Lord& lord, const Mail& mail);
// What he had reached but not taken when an event ended; no letter when there is nothing.
void SendForgotten(Lord& lord, const std::string& event, const std::vector<DropList>& rewards);
void RemoveMail(Lord& lord, Row& mail);

}  // namespace dev
