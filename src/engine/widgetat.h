#pragma once
#include <memory>

#include "base/geometry.h"

namespace engine {

class Widget;

// Which widget would take a tap there; null where something else lies over it, or nothing.
std::shared_ptr<Widget> WidgetAt(base::Vec2 place);

}  // namespace engine
