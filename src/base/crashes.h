// A crash ends the program at once: its name and the stack go to the log first.
#pragma once

namespace base {

void TellCrashes();  // from now on, unless something else watches for them, as the sanitizer does

}  // namespace base
