#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tab.h"
#include "app/controls/tableviewutil.h"
#include "app/views/bag/bagpane.h"
#include "app/views/bag/uibagnode.h"
#include "app/views/hero/heroequipment.h"
#include "config/equipment.h"
#include "record/goods.h"
#include "rules/economy/itemmanager.h"

using namespace engine;

namespace {

constexpr int everything = 0, equipment = 4;

// Items and equipment in the bag, without pieces that are worn or being forged.
RecordList EntriesOfTab(int tab) {
    std::vector<std::pair<int64_t, RecordPtr>> sorted;  // by the templates' "sortid"
    for (const auto& item : AllRecords<record::item>()) {
        const config::item kind = Items().GetItemTemplate(item->tmplId());
        if (tab == everything || kind.pag() == tab) sorted.emplace_back(kind.sortid(), item);
    }
    if (tab == everything || tab == equipment)
        for (const auto& piece : AllRecords<record::equip>({.heroId = 0, .forgeEndtime = 0}))
            sorted.emplace_back(Items().GetEquipTemplate(piece->tmplId()).sortid(), piece);
    std::ranges::stable_sort(sorted, {}, [](const auto& entry) { return entry.first; });
    RecordList entries;
    for (auto& [place, entry] : sorted) entries.push_back(std::move(entry));
    return entries;
}

const char* PaneViewName(const RecordPtr& entry) {
    const int64_t id = entry->Int("tmplId");
    if (entry->tag() != "item")
        return Items().GetEquipTemplate(id).type() == treasureType ? "bag.uibagartifact" : "bag.uibagequip";
    const int64_t type = Items().GetItemTemplate(id).type();
    const bool isArtifactPart = type == ItemManager::Tp_EquipChart || type == ItemManager::Tp_EquipFuwen;
    return isArtifactPart ? "bag.uibagartifact" : "bag.uibagitem";
}

// The bag: items and equipment by category, and the details of the selected entry.
class UIBag final : public ViewBase {
    Members<Button> btTab{*this, "btTab"};
    Member<Node> lyList{*this, "lyList"}, ndInfo{*this, "ndInfo"};
    Tab tabs;
    std::shared_ptr<ListView> list;
    RecordPtr selected;
    size_t tapped = 0;  // number of the tapped cell, from 1; 0 before the first tap
    ViewPtr pane;

    void onCreate(CallArgs args) override {  // tab, from 0
        list = AddList(*lyList, {.viewName = "bag.uibagnode",
                                 .cellSize = ChooseCellSize(*lyList, {110, 110}, {100, 100}),
                                 .update =
                                     [this](UIBagNode& cell, const RecordPtr& entry) {
                                         cell.Update(entry, entry == selected);
                                         cell.MarkNew(entry->Int("new") != 0);
                                     },
                                 .touched =
                                     [this](const RecordPtr& entry, int number) {
                                         tapped = static_cast<size_t>(number);
                                         Select(entry);
                                         list->Reload();
                                     },
                                 .appearDelay = 1.0 / 6,
                                 .spread = true,
                                 .grid = true});
        for (Button& button : btTab)
            tabs.AddTabButton(button, [this](int number) {
                Refresh(number - 1);
                list->ScrollToStart();
            });
        tabs.Select(static_cast<int>(std::clamp<int64_t>(args[0].Int(), 0, btTab.Count())) + 1);
    }

    void Refresh(int tab) {
        const KeepCurrent kept(*this, [this] { Refresh(tabs.GetIdx() - 1); });
        RecordList entries = EntriesOfTab(tab);
        Select(EntryToSelect(entries));
        list->UpdateData({entries.begin(), entries.end()});
    }

    bool IsSelected(const RecordPtr& entry) const {
        return selected && entry && entry->tag() == selected->tag() && entry->dataId() == selected->dataId();
    }

    // The previous selection if it still exists, otherwise the entry that is now in its place.
    RecordPtr EntryToSelect(const RecordList& entries) {
        for (const RecordPtr& entry : entries)
            if (IsSelected(entry)) return entry;
        if (entries.empty()) return nullptr;
        if (tapped > entries.size()) tapped = 1;
        return entries[tapped ? tapped - 1 : 0];
    }

    void Select(const RecordPtr& entry) {
        // Every entry gets a new pane, so that repeated taps on a button don't apply to the next entry.
        if (!IsSelected(entry)) {
            if (pane) pane->RemoveFromParent();
            pane = entry ? AppStatic->createView(PaneViewName(entry)) : nullptr;
            if (pane) PutInto(*ndInfo, pane);
        }
        selected = entry;
        if (pane) ShowSelected();
    }
    void ShowSelected() {
        const KeepCurrent kept(*pane, [this] { ShowSelected(); });
        dynamic_cast<BagPane&>(*pane).Update(selected);
    }
};

const ViewClass bagView{"bag.uibag", {.layout = "ui/bag/bag.csb", .popup = true}, Make<UIBag>};

}  // namespace
