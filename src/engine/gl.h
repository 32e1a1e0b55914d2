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

// Makes sure that a graphics context is current: the window's, or a hidden one for tests and tools. Throws
// when none can be created.
void EnsureContext();
// Increases whenever the context is lost. Ids from an earlier generation are invalid.
unsigned ContextGeneration();

// Whether the CPU does the rendering, because there is no GPU. Such rendering is several times faster under
// these conditions: the shapes are axis-aligned rectangles that show plain pictures, the pixels are in BGRA
// order, and the target has no stencil buffer.
bool DrawsInSoftware();
// Attaches or detaches the current target's stencil buffer. This makes software rendering faster,
// because the buffer is only needed while drawing is clipped by shapes. On a GPU, this does nothing, and
// the buffer stays attached.
void BindStencil(bool needed);

}  // namespace engine
