#include "app/views/bag/uibagget.h"

#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/views/bag/rewardcells.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/rewardbar.h"
#include "engine/button.h"
#include "rules/tables/logicglobaldef.h"

using engine::Node;

namespace {

// Popup with received rewards. Closes on any touch or after a timeout.
class UIBagGet final : public ViewBase {
    Member<engine::Text> lbTitle{*this, "lbTitle"};
    Member<Node> imgTitle{*this, "imgTitle"}, ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"}, band{*this, "band"};
    Member<engine::Button> btClose{*this, "btClose"};
    RewardCells cells;
    bool flies = false, closes = false;

    void onCreate(CallArgs args) override {  // see Gains
        if (!args[1].IsNil()) lbTitle->SetText(args[1].Text());
        imgTitle->SetVisible(!lbTitle->GetText().empty());
        Celebrate(*ndCelebration, "reward");
        flies = args[2].IsTrue();
        const DropList drops = ReadRewards(args[0]);
        if (flies) LockCurrenciesWhileShown(*this, drops, "UIBagGet");
        const float more =
            cells.Show(*ndItem, *ndItemSpace, drops,
                       {.look = {.showsQuality = args[3].IsNil() || args[3].IsTrue(), .missingStars = true},
                        .onClick = args[4].AsFunction(),
                        .largeRows = args[5].Int() == 2});
        GrowBand(band, more);
        auto close = [this] { Close(); };
        btClose->OnClick(close);
        OpenSecondaryView(*this, {.onTouchOutside = close, .anyTouch = true});
        const double time = LogicGlobalDef.Number("Client_UIBagGet_CloseTime");
        addEnterFrame(*this, "time", [this, left = time](double elapsed) mutable {
            // The timeout pauses while another popup covers this one.
            if (IsScreenFree(ScreenPriority::Celebration) && (left -= elapsed) <= 0) Close();
        });
    }

    void Close() {
        if (std::exchange(closes, true)) return;
        if (flies) cells.FlyRewardsToBars();
        CloseSecondaryView(*this);
    }
};

const ViewClass bagGetView{"bag.uibagget", {.layout = "ui/bag/bag_get.csb", .popup = true}, Make<UIBagGet>};

}  // namespace
