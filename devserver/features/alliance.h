// Alliances and their members. An alliance's chat and requests for help are in a room of their own.
#pragma once
#include "devserver/markup.h"
#include "devserver/server.h"

namespace dev {

Row* MembershipOf(Lord& lord);  // the lord's "guildmember"; null without an alliance
Row* AllianceOf(Lord& lord);
bool AreAllies(Lord& lord, Lord& other);
bool HasEmbassy(Lord& lord);  // without an embassy, the player can't see their alliance

// Rewards a deed for the alliance: "help", "red", "lend" or "assist". Raises the lord's devotion and
// the alliance's experience.
void EarnAllianceDevotion(Lord& lord, const char* deed);

void AddMember(Lord& lord, Row& guild, int64_t rank);  // also deletes the lord's applications and invitations
// Adds a notice to the alliance's feed. If `season` is given, only members who fight in that season get it,
// since it is about a city there.
void Announce(Row& guild, int64_t kind, const std::string& text, const std::vector<PlaceholderValue>& places,
              int64_t season = 0);

}  // namespace dev
