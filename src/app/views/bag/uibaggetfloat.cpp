#include "app/controls/layoutlook.h"
#include "app/controls/listening.h"
#include "app/models/guide/guideview.h"
#include "app/views/bag/rewardcells.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/widget.h"

using namespace engine;

namespace {

// Rewards that float over the screen and disappear by themselves.
class UIBagGetFloat final : public ViewBase {
    Member<engine::Text> lbTitle{*this, "lbTitle"};
    Member<Node> ndItem{*this, "ndItem"}, ndItemSpace{*this, "ndItemSpace"}, lyTouch{*this, "lyTouch"};
    RewardCells cells;

    void onCreate(CallArgs args) override {  // drops, title, seconds for which input is blocked
        if (!args[1].IsNil()) lbTitle->SetText(args[1].Text());
        const float more = cells.Show(*ndItem, *ndItemSpace, ReadRewards(args[0]),
                                      {.look = {.keepsAmount = true, .missingStars = true}});
        lbTitle->SetPosition(lbTitle->Position() + Vec2{0, more / 2});
        Size screen = TheEngine().VisibleSize();
        SetPosition(screen.width / 2, screen.height / 2);
        double blocked = args[2].Number();
        SetScreenBox(*lyTouch, {0, 0, screen.width, screen.height});
        lyTouch->SetVisible(blocked > 0);
        if (blocked > 0) CallLater(WeakCallback([this] { lyTouch->SetVisible(false); }), blocked);
        Run(Sequence({Wait(1), FadeOut(1.5), RemoveSelf()}));
        Attach<IgnoredByGuides>();
        TheEngine().RunningScene()->AddChild(Self(), 2);
    }
};

const ViewClass bagGetFloatView{
    "bag.uibaggetfloat", {.layout = "ui/campaign_battle/nation_season_active_get.csb"}, Make<UIBagGetFloat>};

}  // namespace
