#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/recordwait.h"
#include "app/controls/tableviewutil.h"
#include "app/views/bag/pieceslot.h"
#include "config/equipment.h"
#include "message/smithy.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

struct Sheet {  // one drawing; a stack of three drawings gives three sheets
    int64_t item = 0, star = 0;
    bool operator==(const Sheet&) const = default;
};

std::vector<Sheet> OwnSheets() {
    std::vector<Sheet> sheets;
    for (const auto& item : AllRecords<record::item>()) {
        const config::item tmpl = Items().GetItemTemplate(item->tmplId());
        if (tmpl.type() != ItemManager::Tp_EquipChart) continue;
        if (const config::drawing drawing = Items().GetEquipChart(tmpl.param()))
            sheets.insert(sheets.end(), static_cast<size_t>(item->stack()), {item->tmplId(), drawing.star()});
    }
    std::stable_sort(sheets.begin(), sheets.end(),
                     [](const Sheet& a, const Sheet& b) { return a.star < b.star; });
    return sheets;
}

class UIEquipShopDrawingNode final : public ViewBase {
    Members<PieceSlot> slot{*this, "slot"};
    Member<Node> imgTick{*this, "imgTick"};

  public:
    void Update(const Sheet& sheet, bool selected, bool fits) {
        slot[1].Show(sheet.item);
        imgTick->SetVisible(selected);
        GrayNode(*this, !selected && !fits);
    }
};

// Exchanges three drawings with the same number of stars for one item.
class UIEquipShopDrawing final : public ViewBase {
    static constexpr size_t needed = 3;
    Member<Node> lyList{*this, "lyList"}, ndResult{*this, "ndResult"};
    Members<PieceSlot> slot{*this, "slot"}, result{*this, "result"};
    Member<Widget> btReset{*this, "btReset"};
    std::shared_ptr<ListView> list;
    std::vector<Sheet> sheets;
    std::map<int, size_t> chosen;  // indexes into `sheets` by slot, from 1

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "bag.uiequipshopdrawingnode",
                                 .cellSize = {100, 100},
                                 .update =
                                     [this](UIEquipShopDrawingNode& cell, const script::Value&, int index) {
                                         const auto place = static_cast<size_t>(index);
                                         cell.Update(sheets.at(place), SlotOfSheet(place) > 0,
                                                     MatchesChosenStars(sheets.at(place)));
                                     },
                                 .touched = [this](const script::Value&,
                                                   int number) { Toggle(static_cast<size_t>(number - 1)); },
                                 .spread = true});
        for (int place = 1; place <= slot.Count(); ++place)
            slot[place].RootAs<Widget>().OnClick([this, place] {
                if (!chosen.erase(place)) return FloatMsg("点击左侧放入图纸", true);
                ShowSlots();
            });
        btReset->OnClick([this] { Reset(); });
        ndResult->SetVisible(false);
        Refresh();
    }

    void Refresh() {
        sheets = OwnSheets();
        chosen.clear();
        ListRows rows;
        for (const Sheet& sheet : sheets) rows.push_back(sheet.item);
        list->UpdateData(rows);
        ShowSlots();
    }

    int SlotOfSheet(size_t sheet) const {
        for (const auto& [place, at] : chosen)
            if (at == sheet) return place;
        return 0;
    }
    bool MatchesChosenStars(const Sheet& sheet) const {
        return chosen.empty() || sheets[chosen.begin()->second].star == sheet.star;
    }

    void Toggle(size_t sheet) {
        if (const int place = SlotOfSheet(sheet)) {
            chosen.erase(place);
        } else {
            if (!MatchesChosenStars(sheets[sheet])) return FloatMsg("图纸星级不同，无法放入", false);
            if (chosen.size() == needed) return FloatMsg("重置所需图纸已满，无法放入", false);
            int free = 1;
            while (chosen.contains(free)) ++free;
            chosen[free] = sheet;
        }
        ndResult->SetVisible(false);
        ShowSlots();
    }

    void ShowSlots() {
        for (int place = 1; place <= slot.Count(); ++place)
            slot[place].Show(chosen.contains(place) ? sheets[chosen[place]].item : 0);
        list->Reload();
    }

    void Reset() {
        if (IsHastyTap()) return;
        if (chosen.size() < needed) return FloatMsg("图纸不足3张，无法重置", false);
        request::Equip_RandChart exchange{.drawings = {}};
        for (const auto& [place, sheet] : chosen)
            exchange.drawings.push_back({.item = sheets[sheet].item, .amount = 1});
        AskServer(*this, exchange, [this, former = OwnSheets()](const reply::Equip_RandChart& reply) {
            FloatMsg("重置成功", true);
            ndResult->SetVisible(true);
            result[1].Show(reply.item);
            AwaitRecords([former] { return OwnSheets() != former; }, WeakCallback([this] { Refresh(); }),
                         WaitMode::PlayerWaits);
        });
    }
};

const ViewClass equipShopDrawingView{
    "bag.uiequipshopdrawing", {.layout = "ui/treasure/treasure_resetdrawing.csb"}, Make<UIEquipShopDrawing>};
const ViewClass equipShopDrawingNodeView{"bag.uiequipshopdrawingnode",
                                         {.layout = "ui/treasure/treasure_resetdrawing_node.csb"},
                                         Make<UIEquipShopDrawingNode>};

}  // namespace
