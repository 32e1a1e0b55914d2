#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/timeutil.h"
#include "base/log.h"
#include "config/shops.h"
#include "rules/clock/servertime.h"
#include "rules/economy/actpointmgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/tables/localization.h"

using engine::Node;
using engine::Text;

namespace {

// Tooltip for a currency that regenerates, such as action points: the amount, and the time until the next
// point and until it is full.
class HintPlayerEnergy final : public HintBase {
    Member<Text> playerEnergy{*this, "playerEnergy"}, labelFull{*this, "labelFull"},
        energyTime{*this, "energyTime"}, energyTimeEnd{*this, "energyTimeEnd"};
    Member<Node> nodeFull{*this, "nodeFull"}, nodeNormal{*this, "nodeNormal"};
    int64_t type = 0;
    std::optional<bool> wasFull;

    void onCreate(CallArgs args) override {  // args: currency
        type = args[0].Int();
        if (!ActPoints().GetRecoverTmpl(type))
            return printMismatch("can't find actpoint %d recoverTmpl", type);
        SetLocalString(*labelFull, CurrencyName());
        Refresh();
    }
    std::string CurrencyName() const { return GetDesc(CURRENCY_NAME(type)); }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const config::recovery recover = ActPoints().GetRecoverTmpl(type);
        auto amount = ActPoints().GetCurrentActPoint(type);
        double now = amount ? amount->now : 0, maximum = recover.maxPoint();
        SetLocalString(*playerEnergy, CurrencyName(), now, maximum);
        bool isFull = now >= maximum;
        nodeFull->SetVisible(isFull);
        nodeNormal->SetVisible(!isFull);
        if (!isFull && amount && amount->nextTime) {
            constexpr const char* format = "%.2hh:%.2mm:%.2ss";
            int64_t next = SecondsUntil(*amount->nextTime);
            SetLocalString(*energyTime, FormatTime(format, next));
            auto more = static_cast<int64_t>((maximum - now - 1) * recover.recoverTime());
            SetLocalString(*energyTimeEnd, FormatTime(format, next + more), CurrencyName());
        }
        if (std::exchange(wasFull, isFull) != isFull) UpdateContentSize();
    }
};

const ViewClass hintPlayerEnergyView{
    "hint.hintplayerenergy", {.layout = "ui/city/hint_player_energy.csb"}, Make<HintPlayerEnergy>};

}  // namespace
