// Methods of the activity manager for data scripts.
#include "config/activities.h"
#include "config/shops.h"
#include "config/tasks.h"
#include "record/activity.h"
#include "rules/clock/servertime.h"
#include "rules/economy/activitymgr.h"
#include "script/deepcopy.h"

using script::Results;
using script::Table;
using script::ToScript;
using script::Value;

SignDays::Round::operator Results() const { return {ToScript(days).first, number}; }

PackGroup ReadPackGroup(const Table& rows) {
    PackGroup group{
        rows.Int("groupId"), rows.Int("begintime"), rows.Int("endtime"), rows.Int("isWeek") > 0, {}};
    for (int i = 1; i <= rows.Length(); ++i) {
        const Table row = rows.Sub(i);
        group.packs.push_back({row.Int("tmplId"), row.Int("payTimes"), row, row.Sub("payTmpl")});
    }
    return group;
}

PackGroup::operator Value() const {
    const std::string name = Name();
    Table group = Table::New({{"groupId", groupId},
                              {"begintime", begintime},
                              {"endtime", endtime},
                              {"isWeek", isWeek ? 1 : 0},
                              {"name", name.empty() ? Value() : Value(name)}});
    for (const Pack& pack : packs) {
        Table row = script::DeepCopy(pack.row).AsTable();
        row.Set("tmplId", pack.tmplId);
        row.Set("begintime", begintime);
        row.Set("endtime", endtime);
        row.Set("payTmpl", pack.payTmpl);
        group.Append(row);
    }
    return group;
}

Payments::Groups::operator Results() const { return {ToScript(dated).first, ToScript(weekly).first}; }

namespace {

Payments& Shop() { return Activities().payments; }
RechargeRewards& Recharges() { return Activities().recharges; }

// The tab at this position. Hidden tabs share their position with the next one, so the last match is the
// visible tab.
Value GetActivityPageDef(int64_t place) {
    Value found;
    for (const Table& tab : Activities().GetActivityList())
        if (tab.Int("index") == place) found = tab;
    return found;
}

std::vector<std::vector<Table>> SignRounds() {
    constexpr size_t length = 30;
    std::vector<std::vector<Table>> rounds;
    for (const Table& day : Activities().signDays.Days()) {
        if (rounds.empty() || rounds.back().size() == length) rounds.emplace_back();
        rounds.back().push_back(day);
    }
    return rounds;
}

std::vector<int64_t> WorldLevels() {
    std::vector<int64_t> levels;
    for (const auto& [level, packs] : Activities().DailySellPacksByLevel()) levels.push_back(level);
    return levels;
}

// A single product, or all products of a kind.
Results GetPaymentTmpl(int64_t id, int kind) {
    switch (kind) {
        case ACTIVITY_PAYMENT_TYPE::PayType_GrowPlan: return Shop().GrowPlan();
        case ACTIVITY_PAYMENT_TYPE::PayType_Monthly: return ToScript(Shop().MonthCards());
        case ACTIVITY_PAYMENT_TYPE::PayType_TimeLimit: return ToScript(Shop().PackProducts());
        default: return Shop().Template(id);
    }
}

// The group's tiers, and the name of the event that the recharge record belongs to.
Results GetRechargeList(int64_t group, int64_t recharge) {
    const auto event = recharge ? GetRecord<record::recharge>(recharge) : nullptr;
    return {ToScript(Recharges().GetRechargeList(group)).first,
            event ? Value(Recharges().NameOf(*event)) : Value()};
}

// Converts a date to a time. Accepts only dates with dashes, and returns 0 for others.
int64_t FormatTime2Time_t(const std::string& text) {
    return text.find('/') == std::string::npos ? ParseServerTime(text) : 0;
}

}  // namespace

const script::Methods* ActivityManager::ScriptMethods() const {
    using script::Field;
    using script::Method;
    static const script::Methods methods{
        {"ACTIVITY_TYPE", Field<[] {
             return Table::New({{"SIGN", 1},
                                {"FRISTBLOOD", 2},
                                {"DINNER", 3},
                                {"DAILYSELL", 4},
                                {"AIM", 5},
                                {"GROWUP", 6},
                                {"CARD", 7},
                                {"CODE", 8},
                                {"NOTICE", 9},
                                {"RECHARGE", 10},
                                {"BIGWHEEL", 11},
                                {"JINGDONGCARD", 12},
                                {"PAYTIMELIMIT", 13},
                                {"GREATVALUE", 14},
                                {"WEEKTIMELIMIT", 15},
                                {"XIAXIAN", 16},
                                {"BUCHANG", 17},
                                {"CUSTOMERSERVICE", 18},
                                {"ORANGE", 19}});
         }>},
        {"ACTIVITY_NAME", Field<&ActivityManager::tabs_>},
        {"GetActivityList", Method<&ActivityManager::GetActivityList>},
        {"GetActivityPageDef", Method<&GetActivityPageDef>},
        {"getTimeStr", Method<&getTimeStr>},
        {"FormatTime2Time_t", Method<&FormatTime2Time_t>},

        {"m_tAimTmplate", Field<[] { return Config<config::daygoals>(); }>},
        {"GetTaskList", Method<&ActivityManager::GetTaskList>},
        {"m_tSignTemplate", Field<[] { return Activities().signDays.Days(); }>},
        {"m_tSignRoundAry", Field<&SignRounds>},
        {"GetCurSignTmplAry", Method<[] { return Activities().signDays.GetCurSignTmplAry(); }>},
        {"growPanTmplAry", Field<&ActivityManager::GetGrowupPlanlist>},
        {"GetGrowupPlanlist", Method<&ActivityManager::GetGrowupPlanlist>},
        {"growPanTmpl", Method<[](int64_t tier) { return Config<config::growthstep>().Sub(tier); }>},
        {"GetGreatValueTmpl", Method<&ActivityManager::GetGreatValueTmpl>},
        {"m_tDailySellTemplate", Field<&ActivityManager::DailySellPacksByLevel>},
        {"m_tWorldLvNum", Field<&WorldLevels>},
        {"GetDailySellTemplate", Method<&ActivityManager::GetDailySellTemplate>},

        {"actTimeDropAry", Field<[] { return Config<config::meal>(); }>},
        {"activitydinnerTmpl", Field<[] { return Activities().meals.DinnerRule(); }>},
        {"dinnerTimes", script::Variable<[] { return Activities().meals.HasHourBegunSinceLogin() ? 1 : 0; },
                                         [](int64_t times) { Activities().meals.SetHourBegun(times > 0); }>},
        {"CheckHasDinnerTime", Method<[](int64_t) {}>},  // no-op, since dinnerTimes is always up to date
        {"ReturnHasDinnerTime", Method<&Meals::ReturnHasDinnerTime>},

        {"ACTIVITY_PAYMENT_TYPE", Field<[] {
             using namespace ACTIVITY_PAYMENT_TYPE;
             return Table::New({{"PayType_Monthly", PayType_Monthly},
                                {"PayType_DailyFirst", PayType_DailyFirst},
                                {"PayType_First", PayType_First},
                                {"PayType_GrowPlan", PayType_GrowPlan},
                                {"PayType_TimeLimit", PayType_TimeLimit}});
         }>},
        {"m_paymentTmpl", Field<[] { return Shop().AllProducts(); }>},
        {"paymentLimit", Field<[] { return Shop().AllPackGroups(); }>},
        {"GetPaymentTmpl", Method<&GetPaymentTmpl>},
        {"GetPaymentAry", Method<[] { return Shop().ProductsForSale(); }>},
        {"GetQuessaProducts", Method<[](int64_t id) { return Shop().QuessaProducts(id); }>},
        {"HaveMonthlyCard", Method<&ActivityManager::HaveMonthlyCard>},
        {"GetCurTimePaytimeLimit", Method<[] { return Shop().CurrentPackGroups(); }>},
        {"CheckPaytimeLimitBuyOver", Method<[] { return Shop().AllPacksBought(); }>},

        {"RechargeActivityDef", Field<[] {
             using namespace RechargeActivityDef;
             return Table::New({{"RechargeType_DayPayment", RechargeType_DayPayment},
                                {"RechargeType_TotalPayment", RechargeType_TotalPayment},
                                {"RechargeType_DayCost", RechargeType_DayCost},
                                {"RechargeType_TotalCost", RechargeType_TotalCost},
                                {"RechargeType_PaymentTmpl", RechargeType_PaymentTmpl},
                                {"RechargeType_PaymentSumDays", RechargeType_PaymentSumDays},
                                {"RechargeType_DayPaymentTmpl", RechargeType_DayPaymentTmpl}});
         }>},
        {"rechargeTimeTmpl", Field<[] { return Config<config::spendingevent>(); }>},
        {"GetRechargeList", Method<&GetRechargeList>},
        {"GetRechargeTmpl", Method<[](int64_t group) { return Recharges().GetRechargeList(group); }>},
        {"JudgeSingleRewardCanget",
         Method<[](const record::recharge& recharge, const config::spendingreward& tier) {
             return Recharges().JudgeSingleRewardCanget(recharge, tier);
         }>},
        {"HaveRechargeRewardGet",
         Method<[](const record::recharge* recharge, const std::vector<config::spendingreward>& tiers) {
             return Recharges().HaveRechargeRewardGet(recharge, tiers);
         }>},
    };
    return &methods;
}
