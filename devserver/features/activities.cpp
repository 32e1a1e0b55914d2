// Events and offers: each gives what its table names, once.
#include "devserver/economy.h"
#include "native/msgtag.h"
#include "rules/economy/activitymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/shopmgr.h"
#include "rules/tables/bits.h"
#include "rules/tables/findrow.h"

namespace dev {
namespace {

using script::Table;

Row& Player(Session& session) { return session.world().Must("player", {{"dataId", session.playerId()}}); }

void TakeBit(Row& row, const char* field, int64_t number) {
    Need(!HasBit(row.Int(field), number), "奖励已领取");
    row.Set(field, row.Int(field) | int64_t{1} << (number - 1));
}

Table NeedRow(const Table& rows, const char* field, int64_t value) {
    Table row = FindRow(rows, field, value);
    Need(bool(row), "奖励不存在");
    return row;
}

Table Numbered(const char* folder, int64_t id) {
    return Config(std::string("activity/") + folder, id);
}

void GiveAll(Session& session, const Table& row) { Give(session, ReadDrops(row.Sub("dropList"))); }

const On signIn{MSG_TAG::Activity_SignIn, [](Session& session, const TqrNetMsg& request) {
                    Row& sign = OneOrNew(session.world(), "sign");
                    Need(!session.IsToday(sign.Int("lastSignTime")), "今日已签到");
                    Table day = Activities().signDays.Day(sign.Int("amount") + 1);
                    Need(bool(day), "奖励不存在");
                    sign.Add("amount", 1);
                    sign.Set("lastSignTime", session.Now());
                    GiveAll(session, day);
                    session.Reply(request, "");
                }};

const On monthCard{MSG_TAG::Activity_GetMonthReward, [](Session& session, const TqrNetMsg& request) {
                       Row& card = session.world().Must("paydailyreward", {{"tmplId", request.ReadLLong()}});
                       Need(card.Int("endTime") >= session.Now(), "尚未购买月卡");
                       Need(!session.IsToday(card.Int("refreshTime")), "今天已经领过奖励");
                       card.Set("refreshTime", session.Now());
                       Give(session,
                            {{DROP_TYPE::Currency, CURRENCY_TYPE::RMB,
                              Activities().payments.Template(card.Int("tmplId")).Number("currencyValue")}});
                       session.Reply(request, "");
                   }};

const On growPlan{MSG_TAG::Activity_PayGrowPlan, [](Session& session, const TqrNetMsg& request) {
                      int64_t number = request.ReadLLong();
                      const auto& tiers = Activities().GetGrowupPlanlist();
                      Need(number >= 1 && number <= static_cast<int64_t>(tiers.size()), "奖励不存在");
                      const Table& tier = tiers[static_cast<size_t>(number - 1)];
                      Need(Player(session).Int("level") >= tier.Int("playerLv"), "未达到领取条件");
                      TakeBit(session.world().Must("paygrowplan"), "taken", number);
                      GiveAll(session, tier);
                      session.Reply(request, "");
                  }};

const On firstPay{MSG_TAG::Activity_FirstPay, [](Session& session, const TqrNetMsg& request) {
                      Need(Player(session).Int("payment") > 0, "尚未充值");
                      Row& taken = OneOrNew(session.world(), "firstpay");
                      Need(taken.Int("amount") == 0, "已经领取该奖励");
                      taken.Set("amount", 1);
                      GiveAll(session, Config("activity/firstpay/firstpay").Sub(1));
                      session.Reply(request, "");
                  }};

const On recharge{MSG_TAG::Activity_GetRechargeReweard, [](Session& session, const TqrNetMsg& request) {
                      Row& event = session.world().Must("recharge", {{"actId", request.ReadLLong()}});
                      int64_t tier = request.ReadLLong();
                      Table row = NeedRow(Numbered("recharge", event.Int("gropId")), "id", tier);
                      TakeBit(event, "bitGetReward", tier);
                      GiveAll(session, row);
                      session.Reply(request, "");
                  }};

const On actionPoints{MSG_TAG::Activity_GetActPointDrop, [](Session& session, const TqrNetMsg& request) {
                          const Meals::Window* window = Activities().meals.CurrentWindow();
                          Need(window != nullptr, "未到领取时间");
                          Player(session).Set("acpointGetTime", session.Now());
                          Give(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::ActionPt,
                                          static_cast<double>(window->actpoint)}});
                          session.Reply(request, "");
                      }};

const On dinner{MSG_TAG::Activity_Online_GetDinnerReward, [](Session& session, const TqrNetMsg& request) {
                    Row& row = session.world().Must("activitydinner");
                    if (!session.IsToday(row.Int("refreshTime"))) row.Set("getTimes", 0);
                    Need(row.Int("getTimes") < Activities().meals.DinnerRule().Int("gettimes"),
                         "今日领取次数已满");
                    row.Add("getTimes", 1);
                    row.Set("times", std::max<int64_t>(0, row.Int("times") - 1));
                    row.Set("loginTime", session.Now());
                    row.Set("refreshTime", session.Now());
                    Give(session, {{DROP_TYPE::Currency, CURRENCY_TYPE::Wood,
                                    Activities().meals.DinnerFood(Player(session).Int("level"))}});
                    session.Reply(request, "");
                }};

const On allowance{
    MSG_TAG::WarBalance_FoodAllowance, [](Session& session, const TqrNetMsg& request) {
        Row& offer = session.world().Must("foodallowance");
        Fields key{{"warPlayerId", session.playerId()}};
        Row& taken = OneOrNew(session.world(), "foodallowanceplayer", key);
        taken.Set("takeTime", session.Now());
        Give(session, {{offer.Int("rwdType"), offer.Int("rwdParam"), offer.Number("rwdAmount")}});
        session.Reply(request, "");
    }};

const On dailySell{MSG_TAG::Activity_DailySellBuy, [](Session& session, const TqrNetMsg& request) {
                       Row& sold = OneOrNew(session.world(), "dailysell");
                       if (!session.IsToday(sold.Int("refreshTime"))) sold.Set("amount", 0);
                       Table pack = Activities().GetDailySellTemplate(0, sold.Int("amount") + 1);
                       Need(bool(pack), "已售罄");
                       Pay(session, {{DROP_TYPE::Currency, pack.Int("cyType"), pack.Number("cyValue")}});
                       sold.Add("amount", 1);
                       sold.Set("refreshTime", session.Now());
                       GiveAll(session, pack);
                       session.Reply(request, "");
                   }};

// Codes here are the packs' numbers.
const On giftCode{MSG_TAG::Activity_GiftCode, [](Session& session, const TqrNetMsg& request) {
                      int64_t id = std::atoll(request.ReadString().c_str());
                      Table pack = Numbered("giftcode", id);
                      if (!pack) return session.Reply(request, "兑换码错误");
                      GiveAll(session, pack);
                      session.Reply(request, "", id);
                  }};

const On rebate{MSG_TAG::Activity_YuChongZhiReward, [](Session& session, const TqrNetMsg& request) {
                    for (Row* row : session.world().All("yuchongzhireward", {{"nNewPlayerId", 0}}))
                        row->Set("nNewPlayerId", session.playerId());
                    session.Reply(request, "");
                }};

const On giftCard{MSG_TAG::Activity_JingDongCard, [](Session& session, const TqrNetMsg& request) {
                      Table row = Config("specialactivity/jingdongcard").Sub(request.ReadLLong());
                      Need(bool(row), "活动已结束");
                      CostList pieces;
                      for (const script::Entry& piece : row.Sub("costList").Entries())
                          pieces.emplace_back(piece.value.AsTable().Int("type"),
                                              piece.value.AsTable().Int("param"), 1);
                      Pay(session, pieces);
                      session.Reply(request, "");
                  }};

const On wheel{
    MSG_TAG::Activity_BigWheel_ReqWheel, [](Session& session, const TqrNetMsg& request) {
        Row& state = session.world().Must("bigwheel");
        Table rule = Config("activity/bigwheel/bigwheelactivity").Sub(state.Int("activityId"));
        if (!session.IsToday(state.Int("refreshTime")))
            state.Set("todaytimes", 1), state.Set("times", rule.Int("wheelTimes"));
        int64_t spins = request.ReadLLong() ? 10 : 1;
        Need(state.Int("times") >= spins, "今日次数不足");
        if (spins == 1 && state.Int("todaytimes") > 0)
            state.Set("todaytimes", 0);
        else
            PayGold(session, spins * rule.Int("wheelCost"));
        state.Add("times", -spins);
        state.Add("sumWheelTimes", spins);
        state.Set("refreshTime", session.Now());
        Table slots = Numbered("bigwheel/bigwheelupreward", state.Int("wheelgroupId"));
        TqrNetMsg reply(request.ReadType());
        reply.Write(spins);
        DropList won;
        for (int64_t i = 0; i < spins; ++i) {
            int64_t slot = (state.Int("sumWheelTimes") * 5 + i * 3) % slots.Length() + 1;
            won.emplace_back(slots.Sub(slot));
            reply.Write(slot).Write(won.back().type).Write(won.back().param).Write(won.back().amount);
        }
        Give(session, won);
        session.Send(reply);
    }};

const On wheelChest{
    MSG_TAG::Activity_BigWheel_GetTimesReward, [](Session& session, const TqrNetMsg& request) {
        int64_t id = request.ReadLLong();
        Row& state = session.world().Must("bigwheel");
        Table chest = NeedRow(Numbered("bigwheel/bigwheeldownreward", state.Int("wheelgroupId")), "id", id);
        Need(state.Int("sumWheelTimes") >= chest.Int("times"), "开启条件不足");
        TakeBit(state, "bitreward", id);
        GiveAll(session, chest);
        session.Reply(request, "");
    }};

// Every third purchase is a lucky one.
const On greatValue{
    MSG_TAG::Activity_GreateValue_Buy, [](Session& session, const TqrNetMsg& request) {
        Row& goods = session.world().Must("greatvalueItem", {{"dataId", request.ReadLLong()}});
        Row& run = session.world().Must("greatvalue", {{"dataId", goods.Int("greatvalueId")}});
        Table item = Shops().GetShopItemTmplate(goods.Int("tmplId"));
        CostList price;
        for (const script::Entry& cost : item.Sub("cost").Entries())
            price.emplace_back(DROP_TYPE::Currency, cost.value.AsTable().Int("cyType"),
                               cost.value.AsTable().Number("cyValue"));
        Pay(session, price);
        run.Add("usetimes", 1);
        int64_t lucky = run.Int("usetimes") % 3 == 0 ? 5 : 1;
        Give(session, {{item.Int("dropType"), item.Int("dropParam"),
                        item.Number("dropAmount") * static_cast<double>(lucky)}});
        session.Reply(request, "", lucky);
    }};

const On heroEvent{MSG_TAG::DsLimitedHero_Req,
                   [](Session& session, const TqrNetMsg& request) { session.Reply(request, ""); }};

const On heroReward{
    MSG_TAG::DsLimitedHero_Take, [](Session& session, const TqrNetMsg& request) {
        int64_t id = request.ReadLLong();
        Table event = Numbered("dslimitedhero", session.world().Must("dslimitedhero").Int("tmplId"));
        Table row = NeedRow(Numbered("dslimitedheroreward", event.Int("gropId")), "id", id);
        Row& player = session.world().Must("dslimitedheroplayer", {{"dsPlayerId", session.playerId()}});
        Need(player.Int("times") >= row.Int("times"), "未达到领取条件");
        TakeBit(player, "bitreward", id);
        Give(session, {{row.Int("droptype"), row.Int("dropparam"), row.Number("dropamount")}});
        session.Reply(request, "");
    }};

const OnLogin arrive{[](Session& session) {
    if (Row* dinner = session.world().One("activitydinner")) dinner->Set("loginTime", session.Now());
}};

}  // namespace
}  // namespace dev
