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

engine::NodePtr NewSkillName(const std::string& text);

class CostSprite final : public engine::Node {
  public:
    CostSprite();
    void initWithParent(const battle::CombatSoldier& soldier);  // once
    void Leave() { soldier_ = nullptr; }  // the unit has another figure, or is gone

    // Wait for their turn: one begins in each frame.
    void AddCost(bool critical, bool animate, double delta);
    enum Kind { SKILL, BUBBLE, MISS };
    void PlayString(std::vector<std::string> lines, Kind kind);  // bubbles and misses: one over the other

    void PlayHPChange(bool critical, bool animate, double delta);  // at once
    void Reset();  // all healthy
    void HoldNumbers(bool held);

    static std::string NumberText(double delta);

  private:
    void Update();
    void MoveBars(double count, double hp, double wholeHp);
    void ShowCount(double count);
    void ShowLeft();
    engine::NodePtr NewHolder();
    static void Rise(engine::Node& holder);
    void PlayText(const std::vector<std::string>& lines, Kind kind);
    int NumberSize(double change, bool critical) const;
    bool IsAtUpperEdge() const;  // of what the layer has for counts: what belongs to it hangs below
    using Places = std::vector<engine::Vec2>;
    Places NumberPlaces() const;
    Places TextPlaces(engine::Size size) const;
    // On the first of the places where the sign hides nothing that can be read, else where it hides the least.
    void Place(const engine::NodePtr& holder, engine::Size size, const Places& places, bool isNumber);
    engine::Rect BoxOf(engine::Vec2 place, engine::Size size) const;
    float Hidden(const engine::Rect& box) const;

    const battle::CombatSoldier* soldier_ = nullptr;
    engine::NodePtr layout_, floating_;
    std::shared_ptr<engine::Text> count_;
    std::shared_ptr<engine::LoadingBar> front_, back_, running_;
    std::shared_ptr<engine::LoadingBar> left_, lost_;  // of all soldiers, if the layout tells it
    double shown_ = 0, step_ = 0;  // step_: percent a frame; 0 at rest
    std::deque<std::function<void()>> queue_;
    struct Floating {
        std::weak_ptr<engine::Node> holder;
        engine::Vec2 place;  // from which it rises
        engine::Size size;
        bool isNumber;
    };
    std::vector<Floating> signs_;
};
