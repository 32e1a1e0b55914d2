#include "app/models/pushedline.h"

#include "app/controls/app.h"
#include "app/models/screens.h"
#include "native/netmsg.h"
#include "rules/social/battlereport.h"
#include "rules/social/mailbox.h"
#include "rules/tables/config.h"
#include "rules/tables/localization.h"

namespace {

void ShowRaidLoot() {
    RecordPtr newest;
    for (const RecordPtr& mail : AllRecords("mail"))
        if (MailKindOf(*mail) == MailKind::Report && (!newest || mail->dataId() > newest->dataId()))
            newest = mail;
    const BattleReport report(newest ? newest->dataId() : 0);
    if (report.won && !report.defended && !report.resources.empty())
        AppStatic->createView("bag.uibaggetfloat", ToValue(report.resources), GetDesc("掠夺胜利"));
}

}  // namespace

void TellPushedLine(const TqrNetMsg& message) {
    constexpr int64_t raidWon = 3;
    const int64_t id = message.ReadLLong();
    const script::Table tmpl = Config("floatmsg", id);
    if (!tmpl) return;
    std::vector<script::Value> texts(static_cast<size_t>(std::clamp<int64_t>(message.ReadLLong(), 0, 9)));
    for (script::Value& text : texts) text = message.ReadString();
    TellPlayer(localization.Describe(tmpl.Text("desc"), texts).Text(), true);
    if (id == raidWon) ShowRaidLoot();
}
