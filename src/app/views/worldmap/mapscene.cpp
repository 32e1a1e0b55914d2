#include "app/views/worldmap/mapscene.h"
#include "app/controls/askserver.h"

#include "app/controls/feedback.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/models/mapnews.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/cloudlayer.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/obstacle/treasuresight.h"
#include "app/views/worldmap/playernode.h"
#include "app/views/worldmap/ui/buildingpicture.h"
#include "app/views/worldmap/ui/hintcommonbuilding.h"
#include "base/files.h"
#include "config/lands.h"
#include "engine/engine.h"
#include "engine/panel.h"
#include "engine/tilemap.h"
#include "message/lands.h"
#include "packages/mvc/viewresource.h"
#include "record/world.h"
#include "rules/army/teammgr.h"
#include "rules/records/playerdatamgr.h"
#include "rules/tables/localization.h"
#include "rules/world/buildingmanager.h"
#include "rules/world/discovery.h"
#include "rules/world/guards.h"

using namespace engine;

namespace {

enum Layer { groundZ = 0, underZ = 4, thingsZ = 5, overZ = 6, fogZ = 10, cursorZ };

std::shared_ptr<TileMap> LoadGround(int64_t land) {
    return TileMap::Load("worldmap/tiledmap/" + std::to_string(land) + ".tmx");
}

std::vector<std::string> LandArt() {
    std::vector<std::string> art = MapSheets(Maps().GetMapID());
    const auto ground = LoadGround(Maps().GetMapID());
    for (const TileMapData::TileSet& tiles : ground->Data().sets)
        if (tiles.image.ends_with(".png") || tiles.image.ends_with(".jpg")) art.push_back(tiles.image);
    std::ranges::copy(HeroNode::FigureResources(), std::back_inserter(art));
    return art;
}

const ViewClass mapSceneView{
    "worldmap.mapscene",
    {.require = {"skeleton/ui/maptarget/above.skeleton", "worldmap/player.skeleton",
                 "skeleton/ui/maparrow.skeleton", "worldmap/cursor.skeleton",
                 "app.views.worldmap.ui.uimain#view", "app.views.city.uicitymainui#view",
                 "app.views.city.uicitymainuicurrency#view"},
     .requireMore = LandArt},
    Make<MapScene>};

}  // namespace

MapScene::~MapScene() = default;

void MapScene::onCreate(CallArgs) {
    m_nMapId = Maps().GetMapID();
    // The next statement throws if the map's file is missing, and the current scene stays. This tells the
    // player why.
    if (!WorldMapConfig::Exists(m_nMapId))
        ShowWhenScreenIsFree(ScreenPriority::News, [] { FloatMsg("功能暂未开启", false); });
    m_tMapConfig = Maps().GetMapConfig(m_nMapId);
    while (ViewStack.size()) ViewStack.popView();
    ViewStack.pushView([] { AppStatic->enterScene("worldmap.mapscene"); });
    ReportMapEntered();
    ViewResLoader.LoadViewRes(*this, LandArt(), nullptr, nullptr);  // kept loaded as long as the scene exists
    AddLayers();
    // Shows the map's name as soon as the doors are open, before everything else that waits for the screen.
    ShowWhenScreenIsFree(ScreenPriority::Alert, *this, [this] { ShowMapName(); });
    AddBars();
    PlaceCamera();
    RegisterGuidePlace(*this, "place", [this](int64_t building) {
        const bool awaitsTeams = !Teams().HaveTeamIdle() && !Buildings().IsBuildingOccupied(building);
        return awaitsTeams || NeedsSoldiersFor(building) ? GuidePlace{} : PlaceOf(building);
    });
    RegisterGuidePlace(*this, "spoils", [this](int64_t currency) {
        if (m_groundLayer->sprPlayer->IsWalking()) return GuidePlace{.show = [] {}};  // already on the way
        const int64_t weakest = WeakestPlaceWithDrop(m_nMapId, currency);
        return IsHardToTake(weakest) ? GuidePlace{} : PlaceOf(weakest);
    });
    ListenPlayerDataChange(*this, {"plot"}, [this] {
        if (!initAnima) Guides().Trigger();
    });
    MapNews().enterBuilding = WeakCallback([this](int64_t building) {
        m_groundLayer->OpenBuildingHint(building, [](ViewBase& hint) {
            if (auto* visit = dynamic_cast<HintCommonBuilding*>(&hint))
                visit->EnterBuilding();
            else
                HintBase::CloseHint();
        });
    });
    if (!OneRecord<record::map>())  // the record may arrive later
        ListenPlayerDataChange(*this, {"map"}, [this, isPlaced = false]() mutable {
            if (!std::exchange(isPlaced, true)) m_groundLayer->ResetPlayerPos();
        });
}

void MapScene::ReportMapEntered() {
    TellServer(request::Map_InCity{.inCity = false});
    PlayerDataMgr& data = GetManager<PlayerDataMgr>();
    if (const auto record = OneRecord<record::map>()) {
        data.PauseAutoNotify();
        record->Set({.inCity = 0});
        data.ResumeAutoNotify();
    }
}

std::string MapScene::SoundId() const {
    return m_tMapConfig->soundid.empty() ? std::to_string(m_nMapId) : m_tMapConfig->soundid;
}
std::string MapScene::Music() const { return m_tMapConfig ? "audio/music/map/" + SoundId() + ".mp3" : ""; }

// ---- layers and bars

void MapScene::AddLayers() {
    const Size size{m_tMapConfig->width, m_tMapConfig->height};
    auto map = New<Panel>();  // clips everything at the map's edges
    map->SetClipping(true);
    map->SetAnchor({0, 0});
    map->SetSize(size);
    m_nodeMap = map;
    AddChild(map);
    auto touched = New<Node>();
    AddChild(touched);
    camera = std::make_unique<MapCamera>(
        *map, *touched, Rect{0, 0, size.width, size.height},
        CameraOptions{.kind = MapKind::World,
                      .lowest = lowestScale,
                      .highest = highestScale,
                      .changed = [this](const CameraViewPort& now) { OnCameraMoved(now); },
                      .touched = [this] { m_groundLayer->sprPlayer->cameraFollow = false; }});

    auto ground = LoadGround(m_nMapId);
    ground->SetPosition(0, size.height - ground->GetSize().height);
    map->AddChild(ground, groundZ);
    downGroundNode = New<Node>();
    upGroundNode = New<Node>();
    map->AddChild(downGroundNode, underZ);
    map->AddChild(upGroundNode, overZ);
    m_groundLayer = New<GroundLayer>(*this);
    map->AddChild(m_groundLayer, thingsZ);
    m_groundLayer->createPlayer();
    m_groundLayer->registerTouch();
    m_cursor = SetSimpleSkeleton(*map, "worldmap/cursor");
    m_cursor->SetZ(cursorZ);  // above the fog, since taps into the fog are marked, too
    m_cursor->SetVisible(false);
    m_cloudLayer = New<CloudLayer>(*this);
    map->AddChild(m_cloudLayer, fogZ);
    treasures = std::make_unique<TreasureSight>(*m_groundLayer);
    ListenPlayerDataChange(*this, {"mapOpen"}, [this] { treasures->MarkOutdated(); });
}

void MapScene::AddBars() {
    const Size screen = TheEngine().VisibleSize();
    nodeWarning = New<Node>();
    nodeWarning->SetPosition(screen.width / 2, screen.height / 2);
    AddChild(nodeWarning);
    constexpr int mapMode = 1;
    AddChild(AppStatic->createView("city.uicitymainuicurrency"), 3);
    AddChild(AppStatic->createView("city.uicitymainui"), 1);
    AddChild(AppStatic->createView("worldmap.ui.uimain", mapMode, Self()), 1);
}

void MapScene::PlaceCamera() {
    const Vec2 player = m_groundLayer->sprPlayer->Position();
    camera->SetCameraViewPort({player, lowestScale}, true);
    openingLock_.emplace(*this);
    initAnima = true;
    camera->ZoomTo({player, usualScale}, [this] {
        initAnima = false;
        Campaign().SetUnderAttackWarning(*nodeWarning);
        openingLock_.reset();
    });
    SetUpdate([this](double elapsed) { treasures->Update(elapsed, camera->Current()); });
}

void MapScene::OnCameraMoved(const CameraViewPort& now) {
    m_groundLayer->ShowAreas(GroundLayer::AreasAround(now, TheEngine().VisibleSize()));
    m_groundLayer->CheckBuildings(now);
}

void MapScene::ShowMapName() {
    TutorialSteps().watchOver();
    const config::circle map = Maps().getTransferMap(m_nMapId);
    if (map) OpenFeature("worldmap.uimapname", map.name());
}

// ---- the cursor and the pointer

void MapScene::ShowCursor(Vec2 point, const std::string& animation, bool loop) {
    m_cursor->SetPosition(point);
    m_cursor->SetVisible(true);
    m_cursor->Play(animation, loop);
    m_cursor->SetCompleteHandler(loop ? Skeleton::Handler() : [this](const SkeletonEvent&) { HideCursor(); });
}

void MapScene::HideCursor() {
    m_cursor->Stop();
    m_cursor->SetVisible(false);
}

std::optional<Vec2> MapScene::PointerTarget() { return m_groundLayer->sprPlayer->ToWorld({}); }
void MapScene::GoToPointerTarget() {
    camera->MoveCameraViewPort({m_groundLayer->sprPlayer->Position(), camera->Current().scale},
                               m_groundLayer->goal.SetNextStage(nullptr), false);
}

// ---- for guides and tasks

void MapScene::OpenBuildingHint(int64_t building) {
    const BuildEntry* entry = m_tMapConfig->Building(building);
    if (!entry) return;
    // A building that has just come into sight is initialised through the same queue, so this runs after
    // that.
    const auto open = [&ground = *m_groundLayer, building] {
        DelayCallQueue(ground.goal.SetNextStage([&ground, building] { ground.OpenBuildingHint(building); }));
    };
    camera->MoveCameraViewPort({entry->position, camera->ViewAfterMotion().scale},
                               m_groundLayer->goal.SetNextStage(open));
}

void MapScene::gotoBuilding(int64_t id, const std::string& refusal) {
    Building* building = m_groundLayer->FindBuilding(id);
    const bool isReady = building && building->IsReady();
    if (!isReady && refusal.empty()) return OpenBuildingHint(id);  // far away, so it doesn't exist yet
    if (isReady) {
        PathFinder& finder = m_groundLayer->pathfinder;
        if (finder.FindPath(finder.NearestOpenPoint(m_groundLayer->sprPlayer->Position()),
                            building->MoveTarget(), id))
            return building->OpenHint(nullptr, true);
        ShowCursor(building->MoveTarget(), "TapErr");
    }
    if (!refusal.empty()) FloatMsg(refusal, false);
}

// Returns nothing if the way to the building is blocked, or while the marker walks.
GuidePlace MapScene::PlaceOf(int64_t id) {
    const BuildEntry* entry = m_tMapConfig->Building(id);
    if (!entry || initAnima || m_groundLayer->sprPlayer->IsWalking() ||
        !m_groundLayer->pathfinder.IsPosOpen(entry->position + entry->moveTarget, id))
        return {};
    const Building* building = m_groundLayer->FindBuilding(id);
    const NodePtr area = building ? building->TapArea() : nullptr;
    const float scale = camera->Current().scale;
    const CameraViewPort look{CameraTargetFor(entry->position, scale), scale};
    const bool isHidden = area && IsUnderBars(*area) && !camera->IsAt(look);
    return {isHidden ? nullptr : area, [this, look] { camera->MoveCameraViewPort(look); }};
}

void MapScene::SetPlayerTarget(const script::Table& point) {
    if (!point) return m_groundLayer->SetPlayerTarget({});
    if (const BuildEntry* building = m_tMapConfig->Building(point.Int("building")))
        return m_groundLayer->SetPlayerTarget(building->position);
    m_groundLayer->SetPlayerTarget(m_tMapConfig->EditorPointToMap(
        {static_cast<float>(point.Number("x")), static_cast<float>(point.Number("y"))}));
}

bool MapScene::HasPlayerTarget() const { return m_groundLayer->sprPlayer->m_playerTarget.has_value(); }
