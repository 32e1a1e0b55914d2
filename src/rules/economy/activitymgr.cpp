#include "rules/economy/activitymgr.h"

#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

namespace {

const ManagerClass<ActivityManager> activityManager{"activity.activitymgr"};

const std::vector<ActivityTabEntry> activities{
    {"sign", 1, "登录奖励", "activity.uiactivitycheckin"},
    {"firstblood", 2, "首充活动", "activity.uiactivityfirstblood"},
    {"dinner", 3, "酒足饭饱", "activity.uiactivitydinner"},
    {"aim", 5, "七日目标", "activity.uiactivityaim"},
    {"growup", 6, "成长计划", "activity.uiactivitygrowup"},
    {"card", 7, "月卡会员", "activity.uiactivitycard"},
    {"code", 8, "礼品兑换", "activity.uiactivitycode"},
    {"notice", 9, "新区返利", "activity.uiactivitynotice"},
    {"recharge", 10, "累计充值", "activity.uiactivityrecharge"},
    {"bigwheel", 11, "大转盘", "activity.uiactivitybigwheel"},
    {"jingdongcard", 12, "京东卡", "activity.uiactivitycardjingdong"},
    {"paytimelimit", 13, "限时礼包", "activity.uiactivitypaytimelimit"},
    {"greatvalue", 14, "超值钜惠", "activity.uiactivitygreatvalue"},
    {"weektimelimit", 15, "周礼包", "activity.uiactivitypaytimelimit"},
    {"xiaxiannotice", 16, "下线公告", "activity.uiactivityxiaxiannotice"},
    {"buchangnotice", 17, "补偿公告", "activity.uiactivitybuchangnotice"},
    {"customerservice", 18, "联系客服", "activity.uicustomerservice"},
    {"orange", 19, "限时橙将", "liveness.uiactivityorange"},
};

}  // namespace

void ActivityManager::init() {
    payments.Load();
    signDays.Load();
    meals.Load();
    list_ = activities;
    script::Table order = LogicGlobalDef.List("War_ActivityName_index");
    for (ActivityTabEntry& entry : list_) entry.index = order.Int(entry.acname, entry.index);
    std::stable_sort(list_.begin(), list_.end(),
                     [](const auto& a, const auto& b) { return a.index < b.index; });
}

std::vector<int64_t> ActivityManager::GetTaskList(int64_t day) {
    std::vector<int64_t> tasks;
    if (script::Table row = Config("aimtask/aimtask").Sub(day))
        for (const script::Entry& task : row.Sub("tasks").Entries()) tasks.push_back(task.value.Int());
    std::sort(tasks.begin(), tasks.end());
    return tasks;
}

const std::vector<script::Table>& ActivityManager::GetGrowupPlanlist() {
    if (growPlan_.empty())
        for (const script::Entry& tier : Config("payment/paygrowplan").Entries())
            growPlan_.push_back(tier.value.AsTable());
    return growPlan_;
}

std::map<int64_t, std::vector<script::Table>> ActivityManager::DailySellBands() {
    std::map<int64_t, std::vector<script::Table>> bands;
    for (const script::Entry& pack : Config("activity/dailysell/dailysell").Entries()) {
        script::Table row = pack.value.AsTable();
        bands[row.Int("worldLevel")].push_back(row);
    }
    return bands;
}

script::Table ActivityManager::GetDailySellTemplate(int64_t worldLevel, int64_t number) {
    const auto bands = DailySellBands();
    auto above = bands.upper_bound(worldLevel);
    if (above == bands.begin()) return {};
    const std::vector<script::Table>& packs = std::prev(above)->second;
    return number >= 1 && number <= static_cast<int64_t>(packs.size())
               ? packs[static_cast<size_t>(number - 1)]
               : script::Table();
}

std::string getTimeStr(int64_t time) {
    DayTime day = GetYMDT(time);
    return GetDesc("{1}月{2}日", day.month, day.day) + ClockTime(day.seconds);
}
