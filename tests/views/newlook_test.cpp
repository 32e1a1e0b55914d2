// Layouts may mark their nodes as new: screens have another look then.
#include "app/controls/tableviewutil.h"
#include "app/views/hero/uiherohead.h"
#include "changedlayouts.h"
#include "everyview.h"
#include "support/screentexts.h"

using namespace engine;

namespace {

struct NewLook : EveryView {
    ChangedLayouts layouts;
    // The first row stands at its cell's lower edge.
    float CellHeight(const std::string& list) {
        Node& area = Find(list);
        return area.ToWorld({0, area.GetSize().height}).y - RowIn(area, 1).ToWorld({}).y;
    }
};

}  // namespace

TEST_F(NewLook, ChoosesTheCellsOfAList) {
    Open("bag.uibag", 0);
    Shot("bag");
    EXPECT_EQ(CellHeight("lyList"), 110);
    layouts.Mark("ui/bag/bag.csb", "#lyList", "new");
    Open("bag.uibag", 0);
    Shot("bag_new");
    EXPECT_EQ(CellHeight("lyList"), 100);
    layouts.Mark("ui/bag/bag.csb", "#lyList", "new, cellH=130");
    Open("bag.uibag", 0);
    EXPECT_EQ(CellHeight("lyList"), 130);
}

TEST_F(NewLook, ShowsAHeroAsACardOrByWhatTheLayoutHas) {
    const auto hasCard = [this] { return Find("heroIcon").Find("hero.uiherohead") != nullptr; };
    const RecordPtr team = OneRecord("team", {{"pos", 1}});
    Open("team.uiteamcreate", team, 1);
    Shot("leader_new");
    EXPECT_TRUE(hasCard());
    std::string plain = ChangedLayouts::Text("ui/troops/hero_details.csb");
    const std::string holder = "name=\"#heroIcon\" property=\"new\"";
    plain.replace(plain.find(holder), holder.size(), "name=\"#heroIcon\"");
    plain.insert(
        plain.rfind("</"),
        "<Text name=\"#heroName\" left=\"50\" top=\"190\"/><Text name=\"#heroLevel\" text=\"Lv.{1}\" left=\"50\" top=\"220\"/>");
    layouts.Put("ui/troops/hero_details.csb", plain);
    Open("team.uiteamcreate", team, 1);
    Shot("leader_plain");
    EXPECT_FALSE(hasCard());
    const RecordPtr hero = OneRecord("hero", {{"dataId", team->Int("heroId")}});
    EXPECT_EQ(Text("heroLevel"), "Lv." + std::to_string(hero->Int("level")));
    EXPECT_FALSE(Text("heroName").empty());
}
