// Leads the player through the war's tutorial.
#pragma once
#include <memory>
#include <optional>

#include "packages/mvc/viewbase.h"
#include "rules/tables/config.h"

class WarTutorialSteps {
  public:
    static WarTutorialSteps& Instance();
    void initPlayer();     // called after the login
    void enterGuideWar();  // called whenever the player enters the war map
    void guideOver(int reason = 0);
    void checkGuideOver();
    void closeGuide();

    void onCityChanged();
    // Lights the task bar when the player taps a city that opens only after the king's task. The light goes
    // off when the player looks at the tasks.
    void HighlightTaskBar(bool on);

    // Names the city that can be attacked, or the task that must be done first. Returns "" if there is none.
    std::string DescribeNextCityToAttack() const;

    void guidePlot();
    void openGuide1(engine::Node* target = nullptr);
    void openGuide2(engine::Node* target = nullptr);
    void finishGuide2();
    bool isEnterByGuide() const { return enteredByGuide_; }
    void clearEnterByGuide() { enteredByGuide_ = false; }

    void watchPlay();
    void watchOver();

  private:
    void Start();
    ViewPtr ShowOverlay(const char* step, const std::weak_ptr<engine::Node>& target, bool& shown);
    void ShowSecondOverlay();

    bool started_ = false, listening_ = false;
    std::optional<int> state_;
    bool plotShown_ = false, shown1_ = false, shown2_ = false, finished2_ = false, enteredByGuide_ = false;
    std::weak_ptr<engine::Node> target1_, target2_, overlay2_;
};
inline WarTutorialSteps& TutorialSteps() { return WarTutorialSteps::Instance(); }
