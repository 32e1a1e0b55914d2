// Raids on other lords' castles.
#pragma once
#include "devserver/server.h"
#include "rules/economy/droptypes.h"

namespace dev {

// ---- armies that raid or guard a castle ("dsArmy"): copies of teams, which others may see

std::vector<Row*> PostsOf(Lord& host, int64_t army);  // by their places
void AddTeam(Lord& host, int64_t army, int64_t place, Lord& owner, Row& team);  // and it is busy
void AddTeam(Lord& host, int64_t army, Lord& owner, Row& team);                 // behind all others
void DropTeam(Lord& host, Row& post);                                           // and it is free again
void Disband(Lord& host, int64_t army);
int64_t CopyArmy(Lord& spy, Lord& host, int64_t army);  // as it stands now

// ---- castles

constexpr int64_t learningRaids = 3;  // of his own: until then he meets only whom he can beat
Row& RaidOf(Lord& lord);  // what he does about raids on himself
int64_t WallOf(Lord& lord);  // the army that guards his castle
bool IsProtected(Lord& lord);
int64_t CountryOf(Lord& lord);
Row* TargetOf(Lord& lord, int64_t player);  // a "raidtarget"
bool AreFriends(Lord& lord, Lord& other);  // of one country or alliance: they don't raid each other
Row& Offer(Lord& lord, Lord& castle);       // he may raid it until new ones come

// ---- allies

void CallAllies(Lord& raider, const Row& target, Lord* castle);  // castle: none when nobody lives there
void SendAlliesHome(Lord& castle, const Row& raid);  // who came against that raid

// ---- what happens on arrival

void Arrive(Lord& raider, Row& raid);
double TurretPower(int64_t level);  // of all teams that it sends
double PowerToTake(Lord& castle);        // about so much a single team needs
bool WouldWin(Lord& raider, const Row& target, const std::vector<int64_t>& teams);  // a trial: nobody falls

enum class Told { Attacked = 2, RaidWon, RaidLost, CastleHeld, CastleLost, Protected };  // "config/floatmsg/"
void Tell(Lord& lord, Told what, const std::string& name);                              // he sees it wherever he is

}  // namespace dev
