// The graphics interface, for the few files that call it.
#pragma once
#ifdef __APPLE__
#include <OpenGLES/ES2/gl.h>
#include <OpenGLES/ES2/glext.h>
#else
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#endif

namespace engine {

// Makes sure that a context is current: the window's, or a hidden one for tests and tools. Throws when none can be had.
void NeedContext();
// Counts up when the context was lost: ids of an older count name nothing any more.
unsigned ContextGeneration();

// Whether the processor fills the pixels, because there is no graphics card. It is several times faster with upright rectangles of
// plain pictures, their pixels blue first, on a target without a stencil buffer.
bool DrawsInSoftware();
// Around what is cut by shapes, for such a target. Others keep their stencil buffer.
void BindStencil(bool needed);

}  // namespace engine
