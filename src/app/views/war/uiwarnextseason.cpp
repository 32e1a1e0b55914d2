#include "app/controls/component/portraitutil.h"
#include "app/views/war/seasonpopup.h"
#include "engine/richtext.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

namespace {

// A season begins: the country that the player fights for.
class UIWarNextSeason final : public SeasonPopup {
    Member<engine::Node> ndFlag{*this, "ndFlag"};
    Member<engine::RichText> lbDesc{*this, "lbDesc"};

    void onCreate(CallArgs args) override {  // parent, country, goes on
        SetIcon(*ndFlag, "nation/flag" + std::to_string(args[1].Int()));
        lbDesc->SetText(GetDesc(lbDesc->GetText(), War().GetHomePlaceName(args[1].Int())));
        Open(args[0].Need<engine::Node>(), args[2].AsFunction(), true);
    }
};

const ViewClass view{
    "war.uiwarnextseason", {.layout = "ui/nation/nation_next_season.csb"}, Make<UIWarNextSeason>};

}  // namespace
