// The figure of a stack: its card or its skeleton, the count bar over it, and effects that hang on it.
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
        nullptr;  // none: a plain picture. It lives as long as the two are joined.
    std::shared_ptr<CostSprite> m_sprCost;

    // Ties the two together, until one of them leaves.
    void Join(battle::CombatSoldier& soldier);
    void Leave();

    // From the card to the skeleton; `shown` runs when the unit is ready to fight.
    void ShowSkeleton(bool fades = true, std::function<void()> shown = nullptr);
    void HideCost() { m_sprCost->SetVisible(false); }
    void LiftCount(
        engine::Node&
            layer);  // the count bar lies in there from now on, over all figures, and follows its own
    void SetFigureScale(float scale);  // of figure and head, not of the count
    void StartBlink();
    void StopBlink();
    std::function<void()> onSlid;  // an animated change of place has ended
    std::function<void()> onHeavyBlow;  // a critical hit, or the last one
    void Halt(double seconds);          // its picture alone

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
    void ShowFall(battle::BuffOwner* by) override;

  private:
    struct LoopEffect {
        SkeletonPtr skeleton;
        std::set<int> keys;
    };
    void MakeCard();
    void FillCard();
    void ListenForHint();
    SkeletonPtr AddEffect(const std::string& effect, int anchor);
    void SetHeld(bool held);
    void Jolt(double after, float way);
    void Squash();
    void KickUpDust();

    const bool rightSide_;
    std::shared_ptr<void> held_;
    engine::NodePtr m_nodeIcon, foot_, dust_;
    engine::NodePtr m_nodeSkeleton, m_nodeEffect;
    engine::Vec2 head_;  // where the count bar hangs
    SkeletonPtr m_skeletonAnima;
    std::map<int, LoopEffect> m_tLoopEffect;
    double m_nTimeScale = 1;
    float figureScale_ = 1;
    bool isPaused_ = false;
};
using SoldierSpritePtr = std::shared_ptr<SoldierSprite>;
