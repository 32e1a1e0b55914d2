// Common parts of requests: taking a price, granting rewards, looking up a building's level. Rules come from
// the game's tables, never from the models, which show the player's data as the client has it.
#pragma once
#include "config/names/equipment.h"
#include "config/names/heroes.h"
#include "devserver/server.h"
#include "record/names/army.h"
#include "record/names/goods.h"
#include "rules/economy/cost.h"
#include "rules/economy/droptypes.h"

namespace dev {

void Require(bool holds, const char* refusal);  // throws `refusal`, a text for the player, unless `holds`
void ThrowIfRefused(const std::string& refusal);  // throws a rule's refusal; "" means that the rule allows it

// ---- a lord's currencies, items and soldiers: change them only with these functions

void Pay(Lord& lord, const CostList& costs, int64_t times = 1);  // throws "资源不足" when the lord can't pay
void PayGold(Lord& lord, double amount);

// Grants rewards of any kind. Returns what the lord received, for replies and pushes. An unknown kind
// refuses the whole request.
DropList Give(Lord& lord, const DropList& drops);
// Also fills "tempdrop" for the screens that show a box's contents.
void GiveBox(Lord& lord, const DropList& drops);

// Grants the contents of a box `amount` times. `box` is the item's template, `choice` the chosen
// item of a box with a choice.
void OpenBox(Lord& lord, const config::item& box, int64_t amount, int64_t choice = 0);

void GainPlayerExp(Lord& lord, int64_t exp);  // also raises the level
// Returns the experience that the hero used: a hero can't rise above the lord's level.
int64_t GainHeroExp(Lord& lord, record::hero& hero, int64_t exp);
void RemoveHero(Lord& lord, record::hero& hero);  // the hero's equipment returns to the bag
// Adds a piece of equipment with random attributes of its grade.
record::equip& GiveEquipment(Lord& lord, int64_t tmplId);
void RollExtraAttributes(Lord& lord, const record::equip& piece);  // replaces the piece's random attributes
record::equip& FindFinishedPiece(Lord& lord, int64_t id);  // throws while the piece is still in the forge
// Throws while the player has yet to accept or reject a paid reroll.
void RequireNoPendingReroll(Lord& lord, const record::equip& piece);
// Deletes a piece of equipment; its runes return to the bag.
void RemoveEquipment(Lord& lord, record::equip& piece);

// The talents that all heroes of this template have.
std::set<int64_t> FixedTalents(const config::hero& hero);
// RollTalent() and RollExtraAttribute() draw at random from what isn't in `taken`. They add the result to
// `taken`, so that nothing is drawn twice.
config::talentdraw RollTalent(Lord& lord, int64_t group, std::set<int64_t>& taken);
struct ExtraAttribute {
    int64_t tmplId, value;
};
// A random attribute for a piece of that grade.
ExtraAttribute RollExtraAttribute(Lord& lord, int64_t grade, std::set<int64_t>& taken);

// Adds soldiers who aren't in a team.
void AddToReserve(RealmView& world, int64_t tmplId, int64_t level, int64_t amount);
// Takes at most `most` of them; returns how many.
int64_t TakeFromReserve(RealmView& world, int64_t tmplId, int64_t level, int64_t most);

// Deletes all but the last `count` rows. `rows` is ordered from the oldest to the newest.
template <class Kind>
void DeleteAllButNewest(RealmView& world, const std::vector<Kind*>& rows, size_t count) {
    for (size_t i = 0; i + count < rows.size(); ++i) world.Delete(*rows[i]);
}
constexpr const char* unnamed = "-";  // a player's name while the client asks them to choose one
// A lord's name until they choose one; it stays reserved for them afterwards.
std::string DefaultName(const Lord& lord);
// The lord who has this name or had it recently, or null.
Lord* FindLordNamed(Realm& realm, const std::string& name);
// Like FindLordNamed(), but throws "玩家不存在" instead of returning null.
Lord& RequireLordNamed(Realm& realm, const std::string& name);

Row& FindOrAdd(RealmView& world, const TagName& tag,
               const Fields& fields = {});  // the matching row; if there is none, a new one with these fields
template <class Kind>
Kind& FindOrAdd(RealmView& world, const typename Kind::Fields& fields = {}) {
    return static_cast<Kind&>(FindOrAdd(world, Kind::recordTag, fields));
}

int64_t BuildingLevel(RealmView& world, int64_t tmplId);
int64_t LevelOfFunc(RealmView& world, int func);

}  // namespace dev
