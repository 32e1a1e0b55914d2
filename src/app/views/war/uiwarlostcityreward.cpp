#include "app/controls/tableviewutil.h"
#include "app/views/war/country/rewardslots.h"
#include "config/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct RewardRow final : ViewBase {
    Member<Node> lyFirst{*this, "lyFirst"}, imgFirst{*this, "imgFirst"};
    Member<engine::Text> lbDesc{*this, "lbDesc"};
    Members<RewardSlot> drop{*this, "drop"};

    void onUpdate(const config::lostcityreward& row) {
        bool isFirst = row.rank() == 1;
        lyFirst->SetVisible(isFirst);
        imgFirst->SetVisible(isFirst);
        lbDesc->SetText(GetDesc(row.desc()));
        ShowRewards(drop, ReadDrops(row.dropList()));
    }
};

// The rewards of the ranks at the season's world level.
class UIWarLostCityReward final : public ViewBase {
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs) override {
        auto list = AddList(*lyList, {.viewName = "war.lostcity.uiwarlostcityrewardnode",
                                      .cellSize = {0, 68},
                                      .update = [](RewardRow& cell, const config::lostcityreward& row) {
                                          cell.onUpdate(row);
                                      }});
        auto rows = War().GetLostCityReward(War().SeasonWorldLevel());
        list->UpdateData(ListRows(rows.begin(), rows.end()));
    }
};

const ViewClass warLostCityRewardView{"war.lostcity.uiwarlostcityreward",
                                      {.layout = "ui/war/campaign_shengyou_jiangli.csb"},
                                      Make<UIWarLostCityReward>};
const ViewClass rewardRowView{"war.lostcity.uiwarlostcityrewardnode",
                              {.layout = "ui/war/campaign_shengyou_jiangli_node.csb"},
                              Make<RewardRow>};

}  // namespace
