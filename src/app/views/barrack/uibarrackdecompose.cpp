#include <set>

#include "app/controls/binding.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/barrack/decomposing.h"
#include "app/views/barrack/nodedecompose.h"
#include "app/views/base/features.h"
#include "config/equipment.h"
#include "config/shops.h"
#include "engine/button.h"
#include "record/goods.h"
#include "rules/army/barrackmgr.h"
#include "rules/economy/itemmanager.h"

using namespace engine;
using script::Value;

namespace {

int64_t PageOf(const PtrTo<record::item>& item) {
    return Barracks().m_tBarrackItem.at(item->tmplId()).page();
}

// Decomposes barrack items, one by one or several at once.
class UIBarrackDecompose final : public ViewBase {
    struct PageCheckbox : Scope {
        Member<Node> imgSel{*this, "imgSel"};
        Button& Self() const { return RootAs<Button>(); }
    };
    struct Style : Scope {
        Members<Button> btRace{*this, "btRace"};
        Members<PageCheckbox> lyTab{*this, "lyTab"};
        Maybe<Button> btShow{*this, "btShow"}, btHide{*this, "btHide"}, btDecompose{*this, "btDecompose"};
        Maybe<Text> lbTotal{*this, "lbTotal"};
    };
    enum { Browse = 1, Batch };
    Members<Style> ndStyle{*this, "ndStyle"};
    Member<Node> lyList{*this, "lyList"};
    Member<Button> btClose{*this, "btClose"};
    std::shared_ptr<ListView> list;
    int style = Browse, page = 1;  // `page`: selected button, 1 for all items
    std::set<int64_t> chosen;  // selected items' template ids
    std::set<int> ticked;  // selected tabs

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "barrack.nodedecompose",
                                 .cellSize = {269, 118},
                                 .update =
                                     [this](NodeDecompose& cell, const PtrTo<record::item>& item) {
                                         cell.Update(item);
                                         cell.ShowCheckbox(style == Batch, chosen.contains(item->tmplId()));
                                     },
                                 .touched = [this](const PtrTo<record::item>& row) { TapItem(row); }});
        for (int i = 1; i <= ndStyle[Browse].btRace.Count(); ++i)
            ndStyle[Browse].btRace[i].OnClick([this, i] {
                page = i;
                Fill();
            });
        for (int i = 1; i <= ndStyle[Batch].lyTab.Count(); ++i)
            ndStyle[Batch].lyTab[i].Self().OnClick([this, i] { TogglePage(i); });
        ndStyle[Browse].btShow->OnClick([this] { SwitchStyle(Batch); });
        ndStyle[Batch].btHide->OnClick([this] { SwitchStyle(Browse); });
        ndStyle[Batch].btDecompose->OnClick([this] { Decompose(); });
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        SwitchStyle(Browse);
    }

    void SwitchStyle(int to) {
        style = to;
        chosen.clear();
        ticked.clear();
        Fill();
    }

    // Default: items of all pages.
    static PtrsTo<record::item> DecomposableItems(std::optional<int64_t> page = {}) {
        auto items = AllRecords<record::item>();
        std::erase_if(items, [&](const auto& item) {
            return !Barracks().IsCanDecompose(item->tmplId()) || (page && PageOf(item) != *page);
        });
        const auto place = [](const auto& item) { return Items().GetItemTemplate(item->tmplId()).sortid(); };
        std::stable_sort(items.begin(), items.end(),
                         [&](const auto& a, const auto& b) { return place(a) < place(b); });
        return items;
    }

    void Fill() {
        const KeepCurrent kept(*this, [this] { Fill(); });
        ndStyle.ShowOnly(style);
        for (int i = 1; i <= ndStyle[Browse].btRace.Count(); ++i)
            MarkTab(ndStyle[Browse].btRace[i], i == page);
        for (int i = 1; i <= ndStyle[Batch].lyTab.Count(); ++i)
            ndStyle[Batch].lyTab[i].imgSel->SetVisible(ticked.contains(i));
        const bool areAll = style == Batch || page == 1;
        const PtrsTo<record::item> items = areAll ? DecomposableItems() : DecomposableItems(page - 2);
        double total = 0;
        for (const auto& item : items)
            if (chosen.contains(item->tmplId())) total += DecomposeYield(item);
        SetLocalString(*ndStyle[Batch].lbTotal, total);
        list->UpdateData(ListRows(items.begin(), items.end()));
    }

    void TapItem(const PtrTo<record::item>& item) {
        if (style == Browse) return void(OpenFeature("barrack.barrackdecompose", item));
        if (!chosen.erase(item->tmplId())) chosen.insert(item->tmplId());
        Fill();
    }

    // Selects or deselects all items of a page.
    void TogglePage(int tab) {
        const bool isTicked = !ticked.erase(tab);
        if (isTicked) ticked.insert(tab);
        for (const auto& item : DecomposableItems()) {
            if (PageOf(item) != tab - 1) continue;
            if (isTicked)
                chosen.insert(item->tmplId());
            else
                chosen.erase(item->tmplId());
        }
        Fill();
    }

    void Decompose() {
        if (IsHastyTap()) return;
        request::Home_BarrackDecompose request{.badges = {}};
        for (const auto& item : DecomposableItems())
            if (chosen.contains(item->tmplId())) request.badges.push_back({item->tmplId(), item->stack()});
        DecomposeItems(request, WeakCallback([this] { SwitchStyle(Batch); }));
    }
};

const ViewClass barrackDecomposeView{"barrack.uibarrackdecompose",
                                     {.layout = "ui/barrack/barrack_decompose.csb", .popup = true},
                                     Make<UIBarrackDecompose>};

}  // namespace
