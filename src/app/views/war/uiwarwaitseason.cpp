#include "app/controls/component/listening.h"
#include "app/controls/component/timeutil.h"
#include "app/controls/component/viewutil.h"
#include "app/controls/message/messagedelegate.h"
#include "app/models/campaignmap/campaignmapmgr.h"
#include "app/models/support/servertime.h"
#include "app/views/base/features.h"
#include "app/views/war/seasonpopup.h"
#include "app/views/war/warlevelprogress.h"
#include "engine/loadingbar.h"

using namespace engine;

namespace {

// The player belongs to no country yet: the server looks for one.
class UIWarWaitSeason final : public SeasonPopup {
    Member<engine::Text> lbWaitTime{*this, "lbWaitTime"}, lbSeason{*this, "lbSeason"}, lbScore{*this, "lbScore"}, lbNextLevel{*this, "lbNextLevel"};
    Member<Node> lyLevel{*this, "lyLevel"};
    Member<LoadingBar> barScore{*this, "barScore"};
    Member<Button> btScoreHint{*this, "btScoreHint"};

    void onCreate(CallArgs args) override {  // parent, goes on
        MsgDelegate.SendSimpleWaitingMsg(MSG_TAG::War_WaitPlayerAmount, {}, true, SafeAckFunc(*this, [this](const TqrNetMsg& reply) {
                                             constexpr int64_t afterwards = 120, unknown = 300;
                                             reply.ReadLLong(), reply.ReadLLong();  // players that wait, and that play
                                             int64_t placed = reply.ReadLLong();
                                             SetTimeCountDown(*lbWaitTime, {}, placed > 0 ? placed + afterwards : ServerTime() + unknown);
                                         }));
        if (War().CountryId() > 0) {  // there is nothing to wait for
            if (script::Function done = args[1].AsFunction()) done();
            return;
        }
        ShowLevel();
        ListenPlayerDataChange(*this, {"dsplayerinfo"}, [this] {
            if (War().CountryId() > 0) Finish();
        });
        Open(args[0].Need<Node>(), args[1].AsFunction(), false);
    }

    void ShowLevel() {
        const WarLevelProgress progress;
        lyLevel->SetVisible(progress.info != nullptr);
        if (!progress.info) return;
        SetLocalString(*lbSeason, progress.SeasonName());
        bool hasEnd = progress.maxScore > 0;
        barScore->SetPercent(hasEnd ? static_cast<float>(std::clamp(100.0 * progress.score / progress.maxScore, 0.0, 100.0)) : 100);
        if (hasEnd)
            SetLocalString(*lbScore, progress.score, progress.maxScore);
        else
            SetLocalString(*lbScore, "-", "-");
        lbNextLevel->SetVisible(progress.isFull && !progress.nextIsOpen);
        SetLocalString(*lbNextLevel, progress.missing);
        btScoreHint->OnClick([this] { OpenHint(*btScoreHint, HintSide::Up, "hint.hintplayerseaonscore"); });
    }
};

const ViewClass view{"war.uiwarwaitseason", {.layout = "ui/nation/nation_wait_season.csb"}, Make<UIWarWaitSeason>};

}  // namespace
