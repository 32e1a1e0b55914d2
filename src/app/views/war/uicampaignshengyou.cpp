// The ranking for the blessing of the holy cities, in an older popup that looks like the popup of the lost
// city. Its rows only show the numbers of the ranks.
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/country/rewardslots.h"
#include "app/views/war/countryflags.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct NumberedRow : ViewBase {
    virtual void onUpdate(int place) = 0;
};

void ShowRankingRows(Node& area, const char* rowView, Size cell) {
    auto list =
        AddList(area, {.viewName = rowView, .cellSize = cell, .update = [](NumberedRow& row, int64_t place) {
                           row.onUpdate(static_cast<int>(place));
                       }});
    list->UpdateData({1, 2, 3, 4, 5});
}

class UICampaignShengYou final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyPage{*this, "lyPage"};
    Tab tab;

    void onCreate(CallArgs args) override {  // args: tab
        for (Button& button : btTab) tab.AddTabButton(button);
        tab.startAutoTabView(
            *this, *lyPage,
            {"war.uirankreward.uicampaignshengyoupaiming", "war.uirankreward.uicampaignshengyoujiangli"});
        tab.Select(args[0].Int(1) == 2 ? 2 : 1);
    }
};

class UICampaignShengYouPaiming final : public ViewBase {
    Members<CountryFlag> country{*this, "country"};
    Member<Node> imgOwn{*this, "imgOwn"}, lyList{*this, "lyList"}, lbDevote{*this, "lbDevote"},
        lbRank{*this, "lbRank"};

    void onCreate(CallArgs) override {
        ShowCountryFlags(country, nullptr);
        MarkOwnFlag(country, War().CountryId(), *imgOwn, {25, 40});
        lbDevote->SetVisible(false);
        lbRank->SetVisible(false);
        ShowRankingRows(*lyList, "war.uirankreward.uicampaignshengyoupaimingnode", {376, 48});
    }
};

class UICampaignShengYouPaiMingNode final : public NumberedRow {
    Members<Node> imgRank{*this, "imgRank"};
    Member<engine::Text> lbRank{*this, "lbRank"};

    void onUpdate(int place) override {
        for (Node& picture : imgRank) picture.SetVisible(false);
        lbRank->SetText(std::to_string(place));
    }
};

class UICampaignShengYouJiangLi final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs) override {
        ShowRankingRows(*lyList, "war.uirankreward.uicampaignshengyoujianglinode", {730, 68});
    }
};

class UICampaignShengYouJiangLiNode final : public NumberedRow {
    Member<Node> lyFirst{*this, "lyFirst"}, imgFirst{*this, "imgFirst"};
    Member<engine::Text> lbDesc{*this, "lbDesc"};
    Members<RewardSlot> drop{*this, "drop"};

    void onUpdate(int place) override {
        constexpr int withPicture = 3;
        lyFirst->SetVisible(place <= withPicture);
        imgFirst->SetVisible(place <= withPicture);
        lbDesc->SetText(std::to_string(place));
        ShowRewards(drop, {});
    }
};

const ViewClass campaignShengYouView{"war.uirankreward.uicampaignshengyou",
                                     {.layout = "ui/war/campaign_shengyou.csb", .popup = true},
                                     Make<UICampaignShengYou>};
const ViewClass ranking{"war.uirankreward.uicampaignshengyoupaiming",
                        {.layout = "ui/war/campaign_shengyou_paiming.csb"},
                        Make<UICampaignShengYouPaiming>};
const ViewClass rankingRow{"war.uirankreward.uicampaignshengyoupaimingnode",
                           {.layout = "ui/war/campaign_shengyou_paiming_node.csb"},
                           Make<UICampaignShengYouPaiMingNode>};
const ViewClass rewards{"war.uirankreward.uicampaignshengyoujiangli",
                        {.layout = "ui/war/campaign_shengyou_jiangli.csb"},
                        Make<UICampaignShengYouJiangLi>};
const ViewClass campaignShengYouJiangLiNodeView{"war.uirankreward.uicampaignshengyoujianglinode",
                                                {.layout = "ui/war/campaign_shengyou_jiangli_node.csb"},
                                                Make<UICampaignShengYouJiangLiNode>};

}  // namespace
