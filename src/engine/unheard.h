// What fingers do while the delivery of touches is off.
#pragma once
#include "engine/touch.h"

namespace engine {

class Widget;

// Told of touches that begin then, or lose their hearer by it, and of those that end without one.
MultiTouchListener& UnheardTouches();
// Which widget would take a tap there; null where something else lies over it, or nothing.
std::shared_ptr<Widget> WidgetAt(base::Vec2 place);

}  // namespace engine
