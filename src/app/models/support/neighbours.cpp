#include "app/models/support/neighbours.h"

#include "app/models/task/steplists.h"
#include "rules/managers.h"

script::Value AskManager(const char* manager, const char* method, const std::vector<script::Value>& arguments,
                         script::Value otherwise) {
    if (!HasManager(manager) || !FindManager(manager).ScriptCan(method)) return otherwise;
    return FindManager(manager).ScriptCall(method, script::Args(arguments.data(), arguments.size()));
}

std::string CountryName(int64_t country) {
    return AskManager("campaignmap.campaignmapmgr", "GetHomePlaceName", {country}, "").Text();
}

bool TriggerCondition(const script::Value& condition) {
    if (condition.IsNil() || condition == script::Value(0)) return false;
    return Steps().TriggerCondition(condition);
}

void GoTo(const script::Table& steps) { Steps().DoTaskTmplGoTo(steps); }

double PlayerLevelExperience(int64_t level) { return AskManager("player.playermgr", "GetLevelMaxExp", {level}, 0).Number(); }

void ReportSpending(double gold) {
    constexpr int SmTp_PURCHASE_TOOLS = 6;
    AskManager("login.loginmanager", "GatherGameData", {SmTp_PURCHASE_TOOLS, gold, "", 1, gold});
}

bool AskDeviceBeforePayment() { return AskManager("login.loginmanager", "PreparePayment", {}, false).Truth(); }

void SendPayment(const script::Table& purchaseRequest) {
    AskManager("login.loginmanager", "Payment", {purchaseRequest});
}
