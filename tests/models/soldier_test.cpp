#include "config/soldiers.h"
#include "record/army.h"
#include "record/city.h"
#include "record/goods.h"
#include "record/player.h"
#include "record/season.h"
#include "rules/army/soldiermanager.h"

#include "app/models/autoadd.h"
#include "app/models/newsoldiers.h"
#include "rules/army/teammgr.h"
#include "rules/city/citymgr.h"
#include "rules/hero/heromanager.h"
#include "rules/tables/config.h"
#include "support/playerworld.h"

namespace {

using Lines = std::vector<std::string>;
struct SoldierTest : PlayerWorld {
    static constexpr int footman = 1101, archer = 1102, knight = 1104, dragon = 1501, titan = 1503;
    static constexpr int barracks = 106, drill = 107, recruiting = 127;
    int64_t Own(int tmplId, int level, int star = 0) {
        return Add<record::soldier>({.tmplId = tmplId, .level = level, .star = star}).id();
    }
    void Build(int id, int level) {
        Add<record::homebuilding>({.tmplId = id, .level = level, .refreshTime = noon - 1900});
    }
    int64_t Team(int pos, int heroTmpl, int level) {
        int64_t hero = Add<record::hero>({.tmplId = heroTmpl, .level = level}).id();
        return Add<record::team>({.pos = pos, .heroId = hero}).id();
    }
    void Slot(int64_t team, int pos, int tmplId, int level, int amount) {
        Add<record::teamsoldier>(
            {.teamId = team, .pos = pos, .tmplId = tmplId, .level = level, .amount = amount});
    }
    void Reserve(int tmplId, int level, int amount) {
        Add<record::homesoldier>({.tmplId = tmplId, .level = level, .amount = amount});
    }
};

}  // namespace

TEST_F(SoldierTest, StarsAndSchoolsRaiseAttributes) {
    AttributeMap plain = Soldiers().GetSoldierAttrs(footman, 0, 10, false);
    AttributeMap starred = Soldiers().GetSoldierAttrs(footman, 4, 10, false);
    const script::Table feats = Soldiers().GetSoldierTemplate(footman).feats();
    const double attack = feats.Sub(1).Number("attack"), damage = feats.Sub(4).Number("damage");
    EXPECT_TRUE(attack > 0 && damage > 0);
    EXPECT_EQ(starred["attack"], std::floor(plain["attack"] * (1000 + attack) / 1000));
    EXPECT_EQ(starred["dmgMin"], std::floor(plain["dmgMin"] * (1000 + damage) / 1000));
    EXPECT_EQ(starred["hp"], plain["hp"]);  // only the fifth star raises the hit points
    Build(111, 2);  // the school of ground soldiers, whose levels are added
    SendChanges();
    const script::Table lessons = Config("home/soldierschooltp1");
    EXPECT_EQ(Soldiers().GetSoldierAttrs(footman, 0, 10)["hp"],
              plain["hp"] + lessons.Sub(1).Number("hp") + lessons.Sub(2).Number("hp"));
    constexpr int school = CityMgr::BuildingFunc_SoldierSchoolTp1;
    constexpr int64_t endless = int64_t{1} << 53, top = 100;
    EXPECT_EQ(City().GetSoldierSchoolAttr(school, endless)["hp"],
              City().GetSoldierSchoolAttr(school, top)["hp"]);
    const script::Table levels = Config("soldierattrs", Soldiers().GetSoldierTemplate(footman).attrId());
    EXPECT_EQ(Soldiers().GetSoldierAttrs(footman, 0, 999, false)["hp"],
              levels.Sub(levels.Length()).Number("hp"));
}

TEST_F(SoldierTest, LevelsAreShownAsRanks) {
    EXPECT_EQ(Soldiers().GetSoldierLevelTag(footman, 1), "1");
    EXPECT_EQ(Soldiers().GetSoldierLevelTag(footman, 9), "3(+2)");
    EXPECT_EQ(Soldiers().GetSoldierLevelTag(footman, 99), "99");
    EXPECT_EQ(Soldiers().GetSoldierUpLvTmpl(footman, 9).lvSubTagAmt(), 4);
    EXPECT_EQ(Soldiers().GetFastTrainCostGold(61), 2);
    EXPECT_EQ(Soldiers().GetSoldierNeedBarrack(11), 4);
    EXPECT_EQ(Soldiers().GetSoldierNeedBarrack(99), -1);
    EXPECT_EQ(Soldiers().GetSoldierBuildLimit(0), 0);
    EXPECT_EQ(Soldiers().GetSoldierBuildLimit(99), Config<config::barracks>().Rows().back().buildAmount());
}

TEST_F(SoldierTest, StarsAndSharedEffectsGiveSkills) {
    int64_t own = Own(footman, 1, 2);
    Own(archer, 1, 1);
    SendChanges();
    size_t two = Soldiers().GetSoldierActiveSkills(footman, 2).size();
    EXPECT_GT(Soldiers().GetSoldierActiveSkills(footman, 5).size(), two);
    EXPECT_TRUE(Soldiers().CanSoldierUpgradeUniteSkill(GetRecord<record::soldier>(own)));
    Add<record::soldierUniteSkill>({.soldierId = own, .pos = 1, .level = 1});
    SendChanges();
    auto skills = Soldiers().GetSoldierActiveSkills(footman, 2);
    EXPECT_EQ(skills.size(), two + 1);
    EXPECT_TRUE(std::is_sorted(skills.begin(), skills.end()));
    // The skill needs three stars.
    EXPECT_FALSE(Soldiers().CanSoldierUpgradeUniteSkill(GetRecord<record::soldier>(own)));
    // The list includes soldier types that the player doesn't own.
    for (const script::Value entry : Soldiers().GetRaceSoldiers(SoldierManager::SpRace))
        for (const char* question : {"CanSoldierUpgrade", "CanSoldierUpgradeUniteSkill"})
            EXPECT_NO_THROW(Soldiers().ScriptCall(question, {&entry, 1})) << entry["tmplId"].Int();
    const SoldierManager::Condition missing = Soldiers().checkUniteSkillCondition(
        config::soldierskill(Soldiers().GetSoldierTemplate(footman).uniteSkills().Sub(1).Sub(2)));
    EXPECT_FALSE(missing.isMet);
    EXPECT_EQ(missing.soldier, archer);
    EXPECT_EQ(missing.star, 3);
}

TEST_F(SoldierTest, RecruitsArriveUntilTheRecruitingOfficeIsFull) {
    auto& type = world.FindOrThrow<record::soldier>({.dataId = Own(footman, 1)});
    type.Set({.preBuildAmt = 3});
    Config("home/recruit")
        .Set(1, script::Table::New({{"buildAmt", 4}, {"buildTime", 1800}, {"totalAmt", 60}}));
    Build(recruiting, 1);  // refreshed 1900 s ago
    SendChanges();
    EXPECT_EQ(Soldiers().GetSoldierPreBuildAmount(footman), 7);
    EXPECT_EQ(Soldiers().GetSoldierPreBuildAmount(archer), 0);
    type.Set({.preBuildTime = noon + 5000});  // in the future
    SendChanges();
    EXPECT_EQ(Soldiers().GetSoldierPreBuildAmount(footman), 3);
    type.Set({.preBuildTime = 0});
    SendChanges();
    SetTime(noon + 10 * 86400);
    EXPECT_EQ(Soldiers().GetSoldierPreBuildAmount(footman), 60);
}

TEST_F(SoldierTest, ListsShowOwnedTypesAndWhatTheBarracksAllow) {
    Build(barracks, 4);
    Own(archer, 7, 2);
    SendChanges();
    std::vector<int64_t> order;
    for (const auto& entry : Soldiers().GetRaceSoldiers(1)) order.push_back(entry.tmplId);
    std::vector<int64_t> expected{archer};
    for (const double type : Config("soldier/barracklv").Sub(1).Numbers())
        if (type != archer) expected.push_back(static_cast<int64_t>(type));
    EXPECT_EQ(order, expected);
    world.FindOrThrow<record::homebuilding>().Set({.level = 3});
    SendChanges();
    EXPECT_EQ(Soldiers().GetRaceSoldiers(1).size(), 2u);
}

TEST_F(SoldierTest, RedDotsDependOnMoneyBarracksAndTeams) {
    auto& player = Add<record::player>({.coin = 0});
    Own(footman, 1);
    Build(barracks, 1);
    SendChanges();
    player.Set({.coin = 100000, .wood = 100000});
    SendChanges();
    EXPECT_FALSE(Soldiers().HaveSoldierCanUpgrade());  // the type is in no team
    Slot(1, 1, footman, 1, 10);
    SendChanges();
    EXPECT_TRUE(Soldiers().HaveSoldierCanUpgrade());
    EXPECT_EQ(Soldiers().GetRaceHaveNewSoldiers(1), 1);
    EXPECT_EQ(Soldiers().GetRaceHaveNewSoldiers(2), 0);
    world.FindOrThrow<record::soldier>().Set({.level = 3});  // the highest level at these barracks
    SendChanges();
    EXPECT_FALSE(Soldiers().HaveSoldierCanUpgrade());
    EXPECT_FALSE(Soldiers().HaveSoldierUnlockRare());
    Add<record::item>({.tmplId = 3104, .stack = 20});
    SendChanges();
    EXPECT_TRUE(Soldiers().HaveSoldierUnlockRare());
    EXPECT_FALSE(Soldiers().HaveSoldierUnlockRare(2));
}

TEST_F(SoldierTest, NewTypesAreAnnouncedOneByOne) {
    Soldiers();
    Own(footman, 1);
    SendChanges();
    Reset();
    Own(archer, 1);
    Own(knight, 1);
    SendChanges();
    EXPECT_TRUE(TriggerNewSoldier());
    EXPECT_TRUE(TriggerNewSoldier());
    EXPECT_TRUE(TriggerNewSoldier().IsNil());
    EXPECT_EQ(TakeMessages(), (Lines{"view soldier.uinewsoldier", "view soldier.uinewsoldier"}));
}

TEST_F(SoldierTest, PowerCountsSoldiersAndHero) {
    int64_t team = Team(1, 111, 1);
    Slot(team, 1, footman, 1, 1000);
    SendChanges();
    double soldier = Soldiers().GetSoldierFightPower(1, 0);
    AttributeMap hero = Heroes().GetHeroAttrs(1, 111, 0, 1);
    double multiplier = 1 + (hero["attack"] + hero["defence"]) / 1000 + 1 + hero["magic"] / 500;
    EXPECT_EQ(Soldiers().GetTeamFightPower(team), std::floor(1000 * soldier * multiplier / 10));
    EXPECT_EQ(Soldiers().GetTotalFightPower(), Soldiers().GetTeamFightPower(team));

    // United skills at levels 1, 2 and 3 make a stack 1.17 times as strong. Without its hero a team has only
    // the power of its soldiers.
    int64_t type = Own(footman, 1);
    for (int level = 1; level <= 3; ++level)
        Add<record::soldierUniteSkill>({.soldierId = type, .pos = level, .level = level});
    world.Delete(world.FindOrThrow<record::hero>());
    world.FindOrThrow<record::team>().Set({.pos = 4});
    SendChanges();
    EXPECT_NEAR(Soldiers().GetTeamFightPower(team), 1000 * soldier * 1.17, 0.001);
    EXPECT_EQ(Soldiers().GetTotalFightPower(), 0);
}

TEST_F(SoldierTest, TalentsCountMatchingStacks) {
    int64_t team = Team(1, 513, 1);  // the talent favours humans; at level 1 it counts two stacks
    Slot(team, 1, 1201, 1, 100);
    SendChanges();
    double undead = Soldiers().GetTeamFightPower(team);
    for (int pos = 1; pos <= 3; ++pos) {
        for (auto* slot : world.All<record::teamsoldier>()) world.Delete(*slot);
        for (int p = 1; p <= pos; ++p) Slot(team, p, footman, 1, 300 / pos);
        SendChanges();
        EXPECT_NEAR(Soldiers().GetTeamFightPower(team) / undead / 3, 1 + 0.08 * std::min(pos, 2), 0.01);
    }
}

TEST_F(SoldierTest, ReserveFillsTeamsInTheirOrder) {
    Build(drill, 4);  // allows four types per team, one of them rare
    int64_t first = Team(1, 111, 1), second = Team(2, 111, 1);
    auto size = static_cast<int>(Heroes().GetHeroAttrs(1, 111, 0, 1)["soldiers"]);
    Slot(first, 1, footman, 3, size - 10);
    Reserve(footman, 3, 30);
    Reserve(footman, 1, 500);  // another level of a type that the team has
    Reserve(dragon, 1, 500);
    Reserve(titan, 1, 500);
    SendChanges();
    EXPECT_TRUE(Teams().HaveTeamAddSoldier());
    using Addition = TeamManager::Addition;
    auto plan = Teams().PlanAutoAdd(Teams().GetAllTeams());
    EXPECT_EQ(plan.outcome, Formation::Outcome::Added);
    EXPECT_EQ(
        plan.fills,
        (std::vector<Addition>{
            {first, footman, 3, 1}, {first, titan, 1, 2}, {second, titan, 1, 1}, {second, footman, 1, 2}}));
    const auto firstServed = [&](int64_t status) {
        world.FindOrThrow<record::team>({.dataId = first}).Set({.status = status});
        SendChanges();
        return Teams().PlanAutoAdd(Teams().GetAllTeams()).fills.front().teamId;
    };
    EXPECT_EQ(firstServed(TEAM_STATUS_WAR), first) << "a team that stands in a city is filled first";
    EXPECT_EQ(firstServed(TEAM_STATUS_GATHER), second) << "a team that gathers is filled last";
    EXPECT_EQ(Teams().PlanAutoAdd({GetRecord<record::team>(first)}).fills.size(), 2u);
    world.FindOrThrow<record::team>({.dataId = first}).Set({.status = 0});

    for (auto* stack : world.All<record::homesoldier>()) world.Delete(*stack);
    Reserve(titan, 1, 0);  // an empty stack
    Reserve(9999, 1, 100);  // a type of a newer server
    SendChanges();
    EXPECT_FALSE(Teams().HaveTeamAddSoldier());
    DoTeamAutoAdd(Teams().GetAllTeams());
    EXPECT_EQ(TakeMessages(), (Lines{"+当前没有后备兵力，请去兵营造兵"}));

    Slot(second, 1, footman, 3, size);
    const int64_t empty = Team(3, 111, 1);
    SendChanges();
    for (int64_t team : {second, empty}) {  // these lack no soldiers, though they have free places
        DoTeamAutoAdd({GetRecord<record::team>(team)});
        EXPECT_EQ(TakeMessages(), Lines{}) << team;
    }
}

TEST_F(SoldierTest, VeteransAreListedAndRevivalsStartAgainEachDay) {
    Own(footman, 5);
    int64_t team = Team(1, 111, 1);
    Slot(team, 1, footman, 2, 10);
    Reserve(footman, 4, 10);
    Reserve(archer, 1, 10);  // a type that isn't owned
    auto& member =
        Add<record::warjoiner>({.warPlayerId = 7, .reviveArmyAmt = 2, .transArmyRefreshTime = noon});
    SendChanges();
    auto veterans = Teams().GetAllVeteranSoldiers();
    ASSERT_EQ(veterans.size(), 2u);
    EXPECT_EQ(veterans[0].teamId, team);
    EXPECT_EQ(veterans[1].level, 4);
    EXPECT_TRUE(Teams().HavaSoldierCanUpgrade());
    EXPECT_EQ(Teams().GetReliveCost(61), 10);
    member.Set({.transArmyRefreshTime = noon - 86400});
    world.FindOrThrow<record::team>().Set({.status = 256});
    SendChanges();
    EXPECT_EQ(Teams().GetReliveCost(61), 0);
    EXPECT_TRUE(Teams().HaveTeamIdle());
}
