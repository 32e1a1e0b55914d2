#include "app/controls/feedback.h"
#include "rules/tables/localization.h"
#include "support/game.h"

namespace {
struct Frame : Game {
    void TearDown() override {
        SetMultiLanguage("");
        AppStatic->ClearConstView();
        Game::TearDown();
    }
};
}  // namespace

TEST_F(Frame, ANewLanguageAppliesToNewViews) {
    auto title = [&] {
        Confirm({.text = "确定吗？"});
        Step(0.3);
        return Text("btSureTitle");
    };
    EXPECT_EQ(title(), "确定");
    SetMultiLanguage("__en");
    AppStatic->ClearConstView();
    Step(0.1);
    EXPECT_EQ(Text("btSureTitle"), "确定") << "open views keep their language";
    Tap("btSure");
    Step(0.3);
    EXPECT_EQ(title(), "OK");
    SetMultiLanguage("");
    Tap("btSure");
    Step(0.3);
    EXPECT_EQ(title(), "确定") << "the text is translated from the source, not from English";
}
