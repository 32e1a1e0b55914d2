// A channel's lines as the chat shows them.
#pragma once
#include <memory>
#include <vector>

#include "rules/records/records.h"

struct TalkLine final : script::Object {
    TalkLine(RecordPtr record) : talk(std::move(record)), isOwn(talk->Int("talkPlayerId") == PlayerId()) {}
    std::string ScriptName() const override { return "talk line"; }
    const RecordPtr talk;
    const bool isOwn;
    bool showTime = false;
};

// The newest first. A line that follows another one closely needs no time above it.
std::vector<std::shared_ptr<TalkLine>> LinesOf(int64_t type);
