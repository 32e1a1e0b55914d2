#include "app/controls/hintbase.h"
#include "app/controls/layoutlook.h"
#include "app/views/war/country/countryrankcell.h"
#include "engine/button.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"

using namespace engine;

namespace {

class UICountryRank final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};
    Member<Text> lbDevote{*this, "lbDevote"};
    Member<Button> btHelp{*this, "btHelp"};

    void onCreate(CallArgs) override {
        constexpr float narrow = 227, wide = 300;
        ShowCountryRanking(*lyList, UsesNewDesign(*lyList) ? wide : narrow, "war.country.uicountryranknode");
        if (CampaignMapMgr::Joiner()) lbDevote->SetText(std::to_string(SeasonDevotion()));
        SetHintString(*btHelp, GetDesc("国家贡献可以通过参与国战攻城、国家互动及活跃度宝箱获得"), *btHelp,
                      HintSide::Up, 420);
    }
};

const ViewClass countryRankView{
    "war.country.uicountryrank", {.layout = "ui/country/ranking.csb"}, Make<UICountryRank>};

}  // namespace
