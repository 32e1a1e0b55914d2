// Parts of a mail's cell: a line of rewards or soldiers, which is hidden if it is
// empty, and a battle's result.
#pragma once
#include "app/views/base/dropwidgets.h"
#include "engine/text.h"
#include "packages/mvc/scope.h"
#include "rules/economy/dropmanager.h"

inline void ShowDropLine(engine::Node& place, const DropList& drops) {
    constexpr float width = 670, horizontalGap = 12, verticalGap = 2;
    SetNodeDropAryContainer(drops, place, width, horizontalGap, verticalGap);
}

struct DropLine : Scope {
    Member<engine::Node> ndDrops{*this, "ndDrops"};
    Maybe<engine::Text> lbTitle{*this, "lbTitle"};
    void Show(const DropList& drops) {
        Root().SetVisible(!drops.empty());
        ShowDropLine(*ndDrops, drops);
    }
};

inline void ShowResult(const Members<engine::Text>& lbResult, int64_t result) {  // 0: unknown
    lbResult.ShowOnly(result);
}
