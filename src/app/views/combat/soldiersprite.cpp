#include "app/views/combat/soldiersprite.h"

#include "app/controls/portraitutil.h"
#include "base/log.h"
#include "engine/action.h"
#include "engine/palette.h"

using namespace engine;

namespace {

constexpr int blinkTag = 123, hitTag = 124, joltTag = 125, squashTag = 127, haltTag = 128;
constexpr double slideSeconds = 1 / 6.0;

Vec2 FindBonePosition(const SkeletonPtr& skeleton, const std::string& bone) {
    return skeleton ? skeleton->BonePosition(bone) : Vec2();
}

}  // namespace

SoldierSprite::SoldierSprite(int resid, bool rightSide) : resId(resid), rightSide_(rightSide) {
    SetCascadeOpacity(true);
    foot_ = New<Image>(rightSide ? "uicombat/foot_def.png" : "uicombat/foot_atk.png");
    AddChild(foot_);
    m_nodeSkeleton = New<Node>();
    m_nodeSkeleton->SetCascadeOpacity(true);
    m_nodeSkeleton->SetVisible(false);
    AddChild(m_nodeSkeleton);
    m_nodeEffect = New<Node>();
    AddChild(m_nodeEffect, 1);
    m_sprCost = New<CostSprite>();
    m_sprCost->SetVisible(false);
    AddChild(m_sprCost);
    const std::string folder = "skeleton/soldier/" + std::to_string(resid);
    if (resid > 0 && IsSkeletonExist(folder)) {
        m_skeletonAnima = NewSkeleton(folder, "soldier");
        m_skeletonAnima->Dye("cloth", PaletteColor(rightSide ? "rose" : "sky"));
        m_nodeSkeleton->AddChild(m_skeletonAnima);
        m_sprCost->SetPosition(head_ = m_skeletonAnima->BonePosition("anchor_hpbar") * figureScale_);
        ShowSkeleton(false);
    } else {
        MakeCard();
    }
    SetDirection(rightSide ? -1 : 1);
    OnCleanup([this] { DetachUnit(); });
}

SoldierSprite::~SoldierSprite() { DetachUnit(); }

void SoldierSprite::AttachUnit(battle::CombatSoldier& soldier) {
    m_tSoldier = &soldier;
    held_ = soldier.shared_from_this();
    m_sprCost->initWithParent(soldier);
    soldier.AttachWithView(*this);
}

void SoldierSprite::DetachUnit() {
    if (m_tSoldier && m_tSoldier->m_sprSoldier == this) m_tSoldier->DetachView();
    m_tSoldier = nullptr;
    m_sprCost->DetachUnit();
    held_ = nullptr;
}

void SoldierSprite::Reset() {
    if (m_skeletonAnima) m_skeletonAnima->Play("idle", true);
    if (m_nodeIcon && m_tSoldier) FillCard();
    m_sprCost->Reset();
}

void SoldierSprite::MoveCountTo(Node& layer) {
    m_sprCost->Reparent(layer, 0);
    const auto follow = [this, &layer](double) {
        const Vec2 head = layer.ToLocal(ToWorld(head_));
        m_sprCost->SetPosition(head.x, std::min(head.y, layer.GetSize().height));
    };
    follow(0);
    SetUpdate(follow);
}

void SoldierSprite::SetPosition(battle::Point point, bool animated) {
    if (!animated) return Node::SetPosition(point);
    Run(Sequence({MoveTo(slideSeconds, point), Call([this] {
                      if (onMoveEnded) onMoveEnded();
                  })}));
}

void SoldierSprite::SetDirection(double dx) {
    const float side = dx > 0 ? 1 : -1;
    m_nodeEffect->SetScale(side, 1);
    m_nodeSkeleton->SetScale(side * figureScale_, figureScale_);
    if (m_nodeIcon) FindPart(*m_nodeIcon, "ndIcon").SetScale(side, 1);
}

void SoldierSprite::SetFigureScale(float scale) {
    head_ = head_ * (scale / figureScale_);
    foot_->SetScale(foot_->Scale() * scale / figureScale_);
    figureScale_ = scale;
    SetDirection(m_nodeSkeleton->ScaleX());
    if (m_sprCost->Parent() == this) m_sprCost->SetPosition(head_);
}

void SoldierSprite::PlayAnimation(const std::string& name, bool loop, double speed) {
    if (!m_skeletonAnima) return;
    m_skeletonAnima->SetTimeScale(speed * m_nTimeScale);
    m_skeletonAnima->Play(name, loop);
    if (name == "attack") Jolt(0.2, 16);
}

// Moves the figure by `way` and back.
void SoldierSprite::Jolt(double after, float way) {
    m_skeletonAnima->StopAction(joltTag);
    m_skeletonAnima->Run(Sequence({Wait(after), MoveTo(0.06, {way, 0}), MoveTo(0.14, {0, 0})}), joltTag);
}

void SoldierSprite::Squash() {
    m_skeletonAnima->StopAction(squashTag);
    m_skeletonAnima->SetScale(1.1f, 0.88f);
    m_skeletonAnima->Run(ScaleTo(0.16, 1), squashTag);
}

void SoldierSprite::KickUpDust() {
    constexpr double seconds = 0.4;
    if (!dust_) AddChild(dust_ = New<Image>("uicombat/dust.png"));
    dust_->StopActions();
    dust_->SetScale(0.5f * figureScale_);
    dust_->SetOpacity(255);
    dust_->Run(Parallel({ScaleTo(seconds, 1.2f * figureScale_), FadeOut(seconds)}));
}

void SoldierSprite::FreezeAnimation(double seconds) {
    if (!m_skeletonAnima || isPaused_) return;
    m_skeletonAnima->Pause();
    m_nodeSkeleton->Run(Sequence({Wait(seconds), Call([this] {
                                      if (!isPaused_) m_skeletonAnima->Resume();
                                  })}),
                        haltTag);
}

void SoldierSprite::AddCost(bool critical, double change) {
    m_sprCost->AddCost(critical, true, change);
    if (change >= 0 || !m_skeletonAnima) return;
    m_skeletonAnima->StopAction(hitTag);
    m_skeletonAnima->SetTint({255, 170, 150});
    m_skeletonAnima->Run(TintTo(0.2, {255, 255, 255}), hitTag);
    Jolt(0, -12);
    Squash();
    KickUpDust();
    if (m_skeletonAnima->PlayingAnimation() == "idle" && m_skeletonAnima->Has("hurt")) {
        m_skeletonAnima->Play("hurt");
        m_skeletonAnima->Queue("idle", true);
    }
    if (critical && onHeavyBlow) onHeavyBlow();
}

void SoldierSprite::PlayString(const std::string& text, TextStyle style) {
    m_sprCost->PlayString({text}, style == TextStyle::MISS ? CostSprite::MISS : CostSprite::SKILL);
}

void SoldierSprite::ShowCount(bool shown) {
    m_sprCost->SetVisible(shown);
    foot_->SetVisible(shown);
}

// ---- effects

SkeletonPtr SoldierSprite::AddEffect(const std::string& effect, int anchor) {
    SkeletonPtr skeleton = NewBattleEffect(effect);
    skeleton->SetPosition(FindBonePosition(m_skeletonAnima, "anchor_effect_" + std::to_string(anchor)) *
                          figureScale_);
    skeleton->SetTimeScale(m_nTimeScale);
    m_nodeEffect->AddChild(skeleton);
    return skeleton;
}

void SoldierSprite::PlayEffect(const std::string& effect, int anchor) {
    PlayAndRemove(*AddEffect(effect, anchor));
}

void SoldierSprite::PlayLoopEffect(int effect, int anchor, int key) {
    LoopEffect& entry = m_tLoopEffect[effect];
    if (!entry.skeleton) {
        entry.skeleton = AddEffect(std::to_string(effect), anchor);
        entry.skeleton->Play("Effect", true);
    }
    entry.keys.insert(key);
}

void SoldierSprite::StopLoopEffect(int effect, int key) {
    const auto entry = m_tLoopEffect.find(effect);
    if (entry == m_tLoopEffect.end()) return;
    entry->second.keys.erase(key);
    if (!entry->second.keys.empty()) return;
    entry->second.skeleton->RemoveFromParent();
    m_tLoopEffect.erase(entry);
}

void SoldierSprite::SetTimeScale(double scale) {
    const double factor = scale / m_nTimeScale;
    m_nTimeScale = scale;
    if (m_skeletonAnima) m_skeletonAnima->SetTimeScale(m_skeletonAnima->TimeScale() * factor);
    for (const NodePtr& effect : m_nodeEffect->Children()) {
        auto& skeleton = static_cast<Skeleton&>(*effect);
        skeleton.SetTimeScale(skeleton.TimeScale() * factor);
    }
}

void SoldierSprite::SetPaused(bool held) {
    isPaused_ = held;
    const auto hold = [held](Node& node) { held ? node.Pause() : node.Resume(); };
    if (m_skeletonAnima) hold(*m_skeletonAnima);
    for (const NodePtr& effect : m_nodeEffect->Children()) hold(*effect);
    m_sprCost->PauseNumbers(held);
}
void SoldierSprite::Pause() { SetPaused(true); }
void SoldierSprite::Resume() { SetPaused(false); }

// ---- change from card to skeleton

void SoldierSprite::ShowAsSummon() {
    ShowSkeleton(false);
    SetOpacity(160);
}

void SoldierSprite::ShowSkeleton(bool fades, std::function<void()> shown) {
    const bool isShown = std::exchange(m_nStatus, STATUS::SKELETON) == STATUS::SKELETON;
    const auto notify = Call([shown = std::move(shown)] {
        if (shown) shown();
    });
    if (!fades) {
        if (m_nodeIcon) m_nodeIcon->SetVisible(false);
        m_nodeSkeleton->SetVisible(true);
        m_sprCost->SetVisible(true);
        return;
    }
    if (isShown) return Run(notify);
    m_nodeIcon->SetOpacity(255);
    m_nodeIcon->Run(Sequence({FadeOut(0.5), Hide()}));
    m_nodeSkeleton->SetOpacity(0);
    m_nodeSkeleton->Run(Sequence({Show(), Wait(0.5), FadeIn(0.5)}));
    Run(Sequence({Wait(0.3), Call([this] { PlayEffect("combatappear", 1); }), Wait(0.7),
                  Call([this] { m_sprCost->SetVisible(true); }), notify}));
}

void SoldierSprite::StartBlink() {
    if (m_nodeIcon)
        m_nodeIcon->Run(Forever(Sequence({FadeTo(0.5, 128), Wait(0.2), FadeTo(0.5, 255), Wait(0.2)})),
                        blinkTag);
}

void SoldierSprite::StopBlink() {
    if (!m_nodeIcon) return;
    m_nodeIcon->StopAction(blinkTag);
    m_nodeIcon->SetOpacity(255);
}
