#include "designer/designersworld.h"
#include "record/activity.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/city/citythings.h"
#include "rules/clock/servertime.h"
#include "rules/records/records.h"

using DesignersHall = DesignersWorld;

TEST_F(DesignersHall, BuildingsUseThePlacesOfTheBoard) {
    Open("city.uihall");
    Step(1);
    TakeScreenshot("hall_board");
    const auto middle = [this](const char* name) {
        const engine::Node& cell = Find(name);
        return cell.ToWorld({cell.GetSize().width / 2, cell.GetSize().height / 2});
    };
    const engine::Vec2 hall = middle("building_101"), drill = middle("building_107"),
                       other = middle("building_103");
    EXPECT_NEAR(hall.x - drill.x, 230, 1);
    EXPECT_NEAR(other.x - drill.x, 500, 1);
    EXPECT_NEAR(hall.y - drill.y, 200, 1);
    EXPECT_FALSE(Shows("building_102")) << "a building without a place on the board isn't shown";
    Tap("building_103");
    EXPECT_TRUE(Shows("city.uihallbuilding"));
}

TEST_F(DesignersHall, TheMonthCardIsOfferedForItsBuilder) {
    World().FindOrThrow<record::player>().Set({.worker = 2});
    SyncWorld();
    Open("city.uicitycdgroup", 1);
    Tap("btOpon");
    ASSERT_TRUE(RunUntil([&] { return Shows("base.view.uialert"); }));
    Tap("btSure");
    EXPECT_TRUE(RunUntil([&] { return Shows("activity.uiactivitymain"); }));
    CloseAllSecondaryViews();

    World().Add<record::paydailyreward>({.tmplId = 101, .endTime = ServerTime() + 600});
    for (const int64_t busy : {103, 107, 121})
        World()
            .FindOrThrow<record::homebuilding>({.tmplId = busy})
            .Set({.upgradeTime = ServerTime() + 7200 + busy});
    SyncWorld();
    Open("city.uihallbuilding", City().GetBuildingTmpl(102));
    Tap("btUpgrade");
    EXPECT_TRUE(RunUntil([&] { return Shows("base.view.uialertbuy"); }))
        << "with the card, the player may pay to finish another work at once";
}
