#include "app/views/combat/combattinyscene.h"

#include "app/controls/app.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "rules/clock/servertime.h"

using namespace engine;

namespace {

constexpr double serverLead = 5;  // seconds from `startTime` to the start of the server's fight
constexpr float walkSpeed = 200, wayOff = 100;
constexpr double offSeconds = 1.5, fadeSeconds = 1;
constexpr int catchUpSpeed = 4, tooFarBehind = 4, closeAgain = 2;

const ViewClass combatTinySceneView{"combat.combattinyscene", {.autoLayout = true}, Make<CombatTinyScene>};

}  // namespace

void CombatTinyScene::Play(Node& parent, Fight fight) {
    const Size screen = TheEngine().VisibleSize();
    SetPosition(-screen.width / 2, -screen.height / 2);
    parent.AddChild(Self());
    fight_ = std::move(fight);
    CollectFigures(fight_.attackers, false);
    CollectFigures(fight_.defenders, true);
    waiting_ = 1;
    Load(fight_.field, false, [this] { StartWhenReady(); });
    for (bool isDefend : {false, true})
        for (const battle::SoldierPtr& soldier : Field()->GetTeam(isDefend)->m_tSoldiers)
            if (const SoldierSpritePtr figure = soldier->count > 0 ? FigureFor(*soldier) : nullptr)
                WalkOntoBoard(figure, *soldier);
    board->SetCascadeOpacity(true);
    board->SetOpacity(0);
    board->Run(FadeIn(1));
    ShowLoading();
}

void CombatTinyScene::CollectFigures(const std::vector<NodePtr>& nodes, bool isDefend) {
    for (const NodePtr& node : nodes) {
        if (const auto figure = std::dynamic_pointer_cast<SoldierSprite>(node)) {
            const auto same = [&](const SoldierSpritePtr& other) { return other->resId == figure->resId; };
            auto& side = figures_[isDefend];
            if (std::none_of(side.begin(), side.end(), same)) side.push_back(figure);
        } else if (node) {
            portraits_.push_back({node, ShownSkeletonPath(*node), isDefend});
        }
    }
}

SoldierSpritePtr CombatTinyScene::FigureFor(const battle::CombatSoldier& soldier) const {
    for (const SoldierSpritePtr& figure : figures_[soldier.isDefend])
        if (figure->resId == soldier.info.resid) return figure;
    return nullptr;
}

void CombatTinyScene::WalkOntoBoard(const SoldierSpritePtr& sprite, const battle::CombatSoldier& soldier) {
    if (!sprite->Parent()) return;
    const Vec2 target = sprite->Parent()->ToLocal(board->ToWorld(soldier.position)),
               from = sprite->Position();
    const float way = from.Distance(target);
    if (way <= 0) return;
    ++waiting_;
    sprite->SetDirection(target.x < from.x ? -1 : 1);
    sprite->PlayAnimation("walk", true);
    sprite->Run(Sequence({MoveTo(way / walkSpeed, target), Call(WeakCallback([this, figure = sprite.get()] {
                              figure->PlayAnimation("idle", true);
                              StartWhenReady();
                          }))}));
}

void CombatTinyScene::ShowLoading() {
    const ViewPtr panel = AppStatic->createView("base.view.uiemptyview", "ui/combat/combat_load.csb");
    const Size screen = TheEngine().VisibleSize();
    panel->SetPosition(screen.width / 2, screen.height / 2);
    AddChild(panel, 10);
    auto* bar = &panel->Part<LoadingBar>("loadingBar");
    panel->SetUpdate([this, bar, panel = panel.get()](double) {
        if (m_uiCombat) return panel->RemoveFromParent();
        bar->SetPercent(99.0f * static_cast<float>(resLoaded) / static_cast<float>(std::max(1, resTotal)));
    });
}

// Starts the fight once the art is loaded and all figures have arrived.
void CombatTinyScene::StartWhenReady() {
    if (--waiting_ > 0 || !Field()) return;
    ShowHud("combat.uicombattinywar");
    m_uiCombat->portraits = [this](bool isDefend, const std::string& folder) -> NodePtr {
        for (const Portrait& portrait : portraits_)
            if (portrait.isDefend == isDefend && portrait.path == folder) return portrait.node.lock();
        return nullptr;
    };
    m_uiCombat->Update();
    SetUpdate([this](double) { CatchUpWithServer(); });
    for (bool isDefend : {false, true}) {
        for (const battle::SoldierPtr& soldier : Field()->GetTeam(isDefend)->m_tSoldiers) {
            if (soldier->count <= 0) continue;
            const SoldierSpritePtr figure = FigureFor(*soldier);
            std::erase(figures_[isDefend], figure);  // each figure is used for one stack only
            figure ? board->AddUnit(*soldier, figure) : board->CreateSoldierSprite(*soldier, isDefend);
        }
        for (const SoldierSpritePtr& left : std::exchange(figures_[isDefend], {})) left->RemoveFromParent();
    }
    board->ResortZOrder();
    StartFight();
}

void CombatTinyScene::CatchUpWithServer() {
    battle::CombatField* field = Field();
    if (!field) return;
    const double played = static_cast<double>(PlayedSeconds(*field));
    const double served = static_cast<double>(ServerTime()) - fight_.startTime - serverLead;
    if (field->m_nTimeScale < catchUpSpeed) {
        if (played + tooFarBehind < served) field->SetTimeScale(catchUpSpeed);
    } else if (served < played + closeAgain) {
        field->SetTimeScale(1);
    }
}

// ---- the end

void CombatTinyScene::OnFightOver() {
    const battle::RESULT result = Field() ? Field()->m_nResult : battle::RESULT::DRAW;
    if (fight_.ended) fight_.ended(result);
    for (const SoldierSpritePtr& sprite : board->Units()) WalkOff(sprite);
    for (const Portrait& portrait : portraits_)
        if (const NodePtr node = portrait.node.lock())
            WalkOff(*node, portrait.path, portrait.isDefend == (result != battle::RESULT::WIN));
    board->Run(FadeOut(offSeconds));
    m_uiCombat->SetCascadeOpacity(true);
    m_uiCombat->Run(Sequence({FadeOut(offSeconds), Hide(), Call([this] {
                                  if (const auto complete = std::exchange(fight_.complete, nullptr))
                                      complete();
                              })}));
}

void CombatTinyScene::WalkOff(const SoldierSpritePtr& sprite) {
    const battle::CombatSoldier* soldier = sprite->m_tSoldier;
    if (!soldier) return;
    if (soldier->IsDead()) return sprite->Run(FadeOut(fadeSeconds));
    const float side = soldier->isDefend ? 1 : -1;
    sprite->HideCost();
    sprite->SetDirection(side);
    sprite->PlayAnimation("walk", true);
    sprite->Run(Parallel({FadeOut(offSeconds), MoveBy(offSeconds, {wayOff * side, 0})}));
}

void CombatTinyScene::WalkOff(Node& portrait, const std::string& path, bool won) {
    portrait.SetCascadeOpacity(true);
    if (!won) return portrait.Run(FadeOut(fadeSeconds));
    const float side = portrait.ScaleX();
    portrait.SetScale(-side, portrait.ScaleY());
    SetSkeletonAnima(portrait, path, "walk");
    portrait.Run(Parallel({FadeOut(offSeconds), MoveBy(offSeconds, {-wayOff * side, 0})}));
}
