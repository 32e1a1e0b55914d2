// Tests the rules for soldiers in a team, and how a team is filled automatically. The drill ground's level
// limits the number of soldier types in a team: see troops.lua.
#include "record/army.h"
#include "record/city.h"
#include "rules/army/formation.h"
#include "rules/city/citymgr.h"
#include "rules/army/teammgr.h"
#include "base/format.h"
#include "support/playerworld.h"

namespace {

constexpr int64_t footman = 1101, archer = 1102, gryphon = 1103, skeleton = 1201, dragon = 1501, titan = 1503;

struct FormationRules : PlayerWorld {
    // Creates a team, and a drill ground that allows this number of soldier types. The hero can lead `size`
    // soldiers per place.
    void Start(int64_t types) {
        Add<record::homebuilding>({.tmplId = 107, .level = City().GetTeamSoldierTmplLimitLv(types)});
        Add<record::hero>({.dataId = 5, .tmplId = 311, .level = 10});
        Add<record::team>({.dataId = 1, .pos = 1, .heroId = 5});
        Refresh();
        size = Teams().SlotCapacity(team);
        ASSERT_GT(size, 20);
    }
    void Stack(int64_t tmplId, int64_t level, int64_t amount) {
        Add<record::homesoldier>({.tmplId = tmplId, .level = level, .amount = amount});
    }
    void Troop(int place, int64_t tmplId, int64_t level, int64_t amount) {
        Add<record::teamsoldier>(
            {.teamId = 1, .pos = place, .tmplId = tmplId, .level = level, .amount = amount});
    }
    void Refresh() {
        SendChanges();
        team = GetRecord<record::team>(1);
        formation.LoadFromRecords();
    }
    // Lists the team's soldiers, such as "2:1101/3 x20 " for 20 soldiers of type 1101 and level 3 at place 2.
    std::string Troops() {
        std::string text;
        for (const auto& [place, troop] : formation.Of(team))
            text += base::Format("%d:%d/%d x%d ", place, troop.kind.tmplId, troop.kind.level, troop.amount);
        return text;
    }
    std::string Filled(const Formation::Plan& plan) {
        std::string text;
        for (const auto& [kind, place] : plan.additions)
            text += base::Format("%d/%d>%d ", kind.tmplId, kind.level, place);
        return text;
    }
    Formation formation;
    PtrTo<record::team> team;
    int64_t size = 0;
};

}  // namespace

TEST_F(FormationRules, SoldiersFillAPlaceUpToItsSize) {
    Start(3);
    Stack(footman, 3, 1000000);
    Stack(archer, 2, 5);
    Refresh();
    EXPECT_EQ(formation.WhyNotAdd(team, {footman, 3}, 1), "");
    formation.Add(team, {footman, 3}, 1);
    formation.Add(team, {archer, 2}, 2);
    EXPECT_EQ(Troops(), base::Format("1:1101/3 x%d 2:1102/2 x5 ", size));
    EXPECT_EQ(formation.AmountInReserve({footman, 3}), 1000000 - size);
    EXPECT_EQ(formation.AmountInReserve({archer, 2}), -1)
        << "a type whose soldiers have all gone into the team isn't in the reserve";
    EXPECT_EQ(formation.WhyNotAdd(team, {footman, 3}, 1), "无法再带更多的这个兵种了");

    formation.Move(team, 2, 5);
    formation.Move(team, 1, 5);
    EXPECT_EQ(Troops(), base::Format("1:1102/2 x5 5:1101/3 x%d ", size));
    formation.Remove(team, 5);
    formation.Remove(team, 1);
    EXPECT_EQ(Troops(), "");
    EXPECT_EQ(formation.AmountInReserve({footman, 3}), 1000000);
    EXPECT_EQ(formation.AmountInReserve({archer, 2}), 5);
}

TEST_F(FormationRules, SoldierTypesAreLimited) {
    Start(2);
    Troop(1, footman, 3, 10);
    Troop(3, archer, 3, 10);
    for (int64_t type : {footman, skeleton, dragon}) Stack(type, 3, 50);
    Stack(archer, 4, 50);
    Refresh();
    const struct {
        int64_t type, level;
        int place;
        const char* refusal;
    } cases[] = {
        {archer, 4, 3, "队伍中有同类型不同等级的兵"},
        {footman, 3, 2, "队伍已经满了"},
        {footman, 3, 1, ""},
        {skeleton, 3, 2, "您可上阵的兵种种类已满，请提升校场等级"},
        {skeleton, 3, 1, ""},  // replaces the footmen
        {gryphon, 3, 1, "尚未添加英雄"},
    };
    for (const auto& [type, level, place, refusal] : cases)
        EXPECT_EQ(formation.WhyNotAdd(team, {type, level}, place), refusal) << type << " at " << place;
    EXPECT_EQ(formation.PlaceUnlockLevels(team), (std::vector<int64_t>{0, City().GetTeamSoldierTmplLimitLv(3),
                                                                       0, City().GetTeamSoldierTmplLimitLv(4),
                                                                       City().GetTeamSoldierTmplLimitLv(5)}));
    formation.Add(team, {skeleton, 3}, 1);
    EXPECT_EQ(formation.AmountInReserve({footman, 3}), 60) << "replaced soldiers return to the reserve";
}

TEST_F(FormationRules, ATeamFillsItselfWithTheStrongest) {
    Start(4);
    Troop(2, footman, 3, 10);
    Stack(footman, 3, 5);
    Stack(archer, 1, 1000000);
    Stack(archer, 5, 1000000);
    Stack(skeleton, 2, 1000000);
    Stack(dragon, 9, 1000000);
    Stack(titan, 8, 1000000);
    Refresh();
    int64_t rare = Teams().RareTypeLimit(team);
    Formation::Plan plan = formation.PlanFillingTeam(team);
    EXPECT_EQ(plan.outcome, Formation::Outcome::Added);
    EXPECT_EQ(Filled(plan), rare == 0   ? "1101/3>2 1102/5>1 1201/2>3 "
                            : rare == 1 ? "1101/3>2 1501/9>1 1102/5>3 1201/2>4 "
                                        : "1101/3>2 1501/9>1 1503/8>3 1102/5>4 ");
    EXPECT_EQ(Filled(formation.PlanFillingStacks(team)), "1101/3>2 ");
}

TEST_F(FormationRules, AFullTeamIsDistinguishedFromALackOfSoldiers) {
    Start(2);
    Troop(1, footman, 3, size);
    Troop(2, archer, 3, size);
    Refresh();
    EXPECT_EQ(formation.PlanFillingTeam(team).outcome, Formation::Outcome::Full);
    formation.Remove(team, 1);
    EXPECT_EQ(Filled(formation.PlanFillingTeam(team)), "1101/3>1 ");
    Stack(footman, 4, 100);
    world.FindOne<record::teamsoldier>({.tmplId = footman})->Set({.amount = 3});
    Refresh();
    EXPECT_EQ(formation.PlanFillingTeam(team).outcome, Formation::Outcome::Lacking)
        << "soldiers of another level don't fill the team";
    Stack(footman, 3, 5);
    Refresh();
    EXPECT_EQ(formation.PlanFillingTeam(team).outcome, Formation::Outcome::Added);
}
