// Which step of a guide fits the screen, and how it is shown.
#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "app/models/plotmgr.h"
#include "base/clock.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/city/citymgr.h"
#include "rules/city/citythings.h"
#include "rules/records/records.h"
#include "rules/tasks/taskmgr.h"

namespace {

constexpr double lookSeconds = 0.2;

std::vector<script::Table> Alternatives(const script::Table& entry) {
    if (entry[1].IsNil()) return {entry};
    std::vector<script::Table> steps;
    for (int i = 1; !entry[i].IsNil(); ++i) steps.push_back(entry.Sub(i));
    return steps;
}

// The topmost view of the running scene that steps may belong to; null when a story or another overlay stands
// before it.
engine::NodePtr TopView(bool isBeneathHand = false) {
    engine::Node* scene = engine::TheEngine().RunningScene();
    if (!scene) return nullptr;
    bool storyOpen = Plots().openPlotCount > 0;
    for (auto child = scene->Children().rbegin(); child != scene->Children().rend(); ++child) {
        std::string name = (*child)->Name();
        if (name.empty() || (*child)->Attached<GuidesLookPast>() || IsClosing(**child)) continue;
        if (name == "plot.uiplot" && !storyOpen) continue;  // it fades out
        const bool isHand = dynamic_cast<GuideOverlay*>(child->get());
        if (isHand && isBeneathHand) continue;
        if (name == "plot.uiplot" || isHand) return nullptr;
        return *child;
    }
    return nullptr;
}

// Whether a building has the level that a step names so: {building, level}.
bool IsReached(const script::Table& named) { return City().GetBuildingLevel(named.Int(1)) >= named.Int(2); }

// What a step asks of the lord's city and of the task that it belongs to.
bool GateHolds(const script::Table& step) {
    if (const script::Table below = step.Sub("below"); below && IsReached(below)) return false;
    if (const script::Table from = step.Sub("from"); from && !IsReached(from)) return false;
    if (const int64_t building = step.Int("idle"); building && StateOf(building).upgradeTime) return false;
    const std::string gate = step.Text("gate", "open");
    if (gate == "any") return true;
    if (gate == "chapter") return Tasks().HaveChapterReward();
    const RecordPtr task = OneRecord("task", {{"tmplId", step.Int("task")}});
    if (gate == "gone") return !task;
    if (gate == "held") return task != nullptr;
    const bool isDone = task && task->Int("value") == -1;
    return gate == "done" ? isDone : !isDone && (task || !step.Has("task"));
}

}  // namespace

bool StandsAt(const engine::Node& node, const script::Value& at) {
    const engine::NodePtr top = TopView(true);
    return top && FindGuidePlace(*top, at).node.get() == &node;
}

void GuideMgr::FollowStep(const script::Table& step, engine::Node& target) {
    if (!StandsAt(target, step["at"])) return Trigger();
    led_ = step;
    ledIn_ = TopView(true)->Name();
    isLost_ = false;
    Follow(target);
}

// Who comes back from where he was led, and could do nothing there, isn't sent again before something has changed.
void GuideMgr::NoteWay(const StepMatch& match) {
    constexpr double rest = 30;
    if (!led_) return;
    if (!match) {
        const engine::NodePtr top = TopView();
        isLost_ = isLost_ || (top && top->Name() != ledIn_);
        return;
    }
    if (match.info == led_ && !isLost_) return;
    if (match.info == led_) {
        deadEnd_ = led_;
        deadEndUntil_ = base::TheClock().Monotonic() + rest;
    }
    led_ = nullptr;
}

bool GuideMgr::IsDeadEnd(const script::Table& step) const {
    return deadEnd_ && step == deadEnd_ && base::TheClock().Monotonic() < deadEndUntil_;
}

// A question is the hand's own when the tap itself opened it.
void GuideMgr::Follow(engine::Node& target) {
    const std::vector<ViewBase*> before = OpenSecondaryViews();
    GiveTap(target);
    const std::vector<ViewBase*>& now = OpenSecondaryViews();
    question_.reset();
    if (!now.empty() && std::ranges::find(before, now.back()) == before.end()) question_ = now.back()->Self();
}

GuideMgr::StepMatch GuideMgr::MatchPlace(engine::Node& top, const script::Table& step) {
    if (IsDeadEnd(step)) return {};
    if (step.Text("gate") == "asked" ? question_.lock().get() != &top : !GateHolds(step)) return {};
    if (step["at"].IsNil()) return {top.Name(), top.Self(), step};
    const GuidePlace place = FindGuidePlace(top, step["at"]);
    if (place.node && IsOnScreen(*place.node)) return {top.Name(), place.node, step};
    isAwaited_ = true;
    return place.show ? StepMatch{top.Name(), nullptr, step, place.show} : StepMatch{};
}

// Once for each step: where the player looks is his own choice. After a while without a touch the hand calls him back.
void GuideMgr::BringIntoSight(const StepMatch& match) {
    constexpr double patience = 10;
    const double now = base::TheClock().Monotonic();
    if (brought_[match.name] == match.info && now - lastTouch_ < patience) return;
    brought_[match.name] = match.info;
    lastTouch_ = now;
    match.show();
}

void GuideMgr::PointAgain() {
    brought_.clear();
    Trigger();
}

GuideMgr::StepMatch GuideMgr::_triggerGuideInfoByTmpl(const script::Table& guide) {
    engine::NodePtr top = TopView();
    script::Table entry = top ? guide.Sub(top->Name()) : nullptr;
    if (!entry) return {};
    for (const script::Table& step : Alternatives(entry)) {
        if (!_checkGuideInfoMatch(top, step["filter"])) continue;
        if (!step["at"].IsNil() || !step["gate"].IsNil()) {
            if (StepMatch match = MatchPlace(*top, step)) return match;
            continue;
        }
        script::Function subView = step.Func("subView");
        if (!subView) return {top->Name(), top, step};
        if (auto part = subView(top).As<engine::Node>()) return {top->Name(), part, step};
        if (!step["subViewSkipErr"].IsNil() || !Hooks().testServer) {
            _triggerNextFrame();  // a cell or marker that is still being built
            return {};
        }
        printError("can't find subView of view %s guide", top->Name());
    }
    return {};
}

script::Value GuideMgr::_openGuide(const StepMatch& match) {
    if (!match) return {};
    if (!match.view) {
        BringIntoSight(match);
        return true;
    }
    if (script::Table target = match.info.Sub("target"); target && match.name == "worldmap.mapscene") {
        havePlayerTarget_ = target;
        SyncPlayerTarget();
        return true;
    }
    brought_[match.name] = match.info;
    if (std::string custom = match.info.Text("customView"); !custom.empty()) {
        ViewPtr view = AppStatic->createView(custom, match.info, match.view);
        view->Attach<GuidesLookPast>();
        return view;
    }
    // The overlay that shows this step already goes on, so that nothing flickers.
    if (auto* overlay = dynamic_cast<GuideOverlay*>(previous_.get());
        overlay && overlay->tmpl() == match.info) {
        engine::NodePtr view = std::exchange(previous_, nullptr);
        overlay->SetTarget(*match.view);
        overlay->AddToScene();
        return view;
    }
    return AppStatic->createView("guide.uiguidetask", match.info, match.view);
}

// ---- a guide that was given at run time

void GuideMgr::AddClientGuide(const script::Value& guide) {
    const script::Table table =
        guide.type() == script::Type::Table ? guide.AsTable() : GetGuideTmpl(guide.Int());
    if (table && table == clientGuide_ && clientGuideSortId_ == 0) return;  // it still looks for its target
    clientGuide_ = table;
    if (!clientGuide_) return;
    clientGuideSortId_ = 0;
    clientGuideLooks_ = mostLooks;
    Trigger();
}

// A scene, the camera or the rows of a list are on their way.
void GuideMgr::LookAgain(int& left) {
    if (look_) return;
    look_ = engine::TheEngine().scheduler.Once(lookSeconds, [this, &left] {
        look_ = 0;
        --left;
        Recheck();
    });
}

script::Value GuideMgr::TriggerClientGuide() {
    if (!clientGuide_) return {};
    StepMatch match = _triggerGuideInfoByTmpl(clientGuide_);
    if (!match.view && clientGuideLooks_ > 0) {
        LookAgain(clientGuideLooks_);
        return _openGuide(match);
    }
    int64_t sortId = match ? match.info.Int("sortId") : -1;
    if (sortId == clientGuideSortId_ || sortId == clientGuideSortId_ + 1) {
        clientGuideSortId_ = sortId;
        clientGuideLooks_ = mostLooks;
        return _openGuide(match);
    }
    clientGuide_ = nullptr;
    return {};
}

// ---- the guides of the player's tasks

GuideMgr::StepMatch GuideMgr::_triggerGuideInfo() {
    struct Guided {
        RecordPtr task;
        script::Table tmpl;
    };
    std::vector<Guided> tasks;
    for (const RecordPtr& task : AllRecords("task"))
        if (script::Table tmpl = Tasks().GetTaskTmpl(task->Int("tmplId")); tmpl && tmpl.Int("guide") > 0)
            tasks.push_back({task, tmpl});
    std::stable_sort(tasks.begin(), tasks.end(), [](const Guided& a, const Guided& b) {
        return a.tmpl.Int("sort") < b.tmpl.Int("sort");
    });
    haveRealGuide_ = false;
    for (const auto& [task, tmpl] : tasks) {
        int64_t value = task->Int("value");
        bool isOpen = (value != -1 && value < tmpl.Int("value") && !TaskMgr::WaitsForWar(tmpl)) ||
                      task->Int("completeTmplId") != 0;
        if (!isOpen || OneRecord("guide", {{"tmplId", tmpl.Int("guide")}})) continue;
        script::Table guide = GetGuideTmpl(tmpl.Int("guide"));
        if (!guide) continue;
        haveRealGuide_ = true;
        if (StepMatch match = _triggerGuideInfoByTmpl(guide)) {
            taskTmpl_ = task->Int("tmplId");
            return match;
        }
    }
    return {};
}

script::Value GuideMgr::TriggerGuide() {
    isAwaited_ = false;
    StepMatch match = _triggerGuideInfo();
    NoteWay(match);
    if (match && IsDeadEnd(match.info)) match = _triggerGuideInfo();
    if (!match.view && isAwaited_ && taskGuideLooks_ > 0) LookAgain(taskGuideLooks_);
    return _openGuide(match);
}

bool GuideMgr::IsDue(const script::Table& step) {
    const StepMatch match = clientGuide_ ? _triggerGuideInfoByTmpl(clientGuide_) : StepMatch();
    return (match ? match.info : _triggerGuideInfo().info) == step;
}

void GuideMgr::_checkGuideInfoChange(const script::Table& step) {
    if (!IsDue(step)) Trigger();
}

void GuideMgr::CheckTaskGuideChange(const script::Table& step) {
    if (!(_triggerGuideInfo().info == step)) Trigger();
}
