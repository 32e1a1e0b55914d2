// Forming teams, and filling them from the reserve.
#include "devserver/features/armylife.h"
#include "devserver/features/marches.h"
#include "devserver/features/wartutorial.h"
#include "native/tags/army.h"
#include "rules/army/formation.h"
#include "rules/army/soldiermanager.h"
#include "rules/army/teamchanges.h"
#include "rules/city/citymgr.h"

namespace dev {
namespace {

constexpr const char* busy = "队伍正在忙碌中";

void Dismiss(RealmView& world, Row& slot) {
    AddReserve(world, slot.Int("tmplId"), slot.Int("level"), slot.Int("amount"));
    world.Delete(slot);
}

RecordPtr TeamOf(int64_t id) {
    RecordPtr team = GetRecord("team", id);
    Require(team != nullptr, "尚未添加英雄");
    return team;
}
Row& HomeTeam(Lord& lord, const TqrNetMsg& request) {
    Row& team = lord.Must("team", {{"dataId", request.ReadLLong()}});
    Require(IsIdle(team), busy);
    return team;
}

struct Addition {
    int64_t team;
    Formation::Kind kind;
    int place;
};
Addition ReadAddition(const TqrNetMsg& request) {
    const int64_t team = request.ReadLLong(), type = request.ReadLLong(), level = request.ReadLLong();
    return {team, {type, level}, request.ReadInt()};
}

std::string WhyNot(const Addition& added) {
    const RecordPtr team = TeamOf(added.team);
    Formation formation;
    formation.Reset();
    if (!TakesSoldiers(team)) return busy;
    if (added.place < 1 || added.place > Formation::places) return "部队栏位未开启";
    if (formation.InReserve(added.kind) <= 0) return "没有后备兵力";
    return formation.WhyNotAdd(team, added.kind, added.place);
}

void Fill(Lord& lord, const Addition& added) {
    const auto& [tmplId, level] = added.kind;
    Row* slot = lord.One("teamsoldier", {{"teamId", added.team}, {"pos", added.place}});
    if (slot && (slot->Int("tmplId") != tmplId || slot->Int("level") != level)) Dismiss(lord, *std::exchange(slot, nullptr));
    if (!slot) slot = &lord.Add("teamsoldier", {{"teamId", added.team}, {"pos", added.place}, {"tmplId", tmplId}, {"level", level}});
    slot->Add("amount", TakeReserve(lord, tmplId, level, Teams().SlotSize(TeamOf(added.team)) - slot->Int("amount")));
}

// Updates the level of empty stacks. A stack takes the level of the soldiers in reserve who are worth most there. If there are none in reserve, it
// takes the level that is trained now.
void UpdateEmptyStacks(Lord& lord) {
    for (Row* slot : lord.All("teamsoldier", {{"amount", 0}})) {
        const RecordPtr team = GetRecord("team", slot->Int("teamId"));
        const int64_t tmplId = slot->Int("tmplId"), size = team ? Teams().SlotSize(team) : 0;
        const Row* type = lord.One("soldier", {{"tmplId", tmplId}});
        int64_t level = type ? type->Int("level") : 0;
        double most = 0;
        for (const Row* stack : lord.All("homesoldier", {{"tmplId", tmplId}})) {
            const double power = Formation::PowerInPlace({{tmplId, stack->Int("level")}, stack->Int("amount")}, size);
            if (power <= most) continue;
            most = power;
            level = stack->Int("level");
        }
        if (level > 0 && level != slot->Int("level")) slot->Set("level", level);
    }
}
const OnChange renewed{{"teamsoldier", "homesoldier", "soldier"}, UpdateEmptyStacks};

// Removes soldiers that the team's new hero can't lead: each hero has a limit for soldiers and for rare types. The removed ones return to the
// reserve.
void RemoveSurplus(Lord& lord, Row& team) {
    const RecordPtr record = TeamOf(team.id());
    const int64_t size = Teams().SlotSize(record), rareLimit = Teams().RareLimit(record);
    int64_t rare = 0;
    for (Row* slot : lord.All("teamsoldier", {{"teamId", team.id()}})) {
        const bool isRare = Soldiers().GetSoldierTemplate(slot->Int("tmplId")).Int("race") == SoldierManager::SpRace;
        if (isRare && ++rare > rareLimit) {
            Dismiss(lord, *slot);
        } else if (const int64_t surplus = slot->Int("amount") - size; surplus > 0) {
            AddReserve(lord, slot->Int("tmplId"), slot->Int("level"), surplus);
            slot->Set("amount", size);
        }
    }
}

// During a war, adds the team's army in the capital or gives it the new leader.
void LeadArmies(Lord& lord, int64_t team, const Row& hero) {
    if (!lord.One("warjoiner", {{"warPlayerId", lord.playerId()}})) return;
    ArmyOf(lord, team).Set("heroTmplId", hero.Int("tmplId"));
    if (!IsTutorialOver(lord)) ArmyOf(lord, team, tutorialArmy).Set("heroTmplId", hero.Int("tmplId"));
}

const On create{MSG_TAG::Team_Create, [](Lord& lord, const TqrNetMsg& request) {
    const Row& hero = lord.Must("hero", {{"dataId", request.ReadLLong()}});
    const int64_t pos = request.ReadLLong();
    ThrowIfRefused(WhyNotLead(GetRecord("hero", hero.id()), pos));
    Row& team = OneOrNew(lord, "team", {{"pos", pos}});
    team.Set("heroId", hero.id());
    RemoveSurplus(lord, team);
    LeadArmies(lord, team.id(), hero);
    lord.Reply(request, "");
}};

const On destroy{MSG_TAG::Team_Destroy, [](Lord& lord, const TqrNetMsg& request) {
    Row& team = lord.Must("team", {{"dataId", request.ReadLLong()}});
    Require(lord.All("team").size() > 1, "唯一的部队不能解散");
    const bool fights =
        // This also finds a team that fights in a battle of the tutorial.
        lord.One("warbattleteam", {{"armyPlayerId", lord.playerId()}, {"teamId", team.id()}, {"shadowDsArmyId", 0}});
    Require(!fights && TeamState::Of(team).IsFree(), busy);
    ThrowIfRefused(WhyNotDissolve(TeamOf(team.id())));
    for (Row* slot : lord.All("teamsoldier", {{"teamId", team.id()}})) Dismiss(lord, *slot);
    for (const char* tag : {"wararmy", tutorialArmy})
        for (Row* army : lord.All(tag, {{"armyPlayerId", lord.playerId()}, {"teamId", team.id()}})) EndArmy(lord, *army);
    lord.Delete(team);
    lord.Reply(request, "");
}};

const On add{MSG_TAG::Team_AddSoldier, [](Lord& lord, const TqrNetMsg& request) {
    const Addition added = ReadAddition(request);
    ThrowIfRefused(WhyNot(added));
    Fill(lord, added);
    lord.Reply(request, "");
}};

// Adds soldiers to several teams. Those that can't take any are skipped, since the player asks for all teams at once.
const On addMany{MSG_TAG::Team_AddMultSoldier, [](Lord& lord, const TqrNetMsg& request) {
    std::string refusal;
    bool isFilled = false;
    for (int count = request.ReadCount(); count > 0; --count) {
        const Addition added = ReadAddition(request);
        if (std::string why = WhyNot(added); !why.empty()) {
            refusal = std::move(why);
            continue;
        }
        Fill(lord, added);
        isFilled = true;
    }
    if (!isFilled) ThrowIfRefused(refusal);
    lord.Reply(request, "");
}};

const On remove{MSG_TAG::Team_RemoteSoldier, [](Lord& lord, const TqrNetMsg& request) {
    const Row& team = HomeTeam(lord, request);
    Dismiss(lord, lord.Must("teamsoldier", {{"teamId", team.id()}, {"tmplId", request.ReadLLong()}}));
    lord.Reply(request, "");
}};

const On swap{MSG_TAG::Team_Swap, [](Lord& lord, const TqrNetMsg& request) {
    const int64_t a = request.ReadLLong(), b = request.ReadLLong();
    Row *first = lord.One("team", {{"pos", a}}), *second = lord.One("team", {{"pos", b}});
    const auto isOpen = [](int64_t place) { return place >= 1 && place <= City().GetMaxTeam(); };
    Require((first || isOpen(a)) && (second || isOpen(b)), "部队栏位未开启");
    if (first) first->Set("pos", b);
    if (second) second->Set("pos", a);
    lord.Reply(request, "");
}};

const On move{MSG_TAG::Team_ChangePos, [](Lord& lord, const TqrNetMsg& request) {
    const Row& team = HomeTeam(lord, request);
    const int64_t from = request.ReadLLong(), to = request.ReadLLong();
    Require(to >= 1 && to <= Formation::places, "部队栏位未开启");
    Row* other = lord.One("teamsoldier", {{"teamId", team.id()}, {"pos", to}});
    lord.Must("teamsoldier", {{"teamId", team.id()}, {"pos", from}}).Set("pos", to);
    if (other) other->Set("pos", from);
    lord.Reply(request, "");
}};

}  // namespace
}  // namespace dev
