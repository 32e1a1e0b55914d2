#include "app/models/support/neighbours.h"

#include "packages/mvc/managers.h"

namespace {

script::Value Call(const char* manager, const char* method, const std::vector<script::Value>& arguments,
                   script::Value otherwise) {
    if (!HasManager(manager) || !FindManager(manager).ScriptCan(method)) return otherwise;
    return FindManager(manager).ScriptCall(method, script::Args(arguments.data(), arguments.size()));
}

}  // namespace

bool IsFuncOpen(int function) { return Call("guide.guidemgr", "IsFuncOpen", {function}, true).Truth(); }

std::string CountryName(int64_t country) {
    return Call("campaignmap.campaignmapmgr", "GetHomePlaceName", {country}, "").Text();
}

bool TriggerCondition(const script::Value& condition) {
    if (condition.IsNil() || condition == script::Value(0)) return false;
    return Call("task.taskmgr", "TriggerCondition", {condition}, false).Truth();
}

void GoTo(const script::Table& steps) { Call("task.taskmgr", "DoTaskTmplGoTo", {steps}, {}); }

double PlayerLevelExperience(int64_t level) { return Call("player.playermgr", "GetLevelMaxExp", {level}, 0).Number(); }

int64_t WarLevel() {
    script::Table row = Call("campaignmap.campaignmapmgr", "GetWarCampaignLevelTmpl", {}, {}).AsTable();
    return row ? row.Int("id") : 0;
}

void ReportSpending(double gold) {
    constexpr int SmTp_PURCHASE_TOOLS = 6;
    Call("login.loginmanager", "GatherGameData", {SmTp_PURCHASE_TOOLS, gold, "", 1, gold}, {});
}

bool AskDeviceBeforePayment() { return Call("login.loginmanager", "PreparePayment", {}, false).Truth(); }

void SendPayment(const script::Table& purchaseRequest) {
    Call("login.loginmanager", "Payment", {purchaseRequest}, {});
}
