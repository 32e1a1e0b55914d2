#include "app/controls/binding.h"
#include "app/controls/tableviewutil.h"
#include "config/warmap.h"
#include "engine/text.h"
#include "record/warmap.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct CityKind {
    int64_t force = 0, held = 0;
};

class CityKindRow final : public ViewBase {
    Member<Text> lbLevel{*this, "lbLevel"}, lbForce{*this, "lbForce"}, lbCount{*this, "lbCount"};

  public:
    void onUpdate(int64_t level, const CityKind& kind) {
        SetLocalString(*lbLevel, level);
        SetLocalString(*lbForce, kind.force);
        SetLocalString(*lbCount, kind.held);
    }
};

// The cities that the country's force comes from. Capitals don't count.
class UIWarCountryForce final : public ViewBase {
    Member<Text> lbCities{*this, "lbCities"}, lbForce{*this, "lbForce"};
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs) override {
        std::map<int64_t, CityKind> kinds;   // by level
        int64_t cities = 0, force = 0, country = CampaignMapMgr::CountryId();
        for (const auto& city : AllRecords<record::warcity>()) {
            config::warcity tmpl = War().GetWarMapTmpl(city->cityId());
            if (!tmpl || War().IsCityHomePlace(city->cityId())) continue;
            CityKind& kind = kinds[tmpl.level()];
            kind.force = tmpl.force();
            if (!country || city->countryId() != country) continue;
            ++kind.held, ++cities, force += kind.force;
        }
        SetLocalString(*lbCities, cities);
        SetLocalString(*lbForce, force);
        ListRows rows;
        for (const auto& [level, kind] : kinds) rows.emplace_back(level);
        AddGrid(*lyList, {.viewName = "war.uiwarcountryforcenode",
                          .cellSize = {0, 50},
                          .update = [kinds](CityKindRow& view,
                                            int64_t level) { view.onUpdate(level, kinds.at(level)); }})
            ->UpdateData(std::move(rows));
    }
};

const ViewClass cityKindRowView{
    "war.uiwarcountryforcenode", {.layout = "ui/country/info_force_node.csb"}, Make<CityKindRow>};
const ViewClass warCountryForceView{
    "war.uiwarcountryforce", {.layout = "ui/country/info_force.csb", .popup = true}, Make<UIWarCountryForce>};

}  // namespace
