#include "app/models/checktavern.h"

#include "app/controls/usedup.h"
#include "app/models/askforpayment.h"
#include "app/models/screens.h"
#include "rules/economy/tavernmgr.h"

namespace {
const ManagerPart<TavernMgr> tavernMgrPart{nullptr, {{"CheckTavern", script::Method<&CheckTavern>}}};
}  // namespace

bool CheckTavern(int style, int amount) {
    Cost cost;
    if (std::string refusal = Tavern().WhyNotDraw(style, amount, cost); !refusal.empty())
        return TellPlayer(refusal, false), false;
    if (cost.type) return AskForPayment(cost);
    ExpectRecordChange("tavern");  // a free draw changes no currency, but the record of the tavern
    return true;
}
