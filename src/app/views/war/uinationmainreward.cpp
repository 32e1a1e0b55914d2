#include "base/format.h"
#include "engine/text.h"
#include "record/season.h"
#include "rules/clock/synctimer.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// Shows the number of the season, and when its rewards are paid.
class UINationMainReward final : public ViewBase {
    Member<Text> lbSeason{*this, "lbSeason"}, lbEnd{*this, "lbEnd"};

    void onCreate(CallArgs) override {
        if (auto time = War().Season()) {
            int64_t season = time->season();
            bool runs = time->seasonTime() >= time->startTime();
            lbSeason->SetText(GetDesc("第{1}赛季", runs || season <= 1 ? season : season - 1));
            Calendar end = SyncTimer.GetLocalDate(time->endTime());
            lbEnd->SetText(base::Format("%d-%02d-%02d  %02d:%02d:%02d", end.year, end.month, end.day,
                                        end.hour, end.minute, end.second));
        }
    }
};

const ViewClass nationMainRewardView{"war.uinationmainreward",
                                     {.layout = "ui/country/info_season.csb", .popup = true},
                                     Make<UINationMainReward>};

}  // namespace
