// Lets Ctrl+C and SIGTERM end the program. SDL would turn them into events, which no test, tool or benchmark
// reads.
#include <SDL_hints.h>

namespace {

const bool isEnded = SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");

}  // namespace
