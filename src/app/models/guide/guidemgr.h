// Decides which element of the tutorial is shown next. There is at most one at a time.
//
// Code that changes the screen calls Trigger to request an evaluation. It runs in the next frame, removes the
// element that was shown, and asks the sources in order. Sources for which the screen isn't free are skipped.
#pragma once
#include <optional>

#include "app/controls/screenturn.h"
#include "app/models/guide/funcunlocks.h"
#include "app/models/guide/guidesearch.h"
#include "app/models/guide/guidesight.h"
#include "app/models/guide/guideway.h"
#include "base/scheduler.h"
#include "config/tasks.h"
#include "engine/node.h"
#include "rules/economy/droptypes.h"
#include "rules/managers.h"
#include "rules/records/perplayer.h"
#include "rules/tables/config.h"
#include "rules/tasks/openfuncs.h"

class GuideOverlay;

class GuideMgr final : public ManagerBase {
  public:
    using enum FuncDef;
    static constexpr const char* FuncChangeTag = "openfuncEx";  // event key: a feature has been unlocked
    // Event key: the player asks for the way, so panels that suspend the hand close.
    static constexpr const char* AskedForWay = "askedForWay";

    void init() override;

    // Evaluations.
    void Trigger();
    // Holds or releases a key. There are no guides while any key is held. With a node, its key is released
    // when the node is cleaned up. The default key is the node's name.
    void PauseTrigger(bool pause, const std::optional<std::string>& key, engine::Node* node);
    void OnGuideViewClose(const engine::Node& view);  // called automatically when the view is cleaned up
    // Called when a view is opened again. The hand then brings its targets in this view into sight again.
    void ForgetView(const engine::Node& view);
    void OnPlotViewClose(const engine::Node& view);
    engine::NodePtr guideView() const { return guideView_.lock(); }

    // Functions.
    bool IsFuncOpen(int64_t funcId) const { return funcs_->IsOpen(funcId); }
    void SetFuncOpen(int64_t funcId) { funcs_->SetOpen(funcId); }

    // Guides.
    script::Table GetGuideTmpl(int64_t guideId) { return Config("guides", guideId); }
    // Follows a guide, given as a table or an id, step by step until none of its steps fits the screen.
    void AddClientGuide(const script::Value& guide);
    // Called when the player asks for the way. Targets that the hand has already shown once are brought into
    // sight again.
    void ShowWayAgain();
    std::string Explain() const;  // describes which step is shown on the top view, and why others aren't
    // Called by a view that shows a step. Requests an evaluation if another step, or none, is due now.
    void _checkGuideInfoChange(const script::Table& step);
    // Pass the player's tap on the hand to the hand's target. TapStepTarget first checks that the step's
    // target is still there, and notes what the player lacks if the tap fails.
    void TapTarget(engine::Node& target) { way_.TapTarget(target); }
    void TapStepTarget(const script::Table& step, engine::Node& target);
    void NoteFailedTap(const Cost& lack) {
        refused_ = lack;
    }  // called when a tap fails because the player lacks this
    int64_t LackedCurrency() const {  // the currency that the player's task needs; 0: none
        const std::optional<Cost>& lack = *lack_;
        return lack && lack->type == DROP_TYPE::Currency ? lack->param : 0;
    }

    // Deletes a temporary record of the server after its use.
    void UseLsTempData(int64_t dataId);
    static script::Table GetLsTempGuideTriggerTmpl(int64_t id) { return Config<config::pendingtrigger>(id); }

    const script::Methods* ScriptMethods() const override;

  private:
    struct Source {
        ScreenPriority turn;
        std::function<script::Value()> ask;  // returns a view, true if it acted without one, or nil
    };

    void _triggerNextFrame();
    void ShowNextGuide();
    void RemoveShownGuide();
    void SyncPlayerTarget();
    static script::Value ShowFirstDue(std::initializer_list<Source> sources);
    void _triggerRealGuide();
    void KeepGuideView(const script::Value& result);

    void OnTaskChange();

    script::Value TriggerClientGuide();
    static constexpr int mostLooks = 15;
    void SearchAgainLater(int& left);
    script::Value TriggerLsTempData();
    script::Value TriggerGuide() { return _openGuide(_triggerGuideInfo()); }

    GuideSearch FindDueStep(const engine::NodePtr& top) const;
    // For evaluations: also notes what the player lacks. `follow` chooses the guides.
    GuideSearch SearchAndNote(const std::function<void(GuideSearch&)>& follow);
    StepMatch _triggerGuideInfoByTmpl(const script::Table& guide);
    StepMatch _triggerGuideInfo();
    script::Value _openGuide(const StepMatch& match);

    PerPlayer<FuncUnlocks> funcs_;
    GuideWay way_;
    // What the player lacks for the current task. The hand leads to a source of it, and back to the task
    // afterwards.
    PerPlayer<std::optional<Cost>> lack_;
    std::optional<Cost> refused_;  // what the player lacked for the last tap
    GuideSight sight_;

    std::set<std::string> pauses_;
    bool triggerNext_ = false;
    std::weak_ptr<engine::Node> guideView_;
    // The overlay that the running evaluation has taken off the scene.
    std::shared_ptr<engine::Node> previous_;
    script::Table havePlayerTarget_;  // the point on the world map that the last step named

    struct ClientGuide {
        script::Table steps;
        int64_t sortId = 0;
        int looks = 0;  // attempts left to find the next target
    };
    PerPlayer<ClientGuide> client_;
    bool haveRealGuide_ = false;
    PerPlayer<int64_t> taskTmpl_;  // the task whose guide was shown last
    PerPlayer<bool> delayTask_;
    int taskGuideLooks_ = 0;
    base::Scheduler::Id taskScheduleId_ = 0, look_ = 0;
};

inline GuideMgr& Guides() { return GetManager<GuideMgr>(); }
