#include "app/controls/component/listening.h"
#include "app/controls/component/secondaryview.h"
#include "app/controls/component/tab.h"
#include "app/views/city/queuerow.h"

using namespace engine;

namespace {

struct QueueTab : Scope {  // with the number of free places
    Member<Node> emptyAmtBg{*this, "emptyAmtBg"};
    Member<engine::Text> emptyAmt{*this, "emptyAmt"};
};

// The city's work queues, place by place: builders on the first tab, training places on the second.
class UICityCdGroup final : public ViewBase {
    Members<QueueTab> btTab{*this, "btTab"};
    Member<Node> panelBuild{*this, "panelBuild"}, panelTrain{*this, "panelTrain"};
    Members<QueueRow> homeWork{*this, "homeWork"}, soldierWork{*this, "soldierWork"};
    Tab tab;

    void onCreate(CallArgs args) override {  // parent, tab
        int64_t number = 0;
        for (QueueRow& row : homeWork) row.Setup(Queue::Build, ++number, nullptr);
        number = 0;
        for (QueueRow& row : soldierWork)
            row.Setup(Queue::Train, ++number, [this] { CloseSecondaryView(*this); });
        for (QueueTab& button : btTab)
            tab.AddTabButton(button.RootAs<Button>(), [this](int chosen) { Choose(chosen); });
        tab.Select(args[1].Int() == 2 ? 2 : 1);
        ListenPlayerDataChange(*this, {"homebuilding", "player", "trainsoldier"}, [this] { Refresh(); });
        SetFrequenceCall(*this, 1, [this] { Refresh(); });
        OpenSecondaryView(args[0].Need<Node>(), *this, ClosesOutside(*this));
    }

    void Choose(int chosen) {
        panelBuild->SetVisible(chosen == 1);
        panelTrain->SetVisible(chosen == 2);
        Refresh();
    }

    void Refresh() {
        std::map<int64_t, RecordPtr> bySlot;
        for (const RecordPtr& building : AllRecords("homebuilding"))
            if (building->Int("upgradeTime") != 0) bySlot[building->Int("posId")] = building;
        RecordList batches = AllRecords("trainsoldier");
        std::stable_sort(batches.begin(), batches.end(), [](const RecordPtr& a, const RecordPtr& b) {
            return a->Int("endTime") < b->Int("endTime");
        });
        batches.resize(std::max(batches.size(), static_cast<size_t>(soldierWork.Count())));

        ShowEmpty(1, NeedPlayer()->Int("worker") - static_cast<int64_t>(bySlot.size()));
        ShowEmpty(2, NeedPlayer()->Int("trainer") - static_cast<int64_t>(AllRecords("trainsoldier").size()));
        int64_t number = 0;
        for (QueueRow& row : homeWork) {
            auto found = bySlot.find(++number);
            row.Show(found == bySlot.end() ? nullptr : found->second);
        }
        size_t index = 0;
        for (QueueRow& row : soldierWork) row.Show(batches[index++]);
    }

    void ShowEmpty(int number, int64_t places) {
        btTab[number].emptyAmtBg->SetVisible(places > 0);
        btTab[number].emptyAmt->SetText(std::to_string(places));
    }
};

const ViewClass view{"city.uicitycdgroup", {.layout = "ui/city/city_cd.csb"}, Make<UICityCdGroup>};

}  // namespace
