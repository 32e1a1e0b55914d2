#include "app/controls/binding.h"
#include "app/controls/rowplaces.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guideview.h"
#include "app/views/war/outcome.h"
#include "config/season.h"
#include "engine/text.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// The titles that a country unlocks between two levels. The row of a title contains the country level that
// the next title needs.
std::string TitlesOpenedBetween(int64_t from, int64_t to) {
    std::string names;
    const ConfigTable<config::wartitle> titles = War().GetWarTitles();
    for (int id = 1; id < titles.Length(); ++id)
        if (int64_t level = titles.Sub(id).countrylevel(); level > from && level <= to)
            names += (names.empty() ? "" : ",") + GetDesc(titles.Sub(id + 1).name());
    return names;
}

// Shown when the player's country has reached another level.
class UIWarCountryUpgrade final : public ViewBase {
    Member<Node> lyFall{*this, "lyFall"}, lyRise{*this, "lyRise"};
    Member<Text> lbFallLevel{*this, "lbFallLevel"}, lbRiseLevel{*this, "lbRiseLevel"},
        lbTitles{*this, "lbTitles"};
    Outcome outcome{*this};

    void onCreate(CallArgs args) override {  // args: previous level, new level
        HoldScreen(*this);
        int64_t before = args[0].Int(), now = args[1].Int();
        SetIcon(*outcome.ndEmblem, "nation/flag" + std::to_string(War().CountryId()));
        outcome.Show(now > before, now > before ? "国家等级提升" : "国家等级下降");
        lyFall->SetVisible(now < before);
        lyRise->SetVisible(now > before);
        SetLocalString(*lbFallLevel, now);
        SetLocalString(*lbRiseLevel, now);
        std::string titles = now > before ? TitlesOpenedBetween(before, now) : "";
        lbTitles->SetVisible(!titles.empty());
        SetLocalString(*lbTitles, titles);
        if (titles.empty()) MoveUpNodesBelow(*lbTitles);
    }
    static void MoveUpNodesBelow(const Node& hidden) {
        if (IsPlacedByParent(hidden)) return;
        for (const NodePtr& other : hidden.Parent()->Children())
            if (other->Position().y < hidden.Position().y)
                other->SetPosition(other->Position() + Vec2{0, hidden.GetSize().height / 2});
    }
};

const ViewClass warCountryUpgradeView{"war.uiwarcountryupgrade",
                                      {.layout = "ui/country/upgrade.csb", .popup = true},
                                      Make<UIWarCountryUpgrade>};

}  // namespace
