// The figure of a stack: a card or a skeleton, with the count bar above it and attached effects.
#pragma once
#include <map>
#include <set>

#include "app/views/combat/battleeffect.h"
#include "app/views/combat/costsprite.h"
#include "battle/display.h"

class SoldierSprite final : public engine::Node, public battle::UnitSprite {
  public:
    enum class STATUS { ICON = 1, SKELETON = 2 };

    explicit SoldierSprite(int resid, bool rightSide = false);
    ~SoldierSprite() override;

    const int resId;
    STATUS m_nStatus = STATUS::ICON;
    battle::CombatSoldier* m_tSoldier =
        nullptr;  // null for a mere picture; valid from AttachUnit to DetachUnit
    std::shared_ptr<CostSprite> m_sprCost;

    // Connects the figure with its unit until DetachUnit, or until the unit detaches itself.
    void AttachUnit(battle::CombatSoldier& soldier);
    void DetachUnit();

    // Changes from the card to the skeleton. `shown` runs when the unit is ready to fight.
    void ShowSkeleton(bool fades = true, std::function<void()> shown = nullptr);
    void HideCost() { m_sprCost->SetVisible(false); }
    void MoveCountTo(
        engine::Node& layer);  // moves the count bar to a layer above all figures, where it follows this one
    void SetFigureScale(float scale);  // scales the figure and the bar's offset, not the bar itself
    void StartBlink();
    void StopBlink();
    std::function<void()> onMoveEnded;  // runs after an animated move
    std::function<void()> onHeavyBlow;  // runs after a critical or a deadly hit
    void FreezeAnimation(double seconds);

    void PlayAnimation(const std::string& name, bool loop, double speed = 1) override;
    void SetDirection(double dx) override;
    using Node::SetPosition;
    void SetPosition(battle::Point point, bool animated) override;
    void PlayEffect(int effect, int anchor) override { PlayEffect(std::to_string(effect), anchor); }
    void PlayEffect(const std::string& effect, int anchor) override;
    void PlayLoopEffect(int effect, int anchor, int key) override;
    void StopLoopEffect(int effect, int key) override;
    void ShowAsSummon() override;
    void SetTimeScale(double scale) override;
    void Pause() override;
    void Resume() override;
    void Reset() override;
    void AddCost(bool critical, double change) override;
    void PlayString(const std::string& text, TextStyle style) override;
    void ShowCount(bool shown) override;
    void ShowDeath(battle::BuffOwner* by) override;

  private:
    struct LoopEffect {
        SkeletonPtr skeleton;
        std::set<int> keys;
    };
    void MakeCard();
    void FillCard();
    void ListenForHint();
    SkeletonPtr AddEffect(const std::string& effect, int anchor);
    void SetPaused(bool held);
    void Jolt(double after, float way);
    void Squash();
    void KickUpDust();

    const bool rightSide_;
    std::shared_ptr<void> held_;
    engine::NodePtr m_nodeIcon, foot_, dust_;
    engine::NodePtr m_nodeSkeleton, m_nodeEffect;
    engine::Vec2 head_;  // position of the count bar
    SkeletonPtr m_skeletonAnima;
    std::map<int, LoopEffect> m_tLoopEffect;
    double m_nTimeScale = 1;
    float figureScale_ = 1;
    bool isPaused_ = false;
};
using SoldierSpritePtr = std::shared_ptr<SoldierSprite>;
