#include "app/controls/app.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tab.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/city/queuerow.h"
#include "config/city.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/city/citymgr.h"

using namespace engine;

namespace {

struct QueueTab : Scope {  // shows the number of free places
    Member<Node> emptyAmtBg{*this, "emptyAmtBg"};
    Member<engine::Text> emptyAmt{*this, "emptyAmt"};
    Maybe<Node> ndIcon{*this, "ndIcon"},
        ndContent{*this, "ndContent"};  // `ndContent`: part that moves while the tab is selected
};

// The city's work queues with a row for each place: builders on the first tab, training places on the second.
class UICityCdGroup : public ViewBase {
  public:
    explicit UICityCdGroup(bool isOfOld = false) : isOlder(isOfOld) {}

  protected:
    Members<QueueTab> btTab{*this, "btTab"};
    Members<Node> homeWork{*this, "homeWork"}, soldierWork{*this, "soldierWork"};  // parents of the rows
    std::vector<std::shared_ptr<QueueRow>> buildRows, trainRows;
    Tab tab;
    int chosen = 1;

    const bool isOlder;

    void onCreate(CallArgs args) override {  // tab
        buildRows = AddRows(homeWork, Queue::Build);
        trainRows = AddRows(soldierWork, Queue::Train);
        for (int number = 1; number <= btTab.Count(); ++number) AddTab(btTab[number], number);
        tab.Select(args[0].Int() == 2 ? 2 : 1);
        RegisterGuidePlace(*this, "builder", [this](int64_t kind) { return FindIdleBuilder(kind); });
    }

    void AddTab(QueueTab& button, int number) {
        Node& icon = FindOrAddArea(button.ndIcon, button.Root(), {});
        SetIcon(icon, number == 1 ? "other/btn_build" : "other/btn_train");
        const auto step = [content = button.ndContent ? &*button.ndContent : &icon](float right) {
            content->SetPosition(content->Position() + Vec2{right, 0});
        };
        constexpr float aside = 10;
        tab.AddTabButton(
            button.RootAs<Button>(),
            [this, step](int now) {
                step(-aside);
                chosen = now;
                Refresh();
            },
            [step] { step(aside); });
    }

    std::vector<std::shared_ptr<QueueRow>> AddRows(const Members<Node>& places, Queue queue) {
        std::vector<std::shared_ptr<QueueRow>> rows;
        for (Node& place : places) {
            rows.push_back(AppStatic->createViewAs<QueueRow>("city.uicitycdgroupnode"));
            PutInto(place, rows.back());
            rows.back()->Setup(queue, std::ssize(rows), [this] { CloseSecondaryView(*this); }, isOlder);
        }
        return rows;
    }

    // Returns the button of a free builder, or nothing while a building of that kind is being built or
    // upgraded.
    GuidePlace FindIdleBuilder(int64_t kind) {
        const auto isBuilt = [kind](const auto& work) {
            return City().GetBuildingTmpl(work.second->tmplId()).tmplId() == kind;
        };
        if (std::ranges::any_of(BuildingWorks(), isBuilt)) return {};
        for (const auto& row : buildRows)
            if (const NodePtr button = FindVisibleNode(*row, "btAdd")) return {button};
        return {};
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const std::map<int64_t, PtrTo<record::homebuilding>> bySlot = BuildingWorks();
        auto batches = AllRecords<record::trainsoldier>();
        std::stable_sort(batches.begin(), batches.end(), [this](const auto& a, const auto& b) {
            return a->Int(trainingOrder) < b->Int(trainingOrder);
        });
        batches.resize(std::max(batches.size(), trainRows.size()));

        ShowFreePlaces(1, PlayerRecord()->worker() - static_cast<int64_t>(bySlot.size()));
        ShowFreePlaces(
            2, PlayerRecord()->trainer() - static_cast<int64_t>(AllRecords<record::trainsoldier>().size()));
        int64_t number = 0;
        for (const auto& row : buildRows) {
            auto found = bySlot.find(++number);
            row->Show(found == bySlot.end() ? nullptr : found->second);
        }
        size_t index = 0;
        for (const auto& row : trainRows) row->Show(batches[index++]);
        for (const auto& row : chosen == 1 ? trainRows : buildRows) row->SetVisible(false);
    }

    virtual std::map<int64_t, PtrTo<record::homebuilding>> BuildingWorks() const {  // by row number
        std::map<int64_t, PtrTo<record::homebuilding>> bySlot;
        for (const auto& building : AllRecords<record::homebuilding>())
            if (building->upgradeTime() != 0) bySlot[building->posId()] = building;
        return bySlot;
    }
    const char* trainingOrder = "endTime";

    void ShowFreePlaces(int number, int64_t places) {
        btTab[number].emptyAmtBg->SetVisible(places > 0);
        btTab[number].emptyAmt->SetText(std::to_string(places));
    }
};

// An older version of UICityCdGroup, without the monthly card.
class UICityWork final : public UICityCdGroup {
  public:
    UICityWork() : UICityCdGroup(true) { trainingOrder = "bgTime"; }

  private:
    void onCreate(CallArgs args) override {
        UICityCdGroup::onCreate(args);
        btTab[2].Root().SetVisible(City().LevelOfFunc(CityMgr::BuildingFunc_Soldier) > 0);
    }
    std::map<int64_t, PtrTo<record::homebuilding>> BuildingWorks() const override {
        std::map<int64_t, PtrTo<record::homebuilding>> rows;
        for (const auto& building : AllRecords<record::homebuilding>())
            if (building->upgradeTime() != 0) rows[std::ssize(rows) + 1] = building;
        return rows;
    }
};

const ViewClass cityCdGroupView{
    "city.uicitycdgroup", {.layout = "ui/city/city_cd.csb", .popup = true}, Make<UICityCdGroup>};
const ViewClass cityWorkView{
    "city.uicitywork", {.layout = "ui/city/city_cd.csb", .popup = true}, Make<UICityWork>};

}  // namespace
