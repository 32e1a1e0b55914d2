// Layouts that only have the parts which code knows by name must be enough for the screens of fights, of the
// city and of the war.
#include "app/models/chatmgr.h"
#include "app/views/base/rewardbar.h"
#include "changedlayouts.h"
#include "combatview/battles.h"
#include "config/city.h"
#include "everyview.h"
#include "record/army.h"
#include "record/city.h"
#include "rules/city/citymgr.h"
#include "rules/economy/currencytypes.h"
#include "rules/records/records.h"

using namespace engine;

namespace {

// Makes layouts from lists of nodes, such as "btClose:Button nodeTeam*2{ndIcon lbName:Text}": each node's
// name and kind, how often it is repeated, and its children.
class Parts {
  public:
    static std::string Layout(const std::string& parts, const char* animations, const char* size) {
        Parts read{parts};
        std::string played;
        std::istringstream names(animations);
        for (std::string name; names >> name;)
            played +=
                "<Animation name=\"" + name +
                "\" frames=\"5\"><Event frame=\"4\" name=\"onDeployEnd\"/><Event frame=\"4\" name=\"showProgress\"/></Animation>";
        return base::Format("<Node %s>", size) + read.Nodes() + played + "</Node>";
    }

  private:
    explicit Parts(const std::string& text) : text_(text) {}
    bool Takes(char sign) { return text_[at_] == sign && ++at_; }
    std::string Word() {
        const size_t start = at_;
        while (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '_') ++at_;
        return text_.substr(start, at_ - start);
    }
    std::string Nodes() {
        std::string nodes;
        while (text_[at_] && text_[at_] != '}') {
            if (Takes(' ')) continue;
            const bool isPlain = Takes('.');  // not bound by any view
            const std::string name = (isPlain ? "" : "#") + Word();
            const int times = Takes('*') ? std::atoi(Word().c_str()) : 0;
            const std::string kind = Takes(':') ? Word() : "Node";
            const std::string inner = Takes('{') ? Nodes() : "";
            if (!inner.empty()) ++at_;
            const char* size = kind == "Text"     ? ""
                               : kind == "Scroll" ? "w=\"400\" h=\"300\""
                                                  : "w=\"90\" h=\"60\"";
            for (int i = std::min(1, times); i <= times; ++i)
                nodes += base::Format("<%s name=\"%s%s\" %s>%s</%s>", kind, name,
                                      times ? "_" + std::to_string(i) : "", size, inner, kind);
        }
        return nodes;
    }
    const std::string text_;
    size_t at_ = 0;
};

const std::string
    fighter = "heroQuality:Image nodeIcon starPanel nodeStar*5:Image cha labelName:Text labelFightPower:Text",
    panel =
        "heroQuality:Image nodeIcon labelStar:Text labelName:Text nodeSkill*4{skillIcon skillQuality:Image touchPanel:Panel} lyEffect*12:Panel{ndIcon imgQuality:Image}",
    hold = "{.winTimesBg{.winTimesText:Text}}", engines = "*3{ndIcon ndMsg}",
    losses =
        "nodeSoldier*5{nodeIcon soldierStar:Text imgStar panelCount{labelCount:Text} soldierLevel:Text lbSubLevel:Text grade*3} lyHero{ndHeroIcon heroStar:Text heroLevel:Text imgHeroQuality:Image}",
    line =
        "nodeSoldier*5 ndHeroIcon lbLevel:Text lyLevel btAdd imgHeroQuality:Image heroStarNum:Text heroStar",
    halves = "*2{lb:Text bar:Bar} ", screen = "w=\"1136\" h=\"640\"", cell = "w=\"380\" h=\"90\"";

struct Named {
    const char* file;
    std::string parts;
    const char* animations = "";
    const std::string& size = screen;
};
const Named layoutsOfFights[] = {
    {"ui/uicombat.csb",
     "btnStart:Button ndStartAnima btnGiveup:Button btnSpeed:Button sprSpeed:Image btnSkip:Button labelTime:Text labelRound:Text lyDeployDown startright deployright btnContinue:Button nodeHero*2{nodeHead*4{" +
         fighter + " winIcon}} roundResHead*2{" + fighter + "} ndSprResult sprResult:Image heroInfo*2{" +
         panel + "} ndAtkHero" + hold + " ndDefHero" + hold + " ndAtkWeapon" + engines + " ndDefWeapon" +
         engines + " ndAtkHeroMsg ndDefHeroMsg",
     "todeploy tocombat"},
    {"ui/costbar.csb",
     ".lyAtk{.progress_hp:Bar .progress_hp2:Bar} .lyDef{.progress_hp:Bar .progress_hp2:Bar} lyStar{ndStar{imgStar*5:Image}} .panel_text .panel_cost"},
    {"ui/test.csb", "skillName:Text", "shake"},
    {"ui/combat/combat_pause.csb", "btnContinue:Button btnRestart:Button"},
    {"ui/combat/combat_result.csb",
     "btnSwitch:Button{lbSwitch:Text} btnClose:Button lySoldier:Scroll{nodeSoldier} nodeHero nodeDrop ndTimeOut",
     "win lost"},
    {"ui/combat/node_result_soldier.csb",
     "nodeTeam*2{" + losses +
         "} ndResult{batresult*3} nodeChurch churchSoldier*5{ndIcon lbAmt:Text} labelChurch:Text",
     "", cell},
    {"ui/combat/node_result_hero.csb",
     "nodeIcon heroQuality:Image labelStar:Text labelLevel:Text loadingbarExp:Bar labelExp:Text", "show",
     cell},
    {"ui/combat/node_result_drop.csb", "nodeIcon labelName:Text labelAmount:Text", "show", cell},
    {"ui/combat/combat_contrast.csb",
     "scrollView:Scroll{soldierDeng" + halves + "soldierXing" + halves + "soldierNum" + halves +
         "heroTianfu" + halves + "heroShuxing" + halves + "heroMofa" + halves + "lyNation{nationFengdi" +
         halves + "nationGuwu" + halves + "nationBaowei" + halves +
         "}} nodeHead*8{heroStarNum:Text lbName:Text nodeIcon heroQuality:Image selected} lbPower*2:Text soldierPower*2:Text heroPower*2:Text nationPower*2:Text soldierSheng*2 heroSheng*2 nationSheng*2 soldierPing heroPing nationPing btnUp*3:Button btClose:Button"},
    {"ui/combat/single_strong.csb", "ScrollView:Scroll{btTab*8:Button{tuijian}} btClose:Button"},
    {"ui/combat/combat_contrast_strong.csb",
     "ndAlloc*3:Text btnContrast:Button btnGoto:Button btClose:Button"},
    {"ui/combat/single_prepare.csb",
     "nodeTeam*2{nodeHero heroQuality*5 heroLevel:Text heroName:Text heroStarNum:Text heroStar heroType nodeSoldier*5 labelFightPower:Text ndFightPower} lyBusy lyDifficulty labelDifficulty:Text nodeCost btnCombat:Button btnClose:Button btnChangeHero:Button btnAddSoldier:Button btnContrast:Button"},
    {"ui/combat/team_select.csb", "nodeSelect btnCancel:Button"},
    {"ui/combat/team_select_node.csb",
     "panelBG:Panel nodeIcon heroQuality:Image labelStar:Text labelLevel:Text labelFightPower:Text ndSoldier*5",
     "", cell},
    {"ui/combat/multi_prepare.csb",
     "ndRoot:Scroll{leftNode*4{teamNode*1{" + line +
         "} ndHaveTeam*2{btDel:Button{btDelType*2}} ndDisable{lyDisableReason*2} imgSel}} ndRootTouch:Panel rightNode*4{" +
         line +
         "} lbFightPowerLeft:Text lbFightPowerRight:Text lbGray*4:Text btnCombat:Button nodeCost ndSkipTag lySkipTag:Panel imgSkipTag btnContrast:Button btClose:Button btnAddSoldier:Button lbClone:Text lbClone1:Text lbHelp:Text btHelp:Button"},
    {"ui/combat/combat_arena.csb",
     "ndRoot:Scroll{team*3{ndTeam*2{nodeVsHero{lyHndHeroIcon lyHheroLevel:Text lyHimgHeroQuality:Image lyHheroStarNum:Text lyHheroStar} nodeTeam{" +
         losses +
         "} ndResult{batresult*3}} ndskeleton imgVs}} btnOver:Button imgStart imgWin imgLose imageWin*2:Image ndResultskeleton"},
    {"ui/combat/prepare_many_people.csb",
     "leftNode*4 rightNode*3 btnCombat:Button btnCancel:Button btClose:Button"},
    {"ui/combat/prepare_many_people_node.csb", "node{heroHead nodeSoldier*5 bgContainer:Panel}", "", cell},
    {"ui/worldmap/map_sweep.csb",
     "btClose:Button lySmallList lyRewardList ndRule lbName:Text limit{lbLimit:Text} lbCost1:Text lbCost2:Text btSaodang1:Button btSaodang2:Button"},
    {"ui/worldmap/map_sweep_node.csb", "ndIcon lbAmt:Text lbName:Text itemQuality:Image", "", cell},
    {"ui/worldmap/map_sweep_node_w.csb",
     "bg titleBG lbTitle:Text lyRwd*8{ndIcon lbAmt:Text imgQuality:Image}", "", cell},
};

const Named layoutsOfTheCity[] = {
    {"ui/city/city_main_building.csb", "iconBg:Panel lyBuildLv{ndBuildLv} iconNode", "", cell},
    {"ui/city/city_main_building_upgrade.csb", "upgradeTimeBar:Bar upgradeTime:Text speedUpCostType", "",
     cell},
    {"ui/city/city_main_building_collect.csb",
     "collectContainer:Panel{btCollect:Image{ndOptIcon speedUpCostType} collectBg:Image{collectIcon}}",
     "shake", cell},
    {"ui/city/city_main_respoint.csb", "nodeHorse collectContainer:Panel{collectBg:Image{collectIcon}}",
     "shake", cell},
    {"ui/city/city_main_ui.csb",
     "btTaskBg{btTask:Button} taskQuick:Panel{taskNameBg{taskName:Text taskComplete}} btnMailBG{btMail:Button} dotMail btnAllianceBG btnChatBG:Panel{btChat:Button newChatBg{lbNewChat:Rich}} btnRankBG{btnRank:Button} btnAcitiviy:Button{dotAcitiviy nameBtnAcitiviy:Text} btnArena:Button{dotArena nameBtnArena:Text} btnAbyss:Button{dotAbyss nameBtnAbyss:Text} btHomeWork*3:Button{homeWorkEmpty homeWorkTime homeWorkTimeBg imgDot homeWorkFree} lyActive:Panel{ndActive barActive:Bar dotActive} lyWarActivity:Panel{warInHoly warInCountryFight} lyFubox:Panel{ndFubox barFubox:Bar dotFubox}",
     "shake"},
    {"ui/worldmap/map_main.csb",
     "playerInfoBg:Panel{playerIconBg playerName:Text lbPlayerLevel:Text sprPlayerExpBar:Image} ndActpoint{iconActPt lbActPt:Text ndActPt loadingBarActPt:Bar btnBuyActPt:Button hintActPt:Panel} lyNotice:Panel ndNotice upNdNotice lbNotice*2:Text ndQuickBar btnTransfer:Button{imgWarActivity} btnEnterCity:Button btOutCity:Button mainmenuBtnOut*2:Image lyDiscovery:Panel{labelDiscovery:Text} upLyDiscovery ndInspire{lbInspire:Text} btOrders{btAssemble:Button lbAssemble:Text} playerPointer{pointerAnchor btnPointer:Button} route*4 btnofo:Button",
     "shake"},
    {"ui/city/city_main_uicurrency.csb",
     "ndRoot{currency*3:Panel{currencyBar:Bar currencyFullBar:Image btBuy:Button} currencyVal_1{.currencygold{.cyType .cyValue}} currencyVal_2{.currencysilver{.cyType .cyValue}} currencyVal_3{.currencycoin{.cyType .cyValue}}}"},
    {"ui/city/city_building.csb",
     "lbBuildTitle:Text btClose:Button buildPhotoNode*1{bgContainer:Panel{grayNode{buildIcon} buildName:Text buildLevelBg{buildLevel:Text} buildState:Text buildCanUpgrade upgradeBarBg{upgradeBar:Bar upgradeTime:Text}}} buildPhotoClick:Panel labelFunction:Text costReduceWarLevel:Text nodeSpeedUp{buildTime:Text buildTimeBar:Bar speedUpCostType speedUpCostValue:Text speedUpCostFree btSpeedUp:Button} nodeNormal{upgradeCostName:Text upgradeCost ndPlayerExp upgradeCostType upgradeCostValue:Text btUpgrade:Button} nodeCondition{upgradeCondition:Text btnGo:Button} nodeMaxLv{labelMaxLv:Text} labelEffectName:Text scUpgradeEffect:Scroll{upgradeEffect*4:Rich}"},
    {"ui/city/city_hall_1.csb",
     "cityhallScroll:Scroll{.row{ndBuilding_101 ndBuilding_103} .row{ndBuilding_106}} btClose:Button"},
    {"ui/city/city_hall_node.csb",
     "lyBuilding:Panel{imgBuildBg:Image ndBuildIcon lbBuildName:Text lbBuildLv:Text ndUpgradeTime{lbUpgradeTime:Text} ndUpgradeLv}",
     "", cell},
    {"ui/city/city_cd.csb",
     "btTab*2:Button{emptyAmtBg{emptyAmt:Text}} homeWork*4 soldierWork*4 btClose:Button"},
    {"ui/city/city_cd_node.csb",
     "working{ndIcon lbName:Text lbTime:Text timeBar:Bar optCostType optCostValue:Text optCostFree:Text btSpeed:Button btHelp:Button} rest{btAdd:Button} unlock{btOpon:Button} imgDot",
     "", cell},
    {"ui/city/hint_building.csb",
     "labelTitle:Text labelEffectName:Text upgradeEffect*4:Rich lbUpgradeErr:Text btGo:Button", "", cell},
};

const std::string
    sides =
        "ndIconDef ndFlagDef lbCountryNameDef:Text lbArmyAmtDef:Text ndIconAtk ndFlagAtk lbCountryNameAtk:Text lbArmyAmtAtk:Text ndCityBuff*3 ndCityStatus*3 bgDesc lbHoly{lbHolyScore:Text lbHolyRank:Text btHintHoly:Button btHolyReward:Button} btAtk:Button btDef:Button team*4{nodeIcon lbStatus:Text imgTimeStatus lyTime{lbTime:Text} bgTired{lbTired:Text tiredBar:Bar}} ndDevote{lbDevote:Text lbDevoteRank:Text btDevoteRank:Button} btDevoteReward:Button",
    army =
        "lbName:Text lbForce:Text lbArmyAmt:Text lbArmyLv:Text lbPlayerArmyAmt:Text btClose:Button ndIcon ";

const Named layoutsOfTheWar[] = {
    {"ui/campaign_battle/campaign_expedition.csb",
     "btClose:Button btAutoAdd:Button ndDispatch{btDispatch:Button} ndTrans{btTrans:Button ndTransCostTp lbTransCostVal:Text lbSilver:Text} lbCost ndTeamList"},
    {"ui/campaign_battle/nation/nation_cityinfo_detail.csb",
     army +
         "pgDurable:Bar lbDurable:Text lyPower{pgPower:Bar lbPower:Text} lyPowerNoLimit ndCastellanHead lbCastellanName:Text lbCastellanTime:Text lbCastellanTimeEmpty lyCastellanProtect{lbCastellanProtectTime:Text} ndRwdVal:Text ndRwdType btCastellan:Button btShadow:Button"},
    {"ui/campaign_battle/nation/nation_cityinfo_brief.csb",
     army +
         "lbCountryName:Text ndDurable{pgDurable:Bar lbDurable:Text} lyBigCity{lyFarm*3:Panel{ndIcon lbName:Text}} lyActivity{lbHoly{ndHolyRwdType lbHolyRwdVal:Text lbHolyTime:Text}}"},
    {"ui/campaign_battle/nation/hint_playerteam.csb",
     ".panel_hint:Panel{lbName:Text ndTeam*2{vHero vSoldier*5{nodeIcon labelLevel:Text lbSubLevel:Text nodeStar*5:Image bgContainer:Panel labelAmount:Text loadingBar:Bar sprMax nodeLvUp exclamation imgSkillMatch}}} .sprite_arrow:Image"},
    {"ui/campaign_battle/nation/holycity_city.csb",
     "lyIcon:Panel{ndIcon} ndNameBg ndFlag ndShowInfo cityName:Text cityNameIcon ndSign lySign:Panel nddur{lastingBar:Bar lastingText:Text} ndCastellan ndCastellanEmpty lbCastellanName:Text ndSkCbt1 ndSkCbt2 ndBox ndSkHoly timeBg{timeBar:Bar ndTimeIcon lbTime:Text} ndSiege",
     "", cell},
    {"ui/campaign_battle/campaign_main.csb",
     "btClose:Button watchBtn:Button ndRoot{ndOutBg ndInBg ndWall{ndWallAnima} ndPosAtk*7 ndPosDef*7 teamRoot} pgDurable:Bar lbDurable:Text " +
         sides},
    {"ui/campaign_battle/campaign_main_ui.csb", "btClose:Button ndTop ndBottom " + sides},
    {"ui/campaign_battle/campaign_main_nodedef.csb",
     "ndIcon imgStar:Image lbStar:Text lbHeroName:Text lbcityName:Text ndSoldier*5 ndCar carLv:Text ndNuCar nuCarLv:Text lyRwd{ndRwdIcon lbRwdVal:Text} bgHpBar{hpBar:Bar} lbWinAmt:Text lyBg:Panel ndAppear",
     "keepWin"},
    {"ui/campaign_battle/campaign_result.csb",
     "btClose:Button btDevoteRank:Button lbCityName:Text ndFlag lbWinCountryName:Text ndStatusView"},
    {"ui/campaign_battle/campaign_result_notjoin.csb", "lbDevoteRank:Text", "", cell},
};

struct MinimalLayouts : EveryView {
    ChangedLayouts layouts;
    void SetUp() override {
        EveryView::SetUp();
        for (const auto& list :
             {std::span<const Named>(layoutsOfFights), std::span<const Named>(layoutsOfTheCity),
              std::span<const Named>(layoutsOfTheWar)})
            for (const Named& layout : list)
                layouts.Put(layout.file, Parts::Layout(layout.parts, layout.animations, layout.size.c_str()));
    }
    void TearDown() override {
        EveryView::TearDown();
        Combats().field = nullptr;
    }
    template <class... T>
    void Look(const char* view, const T&... args) {
        SCOPED_TRACE(view);
        TheEngine().RunScene(New<engine::Scene>("test"));
        Open(view, args...);
        Step(0.5);
        TakeScreenshot(std::string("parts_") + view);
        for (const std::string& error : TakeErrors()) ADD_FAILURE() << error;
    }
};

const std::string weak = Battles::Team(111, "", 1, 0, {1101}),
                  strong = Battles::Team(513, Battles::light, 40, 3, {1101, 1102});

}  // namespace

TEST_F(MinimalLayouts, ShowThePopupsOfFights) {
    const auto team = OneRecord<record::team>({.pos = 1});
    const auto hero = GetRecord<record::hero>(team->heroId());
    const script::Table teams = script::Table::List({CombatTeams().GetTeamInfoByData(team->dataId())}),
                        few = script::Table::List({1, 1, 1, 1, 1, 1}),
                        many = script::Table::List({2, 2, 2, 2, 2, 2}),
                        opponent = script::Table::New({{"tmplId", 111}, {"level", 5}, {"star", 1}});
    Look("combat.uicombatcontrast", teams, teams, true);
    Look("combat.uicombatstrong", 1, few, many);
    Look("combat.uicontraststrong");
    Look("combat.uisingleprepare", teams);
    Look("combat.uiteamselect", script::Table::List({1, 2}), [](CallArgs) {});
    Look("combat.uimultiprepare", teams, teams);
    Look("combat.uipreparemanypeople", opponent, 101, 1);
    Look("campaignmap.uiwarcitybepower", 101);
    Look("combat.noderesulthero", hero, 50);
    Look("combat.uisaodang", 1060001);
}

TEST_F(MinimalLayouts, ShowAFight) {
    Battles::Prepare({strong, weak, strong}, {weak, strong, weak}, 1, {.rules = battle::RULES::BO3})
        ->SetTimeScale(4);
    Open("combat.combatscene");
    for (int i = 0; i < 400 && !Shows("btnSwitch"); ++i) {
        RunUntil([&] { return false; }, 0.002);  // lets pictures load in the background
        Step(0.2);
    }
    TakeScreenshot("parts_result");
    EXPECT_EQ(Text("lbSwitch"), "重新回放");
    EXPECT_EQ(Text("labelCount"), "140");
}

TEST_F(MinimalLayouts, ShowAFightWithoutAnimation) {
    const FieldPtr field = Battles::Prepare({strong, weak}, {weak, strong}, 1, {.isAuto = true});
    script::Table own = script::Table::New(), enemies = script::Table::New();
    for (const battle::TeamPtr& team : field->m_tAtkArmy->m_tTeamList) own.Append(team->info->table);
    for (const battle::TeamPtr& team : field->m_tDefArmy->m_tTeamList) enemies.Append(team->info->table);
    const auto next = [&] {
        field->PrepareCombat();
        field->StartCombat(false);
        field->Update(3600);
    };
    Open("combat.uiautocombat", own, enemies, own, next, next);
    for (int i = 0; i < 30 && !Shows("btnOver"); ++i) Step(0.5);
    EXPECT_TRUE(Shows("btnOver"));
    EXPECT_EQ(Text("labelCount"), "140");
}

TEST_F(MinimalLayouts, ShowTheHomeCity) {
    auto& barrack = World().FindOrThrow<record::homebuilding>({.tmplId = 106});
    barrack.Set({.upgradeTime = server.realm.Now() + 1000});
    SyncWorld();
    Chat().ForgetNewChat();  // removes lines from the previous test
    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    Step(1);
    TakeScreenshot("parts_city");
    const auto marker = Find("city.uicity").ScriptGet("buildUi").AsTable().Sub(106)["view"].As<ViewBase>();
    EXPECT_EQ(dynamic_cast<engine::Text&>(*marker->Find("upgradeTime")).GetText().substr(0, 5), "00:16");
    EXPECT_TRUE(marker->Find("btCollect")->IsVisible());
    EXPECT_FALSE(marker->Find("collectBg")->IsVisible());
    EXPECT_TRUE(Shows("btChat") && !Shows("newChatBg")) << "no bubble without a message";
    EXPECT_TRUE(Shows("dotMail"));
    dynamic_cast<Widget&>(Find("btMail")).Click();
    EXPECT_FALSE(Shows("dotMail"));
    const auto& amounts = dynamic_cast<RewardBar&>(Find("city.uicitymainuicurrency"));
    EXPECT_TRUE(amounts.GetResDestPos(CURRENCY_TYPE::Coin));
    EXPECT_FALSE(amounts.GetResDestPos(CURRENCY_TYPE::Silver));
    EXPECT_FALSE(Shows("currencysilver"));
    EXPECT_FALSE(Find("currencycoin").Find("cyValue")->Children().empty());
    Look("city.uihallbuilding", City().GetBuildingTmpl(106));
    Look("city.uihallbuilding", City().GetBuildingTmpl(101));
    EXPECT_TRUE(Find("buildIcon").IsVisible());
    EXPECT_EQ(Text("btUpgrade"), "") << "the button gets no text, since its picture may have one";
    Look("city.uihall");
    Look("city.uicitycdgroup", 2);
    EXPECT_FALSE(Find("homeWork_1").Find("city.uicitycdgroupnode")->IsVisible());
    Look("city.hinthallbuilding", 101);
}

TEST_F(MinimalLayouts, ShowTheWar) {
    Look("war.uiwardispatchteam", 101, 1);
    Look("war.uiwarcitydetail", 101);
    Look("war.uiwarothercitydetail", 110);
    const ViewArgs team = ReadViewArguments(
        "{countryId=1,name=\"游侠\",level=30} {{heroTmplId=111,heroStar=2,heroLevel=30,visitteamsoldier={{tmplId=1101,level=5,star=1,amount=1500,pos=1}}}} visit");
    Look("campaignmap.hintplayerteam", team[0], team[1], team[2]);
    Look("war.uiwarbattlebefore", 201);
    Look("war.warbattle.uiwarbattleui", 201);
    Look("war.uiwarresultguide", 1, [](CallArgs) {});
    AppStatic->enterScene("campaignmap.mapscene");
    ASSERT_TRUE(RunUntil([&] { return Shows("campaignmap.mapscene") && !scenestack.IsChanging(); }));
    Step(1);
    TakeScreenshot("parts_warmap");
}
