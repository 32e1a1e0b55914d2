// A channel's lines as the chat shows them.
#pragma once
#include <memory>
#include <vector>

#include "rules/records/records.h"

struct TalkLine final : script::Object {
    TalkLine(RecordPtr record, int64_t time, bool isOwn)
        : talk(std::move(record)), time(time), isOwn(isOwn) {}
    std::string ScriptName() const override { return "talk line"; }
    const RecordPtr talk;
    const int64_t time;
    const bool isOwn;
    bool showTime = false;
    std::string measured;  // the words whose cells are so high, without and with a time
    float height[2] = {};
};
using TalkLines = std::vector<std::shared_ptr<TalkLine>>;

// The newest first. A line that follows another one closely needs no time above it. Those that were known stay.
TalkLines LinesOf(int64_t type, const TalkLines& known = {});
