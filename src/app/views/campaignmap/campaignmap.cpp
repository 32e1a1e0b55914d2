#include "app/views/campaignmap/campaignmap.h"

#include "app/controls/arearange.h"
#include "app/controls/askserver.h"
#include "app/controls/listening.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/views/campaignmap/armylayer.h"
#include "app/views/campaignmap/barriershow.h"
#include "app/views/campaignmap/citynodes.h"
#include "app/views/campaignmap/raidlines.h"
#include "app/views/campaignmap/warclouds.h"
#include "app/views/campaignmap/warground.h"
#include "base/files.h"
#include "base/mismatch.h"
#include "engine/picture.h"
#include "message/warmap.h"
#include "record/warmap.h"
#include "rules/tables/logicglobaldef.h"
#include "rules/war/campaignmapmgr.h"
#include "rules/war/guidewarmgr.h"

using namespace engine;

namespace {

constexpr float lowestScale = 0.2f, highestScale = 1;

const ViewClass campaignMapView{
    "campaignmap.campaignmap",
    {.resources = {{"campaign", "spritesheet", "spritesheets/campaign.plist",
                    "spritesheets/campaign.pvr.ccz"},
                   {"campaignobs01", "spritesheet", "spritesheets/campaignobs01.plist",
                    "spritesheets/campaignobs01.pvr.ccz"}},
     .loadDirect = true},
    Make<CampaignMap>};

}  // namespace

CampaignMap::CampaignMap() = default;
CampaignMap::~CampaignMap() = default;

void CampaignMap::onCreate(CallArgs args) {
    mapInfo = args[2].AsTable();
    if (!mapInfo) mapInfo = script::Table::New();
    m_tMapConfig = War().Map();
    if (!m_tMapConfig) throw base::Mismatch("the country war has no map now");
    for (const char* more : {"spritesheets/campaignobs02.plist", "spritesheets/campaignobs03.plist"})
        if (base::TheFiles().Exists(more)) ThePictures().LoadSheet(more);
    HoldScreen(*this);  // blocks guides and news until the first cities are shown
    AddLayers();
    ground = std::make_unique<WarGround>(*nodeMap->Children().front(), m_tMapConfig->id);
    clouds = std::make_unique<WarClouds>(*nodeCloud, m_tMapConfig);
    nodes = std::make_unique<CityNodes>(*this);
    armies = std::make_unique<ArmyLayer>(*this, args[0].As<Node>());
    raids = std::make_unique<RaidLines>(*this);
    barriers = std::make_unique<BarrierShow>(*this);
    PlaceCamera();
    nodes->ListenToRecords();
    armies->Refresh();
    ListenPlayerDataChange(*this, {"warpathbreak"}, [this] { onUpdatePathBreak(); });
    ListenPlayerDataChange(*this, {"warjoiner", "warcountry"}, [this] { CenterOnCapital(); });
    SetUpdate([this](double elapsed) { Update(elapsed); });
}

void CampaignMap::AddLayers() {
    auto touched = New<Node>();
    AddChild(touched);
    nodeMap = New<Node>();
    nodeMap->SetAnchor({0, 0});
    AddChild(nodeMap);
    const auto layer = [](Node& parent, int z) {
        auto node = New<Node>();
        parent.AddChild(node, z);
        return node;
    };
    layer(*nodeMap, 0);  // ground
    const NodePtr cities = layer(*nodeMap, 1);
    nodeBg = layer(*cities, 1);
    nodeUi = layer(*cities, 2);
    nodeTxt = layer(*cities, 3);
    nodeLine = layer(*nodeMap, 2);
    nodeArmy = layer(*nodeMap, 3);
    nodeCityUi = layer(*nodeMap, 4);
    nodeCloud = layer(*nodeMap, 5);
    nodeCloud->SetCascadeOpacity(true);
    const NodePtr warning = layer(*this, 0);
    const Size screen = TheEngine().VisibleSize();
    warning->SetPosition(screen.width / 2, screen.height / 2);
    Campaign().SetUnderAttackWarning(*warning);

    mapView = std::make_unique<MapCamera>(
        *nodeMap, *touched, Rect{0, 0, m_tMapConfig->width, m_tMapConfig->height},
        CameraOptions{.kind = MapKind::War,
                      .lowest = lowestScale,
                      .highest = highestScale,
                      .changed = [this](const CameraViewPort& now) { UpdateViewPort(mapView->FixPos(now)); },
                      .clicked = [] { DispatchPlayerDataChange(CampaignCourse::CLOSEOPTVIEW); }});
}

// ---- the camera

std::optional<Vec2> CampaignMap::CapitalPosition() const {
    const WarMapConfig::City* home = m_tMapConfig->Find(War().GetPlayerHomeCityIdNew());
    return home ? std::optional(home->pos) : std::nullopt;
}

void CampaignMap::PlaceCamera() {
    const script::Table last = mapInfo.Sub("viewPort");
    CameraViewPort start;
    if (const script::Table pos = last.Sub("pos"))
        start = {{static_cast<float>(pos.Number("x")), static_cast<float>(pos.Number("y"))},
                 static_cast<float>(last.Number("scale"))};
    else
        start = {CapitalPosition().value_or(Vec2{}),
                 static_cast<float>(LogicGlobalDef.Number("Default_Warmap_Scale"))};
    knowsHome = CapitalPosition().has_value();
    mapView->SetCameraViewPort(start, true);
}

// Moves the camera to the capital once it is known. Its records may arrive after those of the season.
void CampaignMap::CenterOnCapital() {
    if (knowsHome || !CapitalPosition()) return;
    knowsHome = true;
    mapView->SetCameraViewPort({*CapitalPosition(), mapView->Current().scale}, true);
    nodes->FindRaidSites();
    onUpdatePathBreak();
}

void CampaignMap::UpdateViewPort(const CameraViewPort& now) {
    const Rect shown = VisibleMapArea(now), former = std::exchange(curViewRect, shown);
    if (shown == former) return;
    isRectDirty = true;
    ground->ShowAreas(AreaRange::Covering(shown, WarGround::areaSize));
    const AreaRange before =
                        former.width > 0 ? AreaRange::Covering(former, WarMapConfig::areaSize) : AreaRange(),
                    after = AreaRange::Covering(shown, WarMapConfig::areaSize);
    const auto show = [this](bool isShown) {
        return [this, isShown](int x, int y) {
            const auto area = m_tMapConfig->areas.find({x, y});
            if (area == m_tMapConfig->areas.end()) return;
            nodes->ShowArea(area->second, isShown);
            clouds->ShowArea(area->second, isShown);
        };
    };
    before.ForEachOutside(after, show(false));
    after.ForEachOutside(before, show(true));
    if (shown.width != former.width || shown.height != former.height) {
        nodes->UpdateScale(now.scale);
        armies->UpdateScale(now.scale);
    }
}

void CampaignMap::MoveCamera(Vec2 place, bool animate) { FlyTo({place, mapView->Current().scale}, animate); }

void CampaignMap::FlyTo(const CameraViewPort& look, bool animate, std::function<void()> arrived) {
    mapView->MoveCameraViewPort(look, goal.SetNextStage(std::move(arrived)), animate);
}

void CampaignMap::VisitPlace(const WarPlace* place, CameraMoveOptions visit) {
    if (!place) return;
    nodes->ClearReadyCallbacks();
    FlyTo({place->pos, mapView->Current().scale}, visit.animate,
          [this, place, visit] { FinishVisit(*place, visit); });
}

void CampaignMap::FinishVisit(const WarPlace& place, const CameraMoveOptions& visit) {
    const auto open = goal.SetNextStage([this, &place, visit] {
        UICampaignCity* node = visit.tap ? nodes->FindShownNode(place) : nullptr;
        if (visit.tap && visit.waits && !node)
            return nodes->WhenShown(place,
                                    goal.SetNextStage([=, this, &place] { FinishVisit(place, visit); }));
        const ViewPtr opened = node ? node->onTouch() : nullptr;
        if (visit.arrived) visit.arrived(node, opened);
    });
    if (IsRunning() && IsScreenFree(ScreenPriority::News)) return open();
    // A dialog or a popup was opened during the flight. `open` runs after it has been closed.
    ShowWhenScreenIsFree(ScreenPriority::News, *this, open);
}

void CampaignMap::MoveCameraToCity(int64_t city, CameraMoveOptions visit) {
    const auto find = [this](int64_t id) {
        const WarPlace* place = nodes->Find(WarNode::City, id);
        return place ? place : nodes->Find(WarNode::Raid, id);
    };
    const WarPlace* place = find(city);
    VisitPlace(place ? place : find(WarTutorial().RealCityOf(city)), std::move(visit));
}
void CampaignMap::MoveCameraToCitySub(int64_t plot, CameraMoveOptions visit) {
    VisitPlace(nodes->Find(WarNode::Farm, plot), std::move(visit));
}
void CampaignMap::MoveCameraToPathBreak(int64_t pathKey, CameraMoveOptions visit) {
    VisitPlace(nodes->Find(WarNode::Barrier, pathKey), std::move(visit));
}

UICampaignCity* CampaignMap::GetCityView(int64_t city) const {
    const WarPlace* place = nodes->Find(WarNode::City, city);
    return place ? nodes->FindShownNode(*place) : nullptr;
}

std::optional<Vec2> CampaignMap::PointerTarget() {
    const auto home = CapitalPosition();
    return home ? std::optional(ScreenPosition(*home)) : std::nullopt;
}
void CampaignMap::GoToPointerTarget() {
    if (const auto home = CapitalPosition()) MoveCamera(*home);
}

// ---- armies

void CampaignMap::SelectArmy(int64_t army, int64_t team) { armies->Select(army, team); }
void CampaignMap::ShowIdleArmies(PtrsTo<record::wararmy> idle) { armies->ShowIdle(std::move(idle)); }
void CampaignMap::onUpdateArmy() { armies->Refresh(); }
void CampaignMap::onUpdateRaid() { raids->onUpdateRaid(); }
void CampaignMap::onUpdatePathBreak() { clouds->Refresh(); }

// ---- work done in each frame

void CampaignMap::Update(double elapsed) {
    constexpr double reportEvery = 0.3, workEvery = 0.05, labelsEvery = 0.25;
    if (isRectDirty && (sinceReport += elapsed) > reportEvery) SendVisibleArea();
    if ((sinceWork += elapsed) > workEvery) {
        sinceWork = 0;
        ProcessQueue();
    }
    if ((sinceLabels += elapsed) > labelsEvery) ArrangeLabels();
}

// Tells the server which part of the map is visible, because it sends the records of that part only.
void CampaignMap::SendVisibleArea() {
    sinceReport = 0;
    isRectDirty = false;
    TellServer(request::War_Enter{
        .x = curViewRect.x, .y = curViewRect.y, .width = curViewRect.width, .height = curViewRect.height});
    const CameraViewPort& now = mapView->Current();
    const script::Table pos = script::Table::New({{"x", now.pos.x}, {"y", now.pos.y}});
    mapInfo.Set("viewPort", script::Table::New({{"pos", pos}, {"scale", now.scale}}));
    armies->OnViewMoved();
}

void CampaignMap::ProcessQueue() {
    int pieces = 12;  // budget for ground, cities and armies; takes about 10 ms on a phone
    for (; pieces > 0; --pieces) {
        const bool built = ground->BuildNearestArea(),
                   made = nodes->RefreshNearestNode(mapView->Current().pos);
        if (!made && std::exchange(isOpening, false)) ReleaseScreen(*this);
        if (!built && !made) break;
    }
    armies->ProcessQueue(pieces);
}

void CampaignMap::ArrangeLabels() {
    sinceLabels = 0;
    const bool isFar = IsZoomedOut(mapView->Current().scale);
    if (!std::exchange(wasFar, isFar) && !isFar) return;
    std::vector<LabelOwner*> places;
    nodes->AddLabelOwners(places);
    armies->AddLabelOwners(places);
    if (isFar) return HideOverlappingLabels(places);
    for (LabelOwner* place : places) place->ShowLabels(LabelLevel::All);
}
