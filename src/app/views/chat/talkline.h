// Lines of a chat channel with their display data.
#pragma once
#include <memory>
#include <vector>

#include "record/names/social.h"
#include "rules/records/records.h"

struct TalkLine final : script::Object {
    TalkLine(PtrTo<record::talk> record, int64_t time, bool isOwn)
        : talk(std::move(record)), time(time), isOwn(isOwn) {}
    std::string ScriptName() const override { return "talk line"; }
    const PtrTo<record::talk> talk;
    const int64_t time;
    const bool isOwn;
    bool showTime = false;
    std::string measured;  // the text for which `height` was measured; height[1] includes the time
    float height[2] = {};
};
using TalkLines = std::vector<std::shared_ptr<TalkLine>>;

// Returns the lines of a channel, newest first. Only lines after a pause show their time. Reuses unchanged
// entries of `known`.
TalkLines ReadTalkLines(int64_t type, const TalkLines& known = {});
