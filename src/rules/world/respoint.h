// Fields that yield something, and the teams that gather there.
#pragma once
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ResPoint final : public ManagerBase {
  public:
    script::Table GetResPointTmpl(int64_t id) { return Config("worldmap/respoint", id); }
    // Seconds until the first gathering that matches has ended; negative once it is over, 0 when there is
    // none.
    int64_t GetGatherRemainTime(const RecordFilter& filter);
    int64_t GetResPointCdTime(const Record& respoint);  // seconds of rest, more with each gathering
};

inline ResPoint& ResPoints() { return GetManager<ResPoint>(); }
