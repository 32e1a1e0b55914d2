// A line of rewards or soldiers; it is gone when there are none.
#pragma once
#include "app/models/drop/dropwidgets.h"
#include "packages/mvc/scope.h"
#include "rules/economy/dropmanager.h"

struct DropLine : Scope {
    Member<engine::Node> ndDrops{*this, "ndDrops"};
    void Show(const DropList& drops) {
        constexpr float width = 670, horizontalGap = 12, verticalGap = 2;
        Root().SetVisible(!drops.empty());
        SetNodeDropAryContainer(drops, *ndDrops, width, horizontalGap, verticalGap);
    }
};
