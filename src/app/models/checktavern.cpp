#include "app/models/checktavern.h"

#include "app/models/screens.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/tavernmgr.h"

namespace {
const ManagerPart<TavernMgr> tavernMgrPart{
    nullptr,
    {{"CheckTavern", [](script::Object&, script::Args a) {
          return script::Value(CheckTavern(static_cast<int>(a[0].Int()), static_cast<int>(a[1].Int())));
      }}}};
}  // namespace

bool CheckTavern(int style, int amount) {
    Cost cost;
    if (std::string refusal = Tavern().Refusal(style, amount, cost); !refusal.empty())
        return TellPlayer(refusal, false), false;
    return !cost.type || CostMgr::CheckCost(cost.type, cost.param, cost.value, true).ok;
}
