#include "app/models/facebookmgr.h"

#include "app/controls/askserver.h"
#include "base/log.h"
#include "message/activity.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

namespace {

const ManagerClass<FacebookManager> facebookManager{"sdk.facebookmgr"};

bool IsAllowed(int type) {
    auto claimed = OneRecord<record::facebookreward>();
    if (!claimed) return true;
    bool today = IsToday(claimed->refreshTime());
    switch (type) {
        case FacebookManager::LIKE: return claimed->recommond() == 0;
        case FacebookManager::SHARE: return !today || claimed->share() == 0;
        case FacebookManager::INVITE: return !today || claimed->invite() == 0;
        default: return false;
    }
}

}  // namespace

void FacebookManager::GetReward(int type) {
    if (!IsAllowed(type)) return;
    AskServer(
        request::Activity_FaceBookReward{.action = type}, [] { printInfo("facebook 领取成功"); },
        [] { printInfo("facebook 领取失败"); });  // the refusal itself is shown as a floating text
}

const script::Methods* FacebookManager::ScriptMethods() const {
    static const script::Methods methods{
        {"TYPE", script::Field<[] {
             return script::Table::New({{"LIKE", LIKE}, {"SHARE", SHARE}, {"INVITE", INVITE}});
         }>},
        {"GetReward", script::Method<&FacebookManager::GetReward>}};
    return &methods;
}
