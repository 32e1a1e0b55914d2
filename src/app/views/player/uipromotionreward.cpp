#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/usedplaces.h"
#include "app/views/war/country/rewardslots.h"
#include "config/season.h"

namespace {

// Shows the rewards of one step towards the next war level.
class UIPromotionReward final : public ViewBase {
    Member<engine::Text> lbScore{*this, "lbScore"};
    PlacesInOrder<RewardSlot> drop{*this, "drop"};

    void onCreate(CallArgs args) override {  // args: row of the table
        if (args[0].IsNil()) return CloseSecondaryView(*this);
        const config::promotionreward row = args[0].AsTable();
        SetLocalString(*lbScore, row.score());
        for (int i = 1; i <= drop.Count(); ++i) {
            auto field = [&](const char* name) { return row.Int(name + std::to_string(i)); };
            const int64_t type = field("dropType"), param = field("dropParam"), amount = field("dropAmount");
            const bool has = type > 0 && param > 0 && amount > 0;
            drop[i].Root().SetVisible(has);
            if (has) drop[i].Show({type, param, static_cast<double>(amount)});
        }
    }
};

const ViewClass promotionRewardView{"player.uipromotionreward",
                                    {.layout = "ui/base/promotion_award.csb", .popup = true},
                                    Make<UIPromotionReward>};

}  // namespace
