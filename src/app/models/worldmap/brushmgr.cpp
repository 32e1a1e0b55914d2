#include "app/models/worldmap/brushmgr.h"

namespace {
const ManagerClass<BrushMgr> manager{"worldmap.brushmgr"};
}
