#include "app/controls/portraitutil.h"
#include "app/controls/tableviewutil.h"
#include "config/country.h"
#include "engine/text.h"
#include "record/country.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

struct Title {
    std::string name;
    std::map<int, int64_t> places;  // number of places, by country level
};

class TitleRow final : public ViewBase {
    Member<Node> ndIcon{*this, "ndIcon"};
    Member<Text> lbName{*this, "lbName"};
    Members<Text> lbAmount{*this, "lbAmount"};

  public:
    void onUpdate(int64_t icon, const Title& title, int level, Color now) {
        SetIcon(*ndIcon, "nation/noble" + std::to_string(icon));
        lbName->SetText(GetDesc(title.name));
        for (int i = 1; i <= lbAmount.Count(); ++i) {
            auto places = title.places.find(i);
            lbAmount[i].SetText(std::to_string(places == title.places.end() ? 0 : places->second));
            if (i == level) lbAmount[i].SetTextColor(now);
        }
    }
};

// How many members may hold each title, by country level.
class UIWarCountryWork final : public ViewBase {
    Members<Text> lbLevel{*this, "lbLevel"};
    Member<Node> lyList{*this, "lyList"};

    void onCreate(CallArgs) override {
        auto country = CampaignMapMgr::Country();
        int level = country ? static_cast<int>(country->level()) : 0;
        Color now = lbLevel[1].TextColor(), other = lbLevel[2].TextColor();
        std::map<int64_t, Title, std::greater<>> titles;  // by icon
        for (int i = 1; i <= lbLevel.Count(); ++i) {
            lbLevel[i].SetTextColor(i == level ? now : other);
            const auto rows = War().GetCountryWorkTmpl(i).work();
            // Leaves out the last title, which everybody can have.
            for (int place = 1; place < rows.Length(); ++place) {
                const config::countrytitle row = rows.Sub(place);
                Title& title = titles[row.icon(1)];
                if (title.name.empty()) title.name = row.name();
                title.places[i] = row.amount();
            }
        }
        ListRows rows;
        for (const auto& [icon, title] : titles) rows.emplace_back(icon);
        AddGrid(*lyList, {.viewName = "war.uiwarcountryworknode",
                          .cellSize = {0, 54},
                          .update = [titles, level, now](
                                        TitleRow& view,
                                        int64_t icon) { view.onUpdate(icon, titles.at(icon), level, now); }})
            ->UpdateData(std::move(rows));
    }
};

const ViewClass titleRowView{
    "war.uiwarcountryworknode", {.layout = "ui/country/info_work_node.csb"}, Make<TitleRow>};
const ViewClass warCountryWorkView{
    "war.uiwarcountrywork", {.layout = "ui/country/info_work.csb", .popup = true}, Make<UIWarCountryWork>};

}  // namespace
