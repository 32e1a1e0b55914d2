#include "app/controls/layoutlook.h"
#include "app/views/war/country/countryrankcell.h"
#include "packages/mvc/viewbase.h"

namespace {

class UIWarCountryRank final : public ViewBase {
    void onCreate(CallArgs) override {
        constexpr float cellWidth = 270;
        GiveSize(*getResourceNode(), {900, 436});  // the window's page isn't around it yet
        ShowCountryRanking(*getResourceNode(), cellWidth, "war.uiwarcountryranknode");
    }
};

const ViewClass warCountryRankView{
    "war.uiwarcountryrank", {.layout = "ui/country/info_rank.csb"}, Make<UIWarCountryRank>};

}  // namespace
