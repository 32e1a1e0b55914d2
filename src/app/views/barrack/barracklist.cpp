// List of barrack items: those on sale for soldierium, or those that the player can decompose.
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/barrack/nodedecompose.h"
#include "app/views/barrack/nodeexchange.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "engine/button.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"

using namespace engine;
using script::Table;
using script::Value;

namespace {

class BarrackList final : public ViewBase {
    enum LIST_TYPE { EXCHANGE = 1, DECOMPOSE };
    Member<Button> btAll{*this, "btAll"}, btnClose{*this, "btnClose"};
    Members<Button> btRace{*this, "btRace"};
    Members<Node> panelTable{*this, "panelTable"};
    std::shared_ptr<ListView> list;
    int64_t type = EXCHANGE;
    int page = 0;  // 0: all

    void onCreate(CallArgs args) override {  // `LIST_TYPE`
        type = args[0].Int(EXCHANGE);
        list = AddGrid(panelTable[static_cast<int>(type)],
                       type == EXCHANGE ? ExchangeListOptions() : DecomposeListOptions());
        btAll->OnClick([this] { ShowPage(0); });
        for (int race = 1; race <= btRace.Count(); ++race)
            btRace[race].OnClick([this, race] { ShowPage(race); });
        btnClose->OnClick([this] { CloseSecondaryView(*this); });
        ShowPage(0);
    }

    static ListOptions ExchangeListOptions() {
        return {.viewName = "barrack.nodeexchange",
                .cellSize = {269, 118},
                .update = [](NodeExchange& cell, const config::badge& row) { cell.Update(row); },
                .touched = [](const config::badge& row) { OpenFeature("barrack.barrackexchange", row); },
                .appearDelay = 1 / 6.0};
    }

    static ListOptions DecomposeListOptions() {
        return {.viewName = "barrack.nodedecompose",
                .cellSize = {134, 115},
                .update = [](NodeDecompose& cell, const PtrTo<record::item>& item) { cell.Update(item); },
                .touched = [](const RecordPtr& item) { OpenFeature("barrack.barrackdecompose", item); },
                .appearDelay = 1 / 6.0};
    }

    void ShowPage(int chosen) {
        page = chosen;
        MarkTab(*btAll, page == 0);
        for (int race = 1; race <= btRace.Count(); ++race) MarkTab(btRace[race], race == page);
        Fill();
        list->ScrollToStart();
    }

    void Fill() {
        const KeepCurrent kept(*this, [this] { Fill(); });
        const int64_t camp = City().LevelOfFunc(CityMgr::BuildingFunc_Barrack);
        std::vector<std::pair<int64_t, Value>> found;  // by the items' "sortid"
        for (const auto& [item, row] : Barracks().m_tBarrackItem) {
            if (page && row.page() != page) continue;
            const int64_t place = Items().GetItemTemplate(item).sortid();
            if (type == EXCHANGE) {
                if (camp >= row.buildinglv()) found.emplace_back(place, row);
            } else if (const auto owned = OneRecord<record::item>({.tmplId = item})) {
                found.emplace_back(place, owned);
            }
        }
        std::stable_sort(found.begin(), found.end(),
                         [](const auto& a, const auto& b) { return a.first < b.first; });
        ListRows rows;
        for (const auto& [place, row] : found) rows.push_back(row);
        list->UpdateData(std::move(rows));
    }
};

const ViewClass barrackListView{
    "barrack.barracklist", {.layout = "ui/barrack/barrack_list.csb", .popup = true}, Make<BarrackList>};

}  // namespace
