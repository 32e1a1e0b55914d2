#include "app/views/city/uicity.h"

#include "app/controls/app.h"
#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/listening.h"
#include "app/controls/messagedelegate.h"
#include "app/controls/popup.h"
#include "app/controls/portraitutil.h"
#include "app/controls/screenturn.h"
#include "app/controls/viewstack.h"
#include "app/models/campaignmap/campaigncourse.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/views/base/features.h"
#include "app/views/city/citymap.h"
#include "app/views/city/cityviews.h"
#include "base/chance.h"
#include "base/log.h"
#include "config/city.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "engine/image.h"
#include "message/lands.h"
#include "record/world.h"
#include "rules/city/citythings.h"
#include "rules/city/citywork.h"
#include "rules/economy/costmgr.h"
#include "rules/economy/droptypes.h"
#include "rules/records/playerdatamgr.h"
#include "script/points.h"

using namespace engine;

namespace {

constexpr float artSize = 1.25f;  // units of the map per pixel of a building's picture
constexpr Vec2 introPoint{1170, 967};
constexpr float introScale = 0.7f, nearScale = 0.66f;
constexpr int barsZ = 3;

// Animation for a tap on a building.
void Bounce(Image& art) {
    constexpr double frame = 1 / 60.0;
    auto tint = [](double seconds, uint8_t grey) { return TintTo(seconds, {grey, grey, grey}); };
    art.StopActions();
    SetNodeOverlay(art, true);
    art.Run(Sequence(
        {Parallel({tint(frame, 145), ScaleTo(frame, 1.1f)}), Wait(frame), tint(frame, 166), Wait(2 * frame),
         Parallel({tint(5 * frame, 128), Eased(ScaleTo(5 * frame, 1), Ease(Curve::Cubic, Direction::Out))}),
         Call([&art] {
             SetNodeOverlay(art, false);
             art.SetTint({});
         })}));
}

class CityScene final : public ViewBase, public CityFocus {
    struct Place {
        NodePtr node;  // pinned to the map; its child `art` bounces when it is tapped
        std::shared_ptr<Image> art;
        ViewPtr marker;
    };
    std::shared_ptr<CityMap> map;
    std::map<int64_t, Place> buildUi;
    std::vector<Place> ornaments;
    std::map<int64_t, ViewPtr> carriages;  // by currency
    std::vector<CityMapObject> things;

    void onCreate(CallArgs args) override {  // the building whose dialog is opened, or nothing
        while (ViewStack.size()) ViewStack.popView();
        ViewStack.pushView([] { AppStatic->enterScene("city.uicity"); });
        ReportInCity();
        map = engine::New<CityMap>();
        AddChild(map);
        PlaceCamera();
        AddBars();
        Refresh();
        RegisterGuidePlace(*this, "building", [this](int64_t id) { return PlaceToUpgrade(id); });
        RegisterGuidePlace(*this, "unbuilt", [this](int64_t kind) { return PlaceToBuild(kind); });
        RegisterGuidePlace(*this, "means", [this](int64_t id) { return FindBubbleNeededFor(id); });
        RegisterGuidePlace(*this, "yields", [this](int64_t currency) {
            return FindBubble(
                [currency](const BuildingState& state) { return CollectableCurrency(state) == currency; });
        });
        RegisterGuidePlace(*this, "bubble", [this](int64_t id) { return FindFreeUpgradeBubble(id); });
        // Queued after the creation of the markers, which guides point at.
        DelayCallQueue(WeakCallback([] { Guides().Trigger(); }));
        if (const int64_t building = args[0].Int())
            FocusToBuilding(building, {.openDialog = true, .instant = true});
        CallLater(WeakCallback([] { TutorialSteps().watchOver(); }), 0.3);
    }

    void AddBars() {
        constexpr int inCity = 2;
        AddChild(AppStatic->createView("worldmap.ui.uimain", inCity, Self()), barsZ);
        AddChild(AppStatic->createView("city.uicitymainui"), barsZ);
        AddChild(AppStatic->createView("city.uicitymainuicurrency"), barsZ);
    }

    static void ReportInCity() {
        TellServer(request::Map_InCity{.inCity = true});
        PlayerDataMgr& data = GetManager<PlayerDataMgr>();
        if (auto record = OneRecord<record::map>()) {
            data.PauseAutoNotify();
            record->Set({.inCity = 1});
            data.ResumeAutoNotify();
        }
    }

    // Zooms in on the city at the first visit. Later visits restore the last camera position.
    void PlaceCamera() {
        if (auto last = CityViews().lastBgInfo) {
            float scale = static_cast<float>(last->scX);
            Size screen = TheEngine().VisibleSize();
            Vec2 corner{static_cast<float>(last->x), static_cast<float>(last->y)};
            map->SetScaleTo((Vec2{screen.width / 2, screen.height / 2} - corner) / scale, scale);
            return WarnOfAttacks();
        }
        map->SetScaleTo(introPoint, map->LowestScale() * 1.5f);
        map->ScaleTo(introPoint, introScale);
        ShowWhenScreenIsFree(ScreenPriority::Guide, *this,
                             [this] { WarnOfAttacks(); });  // runs after the camera has arrived
    }

    void WarnOfAttacks() {
        const Size screen = TheEngine().VisibleSize();
        const auto warning = New<Node>();
        warning->SetPosition(screen.width / 2, screen.height / 2);
        AddChild(warning);
        Campaign().SetUnderAttackWarning(*warning);
    }

    // ---- buildings and other objects

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        things = ListCityMapObjects();
        size_t used = 0;
        int z = 0;
        for (const CityMapObject& thing : things) {
            ++z;
            if (thing.kind == CityMapObject::Carriage) {
                ShowCarriage(thing, z);
            } else if (thing.kind == CityMapObject::Building) {
                Place& place = buildUi[thing.id];
                bool isNew = !place.node;
                Show(place, thing, z);
                if (place.marker) place.marker->SetZ(z);
                if (isNew) AddBuilding(thing.id, place);
            } else {
                if (used == ornaments.size()) ornaments.emplace_back();
                Show(ornaments[used++], thing, z);
            }
        }
        for (; used < ornaments.size(); ++used) ornaments[used].node->SetVisible(false);
    }

    void Show(Place& place, const CityMapObject& thing, int z) {
        if (!place.node) place = CreatePlace();
        if (place.art->PictureName() != thing.icon) {
            place.art->SetPicture(thing.icon);
            ShowAnimatedParts(*place.art);
        }
        place.node->SetVisible(true);
        place.node->SetZ(z);
        map->Pin(*place.node, thing.pos, artSize);
    }

    // Shows a building's animated parts, such as flags, smoke and sails. Their origin is the front corner of
    // the building's ground.
    static void ShowAnimatedParts(Image& art) {
        constexpr Vec2 corner{150, 4};
        const std::string& picture = art.PictureName();
        const size_t name = picture.find_last_of('/') + 1;
        const std::string parts = "skeleton/city/" + picture.substr(name, picture.find_last_of('.') - name);
        NodePtr moving = art.ChildByName("moving");
        if (!moving) {
            art.AddChild(moving = engine::New<Node>());
            moving->SetName("moving");
            moving->SetPosition(corner);
        }
        SetSkeletonAnima(*moving, IsSkeletonExist(parts) ? parts : "");
    }

    void ShowCarriage(const CityMapObject& thing, int z) {
        ViewPtr& carriage = carriages[thing.id];
        if (!carriage) {
            carriage = AppStatic->createView("city.uicityrespoint", thing.id, map, thing.pos.x, thing.pos.y);
            map->MarkerLayer().AddChild(carriage);
        }
        carriage->SetZ(z);
        map->Pin(*carriage, thing.pos);
    }

    Place CreatePlace() {
        Place place{engine::New<Node>(), engine::New<Image>(), nullptr};
        place.art->SetAnchor({0.5f, 0});
        place.node->AddChild(place.art);
        map->BuildingLayer().AddChild(place.node);
        return place;
    }

    void AddBuilding(int64_t id, Place& place) {
        place.art->OnClick([this, id, art = place.art.get()] {
            if (map->WasDragged()) return;
            Bounce(*art);
            CityViews().SetTouchUsed(true);
            FocusToBuilding(id, {.openDialog = true});
        });
        place.art->SetSwallowTouches(false);  // so that dragging the map can start on a building
        DelayCallQueue(WeakCallback([this, id, &place] {
            const Size picture = place.art->GetSize();
            place.marker = AppStatic->createView("city.uicitymainbuilding", id, map, picture.height * artSize,
                                                 picture.width * artSize);
            map->MarkerLayer().AddChild(place.marker, place.node->Z());
        }));
    }

    // ---- places for guides

    GuidePlace PlaceToUpgrade(int64_t id) {
        if (!buildUi.contains(id) || BuildingStateOf(id).upgradeTime) return {};
        if (GuidePlace means = FindBubbleNeededFor(id)) return means;
        return GuidePlaceAt(buildUi[id].art, id);
    }
    // Returns the bubble that the player has to tap before the building can be upgraded: one that finishes
    // another upgrade for free if all builders are busy, or one with a yield of the missing currency.
    GuidePlace FindBubbleNeededFor(int64_t id) {
        const BuildingState wanted = BuildingStateOf(id);
        if (wanted.upgradeTime || !wanted.NextLevelRow()) return {};
        const CostList costs = UpgradeCosts(wanted);
        const auto lacks = [&](int64_t currency) {
            return std::ranges::any_of(costs, [&](const Cost& cost) {
                return cost.type == DROP_TYPE::Currency && cost.param == currency && !CostMgr::CanPay({cost});
            });
        };
        const bool isBusy = City().GetWorkingAmount() >= BuildSlotCount();
        return FindBubble([&](const BuildingState& state) {
            return isBusy ? BubbleOf(state) == BuildingBubble::UpgradeFree
                          : lacks(CollectableCurrency(state));
        });
    }
    GuidePlace FindBubble(const std::function<bool(const BuildingState&)>& helps) {
        GuidePlace found;
        for (const auto& [other, place] : buildUi) {
            if (!place.marker || !helps(BuildingStateOf(other))) continue;
            GuidePlace here = GuidePlaceAt(place.marker->Find("collectContainer"), other);
            if (here.node && IsOnScreen(*here.node)) return here;
            if (!found) found = here;
        }
        return found;
    }
    // Returns a site where a building of that kind can be built, or nothing while one is being built.
    GuidePlace PlaceToBuild(int64_t kind) {
        int64_t plot = 0;
        for (const CityMapObject& thing : things) {
            if (thing.kind != CityMapObject::Building) continue;
            const BuildingState building = BuildingStateOf(thing.id);
            if (building.level != 0 || building.tmpl.tmplId() != kind) continue;
            if (building.upgradeTime) return {};
            if (!plot) plot = thing.id;
        }
        return plot ? PlaceToUpgrade(plot) : GuidePlace{};
    }
    GuidePlace GuidePlaceAt(const NodePtr& node, int64_t id) {
        const bool isHidden = node && IsUnderBars(*node) && !map->IsAt(FocusPoint(id));
        return {isHidden ? nullptr : node, [this, id] { FocusToBuilding(id, {}); }};
    }
    // Returns the bubble that finishes the building's work for free, if it is shown.
    GuidePlace FindFreeUpgradeBubble(int64_t id) {
        const ViewPtr marker = buildUi.contains(id) ? buildUi[id].marker : nullptr;
        if (!marker || BubbleOf(BuildingStateOf(id)) != BuildingBubble::UpgradeFree) return {};
        return GuidePlaceAt(marker->Find("collectContainer"), id);
    }

    // ---- the camera

    static Vec2 FocusPoint(int64_t building) {
        const config::building tmpl = City().GetBuildingTmpl(building);
        const config::buildingplace offset = tmpl.optoffset();
        return script::ReadPoint(tmpl.pos()) +
               Vec2{static_cast<float>(offset.x()), static_cast<float>(offset.y())};
    }

    void FocusFromScript(int64_t id, bool openDialog, std::function<void()> done, bool instant) {
        FocusToBuilding(id, {.openDialog = openDialog, .instant = instant, .done = std::move(done)});
    }

    void FocusToBuilding(int64_t id, Options options) override {
        float scale = map->MapScale() < nearScale ? introScale : map->MapScale();
        auto arrived = [this, id, options] {
            // The dialog is opened only once, even if several callers have moved the camera here.
            const char* dialog = "city.uihallbuilding";
            if (options.openDialog && buildUi.contains(id) && !FindSceneView(dialog))
                OpenFeature(dialog, City().GetBuildingTmpl(id));
            if (options.done) options.done();
        };
        if (!options.instant) return map->ScaleTo(FocusPoint(id), scale, arrived);
        map->SetScaleTo(FocusPoint(id), scale);
        if (IsRunning()) return arrived();
        // A popup that opened during the change of scenes would close with the transition.
        ShowWhenScreenIsFree(ScreenPriority::News, *this, arrived);
    }

    // ---- for scripts in the game data: guides and tasks

    bool IsFocusToBuilding(int64_t id, const script::Value& focusIfNot) {
        if (map->IsAt(FocusPoint(id))) return true;
        printInfo("distance %.6f", map->DistanceTo(FocusPoint(id)));
        if (focusIfNot.IsNil() || focusIfNot.IsTrue()) FocusToBuilding(id, {});
        return false;
    }

    // Focuses a random building of that kind below the level, or `otherwise` if
    // there is none. Returns false without either.
    bool FocusToBuildingTmplUnderLevel(int64_t kind, int64_t level, const script::Value& otherwise,
                                       bool openDialog, std::function<void()> done, bool instant) {
        std::vector<int64_t> found;
        for (const CityMapObject& thing : things)
            if (thing.kind == CityMapObject::Building && thing.level < level &&
                City().GetBuildingTmpl(thing.id).tmplId() == kind)
                found.push_back(thing.id);
        if (found.empty() && otherwise.IsNil()) return false;
        FocusFromScript(found.empty() ? otherwise.Int() : base::RandomElement(found), openDialog,
                        std::move(done), instant);
        return true;
    }

    void SetScaleTo(Vec2 point, float scale) { map->SetScaleTo(point, scale); }
    void ScaleTo(Vec2 point, float scale, std::function<void()> arrived) {
        map->ScaleTo(point, scale, std::move(arrived));
    }

    void onScaleUpdate() { map->UpdateLayers(); }

    script::Value ScriptGet(std::string_view name) override {
        if (name != "buildUi") return ViewBase::ScriptGet(name);
        script::Table table = script::Table::New();
        for (const auto& [id, place] : buildUi)
            if (place.marker) table.Set(id, script::Table::New({{"view", place.marker}}));
        return table;
    }
    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"IsFocusToBuilding", script::Method<&CityScene::IsFocusToBuilding>},
             {"FocusToBuildingTmplUnderLevel", script::Method<&CityScene::FocusToBuildingTmplUnderLevel>},
             {"FocusToBuilding", script::Method<&CityScene::FocusFromScript>},
             {"SetScaleTo", script::Method<&CityScene::SetScaleTo>},
             {"ScaleTo", script::Method<&CityScene::ScaleTo>},
             {"onScaleUpdate", script::Method<&CityScene::onScaleUpdate>},
             {"onUpdate", script::Method<&CityScene::Refresh>}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass citySceneView{"city.uicity",
                              {.autoLayout = true,
                               .music = "audio/music/city.mp3",
                               .resources = {{"citybldg", "spritesheet", "spritesheets/citybldg.plist",
                                              "spritesheets/citybldg.pvr.ccz"}},
                               .loadDirect = true,
                               .require = {"spritesheets/citybldg.spritesheet", "icon/city/minibg.jpg"}},
                              Make<CityScene>};

}  // namespace

void GoToCityBuilding(int64_t building) {
    if (auto city = std::dynamic_pointer_cast<CityFocus>(FindSceneView("city.uicity")))
        return city->FocusToBuilding(building, {.openDialog = true, .instant = true});
    AppStatic->enterScene("city.uicity", building);
}
