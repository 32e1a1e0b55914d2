#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/popup.h"
#include "app/controls/tab.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/city/queuerow.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

struct QueueTab : Scope {  // with the number of free places
    Member<Node> emptyAmtBg{*this, "emptyAmtBg"};
    Member<engine::Text> emptyAmt{*this, "emptyAmt"};
};

// The city's work queues, place by place: builders on the first tab, training places on the second.
class UICityCdGroup : public ViewBase {
  public:
    explicit UICityCdGroup(bool isOfOld = false) : isOlder(isOfOld) {}

  protected:
    Members<QueueTab> btTab{*this, "btTab"};
    Member<Node> panelBuild{*this, "panelBuild"}, panelTrain{*this, "panelTrain"};
    Members<QueueRow> homeWork{*this, "homeWork"}, soldierWork{*this, "soldierWork"};
    Tab tab;

    const bool isOlder;

    void onCreate(CallArgs args) override {  // tab
        int64_t number = 0;
        const auto close = [this] { CloseSecondaryView(*this); };
        for (QueueRow& row : homeWork) row.Setup(Queue::Build, ++number, close, isOlder);
        number = 0;
        for (QueueRow& row : soldierWork) row.Setup(Queue::Train, ++number, close, isOlder);
        for (QueueTab& button : btTab)
            tab.AddTabButton(button.RootAs<Button>(), [this](int chosen) { Choose(chosen); });
        tab.Select(args[0].Int() == 2 ? 2 : 1);
        SetFrequenceCall(*this, 1, [this] { Refresh(); });
        OfferGuidePlace(*this, "builder", [this](int64_t kind) { return IdleBuilder(kind); });
    }

    // None while a building of the kind is at work already.
    GuidePlace IdleBuilder(int64_t kind) {
        const auto isBuilt = [kind](const auto& work) {
            return City().GetBuildingTmpl(work.second->Int("tmplId")).Int("tmplId") == kind;
        };
        return std::ranges::any_of(Works(), isBuilt) ? GuidePlace{}
                                                     : GuidePlace{FindShown(*panelBuild, "btAdd")};
    }

    void Choose(int chosen) {
        panelBuild->SetVisible(chosen == 1);
        panelTrain->SetVisible(chosen == 2);
        Refresh();
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const std::map<int64_t, RecordPtr> bySlot = Works();
        RecordList batches = AllRecords("trainsoldier");
        std::stable_sort(batches.begin(), batches.end(), [this](const RecordPtr& a, const RecordPtr& b) {
            return a->Int(trainingOrder) < b->Int(trainingOrder);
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

    virtual std::map<int64_t, RecordPtr> Works() const {  // by their row
        std::map<int64_t, RecordPtr> bySlot;
        for (const RecordPtr& building : AllRecords("homebuilding"))
            if (building->Int("upgradeTime") != 0) bySlot[building->Int("posId")] = building;
        return bySlot;
    }
    const char* trainingOrder = "endTime";

    void ShowEmpty(int number, int64_t places) {
        btTab[number].emptyAmtBg->SetVisible(places > 0);
        btTab[number].emptyAmt->SetText(std::to_string(places));
    }
};

// The same queues as they were before the monthly card.
class UICityWork final : public UICityCdGroup {
  public:
    UICityWork() : UICityCdGroup(true) { trainingOrder = "bgTime"; }

  private:
    void onCreate(CallArgs args) override {
        UICityCdGroup::onCreate(args);
        btTab[2].Root().SetVisible(City().LevelOfFunc(CityMgr::BuildingFunc_Soldier) > 0);
    }
    std::map<int64_t, RecordPtr> Works() const override {
        std::map<int64_t, RecordPtr> rows;
        for (const RecordPtr& building : AllRecords("homebuilding"))
            if (building->Int("upgradeTime") != 0) rows[std::ssize(rows) + 1] = building;
        return rows;
    }
};

const ViewClass cityCdGroupView{
    "city.uicitycdgroup", {.layout = "ui/city/city_cd.csb", .popup = true}, Make<UICityCdGroup>};
const ViewClass cityWorkView{
    "city.uicitywork", {.layout = "ui/city/city_cd.csb", .popup = true}, Make<UICityWork>};

}  // namespace
