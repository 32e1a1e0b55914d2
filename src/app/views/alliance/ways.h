// The ways out of the alliance's full-screen views: to the screen before, if there is one, and to the root
// scene.
#pragma once
#include "app/controls/common/viewstack.h"
#include "engine/button.h"

inline void BindWays(engine::Widget& close, engine::Widget& back, engine::Node& noBack) {
    close.OnClick([] { ViewStack.openBottom(); });
    back.OnClick([] { ViewStack.openTop(); });
    back.SetVisible(ViewStack.size() > 0);
    noBack.SetVisible(ViewStack.size() == 0);
}
