#include "designer/designersworld.h"

using DesignersHall = DesignersWorld;

TEST_F(DesignersHall, BuildingsStandWhereTheBoardHasThem) {
    Open("city.uihall");
    Step(1);
    Shot("hall_board");
    const auto middle = [this](const char* name) {
        const engine::Node& cell = Find(name);
        return cell.ToWorld({cell.GetSize().width / 2, cell.GetSize().height / 2});
    };
    const engine::Vec2 hall = middle("building_101"), drill = middle("building_107"),
                       other = middle("building_103");
    EXPECT_NEAR(hall.x - drill.x, 230, 1);
    EXPECT_NEAR(other.x - drill.x, 500, 1);
    EXPECT_NEAR(hall.y - drill.y, 200, 1);
    EXPECT_FALSE(Shows("building_102")) << "the board has no place for it";
    Tap("building_103");
    EXPECT_TRUE(Shows("city.uihallbuilding"));
}
