// The graphics interface, for the few files that call it.
#pragma once
#include <GLES2/gl2.h>

namespace engine {

// Makes sure that a context is current: the window's, or a hidden one for tests and tools. Throws when none can be had.
void NeedContext();
// Counts up when the context was lost: ids of an older count name nothing any more.
unsigned ContextGeneration();

}  // namespace engine
