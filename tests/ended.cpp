// Ctrl+C and TERM end the program: SDL would make events of them, which no test, tool or benchmark reads.
#include <SDL_hints.h>

namespace {

const bool isEnded = SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");

}  // namespace
