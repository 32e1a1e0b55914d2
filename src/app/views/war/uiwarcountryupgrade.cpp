#include "app/controls/component/viewutil.h"
#include "app/models/guide/guideview.h"
#include "engine/text.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"

using namespace engine;

namespace {

// The titles that a country opens on its way from one level to another.
std::string OpenedTitles(int64_t from, int64_t to) {
    std::string names;
    for (const script::Entry& entry : War().GetWarTitles().Entries()) {
        script::Table title = entry.value.AsTable();
        int64_t level = title.Int("countrylevel");
        if (level > from && level <= to) names += (names.empty() ? "" : ",") + GetDesc(title.Text("name"));
    }
    return names;
}

// The player's country has reached another level.
class UIWarCountryUpgrade final : public ViewBase, public GuideView {
    Member<Node> lyFall{*this, "lyFall"}, lyRise{*this, "lyRise"};
    Member<Text> lbFallLevel{*this, "lbFallLevel"}, lbRiseLevel{*this, "lbRiseLevel"},
        lbTitles{*this, "lbTitles"};

    void onCreate(CallArgs args) override {  // level before, level now
        int64_t before = args[0].Int(), now = args[1].Int();
        lyFall->SetVisible(now < before);
        lyRise->SetVisible(now > before);
        SetLocalString(*lbFallLevel, now);
        SetLocalString(*lbRiseLevel, now);
        std::string titles = now > before ? OpenedTitles(before, now) : "";
        lbTitles->SetVisible(!titles.empty());
        SetLocalString(*lbTitles, titles);
    }
    bool ForceClose() const override { return false; }
};

const ViewClass view{"war.uiwarcountryupgrade",
                     {.layout = "ui/country/upgrade.csb", .popup = true},
                     Make<UIWarCountryUpgrade>};

}  // namespace
