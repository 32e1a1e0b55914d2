#include "app/controls/app.h"
#include "app/controls/hintbase.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/portraitutil.h"
#include "app/controls/viewstack.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "base/log.h"
#include "engine/button.h"
#include "engine/engine.h"
#include "engine/standin.h"
#include "record/world.h"
#include "rules/records/records.h"
#include "script/points.h"

using namespace engine;

namespace {

// A menu on the world map with buttons for screens under development.
class MainMenu final : public ViewBase {
    Member<Button> btnskill{*this, "btnskill"}, btnsoldier{*this, "btnsoldier"}, btnteam{*this, "btnteam"},
        btncity{*this, "btncity"};
    std::shared_ptr<RadialProgress> m_progressFood;
    std::weak_ptr<MapScene> m_mapScene;
    // The player's position before a reset. As soon as the record has another one, the marker is moved to it.
    script::Table m_mapPosBeforeReset;
    bool m_bResetPlayerPos = false;

    void onCreate(CallArgs) override {
        auto &btnHome = FindPart<Button>(*getResourceNode(), "btn_home"),
             &btnHero = FindPart<Button>(*getResourceNode(), "Button_1");
        btnHome.OnClick([] {
            printInfo("building hint test");
            const script::Table drop = script::Table::New({{"droptype", 1}, {"dropparam", 1}, {"style", 1}});
            const Size screen = TheEngine().VisibleSize();
            AppStatic->createViewAs<HintBase>("worldmap.ui.hinttreasure", script::Table::List({drop}), [] {})
                ->ShowHint({screen.width / 2, screen.height / 2});
        });
        const std::pair<Button&, const char*> ways[] = {{btnHero, "hero.uihero"},
                                                        {*btnskill, "academy.academyscene"},
                                                        {*btnsoldier, "soldier.uisoldierlist"},
                                                        {*btnteam, "team.uiteam"},
                                                        {*btncity, "city.uicity"}};
        for (const auto& [button, scene] : ways)
            button.OnClick([scene = scene] {
                ViewStack.pushView([] { AppStatic->enterScene("worldmap.mapscene"); });
                AppStatic->enterScene(scene);
            });
        m_progressFood = CreateRadialProgress(FindPart<Image>(btnHero, "sprite_progress_move"));
        UpdateData();
    }

    void UpdateData() {
        const KeepCurrent kept(*this, [this] { UpdateData(); });
        constexpr float full = 10000;
        const auto map = OneRecord<record::map>();
        m_progressFood->SetPercentage(
            std::clamp(static_cast<float>(map ? map->food() : 0) * 100 / full, 0.f, 100.f));
        if (!m_bResetPlayerPos || Maps().GetPlayerPos() == script::ReadPoint(m_mapPosBeforeReset)) return;
        m_bResetPlayerPos = false;
        CallLater([scene = m_mapScene] {
            if (const auto shown = scene.lock()) shown->m_groundLayer->ResetPlayerPos();
        });
    }

    void initByMap(const script::Value& scene) { m_mapScene = scene.As<MapScene>(); }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"initByMap", script::Method<&MainMenu::initByMap>},
             {"UpdateData", script::Method<&MainMenu::UpdateData>},
             {"m_bResetPlayerPos", script::Variable<&MainMenu::m_bResetPlayerPos>},
             {"m_mapPosBeforeReset", script::Variable<&MainMenu::m_mapPosBeforeReset>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass mainMenuView{
    "worldmap.mainmenu", {.layout = "ui/mainmenu.csb", .autoLayout = true}, Make<MainMenu>};

}  // namespace
