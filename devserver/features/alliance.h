// Alliances: who is in them. Their talk, requests and applications stand in a room of their own.
#pragma once
#include "devserver/markup.h"
#include "devserver/server.h"

namespace dev {

Row* MembershipOf(Lord& lord);  // his "guildmember"; null without an alliance
Row* AllianceOf(Lord& lord);
bool AreAllies(Lord& lord, Lord& other);
bool HasEmbassy(Lord& lord);  // without one he never sees his alliance

// For the good of his alliance: "help", "red", "lend" or "assist". Both he and the alliance rise by it.
void EarnDevotion(Lord& lord, const char* deed);

void AddMember(Lord& lord, Row& guild, int64_t rank);  // and his other applications go
// A notice in its feed. What happens on a season's map reaches only those who fight there: nobody else can follow.
void Announce(Row& guild, int64_t kind, const std::string& text, const std::vector<Filled>& places, int64_t season = 0);

}  // namespace dev
