#include "battle/hex.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "battle/map.h"
#include "battle/soldier.h"
#include "config/fights.h"
#include "script/script.h"

namespace battle {

TEST(HexGrid, AddsRoundsAndDrawsLines) {
    EXPECT_EQ(hex_add({1, -3, 2}, {3, -7, 4}), Hex(4, -10, 6));
    EXPECT_EQ(hex_subtract({1, -3, 2}, {3, -7, 4}), Hex(-2, 4, -2));
    EXPECT_EQ(hex_direction(3), Hex(0, -1, 1));
    EXPECT_EQ(hex_neighbor({1, -2, 1}, 3), Hex(1, -3, 2));
    EXPECT_EQ(hex_diagonal_neighbor({1, -2, 1}, 4), Hex(-1, -1, 2));
    EXPECT_EQ(hex_distance({3, -7, 4}, {0, 0, 0}), 7);

    const Hex a(0, 0, 0), b(1, -1, 0);
    EXPECT_EQ(hex_round(hex_lerp(a, Hex(10, -20, 10), 0.5)), Hex(5, -10, 5));
    EXPECT_EQ(hex_round(hex_lerp(a, b, 0.499)), a);
    EXPECT_EQ(hex_round(hex_lerp(a, b, 0.501)), b);
    EXPECT_EQ(hex_round({0.3, -0.6, 0.3}), a);
    EXPECT_EQ(hex_round({0.3, -0.7, 0.4}), Hex(0, -1, 1));
    EXPECT_EQ(hex_linedraw(a, {1, -5, 4}),
              (std::vector<Hex>{{0, 0, 0}, {0, -1, 1}, {0, -2, 2}, {1, -3, 2}, {1, -4, 3}, {1, -5, 4}}));
    EXPECT_EQ(get_direction(a, {1, -5, 4}), 3);
    EXPECT_EQ(get_direction(b, b), 0);
    EXPECT_EQ(HexHash({1, 2, -3}), 0x9E3779FAu);
}

TEST(HexGrid, ConversionsAreReversible) {
    const Hex hex(3, 4, -7);
    for (const Orientation& orientation : {layout_flat, layout_pointy}) {
        const Layout layout{orientation, {10, 15}, {35, 71}};
        EXPECT_EQ(pixel_to_hex(layout, hex_to_pixel(layout, hex)), hex);
    }
    const OffsetCoord coord{1, -3};
    for (int offset : {EVEN, ODD}) {
        EXPECT_EQ(qoffset_to_cube(offset, qoffset_from_cube(offset, hex)), hex);
        EXPECT_EQ(roffset_to_cube(offset, roffset_from_cube(offset, hex)), hex);
        EXPECT_EQ(qoffset_from_cube(offset, qoffset_to_cube(offset, coord)), coord);
        EXPECT_EQ(roffset_from_cube(offset, roffset_to_cube(offset, coord)), coord);
    }
    EXPECT_EQ(qoffset_from_cube(EVEN, {1, 2, -3}), (OffsetCoord{1, 3}));
    EXPECT_EQ(qoffset_from_cube(ODD, {1, 2, -3}), (OffsetCoord{1, 2}));
    EXPECT_EQ(qoffset_to_cube(EVEN, {1, 3}), Hex(1, 2, -3));
    EXPECT_EQ(qoffset_to_cube(ODD, {1, 2}), Hex(1, 2, -3));
}

class Board : public testing::Test {
  protected:
    static MapTmplPtr Config(const std::string& obstacles) {
        return std::make_shared<CombatMapTmpl>(
            script::Evaluate("{id=1, cols=9, rows=7, hexsize={x=50,y=40}, obstacles={" + obstacles + "}}",
                             "map")
                .AsTable());
    }
    static HexTile& At(const CombatMap& map, int col, int row) {
        return *map.Tile(roffset_to_cube(EVEN, {col, row}));
    }
    CombatLog log;
    CombatSoldier soldier{SoldierInfo(), log}, other{SoldierInfo(), log};
};

TEST_F(Board, StartSlotsAreFoundByTheirPlace) {
    const CombatMap map(Config(""));
    EXPECT_EQ(map.Tiles().size(), 4u * 8 + 3 * 9);
    for (int slot = 1; slot <= static_cast<int>(MAP_INIT_POS.size()); ++slot)
        for (bool isDefend : {false, true}) {
            const Hex place = map.GetStartPosCoord(isDefend, slot);
            ASSERT_TRUE(map.Tile(place));
            EXPECT_EQ(map.GetInitPosByCoord(isDefend, hex_to_pixel(map.m_Layout, place)), slot);
        }
    EXPECT_EQ(map.GetInitPosByCoord(false, hex_to_pixel(map.m_Layout, roffset_to_cube(EVEN, {5, 3}))), 0);
}

TEST_F(Board, TheCheapestWayGoesAroundObstaclesAndUnits) {
    // A wall in column 4 that is open in its last row.
    std::string wall;
    for (int row = 0; row < 6; ++row) {
        const Hex hex = roffset_to_cube(EVEN, {4, row});
        wall += base::Format("{hex={q=%d,r=%d,s=%d}, cost=-1, flycost=10},", hex.q, hex.r, hex.s);
    }
    CombatMap map(Config(wall));
    const HexTile *from = &At(map, 2, 3), &to = At(map, 6, 3);
    EXPECT_EQ(map.FindNextStep(*from, to, true), &At(map, 3, 3));
    int steps = 0;
    bool passedTheGap = false;
    while (const HexTile* next = map.FindNextStep(*from, to, false)) {
        from = next;
        passedTheGap = passedTheGap || roffset_from_cube(EVEN, from->m_tCoord).row == 6;
        ASSERT_LT(++steps, 20);
    }
    EXPECT_TRUE(passedTheGap);
    EXPECT_EQ(hex_distance(from->m_tCoord, to.m_tCoord), 1);

    // A unit in the gap blocks the path until it leaves.
    HexTile& gap = At(map, 4, 6);
    ASSERT_TRUE(gap.SetSoldier(&soldier));
    EXPECT_FALSE(map.FindNextStep(At(map, 2, 3), to, false));
    ASSERT_TRUE(At(map, 8, 1).SetSoldier(&soldier));
    EXPECT_FALSE(gap.m_tSoldier);
    EXPECT_TRUE(map.FindNextStep(At(map, 2, 3), to, false));
}

TEST_F(Board, ATileHoldsOneUnit) {
    CombatMap map(Config(""));
    HexTile& tile = At(map, 2, 2);
    ASSERT_TRUE(tile.SetSoldier(&soldier));
    std::vector<base::Harm> harms;
    base::SetErrorHook([&](const std::string&, base::Harm harm) { harms.push_back(harm); });
    EXPECT_FALSE(tile.SetSoldier(&other));
    base::SetErrorHook(nullptr);
    EXPECT_EQ(harms, std::vector{base::Harm::None})
        << "the error has no consequences, since a skill may end beside crowded tiles";
    EXPECT_EQ(tile.m_tSoldier, &soldier);
    EXPECT_FALSE(other.tile);
}

}  // namespace battle
