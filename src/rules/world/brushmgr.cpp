#include "rules/world/brushmgr.h"

namespace {
const ManagerClass<BrushMgr> manager{"worldmap.brushmgr"};
}
