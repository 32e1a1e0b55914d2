// The server's temporary triggers.
#include "app/controls/messagedelegate.h"
#include "app/controls/askserver.h"
#include "app/models/guide/guidemgr.h"
#include "config/tasks.h"
#include "message/tasks.h"
#include "record/guide.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/records.h"
#include "rules/tables/logicglobaldef.h"

// The server creates temporary records that wait until their condition holds on the screen. Runs the first
// one for which it does.
script::Value GuideMgr::TriggerLsTempData() {
    constexpr int pendingTrigger = 5, chapterReward = 3;
    auto fires = [](const config::pendingtrigger& tmpl) {
        const script::Function test = tmpl.triggerFunc();
        return test && test.TryCall().IsTrue();
    };
    auto open = [](const config::pendingtrigger& tmpl) {
        if (script::Function action = tmpl.openFunc()) action.TryCall();
        return script::Value(true);
    };
    for (const auto& record : AllRecords<record::lsTempData>({.type = pendingTrigger})) {
        const config::pendingtrigger tmpl = GetLsTempGuideTriggerTmpl(record->param());
        if (!fires(tmpl)) continue;
        UseLsTempData(record->dataId());
        return open(tmpl);
    }
    const config::pendingtrigger chapter = GetLsTempGuideTriggerTmpl(chapterReward);
    return fires(chapter) ? open(chapter) : script::Value();
}

void GuideMgr::UseLsTempData(int64_t dataId) {
    TellServer(request::Base_LsTempData{.recordId = dataId});
    GetManager<PlayerDataMgr>().DeletePlayerData("lsTempData", dataId);
}
