// Tests the functions with which scripts in config tables read the war's data and act in the war.
#include "app/models/campaignmap/campaigncourse.h"
#include "message/battles.h"
#include "script/script.h"
#include "war/warmodel.h"

namespace {

struct WarScript : WarModel {
    std::string Told(const std::string& text) {
        const std::string whole = text.find("return") == std::string::npos ? "return " + text : text;
        const script::Value war = War().shared_from_this();
        std::string told;
        for (const script::Value& result :
             script::Evaluate("function(war) " + whole + " end", text).AsFunction().CallAll({&war, 1}))
            told += (told.empty() ? "" : " ") + result.Text();
        return told;
    }
    void ExpectTold(std::initializer_list<std::pair<const char*, const char*>> cases) {
        for (const auto& [text, expected] : cases) EXPECT_EQ(Told(text), expected) << text;
    }
};

TEST_F(WarScript, ScriptsCanQueryTheWar) {
    ExpectTold({
        {"war.currentMapId, war:GetMapId(), war:GetSeasonTime() == war:GetSeasonTime()", "1 1 true"},
        {"local from, to = war:GetSeasonTime() return to - from", "-1700046000"},
        {"war:GetWarCampaignTmpl().id, war:GetWarCampaignTmpl(2).id", "1 2"},
        {"local may, from = war:canSurrender() return type(may), from > war:GetSeasonTime()", "boolean true"},
        {"war.WAR_ACTIVITY_TYPE.TypeDef_CityJewel, war.AREA_SIZE.width", "16 256"},

        // Roads
        {"war:GetPathCity(war:BuildPathKey(3, 107))", "3 107"},
        {"table.concat(war:GetMovePath(1, 108, 1), ' ')", "106 108"},
        {"war:GetMovePath(1, 116, 1)", "nil 非活动时间无法进入"},
        {"war:GetMovePath(1, 114, 1)", "nil"},
        {"return table.concat(war:GetCheckPath(1, 1, function(city) return city == 110 end), ' ')",
         "101 110"},
        {"war:IsCityCantReachByBarrier(1, 900), war:IsCityCantReachByBarrier(1, 2)", "true false"},
        {"war:GetWarPathBreakTmpl(war:BuildPathKey(110, 114)).cityB, war:GetWarPathBreakTmpl(3)", "114 nil"},
        {"war.m_pathBreakMap[war:BuildPathKey(114, 110)].tmplKey == war:BuildPathKey(110, 114)", "true"},

        // What lies on the map
        {"war:GetCityConfig(1) == war.m_tMapConfig.cities[1], war:GetCityConfig(5000)", "true nil"},
        {"#war:GetCityConfig(1).neibour, war:GetWarCitySubTmpl(10102).cityId", "5 101"},
        {"local row, city = war:GetWarMapTmpl(101), war.m_tMapConfig.cities[101] "
         "return row.id, row.x == city.pos.x, city.warMapTmpl == row, row.isLost",
         "101 true true false"},
        {"local pos, found = war:GetCityConfig(101).pos "
         "local key = math.floor(pos.x / 256) .. '_' .. math.floor(pos.y / 256) "
         "for _, city in ipairs(war.m_tMapConfig.cityByArea[key]) do found = found or city.tmplid == 101 end "
         "return found",
         "true"},

        // What isn't there is nil, not 0 or an empty list
        {"war:GetPowerHighestLevelBigCity(), war:GetUpgradablePowerHighestLevelBigCity()", "nil nil"},
        {"war:GetLostCityReward(0), war:GetInvestigateCost(0), war:GetWarTaskDropTmpl(99999)", "nil nil nil"},
        {"war:GetGuideCityDurable(101), war:AssasinBattleTeamFront(), war:_pathBreakOpeningFront()",
         "nil nil nil"},

        // Tables
        {"war:GetWarTitleTmpl(99).id, #war:GetWarTitleTmpl() > 3", "1 true"},
        {"war:GetWarRankRewar(1, 1, 1).isWin, war:GetWarRankRewar(1, 1, 0).isWin", "1 0"},
        {"war:GetWarDevoteRankTmpl(2, 4).rank, war:GetWarDevoteRankTmpl(2, 101)", "10 nil"},
        {"war:SumWarCityPublicBuild(101, 2, 'durablePercent'), #war:GetLostCityReward(5) > 1", "0 true"},
        {"local rows, level = war:GetWarNewFunc() return type(rows), level.id", "table 1"},
        {"war:GetCountryRank(1), war:GetHomePlaceName(0), war:GetCurWarActivityType()", "3 黑暗军团 0"},
    });
}

TEST_F(WarScript, ScriptsCanActInTheWar) {
    Told("war:triggerWarCityOpt(war.CITY_OPT_TYPE.MOVEARMY, 110)");
    EXPECT_EQ(TakeMessages(), std::vector<std::string>{"view war.uiwardispatchteam"});
    ExpectTold({
        {"war.CITY_OPT_TYPE.CITYPOWER == war.CITY_OPT_TYPE.CITYPOWER", "true"},
        {"war:SetAssasinBattleTeam(5), war:SetAssasinBattleTeam(5)", "true false"},
        {"war:AssasinBattleTeamFront().battleTeamId, war:AssasinBattleTeamPop().result", "5 nil"},
        {"war:AssasinBattleTeamPop()", "nil"},
        {"war.heroData = {tmplId = 111} return war.heroData.tmplId, war.waitView", "111 nil"},
        {"war.battleTeamDropCallBack = function(team, drops, wins) war.openCityId = team + drops[1].amount + wins end "
         "return type(war.battleTeamDropCallBack)",
         "function"},
    });
    NetWork& network = *NetWork::getInstance();
    network.Deliver(push::War_BattleTeamDrop{.battleTeamId = 100, .winTimes = 3, .prizes = {{1, 2, 20}}});
    network.Deliver(push::War_SeeScreen{.screen = 2, .changes = 7});
    EXPECT_EQ(Campaign().openCityId, 123);
    ExpectTold({
        {"war:GetBattleScreenChangeId(2), war:GetBattleScreenChangeId(3)", "7 nil"},
        {"war:ClearBattleScreenChangeId() war.battleTeamDropCallBack = nil war.openCityId = 0 "
         "return war:GetBattleScreenChangeId(2), war.battleTeamDropCallBack",
         "nil nil"},
    });
}

}  // namespace
