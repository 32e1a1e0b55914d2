// Behaviour that looks odd but must stay as it is, because the game server computes every battle in the same
// way.
#include "battle/skill.h"
#include "config/skills.h"
#include "tests/battle/arena.h"

namespace battle {
namespace {

struct BattleSetup : BuffTest {
    using BuffTest::a, BuffTest::x, BuffTest::hero, BuffTest::field, BuffTest::tmpl;
    using BuffTest::Logged, BuffTest::MoveTo;
    void TestBody() override {}

    // Effects can correct a unit's values. Returns how many of the effects 1 and 2 correct the value `key`
    // when the unit attacks.
    double Entries(BuffOwner& of, const char* key) {
        CorrectionList* list = of.m_tSPCondition.corrections.Find(KeyOf(key), ROLE::ATK);
        return !list ? 0 : !!list->Find(1) + !!list->Find(2);
    }
};

}  // namespace

TEST(ServerContract, KeepsOddBehaviour) {
    struct Case {
        const char* what;
        std::map<int, std::string> effects;
        std::function<double(BattleSetup&)> result;
        double expected;
    };
    const std::string entry =
        "{type=8, tmplid=%d, params={optype='custom', opcustomtype='MagicNumber_Abs', "
        "role=%d, dmgtype=31, lifebase=-1, value=function() return 5 end}}";
    const Case cases[] = {
        {"all changes of one effect share one remembered amount",
         {{1,
           "{type=1, tmplid=1, params={stack=3, lifebase=100, addattrtype=1, addattrlist={"
           "{attrtype='attack', operate='absolute', value=function(level) return 10 * level end}, "
           "{attrtype='defence', operate='absolute', value=function(level) return 3 * level end}}}}"}},
         [](BattleSetup& s) {
             for (double level : {1, 2}) s.a->CreateBuff(*s.a, 1, level);
             return s.a->attributes[ATTR_TYPE::ATK];
         },
         50 + 10 + (20 - 3)},
        {"only one of several equal strikes in one frame counts",
         {{1, "{type=0, tmplid=1, params={type=1}}"}},
         [](BattleSetup& s) {
             s.MoveTo(*s.a, 5, 3), s.MoveTo(*s.x, 6, 3);
             const script::Table sword =
                 script::Evaluate("{id=1, usage={type=1}, bufflist={1}}", "").AsTable();
             const auto skill = std::make_shared<CombatSkill>(std::make_shared<SkillTmpl>(sword), *s.a, 1);
             for (int strike = 0; strike < 2; ++strike) skill->Hit(*s.x);
             return static_cast<double>(s.Logged("normal damage"));
         },
         1},
        {"a walking stack is already on the tile to which it walks",
         {},
         [](BattleSetup& s) {
             s.MoveTo(*s.a, 4, 3), s.MoveTo(*s.x, 6, 3);
             s.field.m_nFrameStatus = FRAME_STATUS::FIGHT;
             s.a->CheckActions();
             s.field.m_combatTimers.RunDueTimers(0);
             return static_cast<double>(s.a->GetSurroundSoldierAmount(2, 1));
         },
         1},
        {"every correction changes a spell without a school",
         {{1, base::Format(entry, 1, 1)},
          {3,
           "{type=16, tmplid=3, params={type=0, attrtype='magic', "
           "value=function(level, magic, num, owner, def, lv, grow, number) return number end}}"}},
         [](BattleSetup& s) {
             s.hero->CreateBuff(*s.hero, 1);
             s.x->CreateBuff(*s.hero, 3);
             return s.x->damageTaken.value_or(0);
         },
         32 + 5},
        {"summoning soldiers adds the target's corrections to those of the source",
         {{1, base::Format(entry, 1, 1)},
          {2, base::Format(entry, 2, 2)},
          {3,
           "{type=30, tmplid=3, params={templatelist={7}, initPos=3, countFunc=function() return 1 end}}"}},
         [](BattleSetup& s) {
             s.hero->CreateBuff(*s.hero, 1);
             s.a->CreateBuff(*s.a, 2);
             s.a->CreateBuff(*s.hero, 3);
             return s.Entries(*s.hero, "MagicNumber_Abs");
         },
         2},
    };
    for (const Case& c : cases) {
        BattleSetup stand;
        stand.tmpl->effects = c.effects;
        EXPECT_EQ(c.result(stand), c.expected) << c.what;
    }
}

}  // namespace battle
