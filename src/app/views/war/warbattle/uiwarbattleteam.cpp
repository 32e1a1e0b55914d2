#include "app/views/war/warbattle/uiwarbattleteam.h"

#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "engine/action.h"
#include "packages/resource/resource.h"
#include "record/battles.h"
#include "rules/army/soldiermanager.h"

using namespace engine;

namespace warbattle {
namespace {

constexpr double leaveSeconds = 1.5, restSeconds = 0.5;
constexpr float wayOff = 100;
constexpr const char* thrower = "skeleton/war/stonethrow";

int SoldierArt(const WarTeam::Stack& stack) {
    return std::atoi(Soldiers().GetSoldierTemplate(stack.tmplId).resid().c_str());
}

const ViewClass warBattleTeamView{"war.warbattle.uiwarbattleteam", {}, Make<UIWarBattleTeam>};

}  // namespace

void UIWarBattleTeam::onCreate(CallArgs args) {  // args: "warbattleteam" record, whether a wall stands
    const bool hasWall = args[1].IsTrue();
    ShowTeamInLine(RecordArgument<record::warbattleteam>(args, 0), hasWall);
    hasFire = hasWall && HasFireShot();
    LoadSoldiers();
}

UIWarBattleTeam::~UIWarBattleTeam() { UnloadArt(); }

void UIWarBattleTeam::UnloadArt() {
    if (artGroup.empty()) return;
    RES.unloadRes(artGroup);
    RES.config.removeGroup(std::exchange(artGroup, ""));
}

void UIWarBattleTeam::LoadSoldiers() {
    std::vector<std::string> names;
    for (const WarTeam::Stack& stack : team.soldiers) {
        const std::string art = std::to_string(SoldierArt(stack)), figure = "skeleton/soldier/" + art,
                          head = "icon/head/" + art + ".png";
        RES.config.createCustomItem(figure, RES_TYPE::SKELETON, figure + "/skeleton.json",
                                    figure + "/skeleton.png", figure + "/skeleton.atlas");
        RES.config.createCustomItem(head, RES_TYPE::IMAGE, head);
        names.insert(names.end(), {figure, head});
    }
    // A team that has fought gets a new view while the previous one fades, so the team's id isn't unique.
    static int views = 0;
    artGroup = "UIWarBattleTeam_" + std::to_string(team.dataId) + "_" + std::to_string(++views);
    if (!RES.config.createGroup(artGroup, names, true)) return artGroup.clear();  // no soldiers are left
    RES.loadGroup(artGroup, WeakCallback([this](const std::string&) { PlaceSoldiers(); }));
    OnCleanup([this] { UnloadArt(); });
}

void UIWarBattleTeam::Face(float side) {  // the soldiers are turned separately
    soldierScaleX = side;
    Mirror(*ndIcon, side);
}

void UIWarBattleTeam::PlaceSoldiers() {
    if (!hasFigures) return;
    for (const WarTeam::Stack& stack : team.soldiers) {
        if (stack.pos < 1 || stack.pos > ndSoldier.Count()) continue;
        auto figure = New<SoldierSprite>(SoldierArt(stack), soldierScaleX < 0);
        ndSoldier[static_cast<int>(stack.pos)].AddChild(figure);
        figure->SetDirection(soldierScaleX);
        figure->ShowCount(false);
        figure->PlayAnimation(defaultAnima, true);
        soldiers.push_back(figure);
    }
}

void UIWarBattleTeam::setAnima(const std::string& name) {
    if (!hasFigures) return;
    setDefaultAnima(name);
    turnToDefault();
}

void UIWarBattleTeam::Play(const std::string& animation) {
    SetSkeletonAnima(*ndIcon, heroSkPath, animation);
    for (const SoldierSpritePtr& figure : soldiers) figure->PlayAnimation(animation, true);
    if (ndCar->IsVisible() && team.record && !isThrowing)
        SetSkeletonAnima(*ndCar, thrower, animation + (HasFireShot() ? "_fire" : "_stone"));
    if (const std::string cart = ShownSkeletonPath(*ndNuCar); !cart.empty())
        SetSkeletonAnima(*ndNuCar, cart, animation);
}

std::vector<NodePtr> UIWarBattleTeam::popCombatRes() {
    if (!std::exchange(hasFigures, false)) return {};
    HideLabels();
    std::vector<NodePtr> figures{ndIcon.Ptr()};
    if (ndCar->IsVisible()) figures.push_back(ndCar.Ptr());
    if (ndNuCar->IsVisible()) figures.push_back(ndNuCar.Ptr());
    figures.insert(figures.end(), soldiers.begin(), soldiers.end());
    soldiers.clear();
    return figures;
}

void UIWarBattleTeam::throwStone(std::function<void(bool)> hit, bool leaves, std::function<void()> done) {
    if (!hasFigures || !ndCar->IsVisible()) return;
    isThrowing = true;  // the team may still be walking, and Play() must not end the throw
    SetSkeletonAnima(*ndCar, thrower, std::exchange(hasFire, false) ? "attack_fire" : "attack_stone",
                     [=, this] {
                         isThrowing = false;
                         hit(team.record->warChariot() > 0);
                         if (leaves) WalkOff();
                         Run(Sequence({Wait(leaves ? leaveSeconds : restSeconds), Call(done)}));
                     });
}

void UIWarBattleTeam::WalkOff() {
    for (const NodePtr& figure : popCombatRes()) {
        const float side = soldierScaleX;
        if (const auto soldier = std::dynamic_pointer_cast<SoldierSprite>(figure)) {
            soldier->SetDirection(-side);
            soldier->PlayAnimation("walk", true);
        } else {
            figure->SetCascadeOpacity(true);
            Mirror(*figure, -side);
            const std::string path = ShownSkeletonPath(*figure);
            SetSkeletonAnima(*figure, path, path == thrower ? "walk_stone" : "walk");
        }
        figure->Run(Parallel({FadeOut(leaveSeconds), MoveBy(leaveSeconds, {-wayOff * side, 0})}));
    }
}

}  // namespace warbattle
