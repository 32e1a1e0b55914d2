#pragma once
#include "packages/mvc/viewbase.h"

// The view is as large as its layout, so that others can stand beside it.
inline void TakeLayoutSize(ViewBase& view) {
    view.getResourceNode()->SetAnchor({0, 0});
    view.SetAnchor({0.5f, 0.5f});
    view.SetSize(view.getResourceNode()->GetSize());
}
