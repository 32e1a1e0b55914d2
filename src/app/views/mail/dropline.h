// Parts of a mail's cell: a line of rewards or soldiers, gone when there are none, and how a battle ended.
#pragma once
#include "app/views/base/dropwidgets.h"
#include "engine/text.h"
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

inline void ShowResult(const Members<engine::Text>& lbResult, int64_t result) {  // 0: nobody knows
    lbResult.ShowOnly(result);
}
