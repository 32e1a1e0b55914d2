// The way from a tap on a building to its hint: camera, march, arrival.
#include "app/controls/feedback.h"
#include "app/controls/hintbase.h"
#include "app/controls/popup.h"
#include "app/controls/screenturn.h"
#include "app/models/combat/combatmanager.h"
#include "app/models/occupying.h"
#include "app/models/plotmgr.h"
#include "app/models/steplists.h"
#include "app/views/base/features.h"
#include "app/views/worldmap/groundlayer.h"
#include "app/views/worldmap/mapscene.h"
#include "app/views/worldmap/obstacle/building.h"
#include "app/views/worldmap/playernode.h"
#include "base/log.h"
#include "engine/engine.h"
#include "record/world.h"
#include "rules/clock/servertime.h"
#include "rules/world/buildingmanager.h"

using namespace engine;

namespace {

const std::map<std::string, const char*> hints{
    {"outpost", "worldmap.ui.hintoutpost"},   {"respoint", "worldmap.ui.hintrespoint"},
    {"playerfort", "worldmap.ui.hintcity"},   {"transfer", "worldmap.ui.hinttransfer"},
    {"portal", "worldmap.ui.hintportal"},     {"attrschool", "worldmap.ui.hintattrschool"},
    {"plot", "worldmap.ui.hintplot"},         {"switch", "worldmap.ui.hintswitch"},
    {"bootcamp", "worldmap.ui.hintbootcamp"}, {"brush", "worldmap.ui.hintbrush"},
    {"monster", "worldmap.ui.hintmonster"}};

// Distance from the middle of the box to its corners, plus a small margin.
float HintReach(const Rect& box) { return std::ceil(Vec2{box.width, box.height}.Length() / 2) + 5; }
Vec2 Middle(const Rect& box) { return {box.x + box.width / 2, box.y + box.height / 2}; }

}  // namespace

// The smallest move that brings the hint's box onto the screen.
CameraViewPort Building::FittedViewPort() const {
    CameraViewPort view = ground_.scene.Camera().ViewAfterMotion();
    const Size half = TheEngine().VisibleSize() * (0.5f / view.scale);
    const Rect box = HintBox();
    view.pos.x = std::max(box.Right() - half.width, std::min(box.x + half.width, view.pos.x));
    view.pos.y = std::max(box.Top() - half.height, std::min(box.y + half.height, view.pos.y));
    return view;
}

void Building::OpenHint(std::function<void(ViewBase&)> opened, bool noCamera) {
    Combats().CacheBattleBuilding(tmpl_);
    const auto there = ground_.goal.SetNextStage(
        WeakCallback([this, opened = std::move(opened)] { WalkOrShowHint(opened); }));
    if (noCamera) return there();
    ground_.scene.Camera().MoveCameraViewPort(FittedViewPort(), there);
}

// Whether the marker is close enough to enter the building. Some kinds of buildings can be entered from
// anywhere once the player holds them.
bool Building::IsPlayerNear() const {
    const bool isOpenToAll =
        type_ == "transfer" || type_ == "brush" || type_ == "bootcamp" || type_ == "respoint";
    if (isOpenToAll && Buildings().IsBuildingOccupied(entry_.id)) return true;
    return ground_.sprPlayer->Position().Distance(Middle(HintBox())) < HintReach(HintBox()) &&
           ground_.pathfinder.IsPosOpen(MoveTarget(), entry_.id);
}

void Building::WalkOrShowHint(std::function<void(ViewBase&)> opened) {
    // During a long walk the camera follows the marker, and this building may be destroyed and created again.
    // So the callback finds it by its id.
    const auto goThere = [this](void (Building::*then)(), const char* cursor) {
        const auto arrived = ground_.WeakCallback([&ground = ground_, id = entry_.id, then] {
            if (ground.goal.HasPendingStage())
                return;  // the player has chosen another target, or this one again
            if (Building* building = ground.FindBuilding(id)) (building->*then)();
        });
        ground_.movePlayerTo(MoveTarget(), arrived, cursor, entry_.id);
    };
    if (type_ == "secretdoor" && !Buildings().IsBuildingOccupied(entry_.id))
        return goThere(&Building::EnterSecretDoor, "TapObj");
    const auto monster = type_ == "monster" ? OneRecord<record::mapMonster>({.tmplId = entry_.id}) : nullptr;
    if (monster && monster->deadTime() > ServerTime()) return FloatMsg("怪物复活中", false);
    if (!IsPlayerNear() || ground_.sprPlayer->IsWalking())
        return goThere(&Building::OnMarkerArrived, nullptr);
    if (IsRunning() && ShownSecondaryViews().empty()) return ShowHintView(opened);
    // The player has opened something else while the camera moved here, so the hint waits until that is
    // closed.
    ShowWhenScreenIsFree(ScreenPriority::News, *this,
                         ground_.goal.SetNextStage([this, opened] { ShowHintView(opened); }));
}

// Shows the hint when the marker has arrived. The player may have opened something during the walk, and may
// have walked on by the time it is closed.
void Building::OnMarkerArrived() {
    ShowWhenScreenIsFree(ScreenPriority::News, *this, ground_.goal.SetNextStage([this] {
        if (ground_.sprPlayer->Position().Distance(Middle(HintBox())) > HintReach(HintBox())) return;
        ground_.scene.Camera().MoveCameraViewPort(FittedViewPort(), nullptr, false);
        ShowHintView(nullptr);
    }));
}

void Building::EnterSecretDoor() {
    if (ground_.sprPlayer->Position().Distance(MoveTarget()) > HintReach(HintBox()) ||
        Buildings().IsBuildingOccupied(entry_.id))
        return;
    if (tmpl_.monsterId() > 0) return printMismatch("building %d type secretdoor have monster", entry_.id);
    OccupyBuilding(entry_.id);
}

void Building::ShowHintView(const std::function<void(ViewBase&)>& opened) {
    if (Plots().openPlotCount() > 0) return;  // a story has started on arrival and replaces the hint
    if (Steps().TriggerCondition(tmpl_.arrivalCondition()))
        return printInfo("trigger building %d arrival condition succ", entry_.id);
    const auto found = hints.find(type_);
    if (found == hints.end()) return printInfo("unknown hint view %s", type_);
    const bool travels = type_ == "transfer" || type_ == "portal";
    const auto hint = travels ? AppStatic->createViewAs<HintBase>(found->second, entry_.id, &ground_)
                              : AppStatic->createViewAs<HintBase>(found->second, entry_.id);
    if (!hint) return;
    // The hint opens towards the middle of the screen.
    const Rect box = HintBox();
    const bool toTheLeft = ground_.scene.Camera().Current().pos.x < Middle(box).x;
    const Vec2 side = entry_.position + (toTheLeft ? entry_.hintposL : entry_.hintposR);
    hint->ShowHint(ground_.ToWorld(side), toTheLeft ? HintSide::Left : HintSide::Right);
    if (opened) opened(*hint);
}
