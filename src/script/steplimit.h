// For programs that must survive endless formulas of their users: the editor.
#pragma once
#include <cstdint>
#include <stdexcept>

namespace script {

// A script exceeded its step limit. This isn't an Error, because callers that ignore a
// failed formula would run it again.
struct StepLimitExceeded : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The maximum number of instructions for each call from native code, 0 for no limit. Counting costs time.
void LimitSteps(int64_t most);

}  // namespace script
