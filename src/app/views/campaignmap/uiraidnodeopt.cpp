// The options for the raid opponent at a site, as two buttons around their castle:
// "campaignmap.uiraidnodeopt" (the site).
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/models/campaignmap/truce.h"
#include "app/views/base/optionarc.h"
#include "app/views/campaignmap/raidnames.h"
#include "app/views/campaignmap/uicampaigncity.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/button.h"
#include "rules/army/teammgr.h"
#include "rules/records/perplayer.h"
#include "rules/war/campaignmapmgr.h"

namespace {

class UIRaidNodeOpt final : public OptionView {
    struct Option : Scope {
        Member<Node> ndIcon{*this, "ndIcon"};
    };
    Members<Option> btOpt{*this, "btOpt"};
    OptionArc arc;
    static inline const PerPlayer<bool> investigated;  // whether the player has seen a spy report

    void onCreate(CallArgs args) override {
        const RaidOpponent opponent(args[0].Int());
        if (!opponent) return printMismatch("can't find raid group data for site:%d", args[0].Int());
        SetIcon(*btOpt[1].ndIcon, "nation/opt_scout");
        SetIcon(*btOpt[2].ndIcon, "nation/opt_atk");
        OptionButton(1).OnClick([opponent] {
            if (CanRaid()) opponent.Investigate([] { *investigated = true; });
        });
        OptionButton(2).OnClick([opponent] {
            if (!CanRaid()) return;
            const auto dispatch = [opponent] { opponent.PrepareDispatch(nullptr); };
            if (std::exchange(*investigated, true))
                dispatch();
            else
                opponent.Investigate(dispatch);
        });
        Refresh();
        arc.Show({&OptionButton(1), &OptionButton(2)});
    }

    engine::Button& OptionButton(int number) { return btOpt[number].RootAs<engine::Button>(); }
    static bool CanRaid() {
        if (War().GetRaidStatus() == 1) return true;
        TellTruceHours("已进入休战期，无法作战", "Raid_TruceTime");
        return false;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const bool isTruce = War().GetRaidStatus() != 1;
        GrayNode(OptionButton(1), isTruce);
        GrayNode(OptionButton(2), isTruce || !Teams().HaveTeamIdle());
    }

    void doClose() override { Run(engine::Sequence({engine::Wait(arc.Hide()), engine::RemoveSelf()})); }
};

const ViewClass raidNodeOptView{
    "campaignmap.uiraidnodeopt", {.layout = "ui/campaign_battle/raid_opt.csb"}, Make<UIRaidNodeOpt>};

}  // namespace
