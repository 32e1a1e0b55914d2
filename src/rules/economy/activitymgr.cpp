#include "rules/economy/activitymgr.h"

#include "config/activities.h"
#include "config/shops.h"
#include "config/tasks.h"
#include "rules/clock/timetexts.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"

namespace {

const ManagerClass<ActivityManager> activityManager{"activity.activitymgr"};

struct Activity {
    int type;  // also the tab's position, unless "War_ActivityName_index" overrides it
    const char *acname, *name, *pageview;
};
constexpr Activity activities[] = {
    {1, "sign", "登录奖励", "activity.uiactivitycheckin"},
    {2, "firstblood", "首充活动", "activity.uiactivityfirstblood"},
    {3, "dinner", "酒足饭饱", "activity.uiactivitydinner"},
    {5, "aim", "七日目标", "activity.uiactivityaim"},
    {6, "growup", "成长计划", "activity.uiactivitygrowup"},
    {7, "card", "月卡会员", "activity.uiactivitycard"},
    {8, "code", "礼品兑换", "activity.uiactivitycode"},
    {9, "notice", "新区返利", "activity.uiactivitynotice"},
    {10, "recharge", "累计充值", "activity.uiactivityrecharge"},
    {11, "bigwheel", "大转盘", "activity.uiactivitybigwheel"},
    {12, "jingdongcard", "京东卡", "activity.uiactivitycardjingdong"},
    {13, "paytimelimit", "限时礼包", "activity.uiactivitypaytimelimit"},
    {14, "greatvalue", "超值钜惠", "activity.uiactivitygreatvalue"},
    {15, "weektimelimit", "周礼包", "activity.uiactivitypaytimelimit"},
    {16, "xiaxiannotice", "下线公告", "activity.uiactivityxiaxiannotice"},
    {17, "buchangnotice", "补偿公告", "activity.uiactivitybuchangnotice"},
    {18, "customerservice", "联系客服", "activity.uicustomerservice"},
    {19, "orange", "限时橙将", "liveness.uiactivityorange"},
};

}  // namespace

void ActivityManager::init() {
    payments.Load();
    signDays.Load();
    meals.Load();
    const script::Table order = LogicGlobalDef.List("War_ActivityName_index");
    tabs_ = script::Table::New();
    for (const Activity& activity : activities)
        tabs_.Set(activity.type, script::Table::New({{"acname", activity.acname},
                                                     {"index", order.Int(activity.acname, activity.type)},
                                                     {"name", activity.name},
                                                     {"pageview", activity.pageview}}));
    list_ = tabs_.Rows();
}

const std::vector<script::Table>& ActivityManager::GetActivityList() {
    std::ranges::stable_sort(list_, {}, [](const script::Table& tab) { return tab.Int("index"); });
    return list_;
}

std::vector<int64_t> ActivityManager::GetTaskList(int64_t day) {
    std::vector<int64_t> tasks;
    for (const script::Entry& task : Config<config::daygoals>().Sub(day).tasks().Entries())
        tasks.push_back(task.value.Int());
    std::sort(tasks.begin(), tasks.end());
    return tasks;
}

const std::vector<config::growthstep>& ActivityManager::GetGrowupPlanlist() {
    if (growPlan_.empty()) growPlan_ = Config<config::growthstep>().Rows();
    return growPlan_;
}

std::map<int64_t, std::vector<config::dailypack>> ActivityManager::DailySellPacksByLevel() {
    std::map<int64_t, std::vector<config::dailypack>> bands;
    for (const config::dailypack& row : Config<config::dailypack>().Rows())
        bands[row.worldLevel()].push_back(row);
    return bands;
}

config::dailypack ActivityManager::GetDailySellTemplate(int64_t worldLevel, int64_t number) {
    const auto bands = DailySellPacksByLevel();
    auto above = bands.upper_bound(worldLevel);
    if (above == bands.begin()) return {};
    const std::vector<config::dailypack>& packs = std::prev(above)->second;
    return number >= 1 && number <= std::ssize(packs) ? packs[static_cast<size_t>(number - 1)] : nullptr;
}

std::string getTimeStr(int64_t time) {
    DayTime day = GetYMDT(time);
    return GetDesc("{1}月{2}日", day.month, day.day) + ClockText(day.seconds);
}
