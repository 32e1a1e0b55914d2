#include "app/models/alliancerequests.h"

#include "app/controls/answered.h"
#include "app/controls/askserver.h"
#include "app/models/screens.h"
#include "message/alliance.h"
#include "record/alliance.h"
#include "record/player.h"
#include "rules/clock/servertime.h"
#include "rules/social/alliancemanager.h"

namespace {
// In seconds: how long the list of alliances is reused, and how long the token for a free founding must still
// be valid.
constexpr int64_t listHolds = 30, tokenLead = 30;
struct ListRequest {
    // The player's record at the time of the request. A login creates a new record. The list must then be
    // requested again, since a login sends only the player's own alliance.
    std::weak_ptr<Record> player;
    int64_t time;
};
std::optional<ListRequest> lastAllianceAll;

// Requests records and calls `done` when they have arrived. If the server refuses, the player sees the error
// and `done` continues with the known records.
void AskForRecords(const TqrNetMsg& request, const Kept<void()>& done, void (*failed)() = nullptr) {
    AskServer(request, done, [done, failed](NoReply reason) {
        if (failed) failed();
        if (HasServerReplied(reason)) done();
    });
}

template <auto request>
constexpr script::Member WithList = script::Method<[](int64_t alliance, const script::Function& done) {
    request(alliance, [done](const auto& records) { done(script::ToScript(records).first); });
}>;

const ManagerPart<AllianceManager> requests{
    nullptr,
    {{"ReqAllAllianceData", script::Method<&ReqAllAllianceData>},
     {"haveAllianceToJoin", script::Method<&haveAllianceToJoin>},
     {"haveFreeCreate", script::Calling<script::Method<&haveFreeCreate>, 0>},
     {"ReqAllianceMemberData", WithList<&ReqAllianceMemberData>},
     {"ReqAllianceApplyData", WithList<&ReqAllianceApplyData>}}};
}  // namespace

void ReqAllAllianceData(Kept<void()> done) {
    const auto player = OneRecord<record::player>();
    if (lastAllianceAll && lastAllianceAll->player.lock() == player &&
        lastAllianceAll->time + listHolds >= ServerTime())
        return done();
    lastAllianceAll = {player, ServerTime()};
    AskForRecords(request::Guild_All(), done, [] { lastAllianceAll.reset(); });
}

void ReqNewAlliance(Kept<void()> done) {
    lastAllianceAll.reset();
    ReqAllAllianceData(std::move(done));
}

void haveAllianceToJoin(Kept<void(bool)> done) {
    ReqAllAllianceData([done = std::move(done)] { done(OneRecord<record::guild>() != nullptr); });
}

void haveFreeCreate(Kept<void(bool, int64_t)> done) {
    auto right = [] { return OneRecord<record::guildfreecreate>({.memPlayerId = PlayerId()}); };
    auto known = right();
    if (known && known->token() - tokenLead >= ServerTime()) return done(true, known->token());
    AskForRecords(request::Guild_Request{.guildId = 0}, [done = std::move(done), right] {
        auto fresh = right();
        const bool isFree = fresh && fresh->token() >= ServerTime();
        done(isFree, isFree ? fresh->token() : 0);
    });
}

void ReqAllianceMemberData(int64_t alliance, Kept<void(const PtrsTo<record::guildmember>& members)> done) {
    AskForRecords(request::Guild_Request{.guildId = alliance},
                  [alliance, done = std::move(done)] { done(Alliances().GetMemberDataByDevote(alliance)); });
}

void ReqAllianceApplyData(int64_t alliance, Kept<void(const PtrsTo<record::guildapply>& applications)> done) {
    AskForRecords(request::Guild_ApplyShow(),
                  [alliance, done = std::move(done)] { done(AllianceManager::Applications(alliance)); });
}
