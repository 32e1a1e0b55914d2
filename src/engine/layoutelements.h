#pragma once
#include "engine/node.h"

namespace engine {

class LayoutAttributes;

// Creates the node of a layout element and reads the attributes that only its kind has.
// Null for an unknown kind.
NodePtr MakeLayoutElement(LayoutAttributes& attributes);
// The attributes that name pictures.
constexpr const char* layoutPictureAttributes[] = {"pic", "knob", "fill", "on", "off", "stencil"};

}  // namespace engine
