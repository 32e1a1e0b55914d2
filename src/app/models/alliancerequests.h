// Requests about alliances. `done` may run before the call returns.
#pragma once
#include "base/kept.h"
#include "record/names/alliance.h"
#include "rules/records/records.h"

namespace engine {
class Node;
}

void ReqAllAllianceData(Kept<void()> done);
void ReqNewAlliance(Kept<void()> done);  // like ReqAllAllianceData, but never reuses the last list
void haveAllianceToJoin(Kept<void(bool found)> done);
void haveFreeCreate(Kept<void(bool free, int64_t token)> done);
void ReqAllianceMemberData(int64_t alliance, Kept<void(const PtrsTo<record::guildmember>& members)> done);
// The applications to an alliance, the oldest one first.
void ReqAllianceApplyData(int64_t alliance, Kept<void(const PtrsTo<record::guildapply>& applications)> done);

// Requests the next page of a long list. `entry` is the last entry that has arrived.
void AskForPage(const engine::Node& owner, int tag, int64_t entry, std::function<void(bool wasLast)> come,
                std::function<void()> failed);
