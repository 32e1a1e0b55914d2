#include "app/controls/layoutlook.h"
#include "app/views/war/country/countryrankcell.h"
#include "packages/mvc/viewbase.h"

namespace {

class UIWarCountryRank final : public ViewBase {
    void onCreate(CallArgs) override {
        constexpr float cellWidth = 270;
        // Sets the size here, since the view isn't in the window's page yet and can't take its size from
        // there.
        EnsureSize(*getResourceNode(), {900, 436});
        ShowCountryRanking(*getResourceNode(), cellWidth, "war.uiwarcountryranknode");
    }
};

const ViewClass warCountryRankView{
    "war.uiwarcountryrank", {.layout = "ui/country/info_rank.csb"}, Make<UIWarCountryRank>};

}  // namespace
