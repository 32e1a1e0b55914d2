#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/feedback.h"
#include "app/controls/hastytap.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/timeutil.h"
#include "app/models/buildingwork.h"
#include "app/views/base/currencywidgets.h"
#include "app/views/base/features.h"
#include "app/views/city/cityactions.h"
#include "app/views/city/queuerow.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "message/soldiers.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/soldierprices.h"
#include "rules/city/citywork.h"
#include "rules/clock/servertime.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/currencymanager.h"
#include "rules/economy/droptypes.h"
#include "rules/records/sortby.h"
#include "rules/tables/localization.h"

using namespace engine;

namespace {

constexpr float slideWidth = 497, inset = 20;
constexpr double slideTime = 0.2;

struct QueueEntry {
    Queue queue;
    RecordPtr record;  // null for a free place
};

class UITinySidebar final : public ViewBase {
    Member<Node> upgradeTimeBg{*this, "upgradeTimeBg"}, optCostType{*this, "optCostType"},
        optCostFree{*this, "optCostFree"};
    Member<engine::Text> lbName{*this, "lbName"}, upgradeTime{*this, "upgradeTime"},
        optCostValue{*this, "optCostValue"};
    Member<LoadingBar> upgradeTimeBar{*this, "upgradeTimeBar"};
    Member<Button> btOpt{*this, "btOpt"}, btEmpty{*this, "btEmpty"};
    QueueEntry shown{Queue::Build, nullptr};

    void onCreate(CallArgs) override {
        btOpt->OnClick([this] {
            if (IsHastyTap()) return;
            FinishBuildingForGold(BuildingStateOf(shown.record->Int("tmplId")));
            RefuseHastyNextTap();  // refuses a hasty second tap, which could hit the next work in the list
        });
        btEmpty->OnClick([this] { shown.record ? ConfirmStopTraining() : OpenWorkScreen(); });
    }

  public:
    void onUpdate(const QueueEntry& work) {
        shown = work;
        const bool builds = work.queue == Queue::Build, works = work.record != nullptr;
        upgradeTimeBg->SetVisible(works);
        btOpt->SetVisible(works && builds);
        btEmpty->SetVisible(!works || !builds);
        if (!works) {
            lbName->SetText(GetDesc(builds ? "建造队列空闲中" : "训练队列空闲中"));
            btEmpty->SetTitle(GetDesc(builds ? "建造" : "训练"));
            return UpdateTime();
        }
        const int64_t id = work.record->Int("tmplId");
        const std::string name =
            builds ? City().GetBuildingTmpl(id).name() : Soldiers().GetSoldierTemplate(id).name();
        lbName->SetText(GetDesc(builds ? "{1}升级中" : "{1}训练中", GetDesc(name)));
        btEmpty->SetTitle(GetDesc("终止训练"));
        UpdateTime();
    }

  private:
    void UpdateTime() {
        const KeepCurrent kept(*this, [this] { UpdateTime(); });
        if (!shown.record) return;
        const bool builds = shown.queue == Queue::Build;
        const int64_t left = SecondsUntil(shown.record->Int(builds ? "upgradeTime" : "endTime"));
        const double whole = builds ? BuildingStateOf(shown.record->Int("tmplId")).NextLevelRow().buildTime()
                                    : TrainingSeconds(AsPtr<record::trainsoldier>(shown.record));
        upgradeTime->SetText(ClockText(left));
        if (whole > 0) upgradeTimeBar->SetPercent(static_cast<float>(100 - 100 * left / whole));
        ShowWithBackground({&*optCostType, &*optCostValue}, left > FreeFinishWindow);
        optCostFree->SetVisible(left <= FreeFinishWindow);
        SetCurrency(CURRENCY_TYPE::RMB,
                    static_cast<double>(CityMgr::GetFastBuildCostGold(static_cast<double>(left))),
                    {&*optCostType, &*optCostValue});
    }

    void ConfirmStopTraining() {
        Confirm({.text = "确认要终止训练吗？训练花费可全部返还",
                 .ok =
                     [batch = shown.record->dataId()] {
                         AskServer(request::Soldier_InstantBuild{.trainsoldierId = batch, .finishNow = true});
                     },
                 .okTitle = "终 止"});
    }

    void OpenWorkScreen() {
        if (shown.queue == Queue::Build)
            OpenFeature("city.uihall");
        else
            AppStatic->enterScene("soldier.uisoldierlist");
    }
};

// Side bar that slides in from the right and lists all places of both queues.
class UICitySideBar final : public ViewBase {
    Member<Node> lyFrame{*this, "lyFrame"}, lyList{*this, "lyList"};
    Member<Button> btSideBar{*this, "btSideBar"};
    std::shared_ptr<ListView> list;
    std::vector<QueueEntry> works;
    bool closing = false;

    void onCreate(CallArgs) override {
        btSideBar->OnClick([this] { Close(); });
        EnsureSize(*lyList, {422, TheEngine().VisibleSize().height - 2 * inset});
        list = AddList(*lyList, {.viewName = "city.uitinysidebar",
                                 .cellSize = {435, 100},
                                 .update = [this](UITinySidebar& cell, const script::Value&, int index) {
                                     cell.onUpdate(works[static_cast<size_t>(index)]);
                                 }});
        onUpdate();
        Node& bar = *getResourceNode();
        // Some layouts have the size of the screen, with the frame in its place. Others contain only the bar.
        const bool isInPlace = lyFrame->Position().x > slideWidth;
        bar.SetPosition(isInPlace ? slideWidth : TheEngine().VisibleSize().width, 0);
        Slide(-slideWidth);
    }

    void Slide(float distance, std::function<void()> then = nullptr) {
        getResourceNode()->Run(
            Sequence({Eased(MoveBy(slideTime, {distance, 0}), Ease(Curve::Cubic, Direction::Out)),
                      Call([then = std::move(then)] {
                          if (then) then();
                      })}));
    }

    void Close() {
        if (std::exchange(closing, true)) return;
        Slide(slideWidth, [this] { RemoveFromParent(); });
    }

    void onUpdate() {
        const KeepCurrent kept(*this, [this] { onUpdate(); });
        const int64_t builders = PlayerRecord()->worker(), trainers = 3;
        works.clear();
        for (const auto& building : AllRecords<record::homebuilding>())
            if (building->upgradeTime() != 0) works.push_back({Queue::Build, building});
        while (std::ssize(works) < builders) works.push_back({Queue::Build, nullptr});
        auto batches = AllRecords<record::trainsoldier>();
        SortBy(batches, &record::trainsoldier::bgTime);
        for (const auto& batch : batches) works.push_back({Queue::Train, batch});
        while (std::ssize(works) < builders + trainers) works.push_back({Queue::Train, nullptr});
        ListRows rows;
        for (const QueueEntry& work : works) rows.emplace_back(work.record);
        list->UpdateData(std::move(rows));
    }
};

const ViewClass citySideBarView{
    "city.uicitysidebar", {.layout = "ui/city/city_sidebar.csb", .autoLayout = true}, Make<UICitySideBar>};
const ViewClass tinySidebarView{
    "city.uitinysidebar", {.layout = "ui/city/city_sidebar_node.csb"}, Make<UITinySidebar>};

}  // namespace
