#include "app/views/campaignmap/raidnames.h"

#include "app/controls/askserver.h"
#include "app/controls/feedback.h"
#include "app/controls/recordwait.h"
#include "app/controls/signalcolors.h"
#include "app/views/base/features.h"
#include "base/log.h"
#include "message/raids.h"
#include "record/city.h"
#include "rules/army/teammgr.h"
#include "rules/clock/servertime.h"
#include "rules/records/pastrecords.h"

using namespace engine;

Color RaidNameColor(const record::raidtarget& target, Color plain) {
    if (IsInFuture(target.invValidTime())) return knownCastleColor;
    return target.targetPlayerRaidTimes() > 0 ? raidedCastleColor : plain;
}

RaidOpponent::RaidOpponent(int64_t site) : site_(site) {
    for (const char* own : {"A", "B"}) {
        const std::string side = own;
        record_ = OneRecord(
            record::raidgroup::recordTag,
            {{"playerType" + side, 0}, {"playerId" + side, PlayerId()}, {"playerSite" + side, site}});
        side_ = side == "A" ? "B" : "A";
        if (record_) return;
    }
}

void RaidOpponent::Investigate(Kept<void()> done) const {
    const auto ask = [&](const auto& request) {
        AskServer(request, [site = site_, done] {
            OpenFeature("raid.uiinvestigate", site);
            if (done) done();
        });
    };
    const int64_t opponent = Int("playerId");
    if (Int("playerType") == 1)
        ask(request::Raid_InvestigateRobot{.playerId = PlayerId(), .targetId = opponent});
    else
        ask(request::Raid_Investigate{.playerId = PlayerId(), .targetId = opponent});
}

void RaidOpponent::PrepareDispatch(Kept<void()> done) const {
    if (!Teams().HaveTeamIdle()) return FloatMsg("没有空闲的队伍", false);
    AskServer(
        request::Raid_PrepareDispatch{
            .playerId = PlayerId(), .opponentId = Int("playerId"), .opponentType = Int("playerType")},
        [site = site_, done] {
            const auto target = [site] {
                return LatestRecord<record::raidtarget>({.targetPlayerSite = site});
            };
            AwaitRecords([target] { return target() != nullptr; },
                         [target, done] {
                             OpenFeature("raid.uidispatch", target() ? target()->dataId() : 0);
                             if (done) done();
                         },
                         WaitMode::PlayerWaits);
        });
}
