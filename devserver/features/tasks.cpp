// Tasks, chapters and stories. Progress is counted whenever records change.
#include "config/tasks.h"
#include "devserver/economy.h"
#include "devserver/server.h"
#include "devserver/features/journey.h"
#include "devserver/features/tasks.h"
#include "devserver/features/wartutorial.h"
#include "devserver/features/warseason.h"
#include "message/tasks.h"
#include "native/tags/army.h"
#include "native/tags/goods.h"
#include "native/tags/people.h"
#include "native/tags/session.h"
#include "native/tags/tasks.h"
#include "record/army.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "record/warmap.h"
#include "rules/city/citywork.h"
#include "rules/economy/costmgr.h"
#include "rules/hero/heromanager.h"
#include "rules/records/countcheck.h"
#include "rules/tasks/openfuncs.h"
#include "rules/tasks/strengthening.h"
#include "rules/tasks/taskmgr.h"
#include "rules/world/guards.h"

namespace dev {
namespace {

enum Goal : int { CountRecords = 2, CountRequests = 3, OwnRecord = 5 };
constexpr int64_t newLine = 8;  // a kind of reward: begins a new line of tasks

bool IsMarchTask(const config::task& lesson) { return lesson.param().name() == tutorialArmy; }

// True if the lord has taken the city, even if the armies have left it since.
bool HasMarched(RealmView& world, const config::task& lesson) {
    const auto* joiner = world.FindOne<record::warjoiner>();
    const auto* city = world.FindOne<record::warcity>({.cityId = lesson.param().filter().Int("cityId")});
    return joiner && city && city->countryId() == joiner->countryId();
}

// The number of heroes that a task wants to see in training but that can't learn any more, since they have
// reached their lord's level.
int64_t UntrainableHeroes(RealmView& world, const config::task& tmpl) {
    const config::taskgoal goal = tmpl.param();
    if (goal.name() != "herotrain" && goal.msgType() != MSG_TAG::Hero_TrainCrash) return 0;
    int64_t learners = 0;
    for (const auto* hero : world.All<record::hero>())
        learners += hero->level() < world.FindOrThrow<record::player>().level() ||
                    world.FindOne<record::herotrain>({.heroId = hero->id()});
    return std::max<int64_t>(0, tmpl.value() - learners);
}

int64_t TaskProgress(Lord& lord, const record::task& task, const config::task& tmpl) {
    RealmView& world = lord;
    if (IsMarchTask(tmpl) && HasMarched(world, tmpl)) return tmpl.value();
    const config::taskgoal param = tmpl.param();
    const std::string field = param.value();
    switch (tmpl.type()) {
        case CountRecords: {
            int64_t sum = UntrainableHeroes(world, tmpl);
            for (Row* row : world.All(param.name()))
                if (PassesFilter(*row, param.filter()) && CountsForTasks(world, *row))
                    sum += field.empty() ? 1 : row->Int(field);
            return sum;
        }
        case CountRequests: return std::max(task.value(), UntrainableHeroes(world, tmpl));
        case OwnRecord: {
            if (field.empty()) return static_cast<int64_t>(world.All(param.selname()).size());
            const Row* own = world.FindOne(param.name(), {{param.playerIdColumn(), lord.playerId()}});
            return own ? own->Int(field) : 0;
        }
        default: return 0;
    }
}

// True if the lord can no longer do the task: it belongs to the war's tutorial, which is over, or the lord
// has spent what it takes. Such a task is skipped without being shown as done.
bool IsMissed(Lord& lord, const record::task& task, const config::task& tmpl) {
    // `takes` is what the task consumes. Only a task that counts records is missed without it: others can be
    // done in another way, such as recruiting without a ticket.
    const script::Table takes = tmpl.type() == CountRecords ? tmpl.takes() : nullptr;
    const bool isOver = takes ? !CostMgr::CanPay(ReadCosts(takes)) : tmpl.lesson() && IsTutorialOver(lord);
    return isOver && TaskProgress(lord, task, tmpl) < tmpl.value();
}

int64_t NextTask(int64_t task) {
    for (const config::chaptertask& row : Config<config::chaptertask>().Rows())
        if (Tasks().GetTaskTmpl(row.id()).prevId() == task) return row.id();
    return 0;
}

int64_t FirstOfLine(int64_t task) {
    while (const int64_t before = Tasks().GetTaskTmpl(task).prevId()) task = before;
    return task;
}

record::task* FindLine(Lord& lord, int64_t first) {
    const auto lines = lord.All<record::task>();
    const auto line = std::ranges::find_if(
        lines, [first](const record::task* task) { return FirstOfLine(task->tmplId()) == first; });
    return line == lines.end() ? nullptr : *line;
}

// True if `task` comes before `current` in its line, or is the same task.
bool IsAtOrBefore(int64_t task, int64_t current) {
    while (current && current != task) current = Tasks().GetTaskTmpl(current).prevId();
    return current != 0;
}

// True if the task is left out, so that the lord gets the next one. Tasks with "unlessReached" are left out
// if their goal is already reached. A task that counts requests is left out together with the task before it,
// whose reward pays for these requests.
bool IsLeftOut(const config::task& task, int64_t value, bool isBeforeLeftOut) {
    const bool isReached = value >= task.value() || (isBeforeLeftOut && task.type() == CountRequests);
    return isReached && task.unlessReached();
}

// Returns the progress with which a new task begins: soldiers that are already in training count for a
// task that asks for training.
int64_t InitialProgress(Lord& lord, const config::task& task) {
    const config::taskgoal goal = task.param();
    if (task.type() != CountRequests || goal.msgType() != MSG_TAG::Soldier_Build) return 0;
    int64_t soldiers = 0;
    for (const auto* order : lord.All<record::trainsoldier>()) soldiers += order->amount();
    return soldiers;
}

// Sets the row to this task, or to the next one that isn't left out. 0 ends the line.
void AssignTask(Lord& lord, record::task& row, int64_t task) {
    int64_t value = -1;
    for (bool isLeftOut = false; task; task = NextTask(task)) {
        row.Set({.tmplId = task});
        const script::Table tmpl = Tasks().GetTaskTmpl(task);
        row.Set({.value = InitialProgress(lord, tmpl)});
        value = TaskProgress(lord, row, tmpl);
        isLeftOut = IsLeftOut(tmpl, value, isLeftOut);
        if (!isLeftOut) break;
    }
    row.Set({.value = task ? value : -1, .completeTmplId = 0});
}

void GiveReward(Lord& lord, const config::task& task) {
    DropList reward = ReadDrops(task.reward());
    for (const Drop& drop : reward)
        if (drop.type == newLine) StartTaskLine(lord, drop.param);
    std::erase_if(reward, [](const Drop& drop) { return drop.type == newLine; });
    Give(lord, reward);
}

void OpenFunction(Lord& lord, int64_t function) {
    constexpr int64_t inOneField = 32;
    const int64_t bit = function - 1;
    auto& functions = lord.FindOrThrow<record::openfunc>({.index = bit / inOneField / 4});
    const std::string field = "value" + std::to_string(bit / inOneField % 4);
    functions.Set(field, functions.Int(field) | int64_t{1} << bit % inOneField);
}

// Opens the functions of the game and the stories that the end of a task unlocks.
void UnlockAfterTask(Lord& lord, int64_t task) {
    for (const config::unlock& unlock : Config<config::unlock>().Rows())
        if (unlock.task() == task) OpenFunction(lord, unlock.func());
    for (const config::duestory& due : Config<config::duestory>().Rows())
        if (due.task() == task) lord.FindOrThrow<record::plot>().Set(due.field(), due.plot());
}

void CompleteTask(Lord& lord, record::task& row) {
    UnlockAfterTask(lord, row.tmplId());
    AssignTask(lord, row, NextTask(row.tmplId()));
}

config::task RunningTask(const record::task& row) {
    return row.value() < 0 ? nullptr : Tasks().GetTaskTmpl(row.tmplId());
}

const OnChange count([](Lord& lord) {
    for (auto* row : lord.All<record::task>()) {
        config::task task = RunningTask(*row);
        if (!task) continue;
        row->Set({.value = TaskProgress(lord, *row, task)});
        const bool isMissed = IsMissed(lord, *row, task);
        if (row->value() < task.value() && !isMissed) continue;
        if (task.autoComplete() || isMissed) {
            // Drops the story that leads into the task.
            if (isMissed && task.lesson()) lord.FindOrThrow<record::plot>().Set({.worldPlotId = 0});
            GiveReward(lord, task);
            CompleteTask(lord, *row);
        } else {
            row->Set({.value = -1, .completeTmplId = task.id()});
        }
    }
});

// Opens the way out of the city for a lord who has already spent what its first construction tasks cost,
// since there is more to earn outside. Usually it opens after these tasks.
const OnChange poor([](Lord& lord) {
    if (const std::set<int64_t> open = IdsOfOpenFuncs();
        !open.contains(FuncDef_City) || open.contains(FuncDef_Transport))
        return;
    for (const auto* row : lord.All<record::task>()) {
        const config::task task = TaskMgr::IsAimTask(row->tmplId()) ? nullptr : RunningTask(*row);
        const config::taskgoal goal = task.param();
        if (goal.name() != "homebuilding") continue;
        const script::Value wanted = goal.filter()["tmplId"];
        const script::Table several = wanted.AsTable() ? wanted.AsTable() : script::Table::List({wanted});
        if (std::ranges::none_of(several.Entries(), [](const script::Entry& id) {
            const BuildingState building = BuildingStateOf(id.value.Int());
            return building.upgradeTime || !building.NextLevelRow() ||
                   CostMgr::CanPay(UpgradeCosts(building));
        }))
            OpenFunction(lord, FuncDef_Transport);
    }
});

// Opens the muster camp as soon as it is built, since the lord can build it before the task that opens it.
const OnChange academy{{"homebuilding"}, [](Lord& lord) {
    if (City().LevelOfFunc(CityMgr::BuildingFunc_Barrack) > 0) OpenFunction(lord, FuncDef_Barrack);
}};

// Returns the tag under which tasks count a request. Waiting for the end of a hero's training counts like
// speeding it up. Once the day's free speed-up is used, beginning a training is enough.
int RequestCountedAs(int tag) {
    if (tag == MSG_TAG::Hero_TrainComplete || (tag == MSG_TAG::Hero_Train && !Heroes().IsTrainCrashFree()))
        return MSG_TAG::Hero_TrainCrash;
    if (tag == MSG_TAG::WarShop_Buy) return MSG_TAG::Shop_Buy;
    return tag == MSG_TAG::Country_HelpAllMember ? MSG_TAG::Country_HelpMember : tag;
}

void CountRequest(Lord& lord, int tag, const std::string& what, int64_t amount) {
    for (auto* row : lord.All<record::task>())
        if (const config::task task = RunningTask(*row); task && task.type() == CountRequests)
            if (const config::taskgoal param = task.param();
                param.msgType() == RequestCountedAs(tag) && param.value() == what)
                row->Add({.value = amount});
}

const AfterEachRequest requests([](Lord& lord, int tag) { CountRequest(lord, tag, "", 1); });

// First tasks of the lord's own lines, which run beside the king's.
constexpr int64_t lands = 50400, works = 50501;

bool IsOwnLine(const record::task& row) {
    const int64_t line = FirstOfLine(row.tmplId());
    return line == lands || line == works;
}
record::task* FirstOwnLine(Lord& lord) {
    const auto tasks = lord.All<record::task>();
    const auto first = std::ranges::find_if(tasks, [](const record::task* task) { return IsOwnLine(*task); });
    return first == tasks.end() ? nullptr : *first;
}
// Moves a line behind the others by adding its row again. The lord's own lines take turns this way: of tasks
// with the same order, the bar shows the first record.
void MoveLineToEnd(Lord& lord, record::task& row) {
    lord.Add<record::task>(
        {.tmplId = row.tmplId(), .value = row.value(), .completeTmplId = row.completeTmplId()});
    lord.Delete(row);
}
// Moves the line for the lands behind that for the city if the lord can't beat the next guards
// today, whatever they do.
void PostponeHopelessFight(Lord& lord) {
    ScopedRecordSource scope(lord);
    auto* first = FirstOwnLine(lord);
    const config::task task = first ? RunningTask(*first) : nullptr;
    const int64_t guards = task ? FirstPlaceToTake(task.place()) : 0;
    if (IsHopeless(guards) && !ImprovementBeforeFight(guards)) MoveLineToEnd(lord, *first);
}
const OnLogin comes{&PostponeHopelessFight};

void ClaimTaskReward(Lord& lord, record::task& row) {
    Require(row.completeTmplId() > 0, "任务尚未完成");
    GiveReward(lord, Tasks().GetTaskTmpl(row.completeTmplId()));
    CompleteTask(lord, row);
    if (!IsOwnLine(row)) return;
    MoveLineToEnd(lord, row);
    PostponeHopelessFight(lord);
}

const OnRequest complete{[](Lord& lord, const request::Task_Complete& request) {
    ClaimTaskReward(lord, lord.FindOrThrow<record::task>({.dataId = request.taskId}));
}};

const OnRequest completeAll{[](Lord& lord, const request::Task_CompleteAll&) {
    reply::Task_CompleteAll paid{.tmplIds = {}};
    for (auto* row : lord.All<record::task>())
        if (int64_t id = row->completeTmplId(); id > 0 && !TaskMgr::IsAimTask(id)) {
            paid.tmplIds.push_back(id);
            ClaimTaskReward(lord, *row);
        }
    return paid;
}};

const OnRequest takeChapter{[](Lord& lord, const request::Task_ChapterTake&) {
    auto& taken = FindOrAdd<record::chapter>(lord);
    auto chapter = Tasks().GetChapterTmpl().find(taken.tmplId() + 1);
    Require(chapter != Tasks().GetChapterTmpl().end() && Tasks().HaveChapterReward(), "章节进度尚未完成");
    Give(lord, ReadDrops(chapter->second.Sub("dropList")));
    taken.Add({.tmplId = 1});
}};

// The player is asked for a name after the story about their city. Until they choose one, other players
// see the lord's first name.
constexpr int64_t cityIsBack = 10002;  // id of the story, and of the task after which it is told

void AskForName(Lord& lord) {
    if (auto& player = lord.FindOrThrow<record::player>(); player.name() == DefaultName(lord))
        player.Set({.name = unnamed});
}

const OnLogout leavesWithoutName{[](Lord& lord) {
    if (auto& player = lord.FindOrThrow<record::player>(); player.name() == unnamed)
        player.Set({.name = DefaultName(lord)});
}};
const OnLogin stillNameless{[](Lord& lord) {
    const auto* line = FindLine(lord, FirstOfLine(cityIsBack));
    if (line && line->tmplId() != cityIsBack && IsAtOrBefore(cityIsBack, line->tmplId()) &&
        lord.FindOrThrow<record::plot>().cityPlotId() != cityIsBack)
        AskForName(lord);
}};

const OnRequest plot{[](Lord& lord, const request::Plot_Complete& request) {
    auto& due = lord.FindOrThrow<record::plot>();
    for (const char* place : {"cityPlotId", "mapPlotId", "worldPlotId", "combatPlotId"})
        if (due.Int(place) == request.tmplId) due.Set(place, 0);
    MarkStoryTold(lord, request.tmplId);
    if (request.tmplId == cityIsBack) AskForName(lord);
}};

const OnRequest guide{[](Lord& lord, const request::Guide_Complete& request) {
    FindOrAdd<record::guide>(lord, {.tmplId = request.tmplId});
}};

const OnRequest temporary{[](Lord& lord, const request::Base_LsTempData& request) {
    if (auto* row = lord.Find<record::lsTempData>(request.recordId)) lord.Delete(*row);
}};

bool HasEnded(const record::task& line) { return line.value() < 0 && line.completeTmplId() == 0; }

// Continues lines that have been extended since the lord reached their end.
const OnLogin longer{[](Lord& lord) {
    for (auto* line : lord.All<record::task>())
        if (const int64_t next = HasEnded(*line) ? NextTask(line->tmplId()) : 0)
            AssignTask(lord, *line, next);
}};

const OnJoinWar countrys([](Lord& lord) {
    if (IsTutorialOver(lord)) BeginCountrysTasks(lord);
});

// Lets the lord's own lines take turns every day, so that a lord who can't beat the next guards yet
// finds something to build.
const DailyTimer inTurn{0, 0, [](Lord& lord) {
    ScopedRecordSource scope(lord);
    if (auto* first = FirstOwnLine(lord)) MoveLineToEnd(lord, *first);
    PostponeHopelessFight(lord);
}};

// Begins the lines for the lands and the city: on the second day and after each war, no matter where the
// king's tasks have stopped.
void BeginOwnTasks(Lord& lord) {
    for (const int64_t first : {lands, works}) StartTaskLine(lord, first);
}
const DailyTimer secondDay{0, 0, [](Lord& lord) {
    ScopedRecordSource scope(lord);
    if (FindLine(lord, FirstOfLine(cityIsBack)) && IsFuncOpen(FuncDef_Transport)) BeginOwnTasks(lord);
}};

constexpr int64_t eveningsLine = 50381;  // the line of tasks that begins when a lord leaves their first war

// Begins the lord's own lines after each war, and restarts the line for the time between two wars.
const OnLeaveWar peace([](Lord& lord) {
    BeginOwnTasks(lord);
    StartTaskLine(lord, eveningsLine);
    if (auto& line = *FindLine(lord, eveningsLine); HasEnded(line)) AssignTask(lord, line, eveningsLine);
});

}  // namespace

void StartTaskLine(Lord& lord, int64_t first) {
    if (Tasks().GetTaskTmpl(first) && !FindLine(lord, first))
        AssignTask(lord, lord.Add<record::task>({.tmplId = first}), first);
}

void BeginCountrysTasks(Lord& lord) {
    for (int64_t first : {65000, 65001}) StartTaskLine(lord, first);
}

void SkipFirstTasks(Lord& lord) {
    constexpr int64_t first = 10001, next = 50223, help = 62001, chapters = 7;
    for (const config::unlock& unlock : Config<config::unlock>().Rows()) OpenFunction(lord, unlock.func());
    for (auto* row : lord.All<record::task>())
        // A lord who was given a later task keeps it.
        if (row->tmplId() == first) row->Set({.tmplId = next});
    StartTaskLine(lord, help);
    FindOrAdd<record::chapter>(lord).Set({.tmplId = chapters});
    lord.FindOrThrow<record::plot>().Set({.mapPlotId = 0, .combatPlotId = 0});
    MarkStoriesShown(lord);
    // As if the great hero of the first draw had already come.
    lord.FindOrThrow<record::tavern>().Set({.criticalCount = 0});
    EndTutorial(lord);
}

void CountTaskProgress(Lord& lord, int tag, int64_t amount) { CountRequest(lord, tag, "amount", amount); }

}  // namespace dev
