// Reports finished tasks and lets their rewards fly. Also handles lists of steps from the server.
#include "app/controls/messagedelegate.h"
#include "app/controls/screenturn.h"
#include "app/models/channel/gamedata.h"
#include "app/models/plotmgr.h"
#include "app/models/screens.h"
#include "app/models/steplists.h"
#include "base/log.h"
#include "config/tasks.h"
#include "message/tasks.h"
#include "record/army.h"
#include "record/guide.h"
#include "record/warmap.h"
#include "rules/army/teammgr.h"
#include "rules/records/changes.h"
#include "rules/records/perplayer.h"
#include "rules/tables/localization.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/strengthening.h"
#include "rules/tasks/taskmgr.h"
#include "rules/world/guards.h"
#include "rules/world/mapmanager.h"

class TaskWatch {
  public:
    static TaskWatch& Instance() {
        static auto* watch = new TaskWatch;
        return *watch;
    }
    void Start();
    const std::map<int64_t, int64_t>& Current() const { return *taskCurrent_; }
    static script::Table ForResume() { return Steps().taskGotoForResume_; }

  private:
    void WatchFinishedTasks();
    void OnTaskFinished(const PtrTo<record::task>& task, int64_t old, int64_t now);

    PerPlayer<std::map<int64_t, int64_t>> taskCurrent_;  // id of the template in progress, by record
    PerPlayer<bool> knowsCurrent_;
};

namespace {
// Whether the player can attack for one of the king's tasks. Returns false while an army is marching or
// fighting, if the chapter has other tasks left. The player is then told to do these first.
bool MayAttack(bool opensList) {
    const config::chapter chapter = Tasks().GetCurrentChapterId();
    const auto isLeft = [&](const auto& task) {
        const int64_t id = task->tmplId();
        return !TaskMgr::IsAimTask(id) && task->completeTmplId() == 0 && task->value() >= 0 &&
               Tasks().GetTaskTmpl(id) && chapter &&
               Tasks().GetChapterRelationTmpl(id).chapterId == chapter.id();
    };
    const auto isAtWork = [](const auto& army) { return army->moveEndTime() > 0 || army->status() < 0; };
    if (std::ranges::count_if(AllRecords<record::task>(), isLeft) <= 1 ||
        std::ranges::none_of(AllRecords<record::warguidearmy>(), isAtWork))
        return true;
    TellPlayer("正在攻城，可先做其他任务", false);
    if (opensList) PopUp("task.uitask");
    return false;
}

// Whether the player has soldiers for the war. If not, a story tells where they come from.
bool HasArmy() {
    constexpr int64_t nobodyIsLeft = 7001;
    if (!TeamManager::AreAllTeamsEmpty()) return true;
    Plots().ForceOpenPlot(nobodyIsLeft);
    return false;
}

// Returns whether the player is in this land, and otherwise tells them to go there. Some tasks can only be
// done in one land.
bool MustBeOn(int64_t land) {
    if (Maps().GetMapID() == land) return true;
    TellPlayer(GetDesc("请先前往{1}", GetDesc(Maps().getTransferMap(land).name())), false);
    return false;
}

// Returns false if the fight is hopeless and the player can do something about it. The player is then told to
// strengthen the army first.
bool IsMatchFor(int64_t place) {
    const int64_t guards = FirstPlaceToTake(place);
    // The player sends as many teams as the place has guarding teams. Converts the guards' total power to
    // that of a single opponent for the main team.
    if (const auto best = Teams().MainTeam())
        *Teams().lastGuardsPower = TeamManager::PowerWhenFilled(best) / PowerRatioToGuards(guards);
    if (!ImprovementBeforeFight(guards)) return true;
    TellPlayer("守军太强，先增强部队", false);
    return false;
}

using script::Method;
const ManagerPart<TaskMgr> taskMgrPart{
    [] { TaskWatch::Instance().Start(); },
    {{"taskCurrent", script::Field<&TaskWatch::Current>},
     {"taskGotoForResume", script::Field<&TaskWatch::ForResume>},
     {"DoTaskTmplGoTo", Method<[](const script::Table& list) { Steps().DoTaskTmplGoTo(list); }>},
     {"TriggerOpt", Method<[](const script::Value& opt) { Steps().TriggerOpt(opt); }>},
     {"TriggerCondition", Method<[](const script::Value& condition) {
          return condition == script::Value(0) ? script::Value() : Steps().TriggerCondition(condition);
      }>},
     {"CloseView", Method<[](const std::string& view) { Steps().CloseView(view); }>},
     {"ResumeGoTo", Method<[] { Steps().ResumeGoTo(); }>},
     {"ClearUpView", Method<[] { Steps().ClearUpView(); }>},
     {"MayAttack", Method<&MayAttack>},
     {"HasArmy", Method<&HasArmy>},
     {"MustBeOn", Method<&MustBeOn>},
     {"IsMatchFor", Method<&IsMatchFor>}}};
}  // namespace

StepLists& Steps() {
    Tasks();  // starts watching the tasks
    static auto* steps = new PerPlayer<StepLists>;
    return **steps;
}

void TaskWatch::Start() {
    MsgDelegate.AddMsgHandle([](const push::Base_ClientOpt& steps) {
        const int64_t id = steps.tmplId;
        if (id == 0 || Config<config::steplist>(id))
            ShowWhenScreenIsFree(ScreenPriority::Guide,
                                 [id] { Steps().TriggerOpt(id); });  // it may open a story
        else
            // The server may be newer than this client.
            printInfo("the game server requests the unknown list of steps %d", id);
    });
    ListenPlayerDataChange({"task"}, [this] { WatchFinishedTasks(); });
}

void TaskWatch::WatchFinishedTasks() {
    bool compare = std::exchange(*knowsCurrent_, true);
    for (const auto& task : AllRecords<record::task>()) {
        int64_t now = task->value() >= 0 ? task->tmplId() : 0;
        int64_t old = std::exchange((*taskCurrent_)[task->dataId()], now);
        if (compare && old > 0 && old != now) OnTaskFinished(task, old, now);
    }
}

void TaskWatch::OnTaskFinished(const PtrTo<record::task>& task, int64_t old, int64_t now) {
    if (config::task tmpl = Tasks().GetTaskTmpl(old)) {
        GatherGameData(SmTp_TASK_COMPLETE, {}, tmpl.name(), old);
        if (old == LogicGlobalDef.Int("Guide_Finish_Task")) GatherGameData(SmTp_GUIDE_FINISH);
    }
    if (task->completeTmplId() != 0 || !Screens().flyReward)
        return;  // the rewards fly when the player claims them
    // The server may have finished several tasks of the chain at once. The rewards
    // of the latest one come first.
    int64_t id = now ? Tasks().GetTaskTmpl(now).prevId() : task->tmplId();
    while (id > 0) {
        const config::task tmpl = Tasks().GetTaskTmpl(id);
        if (!tmpl) return;
        for (const script::Table& reward : tmpl.reward().Rows())
            Screens().flyReward(Drop(reward), "btTaskBg");
        if (id == old) return;
        id = tmpl.prevId();
    }
}
