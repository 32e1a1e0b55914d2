// Red packets in the chats of alliance and country, and the shares that players got.
#pragma once
#include <algorithm>

#include "record/alliance.h"
#include "rules/clock/servertime.h"
#include "rules/records/children.h"
#include "rules/tables/logicglobaldef.h"

inline PtrsTo<record::countryRedTaken> GrabsOf(const Record& packet) {
    return ChildrenOf<record::countryRedTaken>(packet);
}
// Null if the player has none.
inline PtrTo<record::countryRedTaken> OwnGrab(const PtrsTo<record::countryRedTaken>& grabs) {
    const auto own =
        std::ranges::find_if(grabs, [](const auto& grab) { return grab->takePlayerId() == PlayerId(); });
    return own == grabs.end() ? nullptr : *own;
}
inline bool IsEmptied(const PtrsTo<record::countryRedTaken>& grabs) {
    return std::ssize(grabs) >= LogicGlobalDef.Int("Country_RedTotleRobTime");
}
