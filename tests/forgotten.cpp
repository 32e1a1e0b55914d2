// The compiler must refuse this file: the callback may run after the view has closed (src/base/kept.h).
#include "app/controls/listening.h"

void CloseLater(engine::Node& view) {
    CallLater([&view] { view.RemoveFromParent(); });
}
