// Resource fields, and the teams that gather there.
#pragma once
#include "config/lands.h"
#include "record/names/world.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"

class ResPoint final : public ManagerBase {
  public:
    config::field GetResPointTmpl(int64_t id) { return Config<config::field>(id); }
    // Seconds until the first matching gathering ends. Negative if it has ended, 0 if there is none.
    int64_t GetGatherRemainTime(const RecordFilter& filter);
    // Cooldown in seconds; increases with each gathering.
    int64_t GetResPointCdTime(const record::respoint& respoint);
    int64_t GivenUpToday();  // number of fields that the player has given up today
    bool MayGiveUp();  // false once today's limit is reached
};

inline ResPoint& ResPoints() { return GetManager<ResPoint>(); }

// What a resource field yields per hour; not rounded. A missing template is reported.
double HourlyYield(const config::landplace& building);
