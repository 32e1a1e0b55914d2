#include <algorithm>

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/qualityutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/dropcell.h"
#include "app/views/war/country/rewardslots.h"
#include "config/country.h"
#include "config/season.h"
#include "config/shops.h"
#include "engine/text.h"
#include "rules/economy/shopmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warshop.h"

using namespace engine;

namespace {

// Shows the goods on backgrounds in the quality colours of the shop.
void ShowGoods(const Members<RewardSlot>& slots, const std::vector<config::warshopoffer>& rows) {
    ShowInPlaces(slots, rows, [](RewardSlot& slot, const config::warshopoffer& row) {
        const config::shopitem tmpl = Shops().GetShopItemTmplate(row.shopItemId());
        slot.Show({tmpl.dropType(), tmpl.dropParam(), tmpl.dropAmount()});
        if (const NodePtr ground = FindQualityNode(slot.Root())) SetQuality(*ground, tmpl.quality());
    });
}

// Goods for players with enough fiefs.
class UICountryWarshopSpecialtyNode final : public ViewBase {
    Members<RewardSlot> lyGoods{*this, "lyGoods"};
    Member<Text> lbNeed{*this, "lbNeed"};
    Member<Node> lbOpen{*this, "lbOpen"}, lbClosed{*this, "lbClosed"};

  public:
    void onUpdate(const config::warshopoffer& row) {
        ShowGoods(lyGoods, {row});
        SetLocalString(*lbNeed, row.cityLv(), row.cityAmt());
        bool open = warshop::IsOpen(row);
        lbOpen->SetVisible(open);
        lbClosed->SetVisible(!open);
    }
};

class UICountryWarshopSpecialty final : public ViewBase {
    Members<RewardSlot> lyCommon{*this, "lyCommon"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;
    std::vector<config::warshopoffer> special;

    void onCreate(CallArgs) override {
        const config::season season = War().GetWarCampaignTmpl();
        const auto goods = season ? ConfigList<config::warshopoffer>(season.warLevel())
                                  : ConfigTable<config::warshopoffer>();
        std::vector<config::warshopoffer> common;
        for (const config::warshopoffer& row : goods.Rows()) {
            bool forAll = row.cityAmt() == 0 || row.cityLv() == 0;
            (forAll ? common : special).push_back(row);
        }
        ShowGoods(lyCommon, common);
        std::ranges::stable_sort(special, {}, [](const auto& row) { return row.cityLv(); });
        list = AddGrid(*lyList, {.viewName = "war.country.uicountrywarshopspecialtynode",
                                 .cellSize = {282.17f, 86.43f},
                                 .update = [](UICountryWarshopSpecialtyNode& view,
                                              const config::warshopoffer& row) { view.onUpdate(row); }});
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        list->UpdateData(ListRows(special.begin(), special.end()));
    }
};

const ViewClass countryWarshopSpecialtyNodeView{"war.country.uicountrywarshopspecialtynode",
                                                {.layout = "ui/country/warshop_specialty_node.csb"},
                                                Make<UICountryWarshopSpecialtyNode>};
const ViewClass countryWarshopSpecialtyView{"war.country.uicountrywarshopspecialty",
                                            {.layout = "ui/country/warshop_specialty.csb", .popup = true},
                                            Make<UICountryWarshopSpecialty>};

}  // namespace
