// Forming teams, and filling them from the reserve.
#include "devserver/features/armylife.h"
#include "devserver/features/marches.h"
#include "devserver/features/wartutorial.h"
#include "devserver/server.h"
#include "message/teams.h"
#include "record/army.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/battles.h"
#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamchanges.h"
#include "rules/city/citymgr.h"

namespace dev {
namespace {

constexpr const char* busy = "队伍正在忙碌中";

void ReturnToReserve(RealmView& world, record::teamsoldier& slot) {
    AddToReserve(world, slot.tmplId(), slot.level(), slot.amount());
    world.Delete(slot);
}

PtrTo<record::team> TeamRecord(int64_t id) {
    auto team = GetRecord<record::team>(id);
    Require(team != nullptr, "尚未添加英雄");
    return team;
}
record::team& FindIdleTeam(Lord& lord, int64_t id) {
    auto& team = lord.FindOrThrow<record::team>({.dataId = id});
    Require(IsIdle(team), busy);
    return team;
}

// `added` is a `request::Team_AddSoldier`, or an element of `request::Team_AddMultSoldier`.
std::string RefusalFor(const auto& added) {
    const auto team = TeamRecord(added.teamId);
    const Formation::Kind kind{added.tmplId, added.level};
    Formation formation;
    formation.LoadFromRecords();
    if (!CanReceiveSoldiers(team)) return busy;
    if (added.pos < 1 || added.pos > Formation::places) return "部队栏位未开启";
    if (formation.AmountInReserve(kind) <= 0) return "没有后备兵力";
    return formation.WhyNotAdd(team, kind, static_cast<int>(added.pos));
}

void FillSlot(Lord& lord, const auto& added) {
    const auto& [teamId, tmplId, level, pos] = added;
    auto* slot = lord.FindOne<record::teamsoldier>({.teamId = teamId, .pos = pos});
    if (slot && (slot->tmplId() != tmplId || slot->level() != level))
        ReturnToReserve(lord, *std::exchange(slot, nullptr));
    if (!slot)
        slot =
            &lord.Add<record::teamsoldier>({.teamId = teamId, .pos = pos, .tmplId = tmplId, .level = level});
    slot->Add({.amount = TakeFromReserve(lord, tmplId, level,
                                         Teams().SlotCapacity(TeamRecord(teamId)) - slot->amount())});
}

// Updates the level of empty stacks. An empty stack takes the level of the reserve soldiers that would make
// it strongest. If the reserve has no soldiers of its type, it takes the type's current level.
void UpdateEmptyStacks(Lord& lord) {
    for (auto* slot : lord.All<record::teamsoldier>({.amount = 0})) {
        const auto team = GetRecord<record::team>(slot->teamId());
        const int64_t tmplId = slot->tmplId(), size = team ? Teams().SlotCapacity(team) : 0;
        const auto* type = lord.FindOne<record::soldier>({.tmplId = tmplId});
        int64_t level = type ? type->level() : 0;
        double most = 0;
        for (const auto* stack : lord.All<record::homesoldier>({.tmplId = tmplId})) {
            const double power =
                Formation::PowerOfFittingSoldiers({{tmplId, stack->level()}, stack->amount()}, size);
            if (power <= most) continue;
            most = power;
            level = stack->level();
        }
        if (level > 0 && level != slot->level()) slot->Set({.level = level});
    }
}
const OnChange renewed{{"teamsoldier", "homesoldier", "soldier"}, UpdateEmptyStacks};

// Removes soldiers that the team's new hero can't lead: each hero has a limit for soldiers and for rare
// types. The removed ones return to the reserve.
void RemoveSurplusSoldiers(Lord& lord, record::team& team) {
    const auto record = TeamRecord(team.id());
    const int64_t size = Teams().SlotCapacity(record), rareLimit = Teams().RareTypeLimit(record);
    int64_t rare = 0;
    for (auto* slot : lord.All<record::teamsoldier>({.teamId = team.id()})) {
        const bool isRare = Soldiers().GetSoldierTemplate(slot->tmplId()).race() == SoldierManager::SpRace;
        if (isRare && ++rare > rareLimit) {
            ReturnToReserve(lord, *slot);
        } else if (const int64_t surplus = slot->amount() - size; surplus > 0) {
            AddToReserve(lord, slot->tmplId(), slot->level(), surplus);
            slot->Set({.amount = size});
        }
    }
}

// During a war, adds the team's army in the capital or gives it the new leader.
void SetArmyLeader(Lord& lord, int64_t team, const record::hero& hero) {
    if (!lord.FindOne<record::warjoiner>({.warPlayerId = lord.playerId()})) return;
    ArmyOf(lord, team).Set({.heroTmplId = hero.tmplId()});
    if (!IsTutorialOver(lord)) ArmyOf(lord, team, tutorialArmy).Set({.heroTmplId = hero.tmplId()});
}

const OnRequest create{[](Lord& lord, const request::Team_Create& request) {
    const auto& hero = lord.FindOrThrow<record::hero>({.dataId = request.heroId});
    ThrowIfRefused(WhyNotLead(GetRecord<record::hero>(hero.id()), request.pos));
    auto& team = FindOrAdd<record::team>(lord, {.pos = request.pos});
    team.Set({.heroId = hero.id()});
    RemoveSurplusSoldiers(lord, team);
    SetArmyLeader(lord, team.id(), hero);
}};

const OnRequest destroy{[](Lord& lord, const request::Team_Destroy& request) {
    auto& team = lord.FindOrThrow<record::team>({.dataId = request.teamId});
    Require(lord.All<record::team>().size() > 1, "唯一的部队不能解散");
    const bool fights =
        // This also finds a team that fights in a battle of the tutorial.
        lord.FindOne<row::warbattleteam>(
            {.armyPlayerId = lord.playerId(), .teamId = team.id(), .shadowDsArmyId = 0});
    Require(!fights && TeamState::Of(team).IsFree(), busy);
    ThrowIfRefused(WhyNotDissolve(TeamRecord(team.id())));
    for (auto* slot : lord.All<record::teamsoldier>({.teamId = team.id()})) ReturnToReserve(lord, *slot);
    for (const char* tag : {"wararmy", tutorialArmy})
        for (auto* army : lord.All(tag, {{"armyPlayerId", lord.playerId()}, {"teamId", team.id()}}))
            DeleteArmy(lord, As<record::wararmy>(*army));
    lord.Delete(team);
}};

const OnRequest add{[](Lord& lord, const request::Team_AddSoldier& request) {
    ThrowIfRefused(RefusalFor(request));
    FillSlot(lord, request);
}};

// Skips places that can't be filled, since the player asks for all teams at once.
const OnRequest addMany{[](Lord& lord, const request::Team_AddMultSoldier& request) {
    std::string refusal;
    bool isFilled = false;
    for (const auto& added : request.additions) {
        if (std::string why = RefusalFor(added); !why.empty()) {
            refusal = std::move(why);
            continue;
        }
        FillSlot(lord, added);
        isFilled = true;
    }
    if (!isFilled) ThrowIfRefused(refusal);
}};

const OnRequest remove{[](Lord& lord, const request::Team_RemoteSoldier& request) {
    const auto& team = FindIdleTeam(lord, request.teamId);
    ReturnToReserve(lord,
                    lord.FindOrThrow<record::teamsoldier>({.teamId = team.id(), .tmplId = request.tmplId}));
}};

const OnRequest swap{[](Lord& lord, const request::Team_Swap& request) {
    const int64_t a = request.pos, b = request.otherPos;
    auto *first = lord.FindOne<record::team>({.pos = a}), *second = lord.FindOne<record::team>({.pos = b});
    const auto isOpen = [](int64_t place) { return place >= 1 && place <= City().GetMaxTeam(); };
    Require((first || isOpen(a)) && (second || isOpen(b)), "部队栏位未开启");
    if (first) first->Set({.pos = b});
    if (second) second->Set({.pos = a});
}};

const OnRequest move{[](Lord& lord, const request::Team_ChangePos& request) {
    const auto& team = FindIdleTeam(lord, request.teamId);
    const int64_t from = request.from, to = request.to;
    Require(to >= 1 && to <= Formation::places, "部队栏位未开启");
    auto* other = lord.FindOne<record::teamsoldier>({.teamId = team.id(), .pos = to});
    lord.FindOrThrow<record::teamsoldier>({.teamId = team.id(), .pos = from}).Set({.pos = to});
    if (other) other->Set({.pos = from});
}};

}  // namespace
}  // namespace dev
