// Tests what scripts in data tables get when they query the managers of the country war.
#include "message/warmap.h"
#include "record/country.h"
#include "record/season.h"
#include "record/warmap.h"
#include "row/modes.h"
#include "row/player.h"
#include "support/answers.h"
#include "support/playerworld.h"

namespace {

// Player 7 fights for country 1 in the third season.
struct WarAnswers : PlayerWorld {
    void SetUp() override {
        PlayerWorld::SetUp();
        player = &Add<record::player>({.level = 20, .warGuide = 3});
        info = &Add<row::dsplayerinfo>({.infoPlayerId = 7, .countryId = 1});
        Add<record::warjoiner>({.warPlayerId = 7, .countryId = 1});
        Add<record::wartime>({.startTime = noon - 3600, .warStatus = 1, .warTmplId = 3});
        Add<record::warcountry>(
            {.countryId = 1, .homeCity = 1, .assembleCityId = 102, .assembleEndTime = noon + 60});
        SendChanges();
        Reset();
    }
    record::player* player;
    row::dsplayerinfo* info;
};

}  // namespace

TEST_F(WarAnswers, ScriptsCanQueryOfficials) {
    Add<record::warCountryServant>({.tmplId = 1, .warPlayerId = 9});
    Add<record::warCountryServant>({.tmplId = 4, .warPlayerId = 8});
    Add<record::warCountryServantApply>({.warPlayerId = 7, .totalDevote = 30});
    Add<record::warCountryServantApply>({.warPlayerId = 8, .totalDevote = 5});
    SendChanges();
    ExpectAnswers(
        "campaignmap.officemgr",
        {{"it:getOfficerMap()[4].warPlayerId, it:getOfficerMap()[2]", "8 nil"},
         {"it:getSelfOffice(), it:getPlayerOfficeTmpl(7), it:getPlayerOfficeTmpl(9) == it:getOfficeTmpl(1)",
          "nil nil true"},
         {"it:getAppointList(2)[1].apply.warPlayerId, it:getAppointList(2)[1].servant.tmplId", "8 4"},
         {"it:getAppointList(2)[2].apply.warPlayerId, it:getAppointList(2)[2].servant", "7 nil"},
         {"it:getAssembleCost().count, it:getAssembleCost().costvalue", "1 0"},
         {"it:isAssembleCity(102), it:SelfInApplyList(), #it:getKingArmy()", "true true 0"}});
}

TEST_F(WarAnswers, ScriptsCanQueryTheTreasury) {
    Add<record::countryresource>({.dropParam = 3, .dropAmount = 70});
    Add<record::countryrestaken>({.warPlayerId = 8, .takeTimes = 2, .refreshTime = noon});
    Add<record::warcity>({.cityId = 102, .countryId = 1});
    Add<record::resourcecity>({.cityId = 102, .startTime = noon});
    SendChanges();
    ExpectAnswers(
        "campaignmap.countryresourcemgr",
        {{"it:getResourceList()[2].data.dropAmount, it:getResourceList()[1].data", "70 nil"},
         {"it:getResourceList()[2].tmpl == it:getResourceTmpl(3), it:getResourceTmpl(99)", "true nil"},
         {"it:getResourceTakeTmpl(3).dropParam, it:getResourceTakeTmpl(99)", "3 nil"},
         {"it:getResourceCityList()[1].cityId, #it:getResourceLogList()", "102 0"},
         {"it:getTaken(8), it:getTaken(7), it:getMaxTaken(7, 1) >= 0", "2 0 true"}});
}

TEST_F(WarAnswers, ScriptsCanQueryTheWarTeam) {
    ExpectAnswers("campaignmap.unionmgr",
                  {{"it:unionInfo()", "nil"},
                   {"it:isLeader(1), it:findIdInUnion(7), it:IsDot(), it.MAX_MEMBER", "nil nil false 2"}});
    world.Enter({dev::Room::Team, 1});
    Add<record::warcamunionplayer>({.dataId = 3, .warPlayerId = 7});
    Add<record::warcamunionplayer>({.dataId = 5, .warPlayerId = 8});
    Add<record::warcamunion>({.dataId = 4, .leadUnionPlayerId = 5});
    info->Set({.warCamUnionId = 4});
    SendChanges();
    ExpectAnswers("campaignmap.unionmgr",
                  {{"(it:unionInfo()).dataId, select(2, it:unionInfo())[1].warPlayerId", "4 8"},
                   {"it:findIdInUnion(7), it:isLeader(3), it:isLeader(5)", "3 false true"}});
}

TEST_F(WarAnswers, ScriptsCanQueryTheHolyCities) {
    const std::string holy = "campaignmap.holyactivitymgr";
    const auto push = [](int score, int rank) {
        NetWork::getInstance()->Deliver(push::War_WarHoly_SelfScoreRank{.score = score, .rank = rank});
    };
    const std::string last = Answer(holy, "(select(4, it:GetRewardList()))");
    ExpectAnswers(holy,
                  {{"#it:GetRewardList(), #select(2, it:GetRewardList())", "4 2"},
                   {"it:GetRewardList()[1][2].fromrank, select(3, it:GetRewardList())[2].fromrank", "1 2"},
                   {"it:GetPlayerRank()", "nil 0"}});
    push(30, 2);
    ExpectAnswers(holy, {{"it:GetPlayerRank()", "2 30"}, {"it:GetPlayerRank() + 1", "3"}});
    push(30, 9999);
    EXPECT_EQ(Answer(holy, "it:GetPlayerRank()"), last + "+ 30");
}

TEST_F(WarAnswers, ScriptsCanQueryTheAbyss) {
    Add<record::abyss>({.tmplId = 2, .layer = 5});
    SendChanges();
    ExpectAnswers(
        "abyss.abyssmgr",
        {{"it:getAbyssList()[2].data.layer, it:getAbyssList()[1].data, #it:getAbyssList()", "5 nil 12"},
         {"it:getAbyssList()[2].tmpl == it:getTmpl(2), #it:getAbyssList()[2].layerTmpl", "true 15"},
         {"it:getLayerList(2)[1].tmpl.layer, it:getLayerList(2)[1].currentLayer", "15 5"},
         {"it:isLocked(3)", "true 3"},
         {"it:getCurrentAbyss(), it:getCurrentLayer()", "nil 1"},
         {"it:setCurrentAbyss(2), it:getCurrentAbyss(), it:getCurrentLayer()", "nil 2 5"},
         {"it:PumpCombatListener()", "nil"}});
    EXPECT_EQ(TakeMessages(), std::vector<std::string>()) << "no battle was prepared, so there is no message";
    Answer("abyss.abyssmgr", "it:battlePrepare({}, it:getLayerTmpl(2)[5], 2)");
    EXPECT_EQ(TakeMessages(), std::vector<std::string>{"view combat.uimultiprepare"});
    Answer("abyss.abyssmgr", "it:setCurrentAbyss(0), it:battleEnd()");
}

TEST_F(WarAnswers, ScriptsCanQueryTheArena) {
    Add<row::lsarenaplayer>({.arenaTmplId = 1});
    SendChanges();
    ExpectAnswers("arena.arenamgr",
                  {{"it:getScoreGroupTmpl(20000)", "table nil"},
                   {"(it:getScoreGroupTmpl(1200)).id, select(2, it:getScoreGroupTmpl(1200)).id", "2 3"},
                   {"#it:GetArenaScoreGroupTmpl(), it:GetArenaScoreGroupTmpl(2).id", "9 2"},
                   {"it.isAuto, it:battlePrepare({}, {1, 3})", "false nil"}});
    EXPECT_EQ(TakeMessages(), std::vector<std::string>{"view combat.uimultiprepare"});
    Answer("arena.arenamgr", "it:battleEnd()");
}

// The tutorial's cities 3001 to 3005 are placed on cities of the player's country.
TEST_F(WarAnswers, ScriptsCanQueryTheTutorial) {
    player->Set({.warGuide = 0});
    for (int64_t id = 3001; id <= 3005; ++id) Add<record::warcity>({.cityId = id, .countryId = 0});
    SendChanges();
    ExpectAnswers(
        "guide.guidewarmgr",
        {{"it:initPlayer(), it.isGuide", "nil true"},
         {"it:getOriginalCity(3005), it:getGuideCity(101), it:isGuideCity(101)", "101 3005 false"},
         {"it:getOriginalCity(4000), it:getGuideCity(4000)", "nil nil"},
         {"it:getBigGuideCityId(), it:checkBigCityState(), it:checkCityOwnCountry(3001)", "3005 1 false"},
         {"it:getGuideArmyTmpl().plot > 0, it:openGuide1(), it:isEnterByGuide()", "true nil false"},
         {"it:guideOver(), it.isGuide, it:getGuideCity(101)", "nil false 3005"}});
}
