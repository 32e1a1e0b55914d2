// Tests what config scripts do with the application: each case is a call and its result.
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/models/channel/channelmanager.h"
#include "app/debug/devconsole.h"
#include "base/log.h"
#include "rules/tables/localization.h"
#include "support/answers.h"
#include "support/game.h"

namespace {

struct ApplicationScripts : Game {
    void SetUp() override {
        Game::SetUp();
        script::SetGlobal("common", script::GetGlobal("AppStatic")["common"]);
        script::SetGlobal("component", script::GetGlobal("AppStatic")["component"]);
        script::SetGlobal("log", script::Table::New());
    }
    void TearDown() override {
        SetMultiLanguage("");
        Game::TearDown();
    }
    static void Expect(std::initializer_list<AnswerCase> answers) {
        ExpectAnswers(AppStatic->shared_from_this(), answers);
    }
    // Runs statements. They can append to `log`, which Log() returns.
    static void Run(const std::string& statements) {
        script::Evaluate("function() " + statements + " end", statements).AsFunction()();
    }
    static std::string Log() {
        std::string told;
        for (const std::string& line : script::GetGlobal("log").AsTable().Texts()) told += line + " ";
        return told;
    }
};

}  // namespace

TEST_F(ApplicationScripts, TextsAreTranslated) {
    Expect(
        {{"common.localization.GetDesc('{1}不足', '木材')", "木材不足"},
         {"common.localization.ApplyLineBreakWithoutSpace(AppStatic)", "nil"},
         {"common.localization.GetZhNum(3), common.localization.GetZhNum(11)", "三 "},
         {"#common.localization.LANGUAGES, common.localization.LANGUAGES[3].tag", "5 __en"},
         {"common.localization.DoApplyLanguageObject(7)", "7"},
         {"common.localization.GetHtmlDescFunc('a{x}{y}<rep val=\"x=1\"/>', function(t) return {y = t.x + 1} end)",
          "a12"},
         {"common.Serialize.unserialize('{1, {b = \"确定\"}}')[2].b, common.Serialize.unserialize(2.5)",
          "确定 2.5"},
         {"common.Serialize.unserialize('function() end'), common.Serialize.unserialize(''), common.Serialize.serialize()",
          "nil nil nil"}});
    Run("common.localization.SetMultiLanguage('__en')");
    Expect({{"common.localization.languageTag, common.localization.GetLanguageIndex()", "__en 3"},
            {"common.localization.DoApplyLanguageObject({1, {b = '确定'}})[2].b", "OK"},
            {"common.Serialize.unserialize('{\"确定\"}')[1]", "OK"},
            {"common.localization.DoApplyPicResourceObject({'config/language/zh_cn.json', 'x.png'})[1]",
             "config/language/zh_cn__en.json"}});
}

TEST_F(ApplicationScripts, RulesAndTimeCanBeRead) {
    Expect(
        {{"common.LogicGlobalDef.GetReliveCost(3, 61)", "10"},
         {"common.SyncTimer.GetLocalDate().year == common.SyncTimer.GetLocalDate((common.SyncTimer.GetServerTime())).year",
          "true"},
         {"select('#', os.time()), select('#', os.time({year = 2020}))", "2 1"},
         {"component.animationUtil.SearchItemGetDestPos(), component.animationUtil.SearchCurrencyGetDestPos(2)",
          "nil nil"}});
}

TEST_F(ApplicationScripts, NotificationsAndEventsPassTheirArguments) {
    Run("local bus = common.NotifyDispatch "
        "function Heard(...) log[#log + 1] = select('#', ...) .. table.concat({bus.curNotifyParam()}, '') end "
        "bus.AddNotifyListener(common.NOTIFY_TAG.BINDING_SUCCESS, Heard, 'bound', 'too') "
        "bus.DispatchNotification(common.NOTIFY_TAG.BINDING_SUCCESS, 'a', 'b', 'c') "
        "bus.RemoveNotifyListener(common.NOTIFY_TAG.BINDING_SUCCESS, Heard) "
        "bus.DispatchNotification(common.NOTIFY_TAG.BINDING_SUCCESS) "
        "function Event(a, b) log[#log + 1] = a .. b end "
        "common.EventHandler.RegisterListener('test', Event) common.EventHandler.Execute('test', 1, 2) "
        "common.EventHandler.UnRegisterListenerByHandler('test', Event) common.EventHandler.Execute('test', 3, 4)");
    EXPECT_EQ(Log(), "2abc 12 ");
}

TEST_F(ApplicationScripts, ResourcesLoadAndCallBackWithTheirArguments) {
    Run("RES.parseConfig({resources = {{name = 'sure', type = 'image', url = 'icon/item/aegis.png'}}}) "
        "ResConfig.createCustomItem('other', ResConfig.RES_TYPE.IMAGE, 'icon/item/armour1.png') "
        "assert(RES.createGroup('pictures', {'sure', 'other'}) and not RES.createGroup('pictures', {'sure'})) "
        "function Done(...) log[#log + 1] = table.concat({...}, ',') end "
        "RES.loadGroup('pictures', Done, 'a', 'b') "
        "RES.loadGroupProgress('pictures', Done, true, Done, 'c') "
        "ResLoader.loadGroup(RES.getGroupByName('pictures'), 'mine', Done) "
        "RES.loadResByPath('icon/item/armour2.png', 'image', Done) "
        "ViewResLoader.Load({'icon/item/armour202.png', 'armour.unknown', 'icon/item/armour202.png'}, function(load) Done(load.loadIdx, #load.resTagAry) end)");
    ASSERT_TRUE(RunUntil([&] { return script::GetGlobal("log").AsTable().Length() == 7; })) << Log();
    for (const char* line :
         {"pictures,a,b ", "0,2 ", "1,2 ", "pictures,c ", "mine ", "icon/item/armour2.png ", "1,1 "})
        EXPECT_NE(Log().find(line), std::string::npos) << line << "is missing in " << Log();
    EXPECT_EQ(TakeErrors().size(), 1u);  // an error about the unknown kind
    Expect({{"RES.getGroupByName('pictures').other.url, RES.getGroupByName('none')",
             "icon/item/armour1.png nil"},
            {"ViewResLoader.GetResItem('a/b.skeleton@walk').param", "walk"}});
    Run("RES.unloadRes('pictures') RES.removeGroup('pictures') RES.unloadRes('icon/item/armour2.png')");
}

TEST_F(ApplicationScripts, ScriptsCanUseTheViewStack) {
    Expect({{"scenestack.upScene, component.transUtil.IsTransitionScene(), AppStatic.GameMoniter.IsRunning()",
             "nil false false"},
            {"AppStatic.ViewPool.PopView('nothing')", "nil"}});
    Run("local stack = common.ViewStack while stack.size() > 0 do stack.popView() end "
        "table.insert(stack.changeListener, function() log[#log + 1] = stack.size() end) "
        "stack.pushView(function() log[#log + 1] = 'again' end) stack.popView()() local none = stack.popView() log[#log + 1] = tostring(none) "
        "table.remove(stack.changeListener) "
        "AppStatic.isTxtSharp = true log[#log + 1] = tostring(AppStatic.isTxtSharp) AppStatic.isTxtSharp = false");
    EXPECT_EQ(Log(), "1 0 again 0 nil true ");
}

TEST_F(ApplicationScripts, AlertsAreReusedAndClosed) {
    Run("alert = BaseUtil.Alert(nil, '甲') alert.skipClose = true");
    Step(0.3);
    Tap("btAlertSure");
    Run("alert:ShowAlert('乙', nil, nil, nil, nil, true)");
    EXPECT_EQ(Text("alertDesc"), "乙") << "the alert stays until its owner closes it";
    Run("scene = alert:getParent() alert:doClose()");
    Step(0.5);
    EXPECT_FALSE(Shows("btAlertSure"));
    Run("AppStatic:createView('base.view.uialert', scene, '丙', nil, nil, nil, nil, true)");
    EXPECT_EQ(Text("alertDesc"), "丙");
    Run("alert = nil local view = AppStatic:createView('base.view.uiemptyview') scene:addChild(view) "
        "BaseUtil.Alert(view, '丁') view:removeFromParent()");
    EXPECT_EQ(Text("alertDesc"), "丙") << "an alert closes with the view to which it belongs";
}

TEST_F(ApplicationScripts, PrintedLinesCanBeReadAgain) {
    DevConsole.Start();
    Run("DevConsole.SetDefaultPrintColor({r = 1, g = 2, b = 3}) print('one', 2) DevConsole.SetDefaultPrintColor() "
        "local last = DevPrint.GetPrintAmount() DevPrint.SetPrintInfo(last, 'size', 12) "
        "log[1] = DevPrint.GetPrintLog(last) log[2] = tostring(DevPrint.GetPrintLogColor(last).b) "
        "log[3] = tostring(DevPrint.GetPrintInfo(last, 'size')) print('three') "
        "log[4] = tostring(DevPrint.GetPrintInfo(last + 1, 'size'))");
    EXPECT_EQ(Log(), "one2 3 12 nil ");
}

TEST_F(ApplicationScripts, MessagesAreReadAsTheyWereWritten) {
    Run("message = TqrNetMsg.new() message:WriteType(41) message:Write(7) message:Write('seven') message:Write(true) "
        "AppStatic.message.MsgDelegate.SendMsg(message)");
    Expect({{"message:ReadType(), message:ReadNumber(), message:ReadString(), message:ReadLLong()",
             "41 7 seven 1"},
            {"message:ReadType(), message:ReadNumber()", "41 7"}});
}

TEST_F(ApplicationScripts, PasswordsAndTokensStayOutOfReach) {
    Channel().SavePlatParam(
        script::Table::New({{"platName", "test"}, {"loginPassword", "secret"}, {"token", "secret"}}));
    Expect({{"AppStatic:getManager('login.loginmanager').platformInfo.params.platName", "test"}});
    for (const script::Entry& value :
         script::Evaluate("AppStatic:getManager('login.loginmanager').platformInfo.params", "test")
             .AsTable()
             .Entries())
        EXPECT_NE(value.value.Text(), "secret") << value.key.Text();
    Channel().ResetForTests();
}
