// Checks that players can beat the guards of each land with what they have when they get there, but not much
// earlier.
#include "base/files.h"
#include "config/lands.h"
#include "record/army.h"
#include "record/city.h"
#include "record/player.h"
#include "rules/army/battlefields.h"
#include "rules/army/combatmapmgr.h"
#include "rules/army/combatteammgr.h"
#include "rules/city/citymgr.h"
#include "rules/tables/config.h"
#include "rules/tables/logicglobaldef.h"
#include "script/script.h"
#include "worldmap/mapworld.h"

namespace {

const auto lands = static_cast<int64_t>(base::TheFiles().List("config/worldmap/reach").size());
// Returns the player's level when they reach guards of this level. The first land lasts until the second or
// third day. After that, players' levels rise half as fast as those of the guards (docs/pace.md).
int64_t LordFor(int64_t guard) { return guard < 4 ? guard : 16 + guard * 11 / 20; }

struct Guards : MapWorld {
    // Grows a player as normal play does, without hurry in training soldiers. The city keeps up with the
    // level, and the heroes join the fights.
    void RaiseToLevel(int64_t level) {
        RaiseToLevel(level, level <= 20 ? std::max<int64_t>(1, level / 2)
                                        : std::min<int64_t>(75, 10 + (level - 20) * 2));
    }
    void RaiseToLevel(int64_t level, int64_t soldiers) {
        for (const char* tag :
             {"player", "homebuilding", "soldier", "hero", "heroskill", "team", "teamsoldier"})
            for (dev::Row* row : world.All(tag)) world.Delete(*row);
        const int64_t hall = std::min<int64_t>(10, 1 + (level - 1) / 3), later = hall < 4 ? 0 : hall - 1;
        Add<record::player>({.level = level});
        for (int64_t building : {101, 102, 106, 107})
            Add<record::homebuilding>({.tmplId = building, .level = hall});
        for (int64_t building : {104, 105, 109, 110, 111, 112, 113})
            Add<record::homebuilding>({.tmplId = building, .level = later});
        SendChanges();
        const int64_t types[] = {1101, 1102, 1103, 1201, 1402}, leaders[] = {13, 14, 21},
                      quality = level < 18   ? 300
                                : level < 45 ? 400
                                             : 500;
        for (int64_t type : types)
            Add<record::soldier>({.tmplId = type, .level = soldiers, .star = soldiers / 15});
        teams.clear();
        for (int64_t pos = 1; pos <= std::min<int64_t>(3, City().GetMaxTeam()); ++pos) {
            const int64_t hero = Add<record::hero>({.tmplId = quality + leaders[pos - 1],
                                                    .level = level,
                                                    .star = std::min<int64_t>(4, level / 12)})
                                     .id();
            if (level >= 8)
                Add<record::heroskill>({.heroId = hero, .pos = 1, .tmplId = 63100 + pos, .level = level / 5});
            const int64_t team = Add<record::team>({.pos = pos, .heroId = hero}).id();
            teams.push_back(team);
            for (int64_t place = 1; place <= City().GetTeamSoldierTmplLimit(); ++place)
                Add<record::teamsoldier>({.teamId = team,
                                          .pos = place,
                                          .tmplId = types[place - 1],
                                          .level = soldiers,
                                          .amount = 1});
        }
        SendChanges();
    }

    // Returns whether most of three fights are won, since luck plays a part.
    bool Beats(int64_t monster) {
        int won = 0;
        for (uint32_t seed = 3; seed <= 5; ++seed) won += Beats(monster, seed);
        return won > 1;
    }
    bool Beats(int64_t monster, uint32_t seed) {
        TeamInfoList own;
        for (int64_t team : teams) FillAllStacks(own.emplace_back(CombatTeams().GetTeamInfoByData(team)));
        return Fight(monster, own, seed)->m_nResult == battle::RESULT::WIN;
    }
    static FieldPtr Fight(int64_t monster, const TeamInfoList& own, uint32_t seed) {
        const script::Table row = CombatTeams().GetMonsterTemplate(monster);
        TeamInfoList enemies;
        for (const char* team : {"team1", "team2", "team3"})
            if (row.Int(team) > 0) enemies.push_back(CombatTeams().GetTeamInfoByTmpl(row.Int(team)));
        const FieldPtr field =
            Battles().NewField({.map = CombatMaps().GetMapTemplate(static_cast<int>(row.Int("fieldId"))),
                                .seed = seed,
                                .maxTime = LogicGlobalDef.Number("Combat_RoundTime"),
                                .attack = Battles().Read(own),
                                .defence = Battles().Read(enemies)});
        field->FightToTheEnd();
        return field;
    }
    // Returns the percentage of soldiers left, for `count` footmen and `count` archers that start on these
    // slots.
    static double Left(int64_t monster, int count, int footmen, int archers) {
        constexpr int fights = 20;
        const std::string team = base::Format(
            "{hero={tmplId=311,level=3},soldiers={{tmplId=1101,count=%d,initpos=%d},{tmplId=1102,count=%d,initpos=%d}}}",
            count, footmen, count, archers);
        double left = 0;
        for (uint32_t seed = 1; seed <= fights; ++seed) {
            const FieldPtr field =
                Fight(monster, {CombatTeams().GetTeamInfoByTmpl(script::Evaluate(team, "team"))}, seed);
            for (const battle::SoldierPtr& stack : field->m_tAtkArmy->m_tTeamList.front()->m_tSoldiers)
                left += stack->count;
        }
        return 100 * left / (2 * count * fights);
    }

    using Post = std::pair<int64_t, int64_t>;
    // Returns the land's weakest outpost, and that of its ruler, as {level, monster}.
    static std::pair<Post, Post> Posts(int64_t land) {
        std::vector<Post> posts;
        for (const config::reach& place : ConfigList<config::reach>(land).Rows()) {
            const auto building = Config<config::landplace>(place.buildId());
            const int64_t monster = building.monsterId();
            if (building.buildingtype() == "outpost")
                posts.push_back({CombatTeams().GetMonsterTemplate(monster).level(), monster});
        }
        const auto [first, last] = std::ranges::minmax_element(posts);
        return {*first, *last};
    }

    std::vector<int64_t> teams;
};

}  // namespace

TEST_F(Guards, AreBeatenInTheOrderOfTheLands) {
    for (int64_t land = 1; land <= lands; ++land) {
        const auto [first, ruler] = Posts(land);
        RaiseToLevel(LordFor(first.first));
        EXPECT_TRUE(Beats(first.second)) << "a new arrival must beat the guards in land " << land;
        const int64_t next = std::min(lands, land + 5);
        if (next > land)
            EXPECT_FALSE(Beats(Posts(next).second.second))
                << "the ruler of land " << next << " must be too strong for a new arrival in land " << land;
        RaiseToLevel(LordFor(ruler.first));
        EXPECT_TRUE(Beats(ruler.second)) << "the player must beat the ruler of land " << land;
        const int64_t top = 10000 * land + 4020;
        const int64_t lord = std::min<int64_t>(60, LordFor(CombatTeams().GetMonsterTemplate(top).level()));
        land < lands ? RaiseToLevel(lord)
                     : RaiseToLevel(lord, 75);  // the very last one requires the best soldiers
        EXPECT_TRUE(Beats(top)) << "the player must beat the last stage of land " << land << "'s tower";
    }
}

// A new player's soldiers stand on slots 1 and 2 until they are moved.
TEST_F(Guards, AreEasierToBeatWithAGoodFormation) {
    struct Row {
        int64_t monster;
        int soldiers, footmen, archers;
    };
    for (const Row& row : {Row{11002, 85, 2, 1}, {11003, 90, 2, 1}, {12021, 105, 2, 1}, {12061, 105, 2, 7}}) {
        const double careless = Left(row.monster, row.soldiers, 1, 2),
                     good = Left(row.monster, row.soldiers, row.footmen, row.archers);
        EXPECT_GT(careless, 60) << row.monster;
        EXPECT_LT(100 - good, 0.65 * (100 - careless)) << row.monster;
    }
}
