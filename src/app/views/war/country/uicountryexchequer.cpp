#include "app/controls/app.h"
#include "app/controls/dotscript.h"
#include "app/controls/hugelistutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/tableviewutil.h"
#include "app/views/base/features.h"
#include "app/views/war/country/exchequercells.h"
#include "engine/button.h"
#include "record/country.h"
#include "rules/war/countryresourcemgr.h"

using namespace engine;

namespace {

// The national treasury: its stock, its log, the cities that fill it.
class UICountryExchequer final : public ViewBase {
    Member<Node> lyKinds{*this, "lyKinds"}, lyLog{*this, "lyLog"}, lyCities{*this, "lyCities"},
        lbNoLog{*this, "lbNoLog"}, lbNoCity{*this, "lbNoCity"};
    Member<Button> btHelp{*this, "btHelp"};
    std::shared_ptr<ListView> kinds, cities;
    std::shared_ptr<HugeList> log;

    void onCreate(CallArgs) override {
        btHelp->OnClick([] { OpenFeature("war.country.uicountryexchequerrule"); });
        kinds = AddList(*lyKinds, "war.country.uicountryexchequernode", 214);
        cities =
            AddList(*lyCities, "war.country.uicountryexchequernode2", 140, !lyCities->Property().empty());
        log = New<HugeList>(lyLog->GetSize(),
                            HugeListOptions{.viewName = "war.country.uicountryexchequernode1",
                                            .cellHeight = 30,
                                            .keyOf =
                                                [](const script::Value& line) {
                                                    return std::to_string(line.GetOrThrow<Record>().dataId());
                                                },
                                            .update = [](ExchequerCell& view,
                                                         const script::Value& line) { view.onUpdate(line); },
                                            .hideStatus = true});
        FillArea(*lyLog, log);
        ShowStock();
        log->ScrollToStart();
        ShowCities();
    }

    static std::shared_ptr<ListView> AddList(Node& area, const char* cellView, float width,
                                             bool fromBottom = false) {
        const Size cell = getCustomCellSize(area, {width, EnsureSize(area).height});
        return ::AddList(
            area, {.make = CenteredViewMaker(cell, [cellView] { return AppStatic->createView(cellView); }),
                   .cellSize = cell,
                   .update = [](ExchequerCell& view, const script::Value& row) { view.onUpdate(row); },
                   .horizontal = !fromBottom,
                   .fromBottom = fromBottom});
    }

    void ShowStock() {
        const KeepCurrent kept(*this, [this] { ShowStock(); });
        ListRows rows;
        for (const CountryresourceMgr::Resource& resource : Treasury().getResourceList())
            rows.emplace_back(resource.tmpl);
        kinds->UpdateData(std::move(rows));
        PtrsTo<record::countryreslog> lines = Treasury().getResourceLogList();
        lbNoLog->SetVisible(lines.empty());
        log->Update(ListRows(lines.rbegin(), lines.rend()), true);  // newest first
    }

    void ShowCities() {
        const KeepCurrent kept(*this, [this] { ShowCities(); });
        PtrsTo<record::resourcecity> list = Treasury().getResourceCityList();
        lbNoCity->SetVisible(list.empty());
        cities->UpdateData(ListRows(list.begin(), list.end()));
    }
};

const ViewClass countryExchequerView{
    "war.country.uicountryexchequer", {.layout = "ui/country/exchequer.csb"}, Make<UICountryExchequer>};
const DotModule<"war.country.uicountryexchequer"> countryExchequerModule{"UICountryExchequer", "IsDot"};

}  // namespace
