// What functions that are written as texts, in tables, language files and layouts, can read and call.
#include "designer/designersworld.h"
#include "app/controls/feedback.h"
#include "engine/picture.h"
#include "record/activity.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/forecast.h"
#include "rules/records/records.h"
#include "rules/tables/localization.h"
#include "rules/world/treasurebits.h"
#include "script/script.h"

namespace {

struct DesignersTexts : DesignersWorld {
    void TearDown() override {
        SetMultiLanguage("");
        DesignersWorld::TearDown();
    }
    static script::Value Run(const std::string& statements) {
        return script::Evaluate("function() " + statements + " end", statements).AsFunction()();
    }
};

}  // namespace

TEST_F(DesignersTexts, LanguagesHaveFilesAndTextsOfTheirOwn) {
    const auto shown = [](const char* name) { return engine::ThePictures().Get(name); };
    EXPECT_NE(shown("icon/item/aegis.png"), shown("icon/item/armour1.png"));
    EXPECT_EQ(localization.Describe("test.tips", {}).AsTable().Length(), 3);
    EXPECT_EQ(Run("local a, b = AppStatic.common.localization.GetDesc('test.two', 4) return a + b"),
              script::Value(12));
    EXPECT_EQ(GetDesc("test.none"), "") << "an unknown text is empty, not 'nil'";
    SetMultiLanguage("__en");
    EXPECT_EQ(shown("icon/item/aegis.png"), shown("icon/item/armour1.png"));
    SetMultiLanguage("__th");
    EXPECT_EQ(GetDesc("确定"), "ตกลง") << "a language with a broken file uses the game's own texts";
}

TEST_F(DesignersTexts, ANestedSchemaMayBeListedTwice) {
    const auto team = OneRecord<record::team>();
    EXPECT_GT(team->ScriptGet("teamsoldier").AsTable().Length(), 0);
}

TEST_F(DesignersTexts, CanCallFunctionsOfClasses) {
    Run("heard = 0 AppStatic.component.viewUtil.ListenPlayerDataChange(nil, 'test.key', function(key) heard = heard + 1 end)");
    Run("AppStatic.component.viewUtil.DispatchPlayerDataChangeImmediately('test.key')");
    Run("AppStatic.component.viewUtil.DispatchPlayerDataChangeImmediately('test.other')");
    EXPECT_EQ(script::GetGlobal("heard"), script::Value(1));
    EXPECT_EQ(Run("printInfo('%d of %s', 3, 'four') return math.random(2, 2)"), script::Value(2));
    EXPECT_EQ(Run("return UILivenessBonus.IsHaveDot()").type(), script::Type::Boolean);
    for (const char* page :
         {"UIActivityBigWheel.IsShowing", "UIActivityNotice.IsShowing", "UIActivityOrange.isShowing",
          "UIActivityPaytimeLimit.IsHaveDot", "UIActivityGreatValue.IsHaveDot"})
        EXPECT_EQ(Run("return " + std::string(page) + "()").type(), script::Type::Boolean) << page;
    EXPECT_EQ(
        Run("local row, key = UICardJingdong.GetTmpl() local piece = row.costList[1] return UICardJingdong.IsCostItem(piece.param) and UICardJingdong.GetCostNum(piece) >= 0 and key"),
        script::Value(1));
    EXPECT_EQ(Run("return UICardJingdong.TransDate(UICardJingdong.TransTime('2018/8/2 9:00:00'))"),
              script::Value("18.08.02 09:00:00"));
    EXPECT_EQ(
        Run("return #UIActivityOrange.GetHeroRewardTmpl(5) + UIActivityOrange.GetRankBonusTmpl(5)[1].ratio"),
        script::Value(202));
    World().Add<record::yuchongzhireward>({.nItemId = 1});
    SyncWorld();
    EXPECT_TRUE(
        Run("local sums = UIActivityNotice.getPaymentDrop() return (sums[1] or 0) + (sums[2] or 0) + (sums[3] or 0) > 0")
            .IsTrue());
    EXPECT_EQ(Run("return UIMail.ReadMailExParam('{b={2}}', {a=1,b={1,3}}).b[1]"), script::Value(2));
    EXPECT_EQ(Run("return UIWarMiniMap.CountryColor[4].g + UIWarMiniMap.CountryColor[-1].r"),
              script::Value(510));
    EXPECT_EQ(
        Run("local tags, tabs = UISeason.ListenTag() return #tags .. tabs.warcountry[1] .. UISeasonTask.ListenTag()[2]"),
        script::Value("93warCountryTask"));
    EXPECT_EQ(
        Run("return UISeason.IsHaveDot() or UIWarTreasure.IsHaveDot() or UICountryOffice.IsDotServant()")
            .type(),
        script::Type::Boolean);
    EXPECT_EQ(Run("return #UIFlag.FLAG_COLOR - UIFlagEdit.GetFlagMaxIndex()[2]"), script::Value(0));
    Open("activity.uiactivitymain", "card");
    Run("AppStatic.component.viewUtil.SearchUINode('activity.uiactivitymain'):SwitchTab({acname='dinner'})");
    EXPECT_TRUE(Shows("activity.uiactivitydinner"));
    Run("AppStatic.component.viewUtil.SearchUINode('activity.uiactivitymain'):BackToPreTab()");
    EXPECT_TRUE(Shows("activity.uiactivitycard"));
    Run("AppStatic.component.viewUtil.SearchUINode('activity.uiactivitymain'):closeView()");
    EXPECT_TRUE(RunUntil([&] { return !Shows("activity.uiactivitymain"); }));
    Run("entered = false UIMain.CheckHaveCountry(function() entered = true end)");
    EXPECT_TRUE(script::GetGlobal("entered").IsTrue());
    Run("UIMain.doEnterWorld()");
    EXPECT_TRUE(RunUntil([] { return FindSceneView("campaignmap.mapscene") != nullptr; }));
}

TEST_F(DesignersTexts, CanPassTheirOwnValuesToFunctions) {
    EXPECT_EQ(
        Run("local tags, tabs = UIHeroList.ListenTag() return tags[1] .. tabs.shop[1] .. UIHeroListPageSoul.ListenTag()[2]"),
        script::Value("shopitem2shop"));
    EXPECT_EQ(Run("local _, tabs = UIEquipShop.ListenTag() return tabs.equip[1]"), script::Value(1));
    EXPECT_EQ(Run("return UIHeroListPageSoul.IsHaveDot()").type(), script::Type::Boolean);
    for (const char* query : {"UICountry.IsDot", "UICountryExchequer.IsDot", "UIEquipShop.IsHaveDot",
                              "UIMapActiveInfo.IsHaveDot"})
        EXPECT_EQ(Run("return " + std::string(query) + "()").type(), script::Type::Boolean) << query;

    // These functions accept any level of a building.
    const std::string hall = "local hall = AppStatic:getManager('city.citymgr').GetBuildingTmpl(101) ";
    for (const char* info : {"GetUpgradeInfo", "GetMaxInfo", "GetZeroInfo"}) {
        const std::string line = Run(hall + "return UIHallBuilding." + info + "(hall, 3, 2)").Text();
        EXPECT_FALSE(line.empty()) << info;
        EXPECT_EQ(line.find('{'), std::string::npos) << line;
    }

    // A player without an alliance has no member record.
    const std::string alliances = "local alliances = AppStatic:getManager('alliance.alliancemanager') ";
    EXPECT_EQ(Run(alliances + "return alliances.GetTitle(nil)"), script::Value("未知职位"));
    EXPECT_EQ(Run(alliances + "return alliances.HaveAuthority(nil, 'Kick')"), script::Value(false));

    // A record that is merged with its template still counts as a record.
    const std::string hero =
        "local store = AppStatic:getManager('playerdata.playerdatamgr') local record = store:GetPlayerDataOne('hero') "
        "local heroes = AppStatic:getManager('hero.heromanager') "
        "local hero = AppStatic.component.viewUtil.MergeInfo(record, heroes.GetHeroTemplate(record.tmplId)) ";
    EXPECT_EQ(
        Run(hero +
            "return hero.quality > 0 and heroes.CanHeroUpgradeStar(hero) == heroes.CanHeroUpgradeStar(record)"),
        script::Value(true));

    // A manager can own a listener.
    Run("heard = 0 AppStatic.component.viewUtil.ListenPlayerDataChange(AppStatic:getManager('hero.heromanager'), 'test.owner', "
        "function() heard = heard + 1 end)");
    Run("AppStatic.component.viewUtil.DispatchPlayerDataChangeImmediately('test.owner')");
    EXPECT_EQ(script::GetGlobal("heard"), script::Value(1));

    // Callbacks receive the server's reply, or replace what the view would do.
    const int64_t box = 1001;
    World().Add<record::mapOpen>({.mapId = 1, .treasure1 = 0});
    SyncWorld();
    Run("Treasure.TakeTreasure(1001)");
    EXPECT_FALSE(TreasureBoxId(box).IsThere());
    Run("AppStatic:getManager('combat.combatmanager'):DoStartCombat(AppStatic.message.MSG_TAG.Map_Monster, {0}, "
        "function(reply) refusal = reply:ReadString() end)");
    EXPECT_TRUE(RunUntil([] { return script::GetGlobal("refusal").IsTrue(); }));
    for (const char* go : {"nil", "true", "function() end"}) {
        const auto hint =
            Run("return AppStatic:createView('worldmap.ui.hintmonster', 1060001, " + std::string(go) + ")")
                .As<ViewBase>();
        ASSERT_TRUE(hint);
        EXPECT_EQ(hint->BoundNode("btnCombat")->IsVisible(), std::string(go) == "nil") << go;
        EXPECT_EQ(hint->BoundNode("btnGo")->IsVisible(), std::string(go).ends_with("end")) << go;
    }
}

TEST_F(DesignersTexts, CanReadConstantsAndFieldsOfViews) {
    EXPECT_EQ(Run("return HintBase.HintNodeTag + HintBase.DIRECTION.UP"), script::Value(141));
    EXPECT_EQ(Run("return HintDrop.SupportDrop({type = 1}) and not HintDrop.SupportDrop({droptype = 3})"),
              script::Value(true));
    EXPECT_EQ(Run("local view = AppStatic:createView('base.view.uiemptyview', 'ui/common/hint.csb') "
                  "view.resourceNode_:setOpacity(7) return view.name_ .. view:getResourceNode():getName()"),
              Run("local view = AppStatic:createView('base.view.uiemptyview', 'ui/common/hint.csb') "
                  "return view:getName() .. view.resourceNode_:getName()"));
    EXPECT_EQ(Run("local host = AppStatic:createView('base.view.uiemptyview', 'ui/bag/bag_equipinfo.csb') "
                  "local piece = AppStatic:getManager('playerdata.playerdatamgr'):GetPlayerDataOne('equip') "
                  "AppStatic:createView('bag.uiequipinfo', host, piece) "
                  "local kind = AppStatic:getManager('item.itemmanager'):GetEquipTemplate(piece.tmplId) "
                  "return host.lbName:getString() == kind.name and host.lbBaseAttr[1]:getString() ~= ''"),
              script::Value(true));
    EXPECT_EQ(Run("local text = AppStatic.component.richtext.RichText.create('', 100) text.defFontSize = 31 "
                  "text.defColor = {r = 1, g = 2, b = 3} return text.defFontSize + text.defColor.b"),
              script::Value(34));
    EXPECT_EQ(
        Run("local city = AppStatic:getManager('city.citymgr') city.lastBgInfo = {scX = 0.5, scY = 0.5, x = 3, y = 4} "
            "local x = city.lastBgInfo.x city.lastBgInfo = nil return x"),
        script::Value(3));
}

// Views that open over others take their parent as the first argument: a scene, another view or nil.
TEST_F(DesignersTexts, CanOpenViewsOverAnyParent) {
    for (const char* parent : {"nil", "AppStatic.component.viewUtil.FindSceneView('base.view.uialertbuy')"}) {
        Run("AppStatic:createView('base.view.uialertbuy', " + std::string(parent) +
            ", 'for you', 1, 30, function() end)");
        Step(0.3);
        EXPECT_EQ(Text("costValue"), "30") << parent;
    }
    Run("AppStatic:createView('worldmap.ui.uimapjoin', nil, {{type = 3, param = 1101, amount = 5}})");
    Step(0.3);
    EXPECT_TRUE(Shows("worldmap.ui.uimapjoinnode"));
}
