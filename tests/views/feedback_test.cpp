#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/qualityutil.h"
#include "app/controls/recordwait.h"
#include "app/controls/specialinits.h"
#include "app/controls/waitingutil.h"
#include "base/files.h"
#include "base/log.h"
#include "changedlayouts.h"
#include "engine/button.h"
#include "engine/loadingbar.h"
#include "rules/records/changes.h"
#include "rules/records/playerdatamgr.h"
#include "script/script.h"
#include "support/game.h"
#include "support/screentexts.h"

namespace {
struct Feedback : Game {
    std::string log;
    Reply Log(const std::string& word) {
        return [this, word] { log += word + " "; };
    }
};
}  // namespace

TEST_F(Feedback, AnAlertClosesBeforeItActs) {
    Alert(
        "服务器断开连接，请检查<font color='#2dcb70'>网络</font>设置",
        [this] { log += ShownSecondaryViews().empty() ? "closed" : "open"; }, "重 连");
    Step(0.3);
    EXPECT_EQ(Text("btAlertSureTitle"), "重 连");
    EXPECT_FALSE(Shows("btCancel"));
    TakeScreenshot("alert");
    TapAt({5, 5});
    EXPECT_TRUE(Shows("btAlertSure"));
    Tap("btAlertSure");
    EXPECT_EQ(log, "closed");
    EXPECT_FALSE(Shows("base.view.uialert"));
}

TEST_F(Feedback, APopupEndsWithAParentThatWasNeverShown) {
    const size_t before = ShownSecondaryViews().size();
    {
        const engine::NodePtr parent = engine::New<engine::Node>();
        OpenSecondaryView(*parent, *AppStatic->MakeView("base.view.uiemptyview", {}));
        EXPECT_EQ(ShownSecondaryViews().size(), before + 1);
    }
    EXPECT_EQ(ShownSecondaryViews().size(), before);
}

TEST_F(Feedback, AQuestionCanBeSkippedAndReused) {
    Question question{.text = "确定吗？", .ok = Log("ok"), .cancel = Log("cancel"), .skipTag = "test"};
    Confirm(question);
    Step(0.3);
    TakeScreenshot("confirm");
    Tap("lySkipTag");
    Tap("btCancel");
    EXPECT_EQ(Confirm(question), nullptr);
    EXPECT_EQ(std::exchange(log, ""), "cancel ok ");
    ++GetManager<PlayerDataMgr>().m_nPlayerID;
    EXPECT_TRUE(Confirm(question)) << "the next player is asked again";
    Step(0.3);
    Tap("btCancel");
    log.clear();

    const script::Value city = script::Table::New(), other = script::Table::New();  // any value can be a tag
    Confirm({.text = "一", .ok = Log("first"), .replaceTag = city});
    Step(0.3);
    Confirm({.text = "二", .ok = Log("second"), .replaceTag = city});
    EXPECT_EQ(ShownSecondaryViews().size(), 1u);
    EXPECT_EQ(Text("alertDesc"), "二");
    const ViewPtr another = Confirm({.text = "三", .replaceTag = other});
    ASSERT_TRUE(another);
    CloseSecondaryView(*another);
    Step(0.5);
    Tap("btSure");
    EXPECT_EQ(log, "second ");
}

TEST_F(Feedback, ImportantAlertsWaitForEachOther) {
    AlertImportant("甲", Log("a"));
    AlertImportant("乙", Log("b"));
    Step(0.5);
    EXPECT_EQ(Text("alertDesc"), "甲");
    engine::TheEngine().RunScene(engine::New<engine::Scene>("next"));  // the important message shows again
    Step(0.5);
    Tap("btAlertSure");
    Step(0.5);
    EXPECT_EQ(Text("alertDesc"), "乙");
    Tap("btAlertSure");
    Step(0.3);
    EXPECT_EQ(log, "a b ");
}

TEST_F(Feedback, FloatMessagesComeOneAfterAnother) {
    for (const char* text : {"1", "2", "3", "4", "5"}) FloatMsg(text, text[0] != '3');
    auto shown = [this] {
        std::string texts;
        for (auto& child : Scene().Children())
            if (engine::NodePtr text = child->Find("FloatMsg"))
                texts += static_cast<engine::Text&>(*text).GetText();
        return texts;
    };
    EXPECT_EQ(shown(), "1");
    Step(0.3);
    EXPECT_EQ(shown(), "123");
    TakeScreenshot("floatmsg");
    Step(0.3);
    EXPECT_EQ(shown(), "2345");
    Step(3);
    EXPECT_EQ(shown(), "");
}

TEST_F(Feedback, APanelsMessageDoesntWaitForThoseBelowIt) {
    for (const char* text : {"1", "2", "3", "4"}) FloatMsg(text);
    Step(0.5);
    engine::TheEngine().PushScene(engine::New<engine::Scene>("panel"));
    FloatMsg("5");
    Step(0.2);
    EXPECT_TRUE(Shows("FloatMsg"));
    engine::TheEngine().PopScene();
}

TEST_F(Feedback, ALongMessageStaysReadable) {
    std::string reason = "The treasury is closed";
    for (int i = 0; i < 6; ++i) reason += ", as it has been every evening";
    FloatMsg(reason, false);
    Step(0.5);
    TakeScreenshot("floatmsg_long");
    const engine::Rect line = Find("FloatMsg").WorldBox();
    EXPECT_GE(line.x, 0);
    EXPECT_LE(line.Right(), engine::TheEngine().VisibleSize().width);
    Step(5);
    EXPECT_TRUE(Shows("FloatMsg")) << "a long message stays long enough for slow readers";
}

TEST_F(Feedback, ARefusalIsShownEvenIfNothingWaitsForTheReply) {
    TellServer(TqrNetMsg(9100).Write(1));
    for (const char* refusal : {"", "没有位置"}) {
        EXPECT_FALSE(ShowsText("没有位置"));
        MsgDelegate.OnReceiveMsg(TqrNetMsg(9100).Write(refusal));
        Step(0.3);
    }
    EXPECT_TRUE(ShowsText("没有位置"));
}

TEST_F(Feedback, WaitingBlocksTouchesAndShowsAnIndicator) {
    StartWait();
    StartWait("pay_waiting");
    StopWait();
    size_t before = Scene().Children().size();
    Step(2.9);
    EXPECT_FALSE(engine::TheEngine().touches.IsEnabled());
    EXPECT_EQ(Scene().Children().size(), before);
    Step(0.2);
    EXPECT_EQ(Scene().Children().size(), before + 1);
    StopWait("pay_waiting");
    EXPECT_TRUE(engine::TheEngine().touches.IsEnabled());
    EXPECT_EQ(Scene().Children().size(), before);
}

TEST_F(Feedback, EachWaitForRecordsHasItsOwnLock) {
    bool first = false, second = false;
    std::string log;
    const auto wait = [&](const bool& hasCome, char mark) {
        AwaitRecords([&hasCome] { return hasCome; }, [&log, mark] { log += mark; }, WaitMode::PlayerWaits);
    };
    wait(first, 'a');
    wait(second, 'b');
    first = true;
    Step(0.1);
    EXPECT_EQ(log, "a");
    EXPECT_FALSE(engine::TheEngine().touches.IsEnabled());
    second = true;
    Step(0.1);
    EXPECT_EQ(log, "ab");
    EXPECT_TRUE(engine::TheEngine().touches.IsEnabled());
    wait(first = false, 'c');
    Step(NetWork::deadSeconds + 0.1);
    EXPECT_EQ(log, "abc") << "the wait ends after a timeout";
    wait(first, 'd');
    engine::TheEngine().PushScene(engine::New<engine::Scene>("login"));
    first = true;
    Step(0.1);
    EXPECT_EQ(log, "abc") << "the wait ends without a call when the scene changes";
    EXPECT_TRUE(engine::TheEngine().touches.IsEnabled());
}

TEST_F(Feedback, ALateReplyKeepsThePanelThatThePlayerHasOpened) {
    bool hasCome = false;
    AwaitRecords([&hasCome] { return hasCome; }, Log("told"));
    engine::TheEngine().PushScene(engine::New<engine::Scene>("panel"));
    hasCome = true;
    DispatchPlayerDataChangeImmediately("map");
    Step(2);
    EXPECT_EQ(log, "");
    engine::TheEngine().PopScene();
    EXPECT_EQ(log, "told ");
}

TEST_F(Feedback, GreyIncludesTheChildrenAndIconsOfANode) {
    auto panel = engine::New<engine::Panel>(), part = engine::New<engine::Panel>();
    Scene().AddChild(panel);
    panel->AddChild(part);
    const auto greys = [&] {
        return std::pair(panel->ScriptGet("isGray").IsTrue(), part->ScriptGet("isGray").IsTrue());
    };
    GrayNode(*panel, true, false);
    EXPECT_EQ(greys(), std::pair(true, false)) << "only the node itself turns grey";
    GrayNode(*panel, true);
    EXPECT_EQ(greys(), std::pair(true, true));
    auto late = engine::New<engine::Panel>();
    panel->AddChild(late);
    EXPECT_FALSE(IsGray(*late));
    SetIcon(*part, "other/attack1", {.async = false});
    EXPECT_TRUE(IsGray(*part->Children().front()));
    GrayNode(*part, false);
    EXPECT_EQ(greys(), std::pair(true, false));
    GrayNode(*panel, false, true, true);
    EXPECT_EQ(greys(), std::pair(true, true));
    GrayNode(*panel, false, true, false);
    EXPECT_EQ(greys(), std::pair(false, false));
    EXPECT_FALSE(IsGray(*part->Children().front()));
}

TEST_F(Feedback, AMergedFieldComesFromTheFirstRecordThatHasIt) {
    auto merged = MergeInfo({script::Table::New({{"name", "template"}}),
                             {},
                             script::Table::New({{"name", "record"}, {"level", 3}})});
    EXPECT_EQ(merged->ScriptGet("name").Text() + merged->ScriptGet("level").Text(), "template3");
    EXPECT_EQ(merged->ScriptGet("mergeAry").AsTable()[2]["level"].Int(), 3);
}

TEST_F(Feedback, LayoutsAndScriptsCallTheToolkit) {
    const std::string folder = base::TheFiles().WritablePath();
    base::Files::WritePath(folder + "ui/called.xml", R"(<Node w="400" h="300" name="@upscenebg">
        <Image name="#frame$hero_SetQuality_nquality$hero_GrayNode_bgone" pic="art/bar.png"/>
        <Bar name="#bar$hero_setPercent_nlevel$hero_setOpacity_nquality" pic="art/bar.png" w="100" h="10"/>
        <Text name="#word$hero_SetLocalString_nlevel$hero_SetNothing$own_mark_nlevel@late">{1}级</Text></Node>)");
    base::TheFiles().AddSearchPath(folder, true);
    script::Evaluate(
        "function() AppStatic.component.viewUtil.RegisterSpecialInit('late', function(scope, node, name, view) "
        "view.afterCreateListener = {error, function() view.made = name end} return node end) end",
        "t")
        .AsFunction()();
    const ViewPtr view = Open("base.view.uiemptyview", "ui/called.csb");
    EXPECT_EQ(view->ScriptGet("made"), script::Value("late"));
    EXPECT_EQ(TakeErrors().size(), 1U);
    EXPECT_TRUE(Shows("base.view.uiupscenebg"));
    const size_t flaws = base::ReportedFlaws().size();
    UpdateComponent(*view, "hero", script::Table::New({{"quality", 4}, {"gone", true}, {"level", 7}}));
    EXPECT_EQ(TakeErrors().size(), 1U) << "an unknown function is reported";
    EXPECT_EQ(base::ReportedFlaws().size(), flaws + 1) << "a missing part is only a flaw";
    EXPECT_EQ(Text("word"), "7级");
    EXPECT_EQ(Find("frame").Tint(), GetQualityColor(4));
    EXPECT_TRUE(IsGray(Find("frame")));
    const auto& bar = dynamic_cast<engine::LoadingBar&>(Find("bar"));
    EXPECT_EQ(bar.GetPercent(), 7);
    EXPECT_EQ(bar.Opacity(), 4);
    script::Evaluate("function(view) view.word.mark = function(node, level) node.marked = level end end", "t")
        .AsFunction()(view);
    UpdateComponent(*view, "own", script::Table::New({{"level", 8}}));
    EXPECT_EQ(Find("word").ScriptGet("marked"), script::Value(8)) << "the node's own function comes first";
    const script::Function call =
        script::Evaluate(
            "function(view) view.GrayNode(view.frame, false) return view.ApplyDesc('${2*lv}%', {lv = 3}) end",
            "t")
            .AsFunction();
    EXPECT_EQ(call(view).Text(), "6%");
    EXPECT_FALSE(IsGray(Find("frame")));
}

TEST_F(Feedback, MessagesWorkInCustomLayouts) {
    ChangedLayouts layouts;
    layouts.Put("ui/uibasefloatmsg.csb", R"(<Node><Text name="FloatMsg"/></Node>)");
    FloatMsg("购买成功", true);
    Step(1.5);
    EXPECT_EQ(Text("FloatMsg"), "购买成功");
    Step(1);
    EXPECT_FALSE(Shows("FloatMsg"));
    layouts.Put("ui/uibasefloatmsg.csb",
                R"(<Node><Text name="FloatMsg"/><Animation name="its own" frames="30">
        <Key node="FloatMsg" frame="0" opacity="0"/><Key node="FloatMsg" frame="10" opacity="255"/><Event frame="20" name="over"/></Animation></Node>)");
    FloatMsg("购买成功", true);
    Step(0.2);
    EXPECT_EQ(Find("FloatMsg").Opacity(), 255);
    Step(0.2);
    EXPECT_FALSE(Shows("FloatMsg"));

    layouts.Put(
        "ui/base/alert_common.csb",
        R"(<Panel w="700" h="240" touch="true"><Text name="#alertDesc" anchor="0 0" x="50" y="150" w="600"/>
        <Node name="#nodeAlert"><Button name="#btAlertSure" w="100" h="50"/></Node><Node name="#nodeConfirm"/></Panel>)");
    const ViewPtr alert = Alert("<font color='#ff0000'>甲</font>");
    Step(0.3);
    TakeScreenshot("alert_artist");
    EXPECT_EQ(alert->getResourceNode()->GetSize().height, 240);
    const engine::Rect text = Find("alertDesc").WorldBox();
    EXPECT_EQ(Text("alertDesc"), "甲");
    EXPECT_NEAR(text.x + text.width / 2, 568, 1);
    TakeErrors();
}
