#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/dotscript.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/tableviewutil.h"
#include "app/controls/usedplaces.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guideplaces.h"
#include "app/views/bag/uibagget.h"
#include "app/views/base/features.h"
#include "app/views/war/country/rewardslots.h"
#include "engine/loadingbar.h"
#include "message/season.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/seasontasks.h"

using namespace engine;

namespace {

struct TaskReward : Scope {
    Members<RewardSlot> lyDrop{*this, "lyDrop"};
    Member<Node> imgFirst{*this, "imgFirst"}, imgLost{*this, "imgLost"};
};

class TaskRow final : public ViewBase {
    Member<Text> lbName{*this, "lbName"}, lbDesc{*this, "lbDesc"}, lbProgress{*this, "lbProgress"},
        lbTitle{*this, "lbTitle"};
    Member<LoadingBar> barProgress{*this, "barProgress"};
    Member<Node> lyProgress{*this, "lyProgress"}, imgTaken{*this, "imgTaken"};
    Member<Button> btTake{*this, "btTake"};
    Members<TaskReward> lyReward{*this, "lyReward"};

  public:
    void onUpdate(const SeasonTask& task) {
        lbName->SetText(GetDesc(task.tmpl.name()));
        lbDesc->SetText(GetDesc(task.tmpl.desc()));
        lbDesc->SetVisible(lbDesc->GetText() != lbName->GetText());
        ShowTaskRewards(task);
        int64_t needed = std::max<int64_t>(1, task.tmpl.parama()), done = std::min(task.value, needed);
        barProgress->SetPercent(static_cast<float>(done * 100 / needed));
        SetLocalString(*lbProgress, done, needed);
        lyProgress->SetVisible(!task.isTaken);
        imgTaken->SetVisible(task.isTaken);
        btTake->SetVisible(!task.isTaken);
        GrayNode(*btTake, !task.canTake);
        lbTitle->SetVisible(!task.isTaken && !task.IsTitleHighEnough());
        SetLocalString(*lbTitle, War().GetCountryWorkName(task.tmpl.workerlimit()));
        btTake->OnClick([this, task] {
            if (task.canTake) Take(task);
        });
    }

  private:
    void ShowTaskRewards(const SeasonTask& task) {
        DropList all = task.rewards;
        all.insert(all.end(), task.firstRewards.begin(), task.firstRewards.end());
        ShowInPlaces(lyReward, all, [&task](TaskReward& slot, const Drop& reward, int number) {
            slot.lyDrop[1].Show(reward);
            bool isFirst = task.isForCountry && number > std::ssize(task.rewards);
            slot.imgFirst->SetVisible(isFirst);
            slot.imgLost->SetVisible(isFirst && !task.CanBeFirst());
            GrayNode(slot.lyDrop[1].Root(), isFirst && !task.CanBeFirst());
        });
    }

    void Take(const SeasonTask& task) {
        AskServer(*this, request::War_WarTaskTakeReward{.taskTmplId = task.tmpl.id()}, [task] {
            DropList drops = task.rewards;
            if (task.IsOwnCountryFirst())
                drops.insert(drops.end(), task.firstRewards.begin(), task.firstRewards.end());
            OpenFeatureWith(
                "bag.uibagget",
                Gains{.drops = drops, .title = GetDesc("任务奖励"), .flies = true, .showsQuality = false});
        });
    }
};

class UISeasonTask final : public ViewBase {
    Member<Node> lyList{*this, "lyList"}, lbNone{*this, "lbNone"};
    std::shared_ptr<ListView> list;
    std::vector<SeasonTask> tasks;

    void onCreate(CallArgs) override {
        list = AddGrid(*lyList, {.viewName = "war.season.taskrow",
                                 .cellSize = {0, 180},
                                 .update = [this](TaskRow& view, const script::Value&, int index) {
                                     view.onUpdate(tasks.at(static_cast<size_t>(index)));
                                 }});
        Refresh();
        *Campaign().hasSeenTasks = true;
        list->ScrollToStart();
        RegisterGuidePlace(*this, "reward", [this](int64_t) {  // rewards that can be claimed are at the top
            const NodePtr first = tasks.empty() || !tasks.front().canTake ? nullptr : list->ViewAt(0);
            return first ? GuidePlace{FindVisibleNode(*first, "btTake")} : GuidePlace{};
        });
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        tasks = SeasonTasks();
        lbNone->SetVisible(tasks.empty());
        list->UpdateData(ListRows(tasks.size()));
    }
};

const ViewClass taskRowView{
    "war.season.taskrow", {.layout = "ui/campaign_battle/nation_season_task_node.csb"}, Make<TaskRow>};
const ViewClass seasonTaskView{
    "war.season.uiseasontask", {.layout = "ui/campaign_battle/nation_season_task.csb"}, Make<UISeasonTask>};
const ViewDot seasonTaskDot{"war.season.uiseasontask",
                            {"warjoiner", "warCountryTask", "warTaskGetReward", "warPlyTask"},
                            HasSeasonTaskReward};
const DotModule<"war.season.uiseasontask"> seasonTaskModule{"UISeasonTask"};

}  // namespace
