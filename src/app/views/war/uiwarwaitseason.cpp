#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/timeutil.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/views/base/features.h"
#include "app/views/war/seasonpopup.h"
#include "engine/loadingbar.h"
#include "message/season.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/seasonscore.h"
#include "rules/war/warpause.h"

using namespace engine;

namespace {

// Shown while the server looks for a country for the player.
class UIWarWaitSeason final : public SeasonPopup {
    Member<engine::Text> lbWaitTime{*this, "lbWaitTime"}, lbSeason{*this, "lbSeason"},
        lbScore{*this, "lbScore"}, lbNextLevel{*this, "lbNextLevel"};
    Member<Node> lyLevel{*this, "lyLevel"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Button> btScoreHint{*this, "btScoreHint"};

    void onCreate(CallArgs args) override {  // args: callback
        lbWaitTime->SetText("");  // the reply may take a while
        AskServer(*this, request::War_WaitPlayerAmount(), [this](const reply::War_WaitPlayerAmount& reply) {
            constexpr int64_t afterwards = 120, unknown = 300;
            const int64_t placed = reply.resumeTime.value_or(0);
            SetWarResumeTime(placed);
            SetTimeCountDown(*lbWaitTime, {}, placed > 0 ? placed + afterwards : ServerTime() + unknown);
        });
        ShowLevel();
        SetCloseAction(args[0].AsFunction(), false);
        if (War().CountryId() > 0) return CloseAndContinue();  // the player already has a country
        ListenPlayerDataChange(*this, {"dsplayerinfo"}, [this] {
            if (War().CountryId() > 0) CloseAndContinue();
        });
    }

    void ShowLevel() {
        const KeepCurrent kept(*this, [this] { ShowLevel(); });
        const auto profile = CampaignMapMgr::Profile();
        lyLevel->SetVisible(profile != nullptr);
        if (!profile) return;
        const SeasonScore season(*profile);
        SetLocalString(*lbSeason, season.LevelName(*profile));
        barScore->SetPercent(season.Percent());
        if (season.maximum > 0)
            SetLocalString(*lbScore, season.score, season.maximum);
        else
            SetLocalString(*lbScore, "-", "-");
        lbNextLevel->SetVisible(season.maximum > 0 && season.score >= season.maximum && !season.nextOpen);
        SetLocalString(*lbNextLevel, season.missingPlayers);
        btScoreHint->OnClick([this] { OpenHint(*btScoreHint, HintSide::Up, "hint.hintplayerseaonscore"); });
    }
};

const ViewClass warWaitSeasonView{"war.uiwarwaitseason",
                                  {.layout = "ui/nation/nation_wait_season.csb", .popup = true},
                                  Make<UIWarWaitSeason>};

}  // namespace
