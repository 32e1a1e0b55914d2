#include "app/controls/scenestack.h"
#include "app/models/login/loginmanager.h"
#include "native/tags/session.h"
#include "record/player.h"
#include "rules/tables/inputcheck.h"
#include "engine/editbox.h"
#include "rules/records/records.h"
#include "support/onlinegame.h"

TEST(PlayerNames, HaveAWidthOfFourToTwelveColumns) {
    for (auto [name, refusal] : {std::pair{"ab", "不能少于4个字符"},
                                 {"一二三四五六七", "请勿超过12个字符"},
                                 {"一二", ""},
                                 {"a b c", "请勿包含特殊符号"},
                                 {"a_bcd", "请勿包含特殊符号"},
                                 {"Edwin\u200D", "请勿包含特殊符号"},  // an invisible joiner, as in emojis
                                 {"Edwin\u3000", "请勿包含特殊符号"},
                                 {"一a2b", ""}})
        EXPECT_EQ(CheckInput(name, nameRule), refusal) << name;
    EXPECT_EQ(CheckInput("一", {.nonAscii = false}), "只能使用数字和英文字母");
}

namespace {
struct NameDialog : OnlineGame {
    void Type(const std::string& name) { dynamic_cast<engine::EditBox&>(Find("editName")).SetText(name); }
    double Gold() { return PlayerRecord()->gold(); }
};
}  // namespace

TEST_F(NameDialog, ARefusedNameIsRememberedAndTheSecondChangeCosts) {
    LeaveWar();
    Open("base.view.uinameplayer", 1);
    EXPECT_EQ(CheckInput(Text("editName"), nameRule), "");  // a random name is proposed
    EXPECT_TRUE(Shows("txtfree"));
    Type("GM00");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Text("errDesc") == "名称不合法，请重新起名"; }));
    int asked = server.requests[MSG_TAG::Base_Name];
    Tap("btSure");
    EXPECT_EQ(server.requests[MSG_TAG::Base_Name], asked);

    const engine::NodePtr flag = Find("ndFlag").Children().front();
    EXPECT_EQ(dynamic_cast<engine::Image&>(*flag).PictureName(), "icon/nation/flag0.png")
        << "a player without a country has a neutral flag";

    double gold = Gold();
    Type("新名字");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return !Shows("btSure"); }));
    EXPECT_EQ(PlayerRecord()->name(), "新名字");
    EXPECT_EQ(Gold(), gold);
    Open("base.view.uinameplayer", 1);
    EXPECT_EQ(Text("txtgold"), "消耗200钻石");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return Gold() < gold; }));
}

TEST_F(NameDialog, AChosenNameIsntAskedForAgain) {
    World().FindOrThrow<record::player>({.dataId = PlayerRecord()->dataId()}).Set({.name = "-"});
    SyncWorld();
    AppStatic->enterScene("worldmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("editName") && !scenestack.IsChanging(); }));
    server.quirks = dev::Quirks("later");
    Type("新名字");
    Tap("btSure");
    ASSERT_TRUE(RunUntil([&] { return !Shows("editName"); }));
    EXPECT_EQ(PlayerRecord()->name(), "新名字");
    Step(1);
    EXPECT_FALSE(Shows("editName"));
}

TEST_F(NameDialog, OpensOnTheMapNotAtTheLogin) {
    World().FindOrThrow<record::player>({.dataId = PlayerRecord()->dataId()}).Set({.name = "-"});
    SyncWorld();
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("editName") && !scenestack.IsChanging(); }));
    server.DropConnections();
    ASSERT_TRUE(RunUntil([&] { return Shows("uireconnect"); }));
    EXPECT_TRUE(RunUntil([&] { return Shows("editName"); }))
        << "a player without a name is asked again after the reconnect";
    AppStatic->enterScene("team.uiteam");
    ASSERT_TRUE(RunUntil([&] { return Shows("team.uiteam") && !scenestack.IsChanging(); }));
    World().FindOrThrow<record::player>({.dataId = PlayerRecord()->dataId()}).Add({.exp = 1});
    SyncWorld();
    GetManager<LoginManager>().DoReturnToLoginScene();
    ASSERT_TRUE(RunUntil([&] { return Shows("btLogin"); }));
    Step(3);
    EXPECT_FALSE(Shows("editName"));
}
