#include "rules/economy/vendormgr.h"

#include "config/equipment.h"
#include "rules/city/citymgr.h"
#include "rules/tables/findrow.h"

namespace {
const ManagerClass<VendorMgr> vendorMgr{"vendor.vendormgr"};
}

std::vector<config::exchange> VendorMgr::getVendorList(int64_t type) {
    int64_t smith = City().LevelOfFunc(CityMgr::BuildingFunc_Blacksmith);
    auto list = Config<config::exchange>().Rows();
    std::erase_if(
        list, [&](const config::exchange& row) { return row.type() != type || row.blacksmithlv() > smith; });
    return list;
}

config::exchange VendorMgr::getVendorTmpl(int64_t id) {
    return FindRow(Config<config::exchange>(), &config::exchange::id, id);
}

Cost VendorMgr::CostOf(const script::Table& row, int column) {
    const std::string number = std::to_string(column);
    return {row.Int("costType" + number), row.Int("costParam" + number), row.Number("costValue" + number)};
}

const script::Methods* VendorMgr::ScriptMethods() const {
    using script::Method;
    static const script::Methods methods{
        {"getVendorList", Method<&VendorMgr::getVendorList>},
        {"getVendorTmpl", Method<&VendorMgr::getVendorTmpl>},
    };
    return &methods;
}
