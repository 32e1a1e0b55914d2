#include "rules/army/soldierprices.h"

#include <algorithm>
#include <cmath>

#include "record/army.h"
#include "rules/army/soldiermanager.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/dropmanager.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/warrecords.h"

namespace {

CostList PriceOfOneSoldier(int64_t tmplId, int64_t level) {
    const script::Table prices = Soldiers().GetSoldierTemplate(tmplId).buildCost();
    const script::Table row = prices ? prices.Sub(level) : nullptr;
    return row ? ReadCosts(row) : CostList();
}

double SecondsPerSoldier(int64_t tmplId, int64_t level) {
    const auto soldier = Soldiers().GetSoldierTemplate(tmplId);
    return soldier ? soldier.buildTime().Number(level) : 0;
}

}  // namespace

CostList TrainingPrice(int64_t tmplId, int64_t level, int64_t amount) {
    const bool isLater = WarStage() > SeasonStage::First;
    CostList costs = PriceOfOneSoldier(tmplId, level);
    for (Cost& cost : costs) {
        cost.value *= static_cast<double>(amount);
        if (isLater)
            cost.value =
                std::floor(cost.value * LogicGlobalDef.Number("War_SecondStatus_buildSolidersPrecent"));
    }
    return costs;
}

int64_t AffordableSoldierCount(int64_t tmplId, int64_t level) {
    auto most = static_cast<double>(Soldiers().GetSoldierBuildLimit());
    for (const Cost& cost : PriceOfOneSoldier(tmplId, level))
        most = std::min(most, CostMgr::GetCanCostAmount(cost.type, cost.param, cost.value));
    return static_cast<int64_t>(most);
}

CostList LevelRaisePrice(int64_t tmplId, int64_t from, int64_t to, int64_t amount) {
    CostList costs = PriceOfOneSoldier(tmplId, to);
    for (const Cost& paid : PriceOfOneSoldier(tmplId, from))
        for (Cost& cost : costs)
            if (cost.type == paid.type && cost.param == paid.param) cost.value -= paid.value;
    std::erase_if(costs, [](const Cost& cost) { return cost.value <= 0; });
    for (Cost& cost : costs) cost.value *= static_cast<double>(amount);
    return costs;
}

int64_t TrainingSeconds(int64_t tmplId, int64_t level, int64_t amount) {
    const int64_t rest = std::max<int64_t>(0, amount - Soldiers().GetSoldierPreBuildAmount(tmplId));
    return static_cast<int64_t>(std::ceil(SecondsPerSoldier(tmplId, level) * static_cast<double>(rest)));
}

double TrainingSeconds(const PtrTo<record::trainsoldier>& batch) {
    return SecondsPerSoldier(batch->tmplId(), batch->level()) * batch->amount();
}

DropList ResetRefund(int64_t tmplId, int64_t reached, bool ofLevels) {
    const auto tmpl = Soldiers().GetSoldierTemplate(tmplId);
    const script::Table steps = ofLevels ? Soldiers().LevelCostRows(tmplId) : tmpl.upgradeStar();
    const int64_t first = ofLevels ? tmpl.initLv(1) : tmpl.initStar();
    DropList paid;
    for (const script::Entry& step : steps.Entries())
        if (step.key.Int() >= first && step.key.Int() < reached)
            for (const Cost& cost : ReadCosts(step.value.AsTable()))
                paid.emplace_back(cost.type, cost.param, cost.value);
    DropList back = DropManager::MergeDropAry({paid});
    for (Drop& drop : back)
        drop.amount = std::ceil(drop.amount * LogicGlobalDef.Number("SoldierResetRevertCost") / 1000);
    return back;
}
