// Tests the war map as the scripts of guides, tasks and stories use it.
#include "script/script.h"
#include "warmap/warmap.h"

namespace {

struct MapScript : WarMap {
    std::string Told(const std::string& text) {
        const std::string whole = text.find("return") == std::string::npos ? "return " + text : text;
        return script::Evaluate("function(map) " + whole + " end", text).AsFunction()(Map().Self()).Text();
    }
};

TEST_F(MapScript, ScriptsReadTheMapAndWaitForItsCities) {
    Enter();
    const std::pair<const char*, const char*> cases[] = {
        {"map.m_tUsedCity['campaignmap.uiwarcity_1'].cityConfig == map.m_tMapConfig.cities[1]", "true"},
        {"map.mapView.m_curViewPort.pos.x > 0 and map.mapView.m_curViewPort.scale <= 1", "true"},
        {"map:setNodeCityReadyCallback('campaignmap.uiwarcity_1', function(node) map.seen = node.cityConfig.tmplid end) "
         "map:triggerNodeCityReadyCallback('campaignmap.uiwarcity_1', map.m_tUsedCity['campaignmap.uiwarcity_1']) "
         "return map.seen",
         "1"},
        {"map.m_tUsedCity['campaignmap.uiwarcity_2']", "nil"},
        {"map:setNodeCityReadyCallback('campaignmap.uiwarcity_2', function(node) map.seen = node.cityConfig.tmplid end) "
         "local far = map.m_tMapConfig.cities[2].pos map:MoveCamera(far.x, far.y) return map.seen",
         "1"}};
    for (const auto& [text, expected] : cases) EXPECT_EQ(Told(text), expected) << text;
    EXPECT_TRUE(RunUntil([&] { return Told("map.seen") == "2"; }));
    Told("map.m_tUsedCity['campaignmap.uiwarcity_2']:onTouch()");
    EXPECT_TRUE(RunUntil([&] { return Shows("war.uihintcitywar"); }));
}

}  // namespace
