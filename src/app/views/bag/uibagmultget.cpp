#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/views/bag/rewardcells.h"
#include "app/views/base/animationutil.h"

using engine::Node;

namespace {

constexpr double shownSeconds = 1.5;

// Rewards in groups, each with a title. Closes on any touch or after a timeout.
class UIBagMultGet final : public ViewBase {
    Member<Node> bg{*this, "bg"}, ndGrp{*this, "ndGrp"}, ndGrpSpace{*this, "ndGrpSpace"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    std::vector<RewardCells> groups;
    bool flies = false, closes = false;

    // Arguments: groups {title, dropList}, whether rewards fly to the currency bars at the end, whether their
    // quality is shown, callback for a tap on a reward.
    void onCreate(CallArgs args) override {
        flies = args[1].IsTrue();
        script::Table list = args[0].AsTable();
        int count = list.Length();
        float space = OffsetBetween(*ndGrpSpace, *ndGrp).y;
        if (count > 1)
            bg->SetSize({bg->GetSize().width, bg->GetSize().height + static_cast<float>(count - 1) * space});
        for (int i = 0; i < count; ++i) {
            script::Table group = list.Sub(i + 1);
            ViewPtr row =
                AppStatic->createView("base.view.uiemptyview", "ui/activity/activity_get_city_node.csb");
            auto& title = row->Part<engine::Text>("lbTitle");
            title.SetText(group.Text("title"));
            title.SetVisible(group.Has("title"));
            groups.emplace_back().Show(
                row->Part("ndItem"), row->Part("ndItemSpace"), ReadRewards(group["dropList"]),
                {.look = {.showsQuality = args[2].IsNil() || args[2].IsTrue(), .missingStars = true},
                 .onClick = args[3].AsFunction(),
                 .popsIn = false});
            row->SetPosition(0, (static_cast<float>(count - 1) / 2 - static_cast<float>(i)) * space);
            FindOrAddCenterNode(*ndGrp).AddChild(row);
        }
        Celebrate(*ndCelebration, "reward");
        auto close = [this] { Close(); };
        OpenSecondaryView(*this, {.onTouchOutside = close, .anyTouch = true});
        CallLater(WeakCallback(close), shownSeconds);
    }

    void Close() {
        if (std::exchange(closes, true)) return;
        if (flies)
            for (const RewardCells& group : groups) group.FlyRewardsToBars();
        CloseSecondaryView(*this);
    }
};

const ViewClass bagMultGetView{
    "bag.uibagmultget", {.layout = "ui/activity/activity_get_city.csb", .popup = true}, Make<UIBagMultGet>};

}  // namespace
