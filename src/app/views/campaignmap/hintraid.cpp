// Tooltip for the player's raid opponent at a site on the war map: "campaignmap.hintraid" (the site).
#include "app/controls/binding.h"
#include "app/controls/hintbase.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/views/campaignmap/raidnames.h"
#include "base/log.h"
#include "engine/button.h"

namespace {

class HintRaid final : public HintBase {
    Member<engine::Text> lbName{*this, "lbName"}, lbGuild{*this, "lbGuild"},
        lbRaidTimes{*this, "lbRaidTimes"}, lbWinTimes{*this, "lbWinTimes"};
    Member<Node> ndRecord{*this, "ndRecord"}, ndAttack{*this, "ndAttack"}, ndRaid{*this, "ndRaid"},
        btPlayerInfo{*this, "btPlayerInfo"};
    Member<engine::Button> btInvestigate{*this, "btInvestigate"}, btDispatch{*this, "btDispatch"};

    void onCreate(CallArgs args) override {
        const RaidOpponent opponent(args[0].Int());
        if (!opponent) return printMismatch("can't find raid group data for site:%d", args[0].Int());
        SetLocalString(*lbName, opponent.Text("playerName"), opponent.Int("playerLevel"));
        lbGuild->SetVisible(opponent.Int("guildId") > 0);
        SetLocalString(*lbGuild, opponent.Text("guildTinyName"), opponent.Text("guildName"));
        SetIcon(*ndAttack, "campaign/attack");
        SetIcon(*ndRaid, "campaign/raid");
        ndRecord->SetVisible(opponent.Int("playerRaidTimes") > 0);
        SetLocalString(*lbRaidTimes, opponent.Int("playerRaidTimes"));
        SetLocalString(*lbWinTimes, opponent.Int("playerWinTimes"));
        btPlayerInfo->SetVisible(false);
        const auto hide = WeakCallback([this] { HideHint(); });
        btInvestigate->OnClick([opponent, hide] { opponent.Investigate(hide); });
        btDispatch->OnClick([opponent, hide] { opponent.PrepareDispatch(hide); });
        UpdateContentSize();
    }
};

const ViewClass hintRaidView{
    "campaignmap.hintraid", {.layout = "ui/campaign_battle/hint_battle.csb"}, Make<HintRaid>};

}  // namespace
