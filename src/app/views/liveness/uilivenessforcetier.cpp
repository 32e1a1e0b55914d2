#include "app/views/liveness/uilivenessforcetier.h"

#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "app/views/base/dropwidgets.h"
#include "config/country.h"
#include "rules/economy/dropmanager.h"

void ShowBonus(Members<BonusSlot>& slots, const config::countrybonus& tier) {
    const DropList drops = ReadDrops(tier.dropList());
    size_t index = 0;
    for (BonusSlot& slot : slots) {
        bool used = index < drops.size();
        slot.Root().SetVisible(used);
        if (used)
            SetDrop(drops[index++],
                    {.icon = &*slot.ndIcon, .amount = &*slot.lbAmt, .quality = &*slot.imgQuality});
    }
    CenterVisibleNodes(NodesOf(slots), 0);
}

void UILivenessForceTier::Update(const config::countrybonus& tier, bool current, int64_t countryForce) {
    lyBg.ShowOnly(current ? 2 : 1);
    for (Ground& ground : lyBg) {
        SetLocalString(*ground.lbForce, tier.force());
        if (ground.lbCurForce) SetLocalString(*ground.lbCurForce, countryForce);
    }
    ShowBonus(lyRwd, tier);
}

namespace {
const ViewClass livenessForceTierView{"liveness.uilivenessforcetier",
                                      {.layout = "ui/campaign_battle/map_active_power_node.csb"},
                                      Make<UILivenessForceTier>};
}
