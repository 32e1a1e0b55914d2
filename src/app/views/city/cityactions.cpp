#include "app/views/city/cityactions.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/models/askforpayment.h"
#include "app/models/buildingwork.h"
#include "app/views/base/purchase.h"
#include "app/views/base/rewardbar.h"
#include "engine/engine.h"
#include "message/city.h"
#include "message/social.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"

namespace {

struct Yield {
    const char* title;
    const char* lockTag;
    DropList drops;
};

DropList ToDrops(const auto& yields) {
    DropList drops;
    for (const auto& [currency, amount] : yields) drops.emplace_back(DROP_TYPE::Currency, currency, amount);
    return drops;
}

void ShowYields(const reply::Home_CollectAll& reply) {
    const Yield yields[] = {{"城堡收益", "UICityMainBuilding", ToDrops(reply.cityYields)},
                            {"野外收益", "UICityResPoint", ToDrops(reply.fieldYields)}};
    std::vector<script::Value> groups;
    for (const Yield& yield : yields) {
        if (yield.drops.empty()) continue;
        groups.push_back(
            script::Table::New({{"title", GetDesc(yield.title)}, {"dropList", ToValue(yield.drops)}}));
    }
    ViewPtr popup = AppStatic->createView("bag.uibagmultget", script::Table::List(groups), true);
    for (const Yield& yield : yields) LockCurrenciesWhileShown(*popup, yield.drops, yield.lockTag);
}

}  // namespace

void CollectAllYields(engine::Node& owner) { AskServer(owner, request::Home_CollectAll{}, ShowYields); }

void AskForHelp(const RecordPtr& homebuilding) {
    AskServer(request::Country_HelpCreate{.playerId = PlayerId(), .homebuildingId = homebuilding->dataId()},
              [] { FloatMsg("已向国家其他成员发送协助请求", true); });
}

void FinishBuildingForGold(const BuildingState& building, int64_t slot, Kept<void()> done) {
    const auto price = static_cast<double>(GoldToFinish(building.upgradeTime));
    if (price > 0 && !AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
    FinishBuilding(building.tmpl.id(), slot, std::move(done));
}

void ConfirmGoldPayment(const std::string& text, double price, Kept<void()> pay) {
    if (!AskForPayment({DROP_TYPE::Currency, CURRENCY_TYPE::RMB, price})) return;
    AlertBuy(GetDesc(text, Currencies().GetCurrencyName(CURRENCY_TYPE::RMB), price), CURRENCY_TYPE::RMB,
             price, std::move(pay));
}
