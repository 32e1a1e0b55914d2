#pragma once
#include <memory>

#include "base/geometry.h"

namespace engine {

class Widget;

// The widget that would take a tap at this place; null if there is none or something else covers it.
std::shared_ptr<Widget> WidgetAt(base::Vec2 place);

}  // namespace engine
