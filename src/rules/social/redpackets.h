// Red packets in the chats of alliance and country, and the shares that players got.
#pragma once
#include <algorithm>

#include "rules/clock/servertime.h"
#include "rules/records/children.h"
#include "rules/tables/logicglobaldef.h"

inline RecordList GrabsOf(const Record& packet) { return ChildrenOf(packet, "countryRedTaken"); }
inline RecordPtr OwnGrab(const RecordList& grabs) {  // null if the player has none
    const auto own = std::ranges::find_if(
        grabs, [](const RecordPtr& grab) { return grab->Int("takePlayerId") == PlayerId(); });
    return own == grabs.end() ? nullptr : *own;
}
inline bool IsEmptied(const RecordList& grabs) {
    return std::ssize(grabs) >= LogicGlobalDef.Int("Country_RedTotleRobTime");
}
