#include "app/controls/windowsize.h"

#include "engine/placement.h"

void ResizeWindow(engine::Node& window, engine::Size size) {
    const engine::Size former = window.GetSize();
    for (const engine::NodePtr& part : window.Children()) {
        const auto* place = part->Attached<engine::Placement>();
        if (!place || !place->PlacesX()) size.width = former.width;
        if (!place || !(place->top || place->bottom || place->centerY)) size.height = former.height;
    }
    window.SetSize(size);
}
