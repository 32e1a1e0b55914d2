// Methods for data scripts: resource fields, camps, mines, lairs and towers of the world maps.
#include "record/world.h"
#include "rules/records/scriptfilter.h"
#include "rules/world/bootcamp.h"
#include "rules/world/brushmgr.h"
#include "rules/world/mine.h"
#include "rules/world/monsterlair.h"
#include "rules/world/respoint.h"

namespace {

using script::Method;

const ManagerPart<ResPoint> fields{nullptr,
                                   {{"GetResPointTmpl", Method<&ResPoint::GetResPointTmpl>},
                                    {"GetGatherRemainTime", Method<&ResPoint::GetGatherRemainTime>},
                                    {"GetResPointCdTime", Method<&ResPoint::GetResPointCdTime>}}};
const ManagerPart<BootCampManager> camps{nullptr,
                                         {{"GetBootCampTmpl", Method<&BootCampManager::GetBootCampTmpl>},
                                          {"GetMaxAmount", Method<&BootCampManager::GetMaxAmount>}}};
const ManagerPart<MineManager> mines{nullptr,
                                     {{"GetMineTmpl", Method<&MineManager::GetMineTmpl>},
                                      {"IsMineCollectable", Method<[](int64_t building) -> script::Results {
                                           const auto stock = Mines().IsMineCollectable(building);
                                           if (!stock) return false;
                                           return {true, stock->currency, stock->amount};
                                       }>}}};
const ManagerPart<MonsterLair> lairs{nullptr, {{"GetLairTemplate", Method<&MonsterLair::GetLairTemplate>}}};
const ManagerPart<BrushMgr> towers{nullptr, {{"GetBrushTmpl", Method<&BrushMgr::GetBrushTmpl>}}};

}  // namespace
