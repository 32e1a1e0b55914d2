#include "app/views/war/cityworks.h"

#include "rules/war/campaignmapmgr.h"

script::Table WorksOfCityLevel(int64_t cityLevel) {
    const script::Table row = War().GetCityWorkTmpl(cityLevel);
    return row ? row.Sub("work") : script::Table();
}

script::Table WorkOfCityLevel(int64_t cityLevel, int64_t work) {
    const script::Table works = WorksOfCityLevel(cityLevel);
    return works && work > 0 ? works.Sub(work) : script::Table();
}
