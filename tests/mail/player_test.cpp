// Tests the popup with the player's profile and settings.
#include "app/controls/localconfig.h"
#include "app/controls/reports.h"
#include "app/views/chat/speechcell.h"
#include "engine/editbox.h"
#include "record/player.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "support/onlinegame.h"

namespace {
struct PlayerPopup : OnlineGame {
    void SetUp() override {
        OnlineGame::SetUp();
        Open("player.uiplayerinfo");
        Step(0.4);
    }
    void TearDown() override {
        Hooks().testServer = false;
        SetMultiLanguage("");
        OnlineGame::TearDown();
    }
    void OpenSettings() {
        Tap("btTab_2");
        Step(0.2);
    }
};
}  // namespace

TEST_F(PlayerPopup, ShowsThePlayersName) {
    TakeScreenshot("playerprofile");
    EXPECT_EQ(Text("lbName"), PlayerRecord()->name());
    EXPECT_TRUE(Shows("btRename"));
    World().FindOrThrow<record::player>({.dataId = PlayerId()}).Set({.name = "新名字"});
    SyncWorld();
    Step(0.1);
    EXPECT_EQ(Text("lbName"), "新名字");
}

TEST_F(PlayerPopup, SoundSettingsAreStoredAtOnce) {
    OpenSettings();
    TakeScreenshot("playersettings");
    EXPECT_EQ(Text("lbPlayerId"), std::to_string(PlayerId()));
    for (auto [on, off, key] :
         {std::tuple{"btMusicOn", "btMusicOff", "bgmEnabled"}, {"btSoundOn", "btSoundOff", "soundEnabled"}}) {
        ASSERT_TRUE(Shows(on)) << key;
        Tap(on);
        EXPECT_EQ(LocalConfig.GetConfig(key).Text(), "false");
        EXPECT_FALSE(Shows(on));
        Tap(off);
        EXPECT_EQ(LocalConfig.GetConfig(key).Text(), "true");
        EXPECT_TRUE(Shows(on) && !Shows(off));
    }
}

TEST_F(PlayerPopup, ChatAndInputKeepTheirSizeAmongSharpTexts) {
    const auto widths = [this](bool isSharp) {
        AppStatic->isTxtSharp = isSharp;
        const ViewPtr speech = AppStatic->createView("base.view.uiemptyview", SpeechCell::layout),
                      letter = AppStatic->createView("mail.uimailwrite", 2);
        AppStatic->isTxtSharp = false;
        Scene().AddChild(speech);
        Step(0.5);
        auto& said = dynamic_cast<engine::RichText&>(*speech->BoundNode("labelNote"));
        auto& typed = dynamic_cast<engine::EditBox&>(*letter->BoundNode("editText"));
        said.SetText("Dawn");
        typed.SetText("Dawn");
        const auto letters = std::ranges::find_if(typed.Children(), [](const engine::NodePtr& child) {
            const auto* text = dynamic_cast<engine::Text*>(child.get());
            return text && text->GetText() == "Dawn";
        });
        const std::pair shown(said.WorldBox().width, (*letters)->WorldBox().width);
        speech->RemoveFromParent();
        return shown;
    };
    const auto [said, typed] = widths(false);
    EXPECT_EQ(widths(true), std::pair(said, typed));
}

TEST_F(PlayerPopup, TextsCanBeSharpenedOnTestServers) {
    OpenSettings();
    EXPECT_FALSE(Shows("普通文字"));
    Hooks().testServer = true;
    Tap("btTab_1");
    OpenSettings();
    const auto label = [&]() -> engine::Text& { return dynamic_cast<engine::Text&>(Find("lbPlayerId")); };
    const int size = label().FontSize();
    const engine::Rect box = label().WorldBox();
    EXPECT_EQ(dynamic_cast<engine::Button&>(Find("button")).GetTitle(), "普通文字");
    Tap("button");
    EXPECT_EQ(dynamic_cast<engine::Button&>(Find("button")).GetTitle(), "锐化文字");
    Tap("btTab_1");
    OpenSettings();
    TakeScreenshot("playersettings_sharp");
    EXPECT_EQ(label().FontSize(), size * 3 / 2);
    EXPECT_NEAR(label().WorldBox().width, box.width, 2);
    EXPECT_NEAR(label().WorldBox().x, box.x, 1);
    Tap("button");
    EXPECT_FALSE(AppStatic->isTxtSharp);
}

TEST_F(PlayerPopup, ANewLanguageReturnsToTheLogin) {
    OpenSettings();
    Tap("btLanguage");
    Step(0.4);
    TakeScreenshot("playerlanguage");
    Tap("btConfirm");  // the same language, so this only closes the popup
    Step(0.5);
    ASSERT_TRUE(Shows("player.uiplayerinfo"));
    ASSERT_FALSE(Shows("player.uisettinglanguage"));
    Tap("btLanguage");
    Step(0.4);
    Tap("btLanguage_4");
    Tap("btConfirm");
    EXPECT_EQ(LocalConfig.GetConfig("currentLanguage").Text(), "__th");
    ASSERT_TRUE(RunUntil([&] { return Shows("MainScene"); }));
    EXPECT_EQ(dynamic_cast<engine::Button&>(Find("btLogin")).GetTitle(), "เข้าเกม");
}
