// The log of a program with frames, in one of which thousands of records may change: lines begin with their time and wait for the
// frame's end, but errors don't.
#pragma once
#include <string_view>

namespace base {

void LogByFrames();  // comes before all output
void FlushLog();  // the engine does, after each frame
std::string_view UnflushedLog();  // for a crash

}  // namespace base
