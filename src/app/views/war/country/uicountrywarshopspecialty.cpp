#include <algorithm>

#include "app/controls/binding.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/qualityutil.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/views/base/dropcell.h"
#include "app/views/war/country/rewardslots.h"
#include "engine/text.h"
#include "rules/economy/shopmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/warshop.h"

using namespace engine;
using script::Table;

namespace {

// Shows the goods on backgrounds in the quality colours of the shop.
void ShowGoods(const Members<RewardSlot>& slots, const std::vector<Table>& rows) {
    ShowInPlaces(slots, rows, [](RewardSlot& slot, const Table& row) {
        const Table tmpl = Shops().GetShopItemTmplate(row.Int("shopItemId"));
        slot.Show({tmpl.Int("dropType"), tmpl.Int("dropParam"), tmpl.Number("dropAmount")});
        if (const NodePtr ground = FindQualityNode(slot.Root()))
            SetQuality(*ground, static_cast<int>(tmpl.Int("quality")));
    });
}

// Goods for players with enough fiefs.
class UICountryWarshopSpecialtyNode final : public ViewBase {
    Members<RewardSlot> lyGoods{*this, "lyGoods"};
    Member<Text> lbNeed{*this, "lbNeed"};
    Member<Node> lbOpen{*this, "lbOpen"}, lbClosed{*this, "lbClosed"};

  public:
    void onUpdate(const Table& row) {
        ShowGoods(lyGoods, {row});
        SetLocalString(*lbNeed, row.Int("cityLv"), row.Int("cityAmt"));
        bool open = warshop::IsOpen(row);
        lbOpen->SetVisible(open);
        lbClosed->SetVisible(!open);
    }
};

class UICountryWarshopSpecialty final : public ViewBase {
    Members<RewardSlot> lyCommon{*this, "lyCommon"};
    Member<Node> lyList{*this, "lyList"};
    std::shared_ptr<ListView> list;
    std::vector<Table> special;

    void onCreate(CallArgs) override {
        const Table season = War().GetWarCampaignTmpl(),
                    goods = season ? Config("war/warshopspecial", season.Int("warLevel")) : nullptr;
        std::vector<Table> common;
        for (const Table& row : goods.Rows()) {
            bool forAll = row.Int("cityAmt") == 0 || row.Int("cityLv") == 0;
            (forAll ? common : special).push_back(row);
        }
        ShowGoods(lyCommon, common);
        std::stable_sort(special.begin(), special.end(),
                         [](const Table& a, const Table& b) { return a.Int("cityLv") < b.Int("cityLv"); });
        list = AddGrid(*lyList, {.viewName = "war.country.uicountrywarshopspecialtynode",
                                 .cellSize = {282.17f, 86.43f},
                                 .update = [](UICountryWarshopSpecialtyNode& view, const script::Table& row) {
                                     view.onUpdate(row);
                                 }});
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
