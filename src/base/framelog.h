// Buffered logging for a program with frames, since thousands of records may change in one frame. Lines begin
// with the time and are written at the end of the frame; errors are written at once.
#pragma once
#include <string_view>

namespace base {

void WriteLogPerFrame();  // must be called before any output
void FlushLog();  // called by the engine after each frame
std::string_view UnflushedLog();  // for the crash handler

}  // namespace base
