// Decides which element of the tutorial the player sees next: at most one at a time.
//
// Whoever changes the screen asks for an evaluation with Trigger; it runs with the next frame, takes away
// what was shown and asks the sources in their order, as far as the screen is free for them.
#pragma once
#include <optional>

#include "app/controls/screenturn.h"
#include "app/models/guide/funcunlocks.h"
#include "app/models/guide/guidelack.h"
#include "app/models/guide/guidesight.h"
#include "app/models/guide/guideway.h"
#include "base/scheduler.h"
#include "engine/node.h"
#include "rules/economy/droptypes.h"
#include "rules/managers.h"
#include "rules/tables/config.h"
#include "rules/tasks/openfuncs.h"

class GuideOverlay;

class GuideMgr final : public ManagerBase {
  public:
    using enum FuncDef;
    static constexpr const char* FuncChangeTag = "openfuncEx";  // the event key: a function has opened
    static constexpr const char* AskedForWay = "askedForWay";  // the event key: whatever rests the hand goes

    void init() override;

    // Evaluations.
    void Trigger();
    // No guides while a key is held. One is released by itself when the node has gone; without a name it has the node's.
    void PauseTrigger(bool pause, const std::optional<std::string>& key, engine::Node* node);
    void OnGuideViewClose(const engine::Node& view);  // known by itself when the view is cleaned up
    void ForgetView(
        const engine::Node& view);  // it opens anew: what the hand has shown there comes into sight again
    void OnPlotViewClose(const engine::Node& view);
    engine::NodePtr guideView() const { return guideView_.lock(); }

    // Functions.
    bool IsFuncOpen(int64_t funcId) const { return funcs_.IsOpen(funcId); }
    void SetFuncOpen(int64_t funcId) { funcs_.SetOpen(funcId); }

    // Guides.
    script::Table GetGuideTmpl(int64_t guideId) { return Config("guides", guideId); }
    // A guide's table or its id: followed from now on, step by step, until the screen shows nothing of it.
    void AddClientGuide(const script::Value& guide);
    // The player asks for his way: what the hand has shown him once comes into sight again.
    void PointAgain();
    std::string Explain();  // which step shows on the view on top, and what keeps the others away
    // For a view that shows a step: asks for an evaluation when another one, or none, is due now.
    void _checkGuideInfoChange(const script::Table& step);
    void CheckTaskGuideChange(const script::Table& step);  // the same, of the tasks' guides only
    // The player tapped what the hand shows; in a step of a guide it may have been overtaken.
    void Follow(engine::Node& target) { way_.Follow(target); }
    void FollowStep(const script::Table& step, engine::Node& target);
    void Refuse(const Cost& lack) { refused_ = lack; }  // a tap, for want of that
    int64_t LackedCurrency() const {  // for his task; 0: there is none
        const std::optional<Cost>& lack = lack_.cost();
        return lack && lack->type == DROP_TYPE::Currency ? lack->param : 0;
    }

    // A temporary record of the server was used up.
    void UseLsTempData(int64_t dataId);
    static script::Table GetLsTempGuideTriggerTmpl(int64_t id) { return Config("lstempguidetrigger", id); }

    const script::Methods* ScriptMethods() const override;

  private:
    struct StepMatch {
        std::string name;  // of the view on top
        engine::NodePtr view;  // what the step points at
        script::Table info;  // the step; none when nothing fits
        std::function<void()> show =
            nullptr;  // the view stands elsewhere, or isn't made yet: brings it onto the screen
        explicit operator bool() const { return static_cast<bool>(info); }
        operator script::Value() const;
        static StepMatch From(const script::Value& match);
    };
    struct Source {
        Turn turn;
        std::function<script::Value()> ask;  // a view, true when it acted without one, or nil
    };

    void _triggerNextFrame();
    void Evaluate();
    void TakeAwayShown();
    void SyncPlayerTarget();
    static script::Value Ask(std::initializer_list<Source> sources);
    void _triggerRealGuide();
    void Hold(const script::Value& result);

    void OnTaskChange();

    script::Value TriggerClientGuide();
    static constexpr int mostLooks = 15;
    void LookAgain(int& left);
    script::Value TriggerLsTempData();
    script::Value TriggerGuide();

    StepMatch MatchPlace(engine::Node& top, const script::Table& step);
    StepMatch _triggerGuideInfoByTmpl(const script::Table& guide);
    StepMatch ToSource();
    StepMatch _triggerGuideInfo();
    script::Value _openGuide(const StepMatch& match);

    bool IsDue(const script::Table& step);

    FuncUnlocks funcs_;
    GuideWay way_;
    GuideLack lack_;
    std::optional<Cost> refused_;  // the last tap
    GuideSight sight_;

    std::set<std::string> pauses_;
    bool triggerNext_ = false;
    std::weak_ptr<engine::Node> guideView_;
    std::shared_ptr<engine::Node> previous_;  // the overlay taken off the scene by the running evaluation
    script::Table havePlayerTarget_;  // the point of the world map that the last step named

    struct {
        script::Table steps;
        int64_t sortId = 0;
        int looks = 0;  // that are left for the next target
    } client_;
    bool haveRealGuide_ = false;
    int64_t taskTmpl_ = 0;  // whose guide was shown last
    bool delayTask_ = false;
    bool isAwaited_ = false;  // the last search knew a step whose place isn't there
    int taskGuideLooks_ = 0;
    base::Scheduler::Id taskScheduleId_ = 0, look_ = 0;
};

inline GuideMgr& Guides() { return GetManager<GuideMgr>(); }
