// Decides which element of the tutorial the player sees next: at most one at a time.
//
// Whoever changes the screen asks for an evaluation with Trigger; it runs with the next frame, takes away
// what was shown and asks the sources in their order. Scenes that play their opening hold it back with
// PauseTrigger.
#pragma once
#include <optional>
#include <set>

#include "base/scheduler.h"
#include "engine/node.h"
#include "engine/touch.h"
#include "rules/managers.h"
#include "rules/tables/config.h"
#include "rules/tasks/openfuncs.h"

class GuideOverlay;

class GuideMgr final : public ManagerBase {
  public:
    using enum FuncDef;
    static constexpr const char* FuncChangeTag = "openfuncEx";  // the event key: a function has opened

    void init() override;

    // Evaluations.
    void Trigger();
    // Keys form a set: one release frees a key, whoever held it. The end of the node, if one is given,
    // releases it too.
    void PauseTrigger(bool pause, const std::string& key, engine::Node* node = nullptr);
    bool isPause() const { return !isPauseMap_.empty(); }
    void OnGuideViewClose(const engine::Node& view);  // known by itself when the view is cleaned up
    void OnPlotViewClose(const engine::Node& view);   // a story's last line was tapped
    engine::NodePtr guideView() const { return guideView_.lock(); }

    // Functions.
    bool IsFuncOpen(int64_t funcId) const { return openFuncId_ && openFuncId_->contains(funcId); }
    void SetFuncOpen(int64_t funcId);

    // Guides.
    script::Table GetGuideTmpl(int64_t guideId) { return Config("guides", guideId); }
    // A guide's table or its id: followed from now on, step by step, until the screen shows nothing of it.
    void AddClientGuide(const script::Value& guide);
    // The player asks for his way: what the hand has shown him once comes into sight again.
    void PointAgain();
    // For a view that shows a step: asks for an evaluation when another one, or none, is due now.
    void _checkGuideInfoChange(const script::Table& step);
    void CheckTaskGuideChange(const script::Table& step);  // the same, of the tasks' guides only
    // The player tapped what the hand shows; in a step of a guide it may have been overtaken.
    void Follow(engine::Node& target);
    void FollowStep(const script::Table& step, engine::Node& target);

    // A temporary record of the server was used up.
    void UseLsTempData(int64_t dataId);

    const script::Methods* ScriptMethods() const override;

  private:
    struct StepMatch {
        std::string name;  // of the view on top
        engine::NodePtr view;  // what the step points at
        script::Table info;  // the step; none when nothing fits
        std::function<void()> show =
            nullptr;  // the view stands elsewhere, or isn't made yet: brings it onto the screen
        explicit operator bool() const { return static_cast<bool>(info); }
    };
    using Source = script::Value (GuideMgr::*)();  // a view, true when it acted without one, or nil

    void Recheck();
    void _triggerNextFrame();
    void Evaluate();
    void TakeAwayShown();
    void SyncPlayerTarget();
    script::Value AskSources();
    void _triggerRealGuide();
    void Hold(const script::Value& result);

    void OnTaskChange();
    void OnFloatMsg(const class TqrNetMsg& message);

    script::Value TriggerNewSoldier();
    script::Value TriggerOccupyBuilding();
    script::Value TriggerPlot();
    script::Value TriggerFuncOpen();
    script::Value TriggerClientGuide();
    static constexpr int mostLooks = 15;
    void LookAgain(int& left);
    script::Value TriggerLsTempData();
    script::Value TriggerGuide();
    script::Value PopWarCountryUpgrade();
    script::Value PopActivityTypeView();

    std::optional<int64_t> _onFuncOpenChange();

    StepMatch MatchPlace(engine::Node& top, const script::Table& step);
    void BringIntoSight(const StepMatch& match);
    StepMatch _triggerGuideInfoByTmpl(const script::Table& guide);
    StepMatch _triggerGuideInfo();
    script::Value _openGuide(const StepMatch& match);

    bool triggerNext_ = false;
    std::set<std::string> isPauseMap_;
    std::weak_ptr<engine::Node> guideView_;
    std::shared_ptr<engine::Node> previous_;  // the overlay taken off the scene by the running evaluation

    bool IsDue(const script::Table& step);
    std::map<std::string, script::Table> brought_;  // the step whose target was last in sight, by view
    double lastTouch_ = 0;  // the player's
    std::weak_ptr<engine::Node> question_;  // that his last tap on what the hand showed has opened
    void NoteWay(const StepMatch& match);
    bool IsDeadEnd(const script::Table& step) const;
    script::Table led_;  // the step that he followed last
    std::string ledIn_;  // the view on top at that moment
    bool isLost_ = false;  // since then he saw another where nothing is to be done
    script::Table deadEnd_;  // leads there, and is left out for a while
    double deadEndUntil_ = 0;
    bool isAwaited_ = false;  // the last search knew a step whose place isn't there
    std::shared_ptr<engine::MultiTouchListener> touches_;
    script::Table havePlayerTarget_;  // the point of the world map that the last step named
    bool haveRealGuide_ = false;
    int64_t taskTmpl_ = 0;  // whose guide was shown last
    bool delayTask_ = false;
    base::Scheduler::Id taskScheduleId_ = 0;

    std::optional<std::set<int64_t>> openFuncId_;  // none before a player's records were read
    script::Table clientGuide_;
    int64_t clientGuideSortId_ = 0;
    int clientGuideLooks_ = 0, taskGuideLooks_ = 0;  // that are left for the next target
    base::Scheduler::Id look_ = 0;
};

inline GuideMgr& Guides() { return GetManager<GuideMgr>(); }
void InstallGuides();  // the frame tells the guides of its scene changes
