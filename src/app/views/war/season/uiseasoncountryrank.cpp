#include <algorithm>

#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/controls/signalcolors.h"
#include "app/controls/usedplaces.h"
#include "config/season.h"
#include "engine/text.h"
#include "record/country.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"
#include "rules/war/seasonranks.h"

using namespace engine;

namespace {

struct CountryRow : Scope {
    Member<Node> ndRank{*this, "ndRank"}, ndFlag{*this, "ndFlag"}, imgOwn{*this, "imgOwn"};
    Member<Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbForce{*this, "lbForce"},
        lbBonus{*this, "lbBonus"};

    void Show(const record::warcountry& country, int rank) const {
        constexpr int badges = 3;
        int64_t id = country.countryId();
        lbRank->SetText(std::to_string(rank));
        SetIcon(*ndRank, rank <= badges ? "nation/rank" + std::to_string(rank) : "nation/rankother");
        SetIcon(*ndFlag, "nation/flag" + std::to_string(id));
        lbName->SetText(War().GetHomePlaceName(id));
        SetLocalString(*lbForce, country.force());
        SetLocalString(*lbBonus, static_cast<int64_t>(War().GetWarCountryRankTmpl(rank).rewardAddition()));
        imgOwn->SetTint(ownRowTint);
        imgOwn->SetVisible(id == CampaignMapMgr::CountryId());
        GrayNode(Root(), OneRecord<record::warCountryDead>({.countryId = id}) != nullptr);
    }
};

// The season's countries by rank, and the rewards of the ranks.
class UISeasonCountryRank final : public ViewBase {
    Members<CountryRow> lyCountry{*this, "lyCountry"};

    void onCreate(CallArgs) override {
        ShowInPlaces(lyCountry, SeasonCountries(),
                     [](CountryRow& row, const auto& country, int rank) { row.Show(*country, rank); });
        if (!IsPlacedByParent(lyCountry[1].Root())) return;
        constexpr float edges = 104;  // the window is as high as its rows and these edges
        Node& window = *getResourceNode();
        window.SetSize({window.GetSize().width, lyCountry[1].Root().Parent()->GetSize().height + edges});
    }
};

const ViewClass seasonCountryRankView{
    "war.season.uiseasoncountryrank",
    {.layout = "ui/campaign_battle/nation_season_country_rank.csb", .popup = true},
    Make<UISeasonCountryRank>};

}  // namespace
