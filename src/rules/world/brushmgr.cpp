#include "rules/world/brushmgr.h"

namespace {
const ManagerClass<BrushMgr> brushMgr{"worldmap.brushmgr"};
}
