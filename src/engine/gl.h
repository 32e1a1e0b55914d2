// The OpenGL headers, for the few files that use them.
#pragma once
#ifdef __APPLE__
#include <OpenGLES/ES2/gl.h>
#include <OpenGLES/ES2/glext.h>
#else
#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#endif

namespace engine {

// Makes sure that a graphics context is current: the window's, or a hidden one for tests and tools. Throws when none can be created.
void EnsureContext();
// Increases whenever the context is lost. Ids from an earlier generation are invalid.
unsigned ContextGeneration();

// Whether the CPU does the rendering, because there is no GPU. It is several times faster with axis-aligned rectangles of plain
// pictures whose pixels are in BGRA order, on a target without a stencil buffer.
bool DrawsInSoftware();
// Attaches or detaches the stencil buffer of the current target for software rendering, which only needs it around drawing that
// is cut by shapes. Other targets always keep theirs.
void BindStencil(bool needed);

}  // namespace engine
