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

void Note(std::vector<const char*>& tags, const char* tag) {
    if (!tags.empty() && tags.back() == tag) return;
    bool known = std::any_of(tags.begin(), tags.end(),
                             [tag](const char* t) { return t == tag || !std::strcmp(t, tag); });
    if (!known) tags.push_back(tag);
}

uint64_t ChangedAt(const std::string& tag) { return GetManager<PlayerDataMgr>().ChangedAt(tag); }

}  // namespace

bool AreReadsTracked() { return innermost || innermostTags; }

ReadTags::ReadTags() : outer_(std::exchange(innermostTags, this)) {}
ReadTags::~ReadTags() { innermostTags = outer_; }

ReadTracker::ReadTracker() : outer_(innermost) { innermost = this; }

ReadTracker::~ReadTracker() {
    innermost = outer_;
    for (const char* tag : tags_) Read(tag);
    for (const char* key : events_) ReadEvent(key);
    if (clock_) ReadClock();
}

void ReadTracker::Read(const char* tag) {
    if (innermostTags) Note(innermostTags->tags, tag);
    if (innermost) Note(innermost->tags_, tag);
}

void ReadTracker::ReadEvent(const char* key) {
    if (innermostTags) Note(innermostTags->tags, key);
    if (innermost) Note(innermost->events_, key);
}

void ReadTracker::ReadClock() {
    if (innermost) innermost->clock_ = true;
}

ReadTracker::Sources ReadTracker::Taken() const {
    Sources sources;
    for (const char* tag : tags_) sources.tags_.emplace_back(tag, ChangedAt(tag));
    for (const char* key : events_) sources.events_.emplace_back(key, TimesAnnounced(key));
    if (clock_) sources.second_ = SyncTimer.GetServerTime();
    sources.player_ = PlayerId();
    sources.known_ = true;
    return sources;
}

bool ReadTracker::Sources::Unchanged() const {
    return known_ && player_ == PlayerId() && (second_ < 0 || second_ == SyncTimer.GetServerTime()) &&
           std::all_of(tags_.begin(), tags_.end(),
                       [](const auto& read) { return ChangedAt(read.first) == read.second; }) &&
           std::all_of(events_.begin(), events_.end(),
                       [](const auto& read) { return TimesAnnounced(read.first) == read.second; });
}

void ReadTracker::Sources::ReadAgain() const {
    // Passes the schema's own text, which outlives this cached answer.
    for (const auto& [tag, changed] : tags_)
        if (const RecordSchema* schema = GetManager<PlayerDataMgr>().Schema(tag)) Read(schema->tag.c_str());
    for (const auto& [key, told] : events_) ReadEvent(key);
    if (second_ >= 0) ReadClock();
}
