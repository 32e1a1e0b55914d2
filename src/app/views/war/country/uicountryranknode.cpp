#include "app/controls/app.h"
#include "app/controls/layoutlook.h"
#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "app/views/war/country/countryrankcell.h"
#include "config/country.h"
#include "engine/placement.h"
#include "engine/text.h"
#include "record/country.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/countrylevel.h"

using namespace engine;

namespace {

class UICountryRankNode final : public ViewBase {
    Member<Node> ndRank{*this, "ndRank"}, ndFlag{*this, "ndFlag"};
    Member<Text> lbRank{*this, "lbRank"}, lbName{*this, "lbName"}, lbLevel{*this, "lbLevel"},
        lbForce{*this, "lbForce"};

  public:
    void onUpdate(const record::warcountry& country, int rank) {
        constexpr int badges = 3;
        int64_t id = country.countryId();
        lbRank->SetText(std::to_string(rank));
        SetIcon(*ndRank, rank <= badges ? "nation/rank" + std::to_string(rank) : "nation/rankother");
        SetIcon(*ndFlag, "nation/flag" + std::to_string(id));
        lbName->SetText(War().GetHomePlaceName(id));
        lbForce->SetText(std::to_string(country.force()));
        config::countrylevel level = War().GetCountryWorkTmpl(country.level());
        lbLevel->SetText(level ? GetDesc(level.name()) : "");
    }
};

const ViewClass countryRankNodeView{
    "war.country.uicountryranknode", {.layout = "ui/country/ranking_node.csb"}, Make<UICountryRankNode>};
const ViewClass warCountryRankNodeView{
    "war.uiwarcountryranknode", {.layout = "ui/country/ranking_node.csb"}, Make<UICountryRankNode>};

}  // namespace

void ShowCountryRanking(Node& area, float cellWidth, const char* cellView) {
    const PtrsTo<record::warcountry> countries = RankedCountries();
    const Size room = EnsureSize(area), cell{cellWidth, room.height};
    const auto middle = New<Node>();
    middle->SetSize({std::min(room.width, cellWidth * static_cast<float>(countries.size())), room.height});
    area.AddChild(middle);
    middle->Place({.centerX = Length{}, .centerY = Length{}});
    auto list = AddList(
        *middle, {.make = CenteredViewMaker(cell, [cellView] { return AppStatic->createView(cellView); }),
                  .cellSize = cell,
                  .update = [](UICountryRankNode& view, const record::warcountry& country,
                               int index) { view.onUpdate(country, index + 1); },
                  .horizontal = true});
    list->UpdateData(ListRows(countries.begin(), countries.end()));
}
