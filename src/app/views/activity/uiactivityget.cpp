#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/views/bag/rewardcells.h"
#include "app/views/base/animationutil.h"
#include "engine/button.h"

using engine::Node;

namespace {

enum State : int64_t { Received, AlreadyTaken, Preview };

// Shows rewards: just received, already claimed, or as a preview.
class UIActivityGet final : public ViewBase {
    Member<Node> lbSuccessTitle{*this, "lbSuccessTitle"}, chapter{*this, "chapter"}, ndItem{*this, "ndItem"},
        ndItemSpace{*this, "ndItemSpace"};
    Maybe<Node> lbReward{*this, "lbReward"}, ndCelebration{*this, "ndCelebration"}, band{*this, "band"};
    Member<engine::Text> lbChapter{*this, "lbChapter"};
    Member<engine::Button> btok{*this, "btok"};
    RewardCells cells;

    void onCreate(CallArgs args) override {  // drops, `State`, number of the rewarded chapter or 0
        int64_t state = args[1].Int(Preview), number = args[2].Int();
        lbSuccessTitle->SetVisible(state == Received && number == 0);
        chapter->SetVisible(number > 0);
        lbReward->SetVisible(state != Received && number == 0);
        SetLocalString(*lbChapter, number);
        if (state == Received || args[1].IsNil())
            Celebrate(*ndCelebration, "reward");
        else
            SetSkeletonAnima(*ndCelebration, "skeleton/ui/celebration", "reward_rest");
        GrowBand(band, cells.Show(*ndItem, *ndItemSpace, ReadRewards(args[0]),
                                  {.look = {.taken = state == AlreadyTaken},
                                   .layout = "ui/activity/activity_get_node.csb"}));
        const auto close = [this] { CloseSecondaryView(*this); };
        btok->OnClick(close);
        OpenSecondaryView(*this, {.onTouchOutside = close, .anyTouch = true});
    }
};

const ViewClass activityGetView{
    "activity.uiactivityget", {.layout = "ui/activity/activity_get.csb", .popup = true}, Make<UIActivityGet>};

}  // namespace
