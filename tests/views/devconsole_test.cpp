#include "app/controls/reports.h"
#include "app/debug/devconsole.h"
#include "app/debug/remoteconsole.h"
#include "base/files.h"
#include "base/log.h"
#include "engine/editbox.h"
#include "engine/layout.h"
#include "engine/tableview.h"
#include "native/tags/session.h"
#include "record/player.h"
#include "rules/records/playerdatamgr.h"
#include "support/onlinegame.h"

namespace {

struct Console : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Hooks().testServer = true;
        DevConsole.Start();
        for (int i = 0; i < 100; ++i) printInfo("line %d", i);
        base::Print("RGB:ff0000a red line");
        DevConsole.Open();
        Step(0.1);
    }
    void TearDown() override {
        DevConsole.Close();
        Hooks().testServer = false;
        OnlineGame::TearDown();
    }
    // Taps the row whose text begins with `start`.
    bool TapRow(engine::Node& node, const std::string& start) {
        auto text = dynamic_cast<engine::Text*>(&node);
        if (text && text->GetText().starts_with(start) && text->IsTouchable(text->ToWorld({5, 5}))) {
            TapAt(text->ToWorld({5, 5}));
            Step(0.1);
            return true;
        }
        for (const auto& child : std::vector(node.Children()))
            if (TapRow(*child, start)) return true;
        return false;
    }
};

}  // namespace

TEST_F(Console, FindsErrorsAmongThePrintedLines) {
    Tap("search error");
    Step(0.1);
    TakeScreenshot("console_lines");
    EXPECT_TRUE(TapRow(Scene(), "a red line"));
}

TEST_F(Console, ReloadsLayoutsThatWereEdited) {
    const std::string folder = base::TheFiles().WritablePath() + "edited", file = folder + "/ui/edited.xml";
    base::TheFiles().AddSearchPath(folder, true);
    const auto shown = [] { return engine::LoadLayout("ui/edited.csb")->Name(); };
    base::Files::WritePath(file, "<Node name='before'/>");
    EXPECT_EQ(shown(), "before");
    base::Files::WritePath(file, "<Node name='after'/>");
    RunConsoleCommand("reload");
    EXPECT_EQ(shown(), "after");
    base::Files::RemovePath(folder);
}

TEST_F(Console, ChangesAFieldOfARecord) {
    dev::LetConsoleModifyRecords();
    Tap("data");
    Step(0.4);
    auto list = Find("data page").Children().front()->Self<engine::TableView>();
    list->ScrollToCell(0);
    std::vector<std::string> tags = GetManager<PlayerDataMgr>().Tags();
    std::sort(tags.begin(), tags.end());
    list->ScrollToCell(static_cast<int>(std::find(tags.begin(), tags.end(), "player") - tags.begin()));
    Step(0.1);
    ASSERT_TRUE(TapRow(Scene(), "player ("));
    ASSERT_TRUE(TapRow(Scene(), "  "));
    ASSERT_TRUE(TapRow(Scene(), "level"));
    auto& input = dynamic_cast<engine::EditBox&>(Find("data input"));
    input.SetText("012");
    Tap("do modify");
    input.SetText("13");
    TakeScreenshot("console_data");
    Tap("do modify");
    EXPECT_TRUE(RunUntil([] { return OneRecord<record::player>()->level() == 13; }));
    EXPECT_EQ(server.requests[MSG_TAG::Cheat_ModifyData], 1);
}

TEST_F(Console, ComparesItsFilesWithTheServers) {
    Tap("version");
    ASSERT_TRUE(RunUntil([&] { return Text("version status").starts_with("比较结果"); }, 300))
        << Text("version status");
    EXPECT_TRUE(Text("version status").ends_with(" 不同数量 0")) << Text("version status");
    TakeScreenshot("console_version");
}
