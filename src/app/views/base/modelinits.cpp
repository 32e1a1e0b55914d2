#include "app/views/base/modelinits.h"

#include "app/controls/app.h"
#include "app/controls/binding.h"
#include "app/controls/deliveredart.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/rowplaces.h"
#include "app/models/screens.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/currencywidgets.h"
#include "base/format.h"
#include "engine/panel.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/dropmanager.h"

using namespace engine;

namespace {

constexpr float dropWidth = 98, dropGap = 20;

struct DropCells {
    std::vector<ViewPtr> cells;
};
struct CostRow {
    std::vector<NodePtr> cells;
};

void ShowAmount(Node& node, int64_t type) {
    const KeepCurrent kept(node, [&node, type] { ShowAmount(node, type); });
    const NodePtr icon = FindNearby(node, "cyType"), value = FindNearby(node, "cyValue");
    SetIcon(icon ? *icon : FindPart(node, "cyType"), SmallCurrencyIcon(type), {.async = false});
    FindPart<Text>(value ? *value->Parent() : node, "cyValue")
        .SetText(Currencies().GetCurrencyString(Currencies().GetCurrency(type)));
}

// Prepares a layout node for a row of rewards or prices. Scripts in the game data fill the row with
// `node.autoUpdate(list)`, C++ code with ShowDropRow or ShowCostRow.
template <class Cells, class List, auto show>
NodePtr RowInit(Scope&, const NodePtr& node, const std::string&, ViewBase&) {
    const std::function<void(const List&)> update = [weak = std::weak_ptr(node)](const List& list) {
        const NodePtr row = weak.lock();
        if (!row) return;
        show(*row, list);
        const auto& cells = row->Attach<Cells>().cells;
        row->ScriptSet("autoData",
                       script::Table::List(std::vector<script::Value>(cells.begin(), cells.end())));
    };
    node->ScriptSet("autoUpdate", script::ToScript(update).first);
    return node;
}

}  // namespace

void ShowCurrencyCounter(Widget& counter, int64_t type) {
    ShowAmount(counter, type);
    counter.OnClick([&counter, type] {
        Size size = counter.GetSize();
        ShowHint("hint.hintcost", {Drop(DROP_TYPE::Currency, type, 0)},
                 counter.ToWorld({size.width / 2, size.height / 2}), false, size);
    });
}

static void FillDropRow(Node& node, const DropList& drops, const DropLook& look) {
    auto& cells = node.Attach<DropCells>().cells;
    while (cells.size() < drops.size()) {
        cells.push_back(AddDropCell(node));
        EnsureWrapWidth(cells.back()->Part<Text>("lbName"), dropWidth + dropGap - textGap);
    }
    for (size_t i = 0; i < cells.size(); ++i) {
        ViewBase& cell = *cells[i];
        cell.SetVisible(i < drops.size());
        if (i >= drops.size()) continue;
        ShowDropCell(cell, drops[i], look);
        cell.SetPosition(
            (static_cast<float>(i) - static_cast<float>(drops.size() - 1) / 2) * (dropWidth + dropGap), 0);
    }
}

void ShowDropRow(Node& node, const DropList& drops, const DropLook& look) {
    FillDropRow(FindOrAddCenterNode(node), drops, look);
}

float ShowCostLine(Node& node, const CostList& costs, const CostLook& look, float gap, float scale) {
    auto& cells = node.Attach<CostRow>().cells;
    while (cells.size() < costs.size()) {
        node.AddChild(cells.emplace_back(New<Node>()));
        cells.back()->SetCascadeOpacity(true);
    }
    float x = 0;
    for (size_t i = 0; i < cells.size(); ++i) {
        cells[i]->SetVisible(i < costs.size());
        if (i >= costs.size()) continue;
        std::optional<Size> size = SetCost(*cells[i], costs[i], look);
        cells[i]->SetScale(scale);
        cells[i]->SetPosition(x, 0);
        if (size) x += size->width * scale + gap;
    }
    return x - gap;
}

void ShowCostRow(Node& node, const CostList& costs, const CostLook& look) {
    constexpr float gap = 18;
    const float start = (node.GetSize().width - ShowCostLine(node, costs, look, gap)) / 2;
    for (const NodePtr& cell : node.Attach<CostRow>().cells) cell->SetPosition(cell->Position().x + start, 0);
}

void ShowPrices(Node& node, const CostList& costs, float gap) {
    if (node.StoredName().ends_with("@costListH"))
        ShowCostRow(node, costs);
    else
        ShowCostLine(node, costs, {}, gap);
}

void InstallModelInits() {
    for (int64_t type = 1; type <= static_cast<int64_t>(CURRENCY_TYPE::ChallengeNum); ++type) {
        RegisterSpecialInit(std::string("currency") + CURRENCY_NAME(type),
                            [type](Scope&, const NodePtr& node, const std::string&, ViewBase&) {
                                if (auto* panel = dynamic_cast<Panel*>(node.get()))
                                    ShowCurrencyCounter(*panel, type);
                                else
                                    ShowAmount(*node, type);
                                return node;
                            });
    }
    RegisterSpecialInit("dropListH", RowInit<DropCells, DropList, [](Node& node, const DropList& drops) {
                            FillDropRow(node, drops, {.keepsAmount = true});
                        }>);
    RegisterSpecialInit(
        "costListH",
        RowInit<CostRow, CostList, [](Node& node, const CostList& costs) { ShowCostRow(node, costs); }>);
}
