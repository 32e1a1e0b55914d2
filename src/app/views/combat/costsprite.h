// The count bar above a unit: number and share of its remaining soldiers, health
// of the front soldier, stars, and floating texts.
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
    void initWithParent(const battle::CombatSoldier& soldier);  // only the first call has an effect
    void DetachUnit() { soldier_ = nullptr; }  // call this when the unit is removed or gets another figure

    // These functions show a floating text. The texts are queued; one starts per frame.
    void AddCost(bool critical, bool animate, double delta);
    enum Kind { SKILL, BUBBLE, MISS };
    void PlayString(std::vector<std::string> lines, Kind kind);  // several lines only for bubbles and misses

    void PlayHPChange(bool critical, bool animate, double delta);  // shows a number without the queue
    void Reset();  // fills the bars
    void PauseNumbers(bool held);

    static std::string NumberText(double delta);

  private:
    void Update();
    void MoveBars(double count, double hp, double wholeHp);
    void ShowCount(double count);
    void ShowRemainingShare();
    engine::NodePtr NewHolder();
    static void FloatUp(engine::Node& holder);
    void PlayText(const std::vector<std::string>& lines, Kind kind);
    int NumberFontSize(double change, bool critical) const;
    bool IsAtUpperEdge() const;  // whether there is no room above the bar, so that texts go below it
    using Places = std::vector<engine::Vec2>;
    Places NumberPlaces() const;
    Places TextPlaces(engine::Size size) const;
    // Puts the text at the first position where it covers nothing
    // readable, otherwise where it covers the least.
    void PlaceSign(const engine::NodePtr& holder, engine::Size size, const Places& places, bool isNumber);
    engine::Rect BoxOf(engine::Vec2 place, engine::Size size) const;
    float CoveredArea(const engine::Rect& box) const;

    const battle::CombatSoldier* soldier_ = nullptr;
    engine::NodePtr layout_, floating_;
    std::shared_ptr<engine::Text> count_;
    std::shared_ptr<engine::LoadingBar> front_, back_, running_;
    // Share of remaining soldiers, if the layout has these bars.
    std::shared_ptr<engine::LoadingBar> remainingBar_, lostBar_;
    double shown_ = 0, step_ = 0;  // step_: percent per frame, 0 while the bars don't move
    std::deque<std::function<void()>> queue_;
    struct Floating {
        std::weak_ptr<engine::Node> holder;
        engine::Vec2 place;  // start position
        engine::Size size;
        bool isNumber;
    };
    std::vector<Floating> signs_;
};
