// What guides read and call on screens: their steps test members, and point at them.
#include "app/models/guide/guidefilter.h"
#include "script/script.h"
#include "warmap/warmap.h"

namespace {

struct ViewMembers : WarMap {
    static script::Value Lua(const std::string& text) { return script::Evaluate(text, "test"); }
    void Passes(const ViewPtr& view, std::initializer_list<const char*> filters) {
        for (const char* filter : filters)
            EXPECT_TRUE(_checkGuideInfoMatch(view, Lua(filter))) << view->getName() << ": " << filter;
        view->RemoveFromParent();
        Step(0.3);
    }
};

}  // namespace

TEST_F(ViewMembers, OfPanels) {
    Passes(Open("hero.uiherolist"), {"{btTab_2 = {isBright = {value = true}}}"});
    Passes(
        Open("hero.uiherotrain"),
        {"function(view) return view.heroTrain == nil and view.hero ~= view.heroAry[2] and view.heroAry[2].tmplId > 0 end",
         "function(view) return view.lyTrain:isVisible() ~= nil and not view.lyTraining:isVisible() end"});
    Passes(
        Open("hero.uihero"),
        {"function(view) for kind, slot in pairs(view.m_mainView.m_tabView.equips) do return slot:isVisible() end end"});
    Passes(Open("team.uiteam"), {"{btTab_2 = {isBright = {param = {}, value = true}}}"});
    Passes(Open("team.uiteamcreate", nullptr, OneRecord("team"), 1),
           {"function(view) return view.nodeHeroInfo:isVisible() ~= nil end"});
    Passes(Open("soldier.uisoldierlist"),
           {"{btTab_1 = {isBright = {value = false}}}",
            "function(view) return view:getCellBySoldier(1101) and not view:getCellBySoldier(99) end"});
    Passes(Open("soldier.uisoldieruplv", OneRecord("soldier")),
           {"function(view) return view.btUpgrade:isVisible() ~= nil end"});
    Passes(Open("task.uitask"), {"function(view) return type(view.isHaveReward(view)) == 'boolean' end"});
    Passes(Open("war.season.uiseason"), {"{btTab_3 = {isBright = {param = {}, value = true}}}"});
    Passes(Open("war.country.uicountry"), {"{btTab_4 = {bt = {isVisible = {param = {}, value = true}}}}"});
    Passes(Open("war.uihintcitywar", 101), {"function(view) return view.Button[7]:isVisible() ~= nil end"});
    Passes(Open("war.uiwardispatchteam", 101, 1),
           {"{btDispatch = {isVisible = {param = {}, value = true}}}"});
    Passes(Open("war.uiwardispatchteamguide", 1),
           {"{btDispatch = {isVisible = {param = {}, value = true}}}"});
}

TEST_F(ViewMembers, OfTheWarsMap) {
    Enter();
    const script::Value scene = FindSceneView("campaignmap.mapscene");
    const script::Function capital = Lua(R"(function(scene)
        local data = AppStatic:getManager("playerdata.playerdatamgr")
        local player = data:GetPlayerDataOne("warjoiner", {warPlayerId = data.m_nPlayerID})
        local city = data:GetPlayerDataOne("warcountry", {countryId = player.countryId}).homeCity
        scene.mapView:MoveCameraToCity(city, false, false)
        local node = scene.mapView.m_tUsedCity["campaignmap.uiwarcity_" .. city]
        return node and (node.style ~= 1 or node.optView.btOpt[3]) and node
    end)")
                                         .AsFunction();
    EXPECT_TRUE(Until([&] { return capital(scene).Truth(); }));
}
