#include "app/controls/portraitutil.h"
#include "app/views/war/seasonpopup.h"
#include "engine/richtext.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// A season begins: shows the country that the player fights for.
class UIWarNextSeason final : public SeasonPopup {
    Member<engine::Node> ndFlag{*this, "ndFlag"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"};

    void onCreate(CallArgs args) override {  // args: country, callback
        SetIcon(*ndFlag, "nation/flag" + std::to_string(args[0].Int()));
        lbDesc->SetText(GetDesc(lbDesc->GetText(), War().GetHomePlaceName(args[0].Int())));
        SetCloseAction(args[1].AsFunction(), true);
    }
};

const ViewClass warNextSeasonView{"war.uiwarnextseason",
                                  {.layout = "ui/nation/nation_next_season.csb", .popup = true},
                                  Make<UIWarNextSeason>};

}  // namespace
