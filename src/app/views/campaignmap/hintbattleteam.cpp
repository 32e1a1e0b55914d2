// Tooltip with the teams of a gate or city battle. If they drop a reward, it also shows how many
// assassinations the player has left today.
#include "app/controls/binding.h"
#include "app/views/campaignmap/teamhint.h"
#include "config/warmap.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

namespace {

class HintBattleTeam final : public TeamHint {
    Member<Node> ndRwd{*this, "ndRwd"};
    Maybe<Node> yourtimes{*this, "yourtimes"};
    Member<engine::Text> assasinTimes{*this, "assasinTimes"};

    void onCreate(CallArgs args) override {
        const bool drops = !args[0]["dropkeyId"].IsNil();
        ndRwd->SetVisible(drops);
        yourtimes->SetVisible(drops);
        const auto joiner = War().Joiner();
        const int64_t used = joiner && IsToday(joiner->assasinRefreshTime()) ? joiner->assasinAmt() : 0;
        SetLocalString(*assasinTimes, War().GetWarCityCofig().assasintimes() - used);
        TeamHint::onCreate(args);
    }
};

const ViewClass hintBattleTeamView{"campaignmap.hintbattleteam",
                                   {.layout = "ui/campaign_battle/nation/hint_main.csb"},
                                   Make<HintBattleTeam>};

}  // namespace
