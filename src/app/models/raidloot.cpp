#include "app/models/raidloot.h"

#include "app/controls/app.h"
#include "rules/social/battlereport.h"
#include "rules/social/mailbox.h"
#include "rules/tables/localization.h"

void ShowRaidLoot() {
    RecordPtr newest;
    for (const RecordPtr& mail : AllRecords("mail"))
        if (MailKindOf(*mail) == MailKind::Report && (!newest || mail->dataId() > newest->dataId()))
            newest = mail;
    const BattleReport report(newest ? newest->dataId() : 0);
    if (report.won && !report.defended && !report.resources.empty())
        AppStatic->createView("bag.uibaggetfloat", ToValue(report.resources), GetDesc("掠夺胜利"));
}
