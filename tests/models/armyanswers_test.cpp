// Tests what scripts in data tables get when they query battles and the managers of armies and lands.
#include "app/models/combat/combatmanager.h"
#include "config/lands.h"
#include "record/army.h"
#include "record/world.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/world/mapmanager.h"
#include "support/answers.h"
#include "support/playerworld.h"

namespace {

struct ArmyAnswers : PlayerWorld {};

script::Table Team(int soldiers) {
    const std::string description = base::Format(
        "{hero={tmplId=311, level=9, soldiers=500, skills={}}, soldiers={{tmplId=1101, count=%d, level=4, star=1, initpos=1}}}",
        soldiers);
    return CombatTeams().CreateTestTeam(script::ReadLiteral(description).AsTable());
}

FieldPtr NewBattle() {
    return Battles().NewField({.map = CombatMaps().GetMapTemplate(1),
                               .seed = 7,
                               .source = 1,
                               .attack = Battles().Read({Team(300), Team(200)}),
                               .defence = Battles().Read({Team(100)}),
                               .gathersLog = true});
}

}  // namespace

TEST_F(ArmyAnswers, ScriptQueriesDontChangeABattle) {
    const FieldPtr unseen = NewBattle();
    unseen->PrepareCombat();
    unseen->StartCombat(false);

    Combats().field = NewBattle();
    ExpectAnswers(
        "combat.combatmanager",
        {{"it.field:CheckValid(), it.field:GetTeam(true), it.field.m_source, it.field.m_rules",
          "true nil 1 0"},
         {"it.field:PrepareCombat()", "nil"},
         {"it.field.m_tMap.m_tConfig.id, it.field:GetTeam(true) == it.field.m_tDefTeam", "1 true"},
         {"it.field.m_tAtkArmy:totalCount(), it.field.m_tAtkArmy.m_tTeamList[2].cbtArmyPos", "2 2"},
         {"it.field.m_tAtkTeam.m_tSoldiers[1].count == it.field.m_tAtkTeam.info.soldiers[1].count", "true"},
         {"it.field:GetTeamHero(false) == it.field.m_tAtkTeam.m_tHero, it.field.m_nCurRound", "true 1"},
         {"it.field:StartCombat(false)", "nil"},
         {"it.field.m_nCurRound, #it.field.m_nResults, it.field.m_tAtkArmy.m_lastTeam.cbtArmyPos", "2 1 1"}});
    EXPECT_EQ(unseen->GetLog()->m_gatherInfo, Combats().field->GetLog()->m_gatherInfo);
    EXPECT_GT(unseen->GetLog()->m_gatherInfo.size(), 20u);

    ExpectAnswers(
        "combat.combatmanager",
        {{"(function() local round it.callback = function(field) round = field.m_nCurRound end it:CombatResult() "
          "return round, it.field, it.callback end)()",
          "2 nil nil"}});
}

TEST_F(ArmyAnswers, ScriptsCanQueryABattleWithoutTeams) {
    const FieldPtr field = Combats().field = NewBattle();
    field->PrepareCombat();
    field->SetAtkArmy({});
    ExpectAnswers("combat.combatmanager",
                  {{"it.field.m_tAtkTeam, it.field:CheckBattleEnd()", "nil true"},
                   {"it:RoundStart()", "nil"},
                   {"(function() it.field:BattleEnd() return it.field.m_nResult end)()", "0"}});
}

TEST_F(ArmyAnswers, ScriptsCanQueryTeamsAndTemplates) {
    Add<record::skill>({.tmplId = 63101, .exp = 100});
    Add<record::skill>({.tmplId = 63201, .exp = 100});
    Add<record::skill>({.tmplId = 63301, .exp = 40});
    Add<record::heroskill>({.heroId = 5, .pos = 1, .tmplId = 63301});
    SendChanges();
    ExpectAnswers(
        "combat.combatmanager",
        {{"it:BuildTeamInfo({heroInfo = {template = 311}}).heroInfo.template.tmplid", "311"},
         {"(function() local team = {heroInfo = {template = 311}} it:BuildTeamInfo(team) return team.heroInfo.template end)()",
          "311"},
         {"(function() local team = {heroInfo = {template = 311}} it:BuildTeamInfo(team, true) return "
          "team.heroInfo.template.tmplid end)()",
          "311"},
         {"it:PlayerLvMonsterHeroLv(11013, 0), it:PlayerLvMonsterHeroLv(11013, 3) > 0", "0 true"},
         {"(function() local team = it:BuildTeamInfo({heroInfo = {template = 311}}) it:ApplyPlayerLvMonster(team, 11013, 3) "
          "return team.heroInfo.level == it:PlayerLvMonsterHeroLv(11013, 3) end)()",
          "true"},
         {"it:GetSiegeBuffExist({}), it:GetInspireSkillCountSum({}), it:PopWatchCombat(1, 2, 3)", "0 0 nil"},
         {"(function() it:CacheBattleTeam({5}, {6}) local own, enemies = it:GetCachedBattleTeam() return own[1], enemies[1] "
          "end)()",
          "5 6"},
         {"(function() local tmpl = {params = {value = 'function(level) return level + 1 end'}} it:InitTemplate(tmpl) return "
          "tmpl.params.value(2) end)()",
          "3"},
         {"(function() local lines = 0 it:CheckCombatLogs(2, 2, {'a', 'b'}, {'a', 'c'}, function() lines = lines + 1 end) "
          "return lines end)()",
          "3"}});
    ExpectAnswers("buff.buffmanager",
                  {{"it:GetBuffTriggerTmpl(100011).tag, it:GetBuffTriggerTmpl(100011).id", "trigger 100011"},
                   {"it:GetBuffEffectTmpl(110007).tmplid, it:GetBuffEffectTmpl(1)", "110007 nil"}});
    ExpectAnswers("combatmap.combatmapmgr", {{"it:GetMapTemplate(1).rows, it:GetMapTemplate(-1)", "7 nil"}});
    ExpectAnswers("skill.skillmanager",
                  {{"#it:GetAvailableHeroSkill(), it:GetResearchHeroSkill()[1].exp", "2 40"},
                   {"it:GetAvailableHeroSkill(function(a, b) return a.tmplId > b.tmplId end)[1].id", "63201"},
                   {"it:GetHeroNewSkill(5), it:GetHeroSkillResearch(1, 1), it:GetHeroSkillExpTmpl(99, 1)",
                    "nil 0 nil"}});
    ExpectAnswers("soldier.soldiermanager", {{"(function() it.openIdx = 3 return it.openIdx end)()", "3"}});
}

TEST_F(ArmyAnswers, ScriptsCanQueryTheLands) {
    const auto& places = Maps().GetMapConfig(1)->build;
    const auto castle = std::ranges::find_if(places, [](const auto& place) {
        return Config<config::landplace>(place.second.id).buildingtype() == "playerfort";
    });
    ASSERT_NE(castle, places.end());
    const base::Vec2 gate = castle->second.position + castle->second.moveTarget;
    auto& map = Add<record::map>(
        {.mapId = 1, .posX = static_cast<int64_t>(gate.x) + 40, .posY = static_cast<int64_t>(gate.y)});
    Add<record::mapfog>({.areaId = 4, .fogval = 2});
    SendChanges();
    ExpectAnswers(
        "worldmap.mapmanager",
        {{"it:IsInCity(), it:GetFoodConsume(), it:GetMapExploreCfg(1) == it:GetDiscoveryInfo(1)",
          "true 1 true"},
         {"it:IsFogOpen(4, 2), it:IsFogOpen(4, 3), it:IsFogOpen(5, 1)", "true false false"},
         {"(function() it:OpenFog(4, 3) return it:IsFogOpen(4, 2), it:IsFogOpen(4, 3) end)()", "true true"},
         {"(function() it:PushBlinkPosition(3, 4) it:PushBlinkPosition(nil, nil, function() return 5 end) return "
          "it:PopBlinkPosition().y, it:PopBlinkPosition().x, it:PopBlinkPosition() end)()",
          "4 nil nil"}});
    map.Set({.posX = static_cast<int64_t>(gate.x) + 70});
    SendChanges();
    ExpectAnswers("worldmap.mapmanager", {{"it:IsInCity()", "false"}});
}
