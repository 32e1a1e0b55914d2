// What many requests do: take a price, hand out rewards, ask for a building's level. Rules come from the
// game's tables, never from the models' view of the player, which is the client's.
#pragma once
#include "devserver/server.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

namespace dev {

void Need(bool holds, const char* refusal);  // throws the refusal, a text for the player
void Heed(const std::string& refusal);       // of a rule, "" when it forbids nothing

// ---- the only ways into a lord's purse, bag and barracks, and out of them

void Pay(Lord& lord, const CostList& costs, int64_t times = 1);  // "资源不足" when one can't be paid
void PayGold(Lord& lord, int64_t amount);

// Every kind of reward; the list of what he got, as replies and pushes tell it. An unknown one refuses the whole request.
DropList Give(Lord& lord, const DropList& drops);
void GiveBox(Lord& lord, const DropList& drops);  // and lays it open for the screens that show a box ("tempdrop")

void OpenBox(Lord& lord, const script::Table& box, int64_t amount, int64_t choice = 0);  // of an item's template: its contents, rolled so often

void GainPlayerExp(Lord& lord, int64_t exp);  // and the levels that it brings
int64_t GainHeroExp(Lord& lord, Row& hero, int64_t exp);  // what he could learn of it: he never rises above the lord's level
void RemoveHero(Lord& lord, Row& hero);  // his pieces go back into the bag
Row& GivePiece(Lord& lord, int64_t tmplId);       // with random attributes of its grade
void DrawExtras(Lord& lord, const Row& piece);    // these, in place of those that it had
Row& FinishedPiece(Lord& lord, int64_t id);       // of equipment; one in the forge can't be used for anything
void NeedDecided(Lord& lord, const Row& piece);   // what its player has paid to roll isn't thrown away
void RemovePiece(Lord& lord, Row& piece);  // its runes go back into the bag

// Lots among a group, another one each time: what has been taken is noted.
std::set<int64_t> FixedTalents(const script::Table& hero);
script::Table RollTalent(Lord& lord, int64_t group, std::set<int64_t>& taken);  // a row of "herorandskill/<group>"
struct Extra {
    int64_t tmplId, value;
};
Extra RollExtra(Lord& lord, int64_t grade, std::set<int64_t>& taken);  // of a piece of that grade

void AddReserve(World& world, int64_t tmplId, int64_t level, int64_t amount);  // soldiers who stand in no team
int64_t TakeReserve(World& world, int64_t tmplId, int64_t level, int64_t most);  // how many there were

void KeepNewest(World& world, const std::vector<Row*>& rows, size_t count);  // of rows in the order in which they came
constexpr const char* unnamed = "-";                                           // whom his screen asks for a name now
std::string FirstName(const Lord& lord);                                       // his own until he chooses one, and still his after that
Lord* Bearer(Realm& realm, const std::string& name);                          // who has it, or had it lately
Lord& LordNamed(Realm& realm, const std::string& name);                       // the same; throws "玩家不存在"

Row& OneOrNew(World& world, const std::string& tag, const Fields& fields = {});  // a new one holds the fields

int64_t BuildingLevel(World& world, int64_t tmplId);
int64_t LevelOfFunc(World& world, int func);

}  // namespace dev
