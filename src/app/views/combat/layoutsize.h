#pragma once
#include "app/controls/measuredbox.h"
#include "packages/mvc/viewbase.h"

// Gives the view the size of its layout, so that it can be placed beside other views.
inline void AdoptLayoutSize(ViewBase& view) {
    engine::Node& root = *view.getResourceNode();
    const bool hasSize = root.GetSize().width > 0;
    if (hasSize) root.SetAnchor({0, 0});
    view.SetAnchor({0.5f, 0.5f});
    view.SetSize(LayoutSize(root));
    if (!hasSize) root.SetPosition(view.GetSize().width / 2, view.GetSize().height / 2);
}
