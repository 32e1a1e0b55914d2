// For programs that must outlive their users' formulas: the editor.
#pragma once
#include <cstdint>
#include <stdexcept>

namespace script {

// A text that didn't end within its steps. It is no Error: who goes on without a failed formula's answer would ask again.
struct Endless : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// How many each call from native code may take; 0: any number. Counting costs time.
void LimitSteps(int64_t most);

}  // namespace script
