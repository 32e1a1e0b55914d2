#include "app/views/war/cityworks.h"

#include "config/alliance.h"
#include "rules/war/campaignmapmgr.h"

script::Table WorksOfCityLevel(int64_t cityLevel) {
    const config::cityposts row = War().GetCityWorkTmpl(cityLevel);
    return row ? row.work() : script::Table();
}

config::citypost WorkOfCityLevel(int64_t cityLevel, int64_t work) {
    const script::Table works = WorksOfCityLevel(cityLevel);
    return works && work > 0 ? works.Sub(work) : script::Table();
}
