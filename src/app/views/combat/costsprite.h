// The count bar over a unit: its soldiers, how many of them are left, the health of the front one, its stars, and texts
// that rise over it.
#pragma once
#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "battle/soldier.h"
#include "engine/loadingbar.h"
#include "engine/text.h"

engine::NodePtr NewSkillName(const std::string& text);  // shown for a second

// Whether the count of another unit, or the name of a skill, lies there among the counts.
bool IsTaken(const engine::Node& bar, const engine::Rect& box);

class CostSprite final : public engine::Node {
  public:
    CostSprite();
    void initWithParent(const battle::CombatSoldier& soldier);  // once
    void Leave() { soldier_ = nullptr; }  // the unit has another figure, or is gone

    // Wait for their turn: one begins in each frame.
    void AddCost(bool critical, bool animate, double delta);
    enum Kind { BUBBLE = 1, MISS = 2 };
    void PlayString(const std::string& text, Kind kind);

    void PlayHPChange(bool critical, bool animate, double delta);  // at once
    void Reset();  // all healthy
    void Pause();  // the numbers
    void Resume();

    bool IsAtUpperEdge() const;  // of what the layer has for counts: what belongs to it hangs below

    static std::string NumberText(double delta);

  private:
    void Update();
    void MoveBars(double count, double hp, double wholeHp);
    void ShowCount(double count);
    void ShowLeft();
    engine::NodePtr NewHolder();
    static void Rise(engine::Node& holder);
    void PlayText(const std::string& text, Kind kind);
    int NumberSize(double change, bool critical) const;
    engine::Vec2 FreePlace(engine::Node& holder, engine::Size number);
    bool IsOnNumberOfOthers(const engine::Rect& box) const;

    const battle::CombatSoldier* soldier_ = nullptr;
    engine::NodePtr layout_, floating_;
    std::shared_ptr<engine::Text> count_;
    std::shared_ptr<engine::LoadingBar> front_, back_, running_, left_, lost_;
    double shown_ = 0, step_ = 0;  // step_: percent a frame; 0 at rest
    std::deque<std::function<void()>> queue_;
    struct Number {
        std::weak_ptr<engine::Node> holder;
        engine::Size size;
    };
    std::vector<Number> numbers_;
};
