#include "app/views/combat/combatboard.h"

#include <algorithm>
#include <tuple>

#include "app/views/combat/combatresources.h"
#include "app/views/combat/projectilesprite.h"
#include "engine/action.h"
#include "engine/engine.h"
#include "rules/tables/localization.h"

using namespace engine;
using battle::CombatSoldier;

namespace {

enum ZOrder { GROUND = 0, PROJECTILES = 1, COUNTS = 200 };  // units use z values from 1
// Height of the heroes at the upper edge, which cover anything behind them.
constexpr float displayHeight = 112;

// A board can define figure scales by the number of stacks. The last scale also applies to higher numbers.
float FigureScale(const battle::CombatField& field) {
    const script::Table scales = field.m_tMap->m_tConfig->table.Sub("figurescale");
    const auto stacks = static_cast<int64_t>(field.GetTeam(false)->m_tSoldiers.size() +
                                             field.GetTeam(true)->m_tSoldiers.size());
    return static_cast<float>(scales.Number(std::min<int64_t>(stacks, scales.Length()), 1));
}

// Drawing order from back to front: fallen units, then by descending y, then by descending x.
bool StandsBehind(const SoldierSpritePtr& a, const SoldierSpritePtr& b) {
    const auto order = [](const SoldierSprite& sprite) {
        const CombatSoldier* soldier = sprite.m_tSoldier;
        return std::make_tuple(!soldier || soldier->Alive(), -sprite.Position().y, -sprite.Position().x,
                               soldier ? std::max(0.0, soldier->moveEndTime) : 0, soldier ? soldier->id : 0);
    };
    return order(*a) < order(*b);
}

}  // namespace

CombatBoard::CombatBoard() : fieldAnima(New<Node>()) {
    m_nodeProjectile = New<Node>();
    AddChild(m_nodeProjectile, PROJECTILES);
    counts_ = New<Node>();
    counts_->SetName("counts");
    counts_->SetAnchor({0, 0});
    counts_->SetCascadeOpacity(true);
    AddChild(counts_, COUNTS);
}

CombatBoard::~CombatBoard() {
    RemoveUnits();
    if (field_ && field_->m_sceneCombat == this) field_->AttachWithView(nullptr);
}

NodePtr CombatBoard::AddToScreen(Node& screen) {
    enum { BOARD, DISPLAY, EFFECTS };
    FitScreen();
    screenChange_ = TheEngine().OnScreenChange([this] { FitScreen(); });
    NodePtr display = New<Node>();
    screen.AddChild(Self(), BOARD);
    screen.AddChild(display, DISPLAY);
    screen.AddChild(fieldAnima, EFFECTS);
    screen.OnExit([] { CombatResources::Unload(); });
    screen.OnCleanup([board = std::static_pointer_cast<CombatBoard>(Self())] {
        if (const auto field = board->FieldPtr()) {
            if (!field->m_bBattleEnd)
                field->Reset();  // an ended battle is kept, since its report might still have to be sent
            field->AttachWithView(nullptr);
        }
    });
    return display;
}

void CombatBoard::FitScreen() {
    const Size size = TheEngine().VisibleSize();
    const Vec2 centre{size.width / 2, size.height / 2};
    SetPosition(centre - middle);
    counts_->SetSize({0, size.height - displayHeight - Position().y});
    fieldAnima->SetPosition(centre);
}

void CombatBoard::Show(const std::shared_ptr<battle::CombatField>& field, bool scenery) {
    field_ = field;
    field->AttachWithView(this);
    if (!std::exchange(built_, true)) BuildGround(scenery);
}

void CombatBoard::OnFieldLost() {
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->DetachUnit();
    const auto lost = std::exchange(field_, nullptr);
    if (events.fieldLost) events.fieldLost();
}

// ---- units

void CombatBoard::AddUnits() {
    for (bool isDefend : {false, true})
        for (const battle::SoldierPtr& soldier : field_->GetTeam(isDefend)->m_tSoldiers)
            if (soldier->count > 0) CreateSoldierSprite(*soldier, isDefend);
    ResortZOrder();
}

void CombatBoard::RemoveUnits() {
    for (const SoldierSpritePtr& sprite : std::exchange(m_tSoldiers, {})) {
        sprite->DetachUnit();
        sprite->m_sprCost->RemoveFromParent();
        sprite->RemoveFromParent();
    }
}

void CombatBoard::CreateSoldierSprite(CombatSoldier& soldier, bool isDefend) {
    const auto sprite = New<SoldierSprite>(soldier.info.resid, isDefend);
    sprite->SetFigureScale(FigureScale(*field_));
    AddUnit(soldier, sprite);
}

void CombatBoard::AddUnit(CombatSoldier& soldier, const SoldierSpritePtr& sprite) {
    if (sprite->Parent()) {
        sprite->RemoveFromParent(false);
        sprite->ShowSkeleton(false);
    }
    sprite->SetPosition(soldier.position, false);
    sprite->SetDirection(soldier.isDefend ? -1 : 1);
    sprite->SetTimeScale(field_->m_nTimeScale);
    sprite->onMoveEnded = [this] { ResortZOrder(); };
    sprite->onHeavyBlow = [this] { ShakePicture(); };
    m_tSoldiers.push_back(sprite);
    AddChild(sprite);
    sprite->MoveCountTo(*counts_);
    sprite->AttachUnit(soldier);
}

void CombatBoard::ShakePicture() {
    constexpr int tag = 1;
    // `rest`: pause, so that many hits don't make the picture unreadable.
    constexpr double halt = 0.04, step = 0.03, rest = 0.8;
    constexpr Vec2 way{4, -2};
    if (IsRunningAction(tag)) return;
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->FreezeAnimation(halt);
    const auto jolt = [](Node& node, Vec2 by) {
        const Vec2 home = node.Position();
        node.Run(Sequence({Wait(halt), MoveTo(step, home + by), MoveTo(step, home - by),
                           MoveTo(step, home + by / 2), MoveTo(step, home), Wait(rest)}),
                 tag);
    };
    jolt(*this, way);
    jolt(*counts_, way * -1);  // keeps numbers and names in place
}

SoldierSpritePtr CombatBoard::UnitAt(const battle::HexTile& tile) const {
    for (const SoldierSpritePtr& sprite : m_tSoldiers)
        if (tile.m_tSoldier && sprite->m_tSoldier == tile.m_tSoldier) return sprite;
    return nullptr;
}

void CombatBoard::ResortZOrder() {
    if (!std::is_sorted(m_tSoldiers.begin(), m_tSoldiers.end(), StandsBehind))
        std::stable_sort(m_tSoldiers.begin(), m_tSoldiers.end(), StandsBehind);
    int z = 0;
    for (const SoldierSpritePtr& sprite : m_tSoldiers)
        if (++z != sprite->Z()) sprite->SetZ(z);
}

void CombatBoard::StartCombat() {
    const auto waiting = std::make_shared<size_t>(m_tSoldiers.size());
    for (const SoldierSpritePtr& sprite : m_tSoldiers)
        sprite->ShowSkeleton(true, [this, waiting] {
            if (--*waiting == 0 && field_) field_->StartCombat(field_->m_bSyncRecord);
        });
}

void CombatBoard::Clear() {
    m_nodeProjectile->RemoveAllChildren();
    fieldAnima->RemoveAllChildren();
    for (const SoldierSpritePtr& sprite : m_tSoldiers)
        if (sprite->m_tSoldier && sprite->m_tSoldier->Alive()) sprite->PlayAnimation("idle", true);
}

// ---- speed and pause

void CombatBoard::SetTimeScale(double scale) {
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->SetTimeScale(scale);
}

void CombatBoard::Pause() {
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->Pause();
    for (const NodePtr& flying : m_nodeProjectile->Children()) PauseTree(*flying, true);
}

void CombatBoard::Resume() {
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->Resume();
    for (const NodePtr& flying : m_nodeProjectile->Children()) PauseTree(*flying, false);
}

// ---- the introduction

void CombatBoard::PlayEnterEffect(bool isDefend) {
    if (events.heroEnters) events.heroEnters(isDefend);
}

void CombatBoard::PlayBuffEffect() {
    for (const SoldierSpritePtr& sprite : m_tSoldiers) sprite->PlayEffect("buffappear", 1);
}

void CombatBoard::PlayHeroAttr(bool isDefend) {
    const battle::CombatHero* hero = field_->GetTeamHero(isDefend);
    if (!hero) return;
    const auto gain = [hero](const char* key, battle::ATTR_TYPE type) {
        return GetDesc("{1}+{2}", GetDesc(key), hero->info.attributes[type]);
    };
    for (const SoldierSpritePtr& sprite : m_tSoldiers)
        if (sprite->m_tSoldier && sprite->m_tSoldier->isDefend == isDefend)
            sprite->m_sprCost->PlayString(
                {gain("attack", battle::ATTR_TYPE::ATK), gain("defence", battle::ATTR_TYPE::DEF)},
                CostSprite::BUBBLE);
}
