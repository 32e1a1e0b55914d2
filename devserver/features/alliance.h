// Alliances and their members. An alliance's chat and requests for help are in a room of their own.
#pragma once
#include "devserver/markup.h"
#include "devserver/server.h"
#include "record/names/alliance.h"

namespace dev {

record::guildmember* MembershipOf(Lord& lord);  // null without an alliance
record::guild* AllianceOf(Lord& lord);
bool AreAllies(Lord& lord, Lord& other);
bool HasEmbassy(Lord& lord);  // without an embassy, the player can't see their alliance

// Rewards a deed for the alliance: "help", "red", "lend" or "assist". Raises the lord's devotion and
// the alliance's experience.
void EarnAllianceDevotion(Lord& lord, const char* deed);

// Also deletes the lord's applications and invitations.
void AddMember(Lord& lord, record::guild& guild, int64_t rank);
// Adds a notice to the alliance's feed. If `season` is given, only members who fight in that season get it,
// since it is about a city there.
void Announce(record::guild& guild, int64_t kind, const std::string& text,
              const std::vector<PlaceholderValue>& places, int64_t season = 0);

}  // namespace dev
