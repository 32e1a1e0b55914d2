#include "base/format.h"
#include "base/scheduler.h"
#include "bench/pace/finds.h"
#include "bench/pace/life.h"
#include "config/equipment.h"
#include "config/tasks.h"
#include "devserver/economy.h"
#include "devserver/features/combat.h"
#include "devserver/features/wartutorial.h"
#include "devserver/people.h"
#include "message/activity.h"
#include "message/city.h"
#include "message/country.h"
#include "message/lands.h"
#include "message/mail.h"
#include "message/season.h"
#include "message/smithy.h"
#include "message/tasks.h"
#include "message/warmap.h"
#include "record/activity.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/guide.h"
#include "record/player.h"
#include "record/season.h"
#include "record/world.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/economy/itemmanager.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/tasks/taskmgr.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/world/buildingmanager.h"

namespace pace {

using namespace dev;

SimulatedPlayer::SimulatedPlayer(const Style& style, int run, const StartConditions& beginning,
                                 base::ManualClock& clock)
    : style_(style), clock_(clock), lord_(CreateLord(run, beginning)) {
    if (beginning.account == StartConditions().account) LearnTheGame();
    midnight_ = lord_.realm().DayOf(lord_.Now());
}

Day SimulatedPlayer::LiveNextDay() {
    today_ = {.number = today_.number + 1};
    for (double hour : style_.hours) {
        const int64_t comes = midnight_ + static_cast<int64_t>(hour * 3600);
        while (lord_.Now() < comes)
            AdvanceTime(static_cast<double>(std::min<int64_t>(600, comes - lord_.Now())));
        if (today_.number > 1 || style_.strategy != Style::Follower)
            Visit();  // followers spend the first evening on the king's tasks
    }
    midnight_ += secondsPerDay;
    SummarizeDay();
    return today_;
}

// ---- time and income

void SimulatedPlayer::AdvanceTime(double seconds) {
    const Purse before = CurrencyAmounts();
    clock_.Advance(seconds);
    server_.realm.Advance();
    base::TheScheduler().Advance(seconds);
    CountGains(before);
}

void SimulatedPlayer::SpendTime(double seconds) {
    left_ -= seconds;
    for (; seconds > 0; seconds -= 30) AdvanceTime(std::min(seconds, 30.0));
}

Purse SimulatedPlayer::CurrencyAmounts() {
    Purse held{};
    const auto& player = lord_.FindOrThrow<record::player>();
    for (int currency = CURRENCY_TYPE::RMB; currency <= CURRENCY_TYPE::Silver; ++currency)
        held[static_cast<size_t>(currency)] = player.Int(CURRENCY_NAME(currency));
    return held;
}

int64_t SimulatedPlayer::ScarcestCurrency() {
    const Purse held = CurrencyAmounts();
    return std::ranges::min(yieldedCurrencies, {},
                            [&](int currency) { return held[static_cast<size_t>(currency)]; });
}

void SimulatedPlayer::CountGains(const Purse& before, bool isPrize) {
    const Purse now = CurrencyAmounts();
    for (size_t i = 0; i < now.size(); ++i) income_[i] += std::max<int64_t>(0, now[i] - before[i]);
    if (isPrize) prizes_ += std::max<int64_t>(0, now[CURRENCY_TYPE::Coin] - before[CURRENCY_TYPE::Coin]);
}

void SimulatedPlayer::NoteNews(const std::string& what) {
    if (known_.insert(what).second) today_.news += what + ", ";
}

std::vector<int64_t> SimulatedPlayer::Ids(const char* tag, const Fields& filter) {
    std::vector<int64_t> ids;
    for (const Row* row : lord_.All(tag, filter)) ids.push_back(row->id());
    return ids;
}

// ---- the first hour

// Returns the lord of the player's account. The lords that the server plays are created first, since they are
// there when a player arrives.
Lord& SimulatedPlayer::CreateLord(int run, const StartConditions& beginning) {
    server_.realm.ChangeRandomSeed(static_cast<uint64_t>(run - 1));
    if (!beginning.isAlone) AddServerLords(server_.realm);
    return server_.FindOrCreateLord(beginning.account);
}

// Completes the king's tasks up to the one at which this kind of player leaves them, and builds the city as
// far as the tasks ask for.
void SimulatedPlayer::LearnTheGame() {
    Listener device(lord_);
    lord_.listener = &device;
    Server::HandleLogin(lord_);
    ScopedRecordSource scope(lord_);
    SendRequest(lord_, request::War_SelectCountry{.playerId = lord_.playerId(), .countryId = 0});
    SendRequest(lord_, request::WarGuide_End());
    if (!SkipsTasks()) SendRequest(lord_, request::War_Guide_OverWarGuide{.reason = 0});
    lord_.realm().RunTransaction(lord_, [&] {
        using Levels = std::vector<std::pair<int64_t, int64_t>>;
        const Levels early{{101, 2}, {301, 1}, {302, 1}},
            asked{{101, 4}, {106, 4}, {107, 4}, {108, 3}, {103, 1}, {119, 1}, {127, 1},
                  {121, 2}, {122, 2}, {123, 3}, {301, 1}, {302, 1}, {303, 1}, {311, 1}};
        for (const auto& [building, level] : SkipsTasks() ? early : asked)
            FindOrAdd<record::homebuilding>(lord_, {.tmplId = building}).Set({.level = level});
        if (!SkipsTasks())
            for (int64_t type : {1101, 1102})
                lord_.FindOrThrow<record::soldier>({.tmplId = type}).Set({.level = 4});
    });
    std::vector<int64_t> places;
    auto& line = lord_.FindOrThrow<record::task>({.tmplId = 10001});
    while (line.tmplId() != style_.firstSkippedTask) {
        const config::taskgoal goal = Tasks().GetTaskTmpl(line.tmplId()).param();
        if (goal.name() == "building") places.push_back(goal.filter().Int("tmplId"));
        line.Set({.completeTmplId = line.tmplId()});
        if (!SendRequest(lord_, request::Task_Complete{.taskId = line.id()}))
            throw std::logic_error(base::Format("task %d can't be completed", line.tmplId()));
    }
    while (SendRequest(lord_, request::Task_ChapterTake())) {}
    if (style_.strategy != Style::Sensible) TakePlaces(places);  // the other kinds do this on their first day
    lord_.listener = nullptr;
}

void SimulatedPlayer::TakePlaces(const std::vector<int64_t>& places) {
    for (const int64_t place : places) {
        lord_.realm().RunTransaction(lord_, [&] {  // the guides make players fill their ranks
            for (auto* stack : lord_.All<record::teamsoldier>())
                stack->Set({.amount = Teams().SlotCapacity(GetRecord<record::team>(stack->teamId()))});
        });
        Explore();
        if (SendRequest(lord_, request::Building_Occupy{.buildId = place}) &&
            SendTeams(lord_, StrongestTeams(Teams().GetIdleTeams(), 1)))
            FightAllRounds(lord_);
        UsePlace(place);
        if (const auto* lost = lord_.FindOne<record::building>({.tmplId = place}); lost && !lost->status())
            lord_.realm().RunTransaction(lord_, [&] {  // a lost place counts as won at a later attempt
                lord_.FindOrThrow<record::building>({.tmplId = place})
                    .Set({.status = BUILDING_STATUS::OCCUPIED});
            });
    }
}

// Ends the tutorial of the war when its time is over, as the client does.
void SimulatedPlayer::EndOverdueTutorial() {
    const auto season = War().Season();
    if (!IsTutorialOver(lord_) && season &&
        lord_.Now() - season->startTime() > LogicGlobalDef.Int("GuildWar_Timeout"))
        SendRequest(lord_, request::War_Guide_OverWarGuide{.reason = 1});
}

// ---- a visit

void SimulatedPlayer::Visit() {
    constexpr double firstEvening = 45;
    Listener device(lord_);
    lord_.listener = &device;
    Server::HandleLogin(lord_);
    ScopedRecordSource scope(lord_);
    EndOverdueTutorial();
    left_ = 60 * (today_.number == 1 && SkipsTasks() ? firstEvening : style_.minutes);
    CountRaids();
    SeeEvents();
    TakeRewards();
    Explore();
    Shop();
    Train();
    BuildAll();
    RaiseHeroes();
    RaiseSoldiers();
    Train();
    if (today_.castles == 0) CountBeatableCastles();
    NoteOpenFights();
    if (style_.strategy == Style::Builder) {
        FightOnce();
    } else {
        Conquer();
        FightTowers();
        FightTheAbyss();
    }
    NoteOpenFights();
    TakeRewards();
    BuildAll();
    UnlockSoldiers();
    Train();
    NoteSavingGoal();
    if (style_.strategy != Style::Builder) {
        // Raids and marches come last, since the teams are away afterwards.
        Plunder();
        GoToWar();
    }
    if (left_ > 0) SpendTime(left_);
    lord_.listener = nullptr;
}

// Notes the war's current events as news of the day, since the game shows them to the player in a story or on
// the map.
void SimulatedPlayer::SeeEvents() {
    constexpr std::pair<const char*, const char*> events[] = {{"holycity", "blessed cities"},
                                                              {"monstercity", "monsters before a city"},
                                                              {"resourcecity", "a city full of resources"},
                                                              {"cityjewel", "jewels in a city"}};
    for (const auto& [record, name] : events)
        if (lord_.FindOne(record)) NoteNews(name);
    if (const auto season = War().Season(); season && season->warStatus() > 1)
        NoteNews("the season's second phase");
}

// Notes the first fight that the player might lose, and the first castle or city that they can win.
void SimulatedPlayer::NoteOpenFights() {
    const std::vector<int64_t> teams = StrongestTeams(Teams().GetIdleTeams(), raiders);
    if (today_.mayLose.empty()) today_.mayLose = FightHeMayLose(lord_, teams);
    if (today_.canWin.empty()) today_.canWin = PlaceToWin(lord_, teams);
}

void SimulatedPlayer::NoteSavingGoal() {
    if (!today_.savesFor.empty()) return;
    std::vector<int64_t> buildings;
    if (style_.strategy == Style::Follower)
        buildings = BuildingsAskedFor(TasksInList(lord_));
    else
        for (const script::Entry& entry : City().GetBuildingTmpls().Entries())
            buildings.push_back(entry.key.Int());
    today_.savesFor = BuildingToSaveFor(buildings, [this](int64_t currency) {
        const auto i = static_cast<size_t>(currency);
        return i < best_.size() ? static_cast<double>(std::max(best_[i], income_[i])) : 0;
    });
}

void SimulatedPlayer::TakeRewards() {
    Request(5, request::Activity_SignIn());
    Request(5, request::Activity_GetActPointDrop());
    Request(5, request::Home_CollectAll{});
    Request(5, request::War_ForceBonusTake());
    Request(5, request::War_UpgradeWarTitle());
    Request(5, request::War_TakeWarTitleReward());
    Request(5, request::WarCam_UpgradeWarLevel());
    TakeGoals();
    TakeTasks();
    while (Request(5, request::Task_ChapterTake())) {}
    for (int64_t mail : Ids("mail")) Request(4, request::Mail_Take{.mailId = mail});
    for (int64_t kind = 1; kind <= 3; ++kind)
        while (Request(4, request::Liveness_Take{.kind = kind})) {}
    for (int64_t task = 1; task <= 14; ++task) Request(4, request::War_WarTaskTakeReward{.taskTmplId = task});
    Request(5, request::War_TakeCityReward{.playerId = lord_.playerId()});
    for (const auto* land : lord_.All<record::mapOpen>())
        for (int64_t chest = 30; chest >= -1; --chest)
            Request(4, request::Map_TakeDiscoveryBonus{.mapId = land->mapId(), .chest = chest});
    for (int64_t id : Ids("item"))
        if (const auto* item = lord_.Find<record::item>(id);
            item && Items().GetItemTemplate(item->tmplId()).type() == boxes)
            Request(2, request::Item_UseItem{.itemId = id, .amount = item->stack(), .choice = 1});
    Request(5, request::Building_CurrencyGather{.currency = ScarcestCurrency()});
}

bool SimulatedPlayer::TakeTasks() {
    bool isPaid = false;
    for (int64_t task : Ids("task")) isPaid = Request(5, request::Task_Complete{.taskId = task}) || isPaid;
    return isPaid;
}

// Claims the rewards for goals of the first seven days. Counts those that were already reached when their day
// began.
void SimulatedPlayer::TakeGoals() {
    const auto* day = lord_.FindOne<record::aimTask>();
    const bool isNew = day && std::exchange(goalsOf_, day->tmplId()) != day->tmplId();
    for (int64_t id : Ids("task")) {
        const int64_t goal = lord_.FindOrThrow<record::task>({.dataId = id}).completeTmplId();
        if (!TaskMgr::IsAimTask(goal) || !Request(5, request::Task_Complete{.taskId = id})) continue;
        today_.metBefore += isNew;
    }
}
void SimulateLife(const Style& style, int days, int run, const StartConditions& beginning,
                  base::ManualClock& clock, const std::function<void(const Day&)>& tell) {
    SimulatedPlayer life(style, run, beginning, clock);
    while (days-- > 0) tell(life.LiveNextDay());
}

}  // namespace pace
