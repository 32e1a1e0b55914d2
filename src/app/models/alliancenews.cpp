// Stores on this device up to which time the player has seen the news.
#include "app/models/alliancenews.h"

#include "app/controls/localconfig.h"
#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/records/changes.h"
#include "rules/records/cached.h"
#include "rules/social/alliancemanager.h"

namespace {

constexpr const char *feedSeen = "guildWatchCommunicate", *applicationsSeen = "guildWatchApplyTime";

int64_t LastSeenTime(const char* key) {
    ReadTracker::TrackEvent(AllianceNews::DOTCHANGE);
    return LocalConfig.GetConfig(key).Int();
}

// Returns the time of the newest entry after `time`, or `time` itself if there is none. A request for help
// only counts while its building is under construction.
int64_t NewestEntryTimeAfter(int64_t time) {
    for (const auto& [tag, field] : allianceFeed)
        for (const RecordPtr& record : AllRecords(tag))
            if (record->Int(field) > time &&
                (record->tag() != "guildbuildinghelp" || IsInFuture(record->Int("endTime"))))
                time = record->Int(field);
    return time;
}

const ManagerPart<AllianceManager> allianceManagerPart{
    nullptr,
    {{"DOTCHANGE", script::Field<[] { return AllianceNews::DOTCHANGE; }>},
     {"IsHaveNews", script::Method<&AllianceNews::IsHaveNews>},
     {"IsHaveNewCommunicate", script::Method<&AllianceNews::IsHaveNewCommunicate>},
     {"WatchNewCommunicate", script::Method<&AllianceNews::WatchNewCommunicate>},
     {"IsHaveDevoteReward", script::Method<&AllianceNews::IsHaveDevoteReward>},
     {"IsHaveApply", script::Method<&AllianceNews::IsHaveApply>},
     {"WatchApply", script::Method<&AllianceNews::WatchApply>}}};

}  // namespace

bool AllianceNews::IsHaveNewCommunicate() {
    if (!OwnMembership()) {
        if (LastSeenTime(feedSeen)) LocalConfig.SetConfig(feedSeen, {});
        return false;
    }
    int64_t seen = LastSeenTime(feedSeen);
    return NewestEntryTimeAfter(seen) > seen;
}

void AllianceNews::WatchNewCommunicate() {
    if (!OwnMembership()) return;
    int64_t newest = NewestEntryTimeAfter(ServerTime());
    if (newest <= LastSeenTime(feedSeen)) return;
    LocalConfig.SetConfig(feedSeen, newest);
    DispatchPlayerDataChange(AllianceNews::DOTCHANGE);
}

bool AllianceNews::IsHaveDevoteReward() {
    auto member = OwnMembership();
    return member && member->chest() != 0;
}

bool AllianceNews::IsHaveApply() {
    auto alliance = Alliances().HaveAuthority(OwnMembership(), AllianceManager::Authority::Apply)
                        ? OwnAlliance()
                        : nullptr;
    return alliance && alliance->lastApplyTime() > LastSeenTime(applicationsSeen);
}

void AllianceNews::WatchApply() {
    LocalConfig.SetConfig(applicationsSeen, ServerTime());
    DispatchPlayerDataChange(AllianceNews::DOTCHANGE);
}
