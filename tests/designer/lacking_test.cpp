// Layouts without their optional nodes, or with other nodes in their place.
#include "designer/designersworld.h"
#include "base/files.h"
#include "record/activity.h"
#include "record/city.h"

using DesignersLacking = DesignersWorld;

TEST_F(DesignersLacking, OptionalPartsMayBeMissing) {
    for (const char* name :
         {"war.season.uiseasontarget", "activity.uiactivityfirstblood", "liveness.uilivenessforcebonus"}) {
        Open(name);
        Step(0.3);
        TakeScreenshot(std::string("lacking_") + name);
        Find(name).RemoveFromParent();
    }
    const std::string event = base::TheFiles().List("config/activity/dslimitedhero").front();
    World().Add<record::dslimitedhero>({.tmplId = std::stoi(event)});
    SyncWorld();
    Open("liveness.uiactivityorange");
    Step(0.3);
    TakeScreenshot("lacking_orange");
    EXPECT_FALSE(Text("lbHeroName").empty());
    EXPECT_TRUE(Text("lbTimes").ends_with("!")) << Text("lbTimes");
    EXPECT_FALSE(Find("lyHero_1").Find("ndIcon")->Children().empty());
}

TEST_F(DesignersLacking, UpgradesByDrawingsNeedNoTab) {
    AppStatic->enterScene("bag.uiequipshop", 1, 4);
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uiequipshopupgrade"); }));
    TakeScreenshot("lacking_workshop");
    Tap("btForge_1");
    EXPECT_TRUE(RunUntil([&] { return Shows("bag.uiequipshopblacksmith"); }));
    EXPECT_FALSE(Shows("bag.uiequipshopupgrade"));

    constexpr int smithy = 129;
    World().Add<record::homebuilding>({.tmplId = smithy, .level = 10});
    SyncWorld();
    AppStatic->enterScene("bag.uiequipshop", 2, 4);
    ASSERT_TRUE(RunUntil([&] { return Shows("bag.uiequipshopdrawing"); }));
    EXPECT_FALSE(Shows("bag.uiequipshopblacksmith"));
    Tap("btSide_1");
    EXPECT_TRUE(Shows("bag.uiequipshopblacksmith")) << "the other side opens its first page that has a tab";
}

TEST_F(DesignersLacking, ServerSlotsMayBeNumberedFromZero) {
    script::Table servers = script::Table::New();
    for (int id : {1, 2, 3})
        servers.Set(
            id, script::Table::New({{"lsServerId", id}, {"lsServerSerialId", id}, {"lsServerName", "霜原"}}));
    std::vector<int64_t> chosen;
    Open("uiloginselectserver", servers, script::Table::List({3, 1}), 500, [&](CallArgs args) {
        chosen.push_back(args[0].Int());
        return script::Value(false);
    });
    Step(0.3);
    TakeScreenshot("lacking_servers");
    EXPECT_EQ(dynamic_cast<engine::Text&>(Find("lbTitle")).GetText(), "我的服务器");
    Tap("lyServer_0");
    Tap("lyServer_1");
    EXPECT_EQ(chosen, (std::vector<int64_t>{3, 1}));
}
