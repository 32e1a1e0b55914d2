// Requests about alliances. `done` may run before the call returns.
#pragma once
#include "app/controls/askserver.h"
#include "record/names/alliance.h"
#include "rules/records/records.h"

void ReqAllAllianceData(Kept<void()> done);
void ReqNewAlliance(Kept<void()> done);  // like ReqAllAllianceData, but never reuses the last list
void haveAllianceToJoin(Kept<void(bool found)> done);
void haveFreeCreate(Kept<void(bool free, int64_t token)> done);
void ReqAllianceMemberData(int64_t alliance, Kept<void(const PtrsTo<record::guildmember>& members)> done);
// The applications to an alliance, the oldest one first.
void ReqAllianceApplyData(int64_t alliance, Kept<void(const PtrsTo<record::guildapply>& applications)> done);

// Requests the next page of a long list.
template <TypedRequest Request>
void AskForPage(const engine::Node& owner, const Request& request, std::function<void(bool wasLast)> come,
                std::function<void()> failed) {
    AskServer(
        owner, request,
        [come = std::move(come)](const typename Request::Reply& page) {
            constexpr int64_t pageSize = 8;
            come(page.amount < pageSize);
        },
        std::move(failed));
}
