#include "app/views/city/cityactions.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/views/base/dropflight.h"
#include "app/views/base/purchase.h"
#include "app/views/base/rewardbar.h"
#include "engine/engine.h"
#include "native/tags/lands.h"
#include "native/tags/people.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

namespace {

struct Yield {
    const char* title;
    const char* lockTag;
    DropList drops;
};

Yield ReadYield(const TqrNetMsg& reply, const char* title, const char* lockTag) {
    Yield yield{title, lockTag, {}};
    for (int count = reply.ReadCount(); count > 0; --count) {
        int64_t currency = reply.ReadLLong();
        yield.drops.emplace_back(DROP_TYPE::Currency, currency, reply.ReadNumber());
    }
    return yield;
}

// What the city made flies to the bar at once; when fields have sent something too, a popup tells them apart first.
void ShowYields(const TqrNetMsg& reply, engine::Vec2 source) {
    std::vector<Yield> yields{ReadYield(reply, "城堡收益", "UICityMainBuilding"),
                              ReadYield(reply, "野外收益", "UICityResPoint")};
    if (yields[1].drops.empty()) {
        constexpr float apart = 110;  // their amounts don't lie on each other
        source.x -= apart / 2 * static_cast<float>(yields[0].drops.size() - 1);
        for (const Drop& drop : yields[0].drops) {
            FlyDrop(drop, source);
            source.x += apart;
        }
        return;
    }
    std::vector<script::Value> groups;
    for (const Yield& yield : yields) {
        if (yield.drops.empty()) continue;
        groups.push_back(
            script::Table::New({{"title", GetDesc(yield.title)}, {"dropList", ToValue(yield.drops)}}));
    }
    ViewPtr popup = AppStatic->createView("bag.uibagmultget", script::Table::List(groups), true);
    for (const Yield& yield : yields) HoldWhileShown(*popup, yield.drops, yield.lockTag);
}

}  // namespace

void CollectAll(engine::Node& owner) {
    AskServer(owner, MSG_TAG::Home_CollectAll, {},
              [source = owner.ToWorld({0, 60})](const TqrNetMsg& reply) { ShowYields(reply, source); });
}

void AskForHelp(engine::Node& owner, const RecordPtr& homebuilding, std::function<void()> answered) {
    AskServer(owner, MSG_TAG::Country_HelpCreate, {PlayerId(), homebuilding->dataId()},
              [answered = std::move(answered)] {
                  FloatMsg("已向国家其他成员发送协助请求", true);
                  if (answered) answered();
              });
}

void AskForGold(const std::string& text, double price, std::function<void()> pay) {
    if (!CostMgr::CheckCost(DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price, true).ok) return;
    AlertBuy(GetDesc(text, Currencies().GetCurrencyName(CURRENCY_TYPE::RMB), price), CURRENCY_TYPE::RMB,
             price, std::move(pay));
}
