#include "rules/records/cached.h"

#include <algorithm>
#include <cstring>

#include "rules/clock/synctimer.h"
#include "rules/records/changes.h"
#include "rules/records/playerdatamgr.h"
#include "rules/records/readtags.h"
#include "rules/records/records.h"

namespace {

ReadTracker* innermost = nullptr;
ReadTags* innermostTags = nullptr;

void AddIfMissing(std::vector<const char*>& tags, const char* tag) {
    if (!tags.empty() && tags.back() == tag) return;
    bool known = std::any_of(tags.begin(), tags.end(),
                             [tag](const char* t) { return t == tag || !std::strcmp(t, tag); });
    if (!known) tags.push_back(tag);
}

uint64_t LastChangeNumber(const std::string& tag) { return TheRecordSource().LastChangeNumber(tag); }

}  // namespace

bool AreReadsTracked() { return innermost || innermostTags; }

ReadTags::ReadTags() : outer_(std::exchange(innermostTags, this)) {}
ReadTags::~ReadTags() { innermostTags = outer_; }

ReadTracker::ReadTracker() : outer_(innermost) { innermost = this; }

ReadTracker::~ReadTracker() {
    innermost = outer_;
    for (const char* tag : tags_) TrackRead(tag);
    for (const char* key : events_) TrackEvent(key);
    if (clock_) TrackClock();
    TrackUntil(until_);
}

void ReadTracker::TrackRead(const char* tag) {
    if (innermostTags) AddIfMissing(innermostTags->tags, tag);
    if (innermost) AddIfMissing(innermost->tags_, tag);
}

void ReadTracker::TrackEvent(const char* key) {
    if (innermostTags) AddIfMissing(innermostTags->tags, key);
    if (innermost) AddIfMissing(innermost->events_, key);
}

void ReadTracker::TrackClock() {
    if (innermost) innermost->clock_ = true;
}

void ReadTracker::TrackUntil(int64_t time) {
    if (innermostTags) innermostTags->until = std::min(innermostTags->until, time);
    if (innermost) innermost->until_ = std::min(innermost->until_, time);
}

ReadTracker::Sources ReadTracker::CollectSources() const {
    Sources sources;
    for (const char* tag : tags_) sources.tags_.emplace_back(tag, LastChangeNumber(tag));
    for (const char* key : events_) sources.events_.emplace_back(key, TimesAnnounced(key));
    if (clock_) sources.second_ = SyncTimer.GetServerTime();
    sources.until_ = until_;
    sources.player_ = PlayerId();
    sources.known_ = true;
    return sources;
}

bool ReadTracker::Sources::AreUnchanged() const {
    return known_ && player_ == PlayerId() && (second_ < 0 || second_ == SyncTimer.GetServerTime()) &&
           std::all_of(tags_.begin(), tags_.end(),
                       [](const auto& read) { return LastChangeNumber(read.first) == read.second; }) &&
           std::all_of(events_.begin(), events_.end(),
                       [](const auto& read) { return TimesAnnounced(read.first) == read.second; });
}

void ReadTracker::Sources::RepeatReads() const {
    // TrackRead() keeps the pointer to the text. The schema's text outlives this cached answer.
    for (const auto& [tag, changed] : tags_)
        if (const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag))
            TrackRead(schema->tag.c_str());
    for (const auto& [key, told] : events_) TrackEvent(key);
    if (second_ >= 0) TrackClock();
    TrackUntil(until_);
}
