#include "app/controls/popup.h"
#include "app/controls/timelineutil.h"
#include "app/views/arena/scoregroup.h"
#include "app/views/base/animationutil.h"
#include "app/views/war/country/rewardslots.h"
#include "config/arena.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "record/modes.h"

using namespace engine;

namespace {

constexpr int firstFrame = 149, zOrder = 2;

// Shown when the player has reached a higher score group.
class UIArenaUpstar final : public ViewBase {
    Member<Node> lyRoot{*this, "lyRoot"}, touchNode{*this, "touchNode"};
    Maybe<Node> ndCelebration{*this, "ndCelebration"};
    Members<Node> ndMedal{*this, "ndMedal"};
    Members<RewardSlot> lyRwd{*this, "lyRwd"};

    void onCreate(CallArgs args) override {  // previous and new group
        Celebrate(*ndCelebration, "victory");
        ShowMedal(ndMedal[1], args[0].AsTable());
        ShowMedal(ndMedal[2], args[1].AsTable());
        const auto own = OneRecord<record::lsarenaplayer>();
        const config::medalreward row =
            own ? Arena().getGroupRewardTmpl(own->arenaTmplId(), ScoreGroupOfRun(*own)) : nullptr;
        ShowRewards(lyRwd, ReadDrops(row.enterDropList()));
        lyRoot->SetOpacity(0);
        lyRoot->Run(FadeIn(1));
        PlayTimeline(*this, "open", [] {}, firstFrame);
        SetScreenTouch([this] { RemoveFromParent(); }, touchNode->Self());
        TheEngine().RunningScene()->AddChild(Self(), zOrder);
    }
};

const ViewClass arenaUpstarView{"arena.uiarenaupstar",
                                {.layout = "ui/arena/arena_upstareffect.csb", .autoLayout = true},
                                Make<UIArenaUpstar>};

}  // namespace
