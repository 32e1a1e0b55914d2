#include "app/views/campaignmap/mapscene.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/popup.h"
#include "app/controls/scenestack.h"
#include "app/controls/screenturn.h"
#include "app/controls/tab.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/base/features.h"
#include "app/views/campaignmap/campaignmap.h"
#include "app/views/campaignmap/uiwarcity.h"
#include "config/season.h"
#include "engine/engine.h"
#include "engine/placement.h"
#include "message/season.h"
#include "packages/mvc/viewresource.h"
#include "record/season.h"
#include "rules/tables/localization.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

constexpr const char *name = "campaignmap.mapscene", *season = "war.season.uiseason",
                     *terrain = "campaignmap/terrain.png";

const ViewClass warMapSceneView{
    name,
    {.layout = "ui/campaign_battle/map_main.csb",
     .autoLayout = true,
     .require = {"spritesheets/campaign.spritesheet", "spritesheets/campaignobs01.spritesheet", terrain,
                 "app.views.worldmap.ui.uimain#view", "app.views.city.uicitymainui#view",
                 "app.views.city.uicitymainuicurrency#view"}},
    Make<WarMapScene>};

}  // namespace

void WarMapScene::onCreate(CallArgs args) {
    onLeave = args[0].AsFunction();
    onShown = args[3].AsFunction();
    script::Table mapInfo = args[1].AsTable();
    if (!mapInfo) mapInfo = script::Table::New();
    while (ViewStack.size()) ViewStack.popView();
    ViewStack.pushView([onLeave = onLeave, mapInfo] { AppStatic->enterScene(name, onLeave, mapInfo); });

    ViewResLoader.LoadViewRes(*this, {terrain}, nullptr, nullptr);
    pictures = ThePictures().PicturesOfSheet("spritesheets/campaign.plist");
    mapView = AppStatic->createViewAs<CampaignMap>("campaignmap.campaignmap", nullptr, nullptr, mapInfo);
    nodeMap->AddChild(mapView);
    SetCampaignHooks();
    if (const script::Function created = args[2].AsFunction()) created();
    OfferGuidePlaces();
    AddBars();
    SetUpExits();
    banner.Start();
    teams.Start(*mapView);
    MoveOutOfCutout({teams.Root()}, ScreenEdge::Right);
    HoldScreen(*this);
    SetUpdate([this](double elapsed) { AfterEnter(elapsed); });
    orders.Start(*mapView);
}

// Gives the war model the functions that it calls while the map exists.
void WarMapScene::SetCampaignHooks() {
    Campaign().moveCameraToCity = WeakCallback([this](int64_t city, bool taps,
                                                      const CampaignCourse::ArrivalCallback& arrived) {
        mapView->MoveCameraToCity(
            city, {.tap = taps, .waits = true, .arrived = [arrived](UICampaignCity*, const ViewPtr& opened) {
                       if (arrived) arrived(opened);
                   }});
    });
    Campaign().showJewelTaken = WeakCallback([this](int64_t city, const std::string& taker, int64_t jewel) {
        if (auto* node = dynamic_cast<UIWarCity*>(mapView->GetCityView(city)))
            node->popJewelTaken(taker, jewel);
    });
    // The next war map can be created before this one is cleaned up. Its functions must then stay set.
    static WarMapScene* shown = nullptr;
    shown = this;
    OnCleanup([this] {
        if (shown != this) return;
        Campaign().moveCameraToCity = nullptr;
        Campaign().showJewelTaken = nullptr;
    });
}

void WarMapScene::AddBars() {
    constexpr int warMode = 3;
    const ViewPtr bars[] = {AppStatic->createView("city.uicitymainuicurrency", true),
                            AppStatic->createView("city.uicitymainui", true),
                            AppStatic->createView("worldmap.ui.uimain", warMode, mapView)};
    for (const ViewPtr& bar : bars) {
        nodeUi->AddChild(bar, bar == bars[0] ? 3 : 1);
        hiddenByMiniMap.push_back(bar);
    }
    for (const NodePtr& part : {nodeSideBar.Ptr(), banner.Root(), teams.Root(), NodePtr(btSeason.Ptr())})
        hiddenByMiniMap.push_back(part);
    nodeSideBar->AddChild(AppStatic->createView("campaignmap.uisidebar", mapView));
    OnCleanup([this] {  // other scenes reuse these bars
        for (const NodePtr& part : hiddenByMiniMap) part->SetVisible(true);
    });
}

// ---- exits

namespace {
void StopWatching() {
    TellServer(request::War_Leave());
    if (const auto player = OneRecord<record::warplayer>()) player->Set({.watching = 0});
}
}  // namespace

void WarMapScene::SetUpExits() {
    OnCleanup([] {  // runs however the player leaves: the server has to stop sending the map's records
        const std::string& next = scenestack.rootScene;
        if (next == "city.uicity" || next == "worldmap.mapscene") StopWatching();
    });
    btnEnterCity->OnClick([this] { Leave("city.uicity"); });
    btOutCity->OnClick([this] {
        if (!IsFuncOpen(GuideMgr::FuncDef_City)) return FloatMsg("请先完成【国王任务】", false);
        Leave("worldmap.mapscene");
    });
    btMinimap->OnClick([this] { _opencloseMiniMap(); });
    BindFeature(*btSeason, season);
    ShowExits();
}

void WarMapScene::ShowExits() {
    const KeepCurrent kept(*this, [this] { ShowExits(); });
    GrayNode(*btOutCity, !IsFuncOpen(GuideMgr::FuncDef_City));
    ShowDot(*btSeason, IsHaveDot(season));
}

void WarMapScene::Leave(const char* scene) {
    if (!onLeave) return void(AppStatic->enterScene(scene));
    StopWatching();
    onLeave();
}

void WarMapScene::_opencloseMiniMap() {
    if (const ViewPtr open = std::exchange(miniMapView, nullptr)) {
        open->RemoveFromParent();
    } else {
        miniMapView = AppStatic->createView("war.uiwarminimap", mapView,
                                            WeakCallback([this](CallArgs) { _opencloseMiniMap(); }));
        const Size screen = TheEngine().VisibleSize();
        miniMapView->SetPosition(screen.width / 2, screen.height / 2);
        nodeUi->AddChild(miniMapView, 4);
        HoldScreen(*miniMapView);
    }
    for (const NodePtr& part : hiddenByMiniMap) part->SetVisible(!miniMapView);
}

std::string WarMapScene::Music() const {
    return teams.haveTeamBusy ? "audio/music/worldmove.mp3" : "audio/music/world.mp3";
}

// ---- after the scene is shown

void WarMapScene::AfterEnter(double elapsed) {
    constexpr double pause = 0.3;
    if ((sinceEnter += elapsed) <= pause || !FindSceneView(name)) return;
    ClearUpdate();
    ReleaseScreen(*this);
    const config::warlevel level = War().GetWarCampaignLevelTmpl();
    const auto joiner = War().Joiner();
    if (level && level.worldLevel() != 1 && joiner && joiner->firstEnter() == 0) {
        ShowWhenScreenIsFree(ScreenPriority::News, *this, [] {
            OpenFeature("war.season.uiseasontargetnew");
            TellServer(request::War_Frist_OpenView());
        });
    }
    TutorialSteps().enterGuideWar();
    TutorialSteps().onCityChanged();
    TutorialSteps().watchPlay();
    if (onShown) onShown();
}

void WarMapScene::openSeasonUI(int64_t tab) {
    if (tab)
        OpenFeature(season, tab);
    else
        OpenFeature(season);
}

const script::Methods* WarMapScene::ScriptMethods() const {
    using script::Args;
    using script::Method;
    using script::Object;
    using script::Value;
    static const auto self = [](Object& scene) -> WarMapScene& { return dynamic_cast<WarMapScene&>(scene); };
    static const script::Methods methods{
        {{"mapView", script::Field<&WarMapScene::mapView>},
         {"miniMapView", script::Field<&WarMapScene::miniMapView>},
         {"haveTeamBusy", script::Field<&WarMapScene::HaveTeamBusy>},
         {"BGM", Method<&WarMapScene::Music>},
         {"gotoCity",
          [](Object& scene, Args args) {
              const script::Table words = args[2].AsTable();  // a text and its parameters
              std::vector<Value> filling;
              for (int i = 2; i <= words.Length(); ++i) filling.push_back(words[i]);
              self(scene).gotoCity(args[0].Int(), args[1].Int(),
                                   words ? localization.TranslateWithValues(words.Text(1), filling) : "");
          }},
         {"LeadTo", Method<&WarMapScene::LeadTo>},
         {"openSeasonUI", Method<&WarMapScene::openSeasonUI>},
         {"_opencloseMiniMap", Method<&WarMapScene::_opencloseMiniMap>},
         {"getCityView",
          [](Object& scene, Args args) {
              UICampaignCity* node = self(scene).mapView->GetCityView(args[0].Int());
              return node ? Value(node->Self()) : Value();
          }}},
        ViewBase::ScriptMethods()};
    return &methods;
}
