#include "rules/war/marches.h"

#include <algorithm>

#include "rules/tables/logicglobaldef.h"
#include "rules/war/warmapconfig.h"

March MarchOf(const Record& army) {
    const int64_t roadEnd = army.Int("moveEndTime"), road = army.Int("pathKey");
    if (roadEnd <= 0 || road <= 0) return {};
    const std::string& further = army.Text("movePath");
    if (further.empty()) return {GetPathCity(road).second, roadEnd};
    const int64_t roads = std::count(further.begin(), further.end(), ',') + 1;
    const size_t last = further.rfind(',');
    return {std::stoll(further.substr(last == std::string::npos ? 0 : last + 1)),
            roadEnd + roads * LogicGlobalDef.Int("War_ArmyMoveTime")};
}
