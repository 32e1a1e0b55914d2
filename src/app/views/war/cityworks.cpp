#include "app/views/war/cityworks.h"

#include "config/alliance.h"
#include "rules/war/campaignmapmgr.h"

config::citypost WorkOfCityLevel(int64_t cityLevel, int64_t work) {
    return work > 0 ? War().GetCityWorkTmpl(cityLevel).work().Sub(work) : nullptr;
}
