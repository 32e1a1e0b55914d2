// Members of screens that guides read, call and point at.
#include "app/models/guide/guidefilter.h"
#include "record/army.h"
#include "rules/army/combatteammgr.h"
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

TEST_F(ViewMembers, ExistInPanels) {
    Passes(Open("hero.uiherolist"), {"{btTab_2 = {isBright = {value = true}}}"});
    Passes(
        Open("hero.uiherotrain"),
        {"function(view) return view.heroTrain == nil and view.hero ~= view.heroAry[2] and view.heroAry[2].tmplId > 0 end",
         "function(view) return view.lyTrain:isVisible() ~= nil and not view.lyTraining:isVisible() end"});
    Passes(
        Open("hero.uihero"),
        {"function(view) for kind, slot in pairs(view.m_mainView.m_tabView.equips) do return slot:isVisible() end end"});
    Passes(Open("team.uiteam"), {"{btTab_2 = {isBright = {param = {}, value = true}}}"});
    Passes(Open("team.uiteamcreate", nullptr, OneRecord<record::team>(), 1),
           {"function(view) return view.nodeHeroInfo:isVisible() ~= nil end"});
    Passes(Open("soldier.uisoldierlist"),
           {"{btTab_1 = {isBright = {value = false}}}",
            "function(view) return view:getCellBySoldier(1101) and not view:getCellBySoldier(99) end"});
    Passes(Open("soldier.uisoldieruplv", OneRecord<record::soldier>()),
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

TEST_F(ViewMembers, ExistOnTheWarMap) {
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
    EXPECT_TRUE(RunUntil([&] { return capital(scene).IsTrue(); }));
}

// Records that tables from other sources check before they point at something.
TEST_F(ViewMembers, IncludeTheRecordsOfAView) {
    const std::string head = R"(function(view)
        local data = AppStatic:getManager("playerdata.playerdatamgr")
        local war = AppStatic:getManager("campaignmap.campaignmapmgr")
        local function capital()
            local player = data:GetPlayerDataOne("warjoiner", {warPlayerId = data.m_nPlayerID})
            return data:GetPlayerDataOne("warcountry", {countryId = player.countryId}).homeCity
        end
        )";
    const auto holds = [&](const script::Value& view, const std::string& text) {
        return Lua(head + text + "\nend").AsFunction()(view).IsTrue();
    };
    const std::string mayRefill = R"(
        local team = data:GetPlayerData("team", view.selectTeamId or 0)
        if not team then return false end
        local hero = data:GetPlayerData("hero", team.heroId)
        local most = AppStatic:getManager("hero.heromanager"):GetHeroAttrs(hero.dataId, hero.tmplId, hero.star, hero.level).soldiers
        for _, troop in pairs(data:GetPlayerDataAll("teamsoldier", {teamId = team.dataId})) do
            if troop.amount < most and data:GetPlayerDataOne("homesoldier", {tmplId = troop.tmplId, level = troop.level}) then return true end
        end
        return false)";
    const std::string freeSlot = R"(
        local free = {}
        for _, equip in pairs(data:GetPlayerDataAll("equip")) do
            local row = equip.heroId == 0 and AppStatic:getManager("item.itemmanager"):GetEquipTemplate(equip.tmplId)
            if row then free[row.type] = (free[row.type] or 0) + 1 end
        end
        for kind, slot in pairs(view.m_mainView.m_tabView.equips) do if (free[kind] or 0) > 0 then return slot end end)";
    ViewPtr hero = Open("hero.uihero");
    EXPECT_TRUE(holds(hero, freeSlot));
    hero->RemoveFromParent();

    Enter();
    const script::Value scene = FindSceneView("campaignmap.mapscene");
    const std::string barrier = R"(
        for _, other in ipairs(war.m_tMapConfig.cities[capital()].neibour) do
            local key = war:BuildPathKey(math.min(capital(), other), math.max(capital(), other))
            view.mapView:MoveCameraToPathBreak(key, false, false)
            if view.mapView.m_tUsedCity["campaignmap.uiwarpathbreak_" .. key] then return true end
        end)";
    const std::string plot = R"(
        local city = data:GetPlayerDataOne("warcity", {cityId = capital()})
        for _, row in ipairs(war:GetWarCityBuildingTmpls(capital(), false)) do
            local own = data:GetPlayerDataOne("warPrivateBuild", {warcityId = city.dataId, tmplId = row.tmplid})
            local levels = own and war:GetWarCityBuildingUpgradeTmpl(row.tmplid)
            if levels and levels[own.level or 1].cyType == 2 then
                view.mapView:MoveCameraToCitySub(row.tmplid, false, false)
                return true
            end
        end)";
    EXPECT_TRUE(RunUntil([&] { return holds(scene, barrier); }));
    EXPECT_TRUE(holds(scene, plot));

    AppStatic->enterScene("city.uicity");
    ASSERT_TRUE(RunUntil([&] { return Shows("city.uicity") && !scenestack.IsChanging(); }));
    const script::Value city = FindSceneView("city.uicity");
    EXPECT_TRUE(RunUntil([&] { return holds(city, "return view:IsFocusToBuilding(101, true)"); }));
    EXPECT_TRUE(holds(city, R"(local marker = view.buildUi[101].view
        return marker.collectStyle >= 1 and marker.collectView.collectContainer)"));

    const ViewPtr fight =
        Open("combat.uisingleprepare", script::Table::List({CombatTeams().GetTeamInfoByData(2)}));
    const auto troop = OneRecord<record::teamsoldier>({.teamId = fight->ScriptGet("selectTeamId").Int()});
    ASSERT_TRUE(troop);
    World().FindOrThrow<record::teamsoldier>({.dataId = troop->dataId()}).Set({.amount = 1});
    for (auto* reserve : World().All<record::homesoldier>()) World().Delete(*reserve);
    SyncWorld();
    EXPECT_FALSE(holds(fight, mayRefill));
    World().Add<record::homesoldier>({.tmplId = troop->tmplId(), .level = troop->level(), .amount = 9});
    SyncWorld();
    EXPECT_TRUE(holds(fight, mayRefill));
}
