#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/rowplaces.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/campaignmap/warreturn.h"
#include "config/season.h"
#include "engine/button.h"
#include "message/season.h"
#include "record/season.h"
#include "rules/clock/servertime.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// The last question before the player leaves the season, with the minimum score that the player still gets.
class UICountrySurrender final : public ViewBase {
    Maybe<Text> lbDesc{*this, "lbDesc"};  // missing in layouts with a longer explanation
    Maybe<Text> lbEnd{*this, "lbEnd"};  // the season's end, until which the player has to wait
    Member<Button> btSure{*this, "btSure"};

    void onCreate(CallArgs) override {
        const config::seasonfactor factor = War().getWarResultRewardTmpl(0).Sub(1);
        const config::seasonreward reward = War().getWarResultRewardTmpl(1).Sub(1);
        StackTexts(*getResourceNode(), 10);
        SetLocalString(*lbDesc, factor.score() * reward.score() / 100);
        const auto season = War().Season();
        SetLocalString(*lbEnd, DayAndHourText(season ? season->endTime() : ServerTime()));
        btSure->OnClick([this] {
            if (IsHastyTap()) return;
            AskServer(*this, request::War_SeasonEscape(), [] {
                Campaign().markSurrender();
                FloatMsg("你已退出该赛季", false);
            });
        });
    }
};

const ViewClass countrySurrenderView{"war.country.uicountrysurrender",
                                     {.layout = "ui/country/surrender.csb", .popup = true},
                                     Make<UICountrySurrender>};

}  // namespace
