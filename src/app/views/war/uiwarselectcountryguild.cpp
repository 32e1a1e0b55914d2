#include "app/controls/binding.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/timeutil.h"
#include "engine/button.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// The country that the player's alliance was given. The player accepts it or leaves the alliance.
class UIWarSelectCountryGuild final : public ViewBase {
    Member<Node> ndFlag{*this, "ndFlag"};
    Member<engine::Text> lbDesc{*this, "lbDesc"}, lbTime{*this, "lbTime"};
    Member<Button> btAccept{*this, "btAccept"}, btLeave{*this, "btLeave"};

    // args: season, assignment, functions for accepting and for leaving.
    void onCreate(CallArgs args) override {
        int64_t country = args[1]["countryId"].Int();
        SetIcon(*ndFlag, "nation/flag" + std::to_string(country));
        SetLocalString(*lbDesc, War().GetHomePlaceName(country));
        SetTimeCountDown(*lbTime, {}, args[0]["startTime"].Int());
        auto closes = [this](Button& button, script::Function then) {
            button.OnClick([this, then] {
                CloseSecondaryView(*this);
                if (then) then();
            });
        };
        closes(*btAccept, args[2].AsFunction());
        closes(*btLeave, args[3].AsFunction());
    }
};

const ViewClass warSelectCountryGuildView{"war.uiwarselectcountryguild",
                                          {.layout = "ui/nation/nation_select_guild.csb", .popup = true},
                                          Make<UIWarSelectCountryGuild>};

}  // namespace
