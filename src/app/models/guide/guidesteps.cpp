// Finds the step of a guide that fits the screen, and shows it.
#include "app/controls/app.h"
#include "app/controls/popup.h"
#include "app/controls/reports.h"
#include "app/controls/screenturn.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guidemgr.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guideview.h"
#include "base/format.h"
#include "base/log.h"
#include "engine/engine.h"
#include "rules/city/citymgr.h"
#include "rules/city/citythings.h"
#include "rules/records/records.h"
#include "rules/tasks/taskmgr.h"
#include "rules/world/guards.h"

namespace {

constexpr double lookSeconds = 0.2;

std::vector<script::Table> AlternativeSteps(const script::Table& entry) {
    if (entry[1].IsNil()) return {entry};
    std::vector<script::Table> steps;
    for (int i = 1; !entry[i].IsNil(); ++i) steps.push_back(entry.Sub(i));
    return steps;
}

// Whether a building has reached the level in a step: {building, level}.
bool IsLevelReached(const script::Table& named) {
    return City().GetBuildingLevel(named.Int(1)) >= named.Int(2);
}

// Checks a step's conditions on the player's city and on its task.
bool AreConditionsMet(const script::Table& step) {
    if (const script::Table below = step.Sub("below"); below && IsLevelReached(below)) return false;
    if (const script::Table from = step.Sub("from"); from && !IsLevelReached(from)) return false;
    if (const int64_t building = step.Int("idle"); building && BuildingStateOf(building).upgradeTime)
        return false;
    const std::string gate = step.Text("gate", "open");
    if (gate == "any") return true;
    if (gate == "chapter") return Tasks().HaveChapterReward();
    const RecordPtr task = OneRecord("task", {{"tmplId", step.Int("task")}});
    if (gate == "gone") return !task;
    if (gate == "held") return task != nullptr;
    const bool isDone = task && task->Int("value") == -1;
    if (gate == "done") return isDone;
    if (gate != "open") printMismatch("a guide's step has the unknown gate %s", gate);
    return !isDone && (task || !step.Has("task"));
}

std::string CostText(const Cost& cost) {
    return base::Format("%.0f of %lld %lld", cost.value, static_cast<long long>(cost.type),
                        static_cast<long long>(cost.param));
}

}  // namespace

void GuideMgr::TapStepTarget(const script::Table& step, engine::Node& target) {
    if (!IsGuidePlace(target, step["at"])) return Trigger();
    refused_.reset();
    way_.TapTarget(target, step);
    if (refused_) lack_->Note(*refused_), Trigger();
}

GuideMgr::StepMatch GuideMgr::FindStepToSource() {
    const script::Table source = lack_->GuideToSource();
    return source ? _triggerGuideInfoByTmpl(source) : StepMatch();
}

GuideMgr::StepMatch GuideMgr::MatchPlace(engine::Node& top, const script::Table& step) {
    if (way_.IsDeadEnd(step) || (step.IsTrue("ifLed") && !way_.HasLedTo(top.Name()))) return {};
    if (step.Text("gate") == "asked" ? !way_.WasOpenedByHand(top) : !AreConditionsMet(step)) return {};
    if (step["at"].IsNil())  // the target is a place on the lands
        return NeedsSoldiersFor(step.Sub("target").Int("building")) ? StepMatch()
                                                                    : StepMatch{top.Name(), top.Self(), step};
    const GuidePlace place = FindGuidePlace(top, step["at"]);
    if (place.lacks) {
        if (lack_->IsSameKind(*place.lacks)) return {};  // a resource can't be earned by spending it
        lack_->Note(*place.lacks);
        const StepMatch source = FindStepToSource();
        return source || !place.show ? source : StepMatch{top.Name(), nullptr, step, place.show};
    }
    if (place.open && !sight_.HasShown(top.Name(), step)) return {top.Name(), nullptr, step, place.open};
    if (place.node && IsOnScreen(*place.node)) return {top.Name(), place.node, step};
    isAwaited_ = true;
    return place.show ? StepMatch{top.Name(), nullptr, step, place.show} : StepMatch{};
}

std::string GuideMgr::Explain() {
    std::string text;
    for (const std::string& key : pauses_) text += "paused by " + key + "\n";
    if (!IsScreenFree(ScreenPriority::Guide)) text += "another window or message is shown\n";
    const engine::NodePtr top = TopView(true);
    if (!top) return text + "no open view has guide steps\n";
    text += top->Name() + "\n";
    const auto whyNot = [&](const script::Table& step) -> std::string {
        if (!_checkGuideInfoMatch(top, step["filter"])) return "filter";
        if (way_.IsDeadEnd(step)) return "the player could do nothing there before";
        if (step.IsTrue("ifLed") && !way_.HasLedTo(top->Name())) return "the player came without the guide";
        if (step.Text("gate") == "asked" ? !way_.WasOpenedByHand(*top) : !AreConditionsMet(step))
            return "gate " + step.Text("gate", "open");
        if (const script::Table target = step.Sub("target"))
            return NeedsSoldiersFor(target.Int("building")) ? "the player needs soldiers first" : "shows";
        const GuidePlace place = FindGuidePlace(*top, step["at"]);
        if (place.lacks) return "the player lacks " + CostText(*place.lacks);
        if (!place) return "its target isn't there";
        return place.node && !IsOnScreen(*place.node) ? "off the screen" : "shows";
    };
    const auto tell = [&](const std::string& name, const script::Table& guide) {
        const script::Table entry = guide.Sub(top->Name());
        text += name + (entry ? "\n" : ": no step here\n");
        if (!entry) return;
        for (const script::Table& step : AlternativeSteps(entry)) {
            const script::Table at = step.Sub("at");
            const std::string name = step["target"].IsNil() ? step.Text("at") : "the arrow on the map";
            text += "  " + (at ? at.Text(1) + " " + at.Text(2) : name) + ": " + whyNot(step) + "\n";
        }
    };
    if (client_->steps) tell("the steps after the \"Go\" button", client_->steps);
    if (const script::Table source = lack_->GuideToSource())
        tell("source of " + CostText(*lack_->cost()), source);
    for (const RecordPtr& task : AllRecords("task")) {
        const int64_t id = task->Int("tmplId");
        tell(std::to_string(id), GetGuideTmpl(Tasks().GetTaskTmpl(id).Int("guide")));
    }
    return text;
}

void GuideMgr::ShowWayAgain() {
    sight_.Forget();
    way_.CountNextViewAsGuided();
    DispatchPlayerDataChange(AskedForWay);
    Trigger();
}

GuideMgr::StepMatch GuideMgr::_triggerGuideInfoByTmpl(const script::Table& guide) {
    engine::NodePtr top = TopView();
    if (top) way_.NoteTopView(top->Name(), sight_.LastTouchTime());
    script::Table entry = top ? guide.Sub(top->Name()) : nullptr;
    if (!entry) return {};
    for (const script::Table& step : AlternativeSteps(entry)) {
        if (!_checkGuideInfoMatch(top, step["filter"])) continue;
        if (!step["at"].IsNil() || !step["gate"].IsNil()) {
            if (StepMatch match = MatchPlace(*top, step)) return match;
            continue;
        }
        script::Function subView = step.Func("subView");
        if (!subView) return {top->Name(), top, step};
        if (auto part = subView.TryCall(top).As<engine::Node>()) return {top->Name(), part, step};
        if (!step["subViewSkipErr"].IsNil() || !Hooks().testServer) {
            _triggerNextFrame();  // tries again: a list's cell or a map's marker may not exist yet
            return {};
        }
        printError("can't find subView of view %s guide", top->Name());
    }
    return {};
}

script::Value GuideMgr::_openGuide(const StepMatch& match) {
    if (!match) return {};
    if (!match.view) {
        sight_.BringIntoSight(match.name, match.info, match.show);
        return true;
    }
    if (script::Table target = match.info.Sub("target"); target && match.name == "worldmap.mapscene") {
        havePlayerTarget_ = target;
        SyncPlayerTarget();
        return true;
    }
    sight_.MarkShown(match.name, match.info);
    if (std::string custom = match.info.Text("customView"); !custom.empty()) {
        ViewPtr view = AppStatic->createView(custom, match.info, match.view);
        view->Attach<IgnoredByGuides>();
        return view;
    }
    // An overlay that already shows this step is kept, so that nothing flickers.
    if (auto* overlay = dynamic_cast<GuideOverlay*>(previous_.get());
        overlay && overlay->tmpl() == match.info) {
        engine::NodePtr view = std::exchange(previous_, nullptr);
        overlay->SetTarget(*match.view);
        overlay->AddToScene();
        return view;
    }
    return AppStatic->createView("guide.uiguidetask", match.info, match.view);
}

// ---- a guide that is set at run time

void GuideMgr::AddClientGuide(const script::Value& guide) {
    const script::Table table =
        guide.type() == script::Type::Table ? guide.AsTable() : GetGuideTmpl(guide.Int());
    if (table && table == client_->steps && client_->sortId == 0) return;  // still searching for its target
    client_->steps = table;
    if (!client_->steps) return;
    client_->sortId = 0;
    client_->looks = mostLooks;
    lack_->Forget();  // belongs to an earlier guide
    Trigger();
}

// Searches for the step's target again after a moment, and reduces `left`, the number of further searches. A
// scene, the camera or the rows of a list may still be moving.
void GuideMgr::SearchAgainLater(int& left) {
    if (look_) return;
    look_ = engine::TheEngine().scheduler.Once(lookSeconds, [this, &left] {
        look_ = 0;
        --left;
        if (!guideView()) _triggerNextFrame();
    });
}

script::Value GuideMgr::TriggerClientGuide() {
    if (!client_->steps) return {};
    // While the player lacks something, only the way to its source helps.
    StepMatch match = lack_->GuideToSource() ? FindStepToSource() : _triggerGuideInfoByTmpl(client_->steps);
    if (!match.view && client_->looks > 0) {
        SearchAgainLater(client_->looks);
        return _openGuide(match);
    }
    const int64_t sortId = !match ? -1 : lack_->GuideToSource() ? client_->sortId : match.info.Int("sortId");
    if (sortId == client_->sortId || sortId == client_->sortId + 1) {
        client_->sortId = sortId;
        client_->looks = mostLooks;
        return _openGuide(match);
    }
    // Keeps the guide while the player is fighting for what it needs.
    if (!lack_->GuideToSource() || IsScreenFree(ScreenPriority::Celebration)) client_->steps = nullptr;
    return {};
}

// ---- the guides of the player's tasks

GuideMgr::StepMatch GuideMgr::_triggerGuideInfo() {
    struct GuidedTask {
        RecordPtr task;
        script::Table tmpl;
    };
    std::vector<GuidedTask> tasks;
    for (const RecordPtr& task : AllRecords("task"))
        if (script::Table tmpl = Tasks().GetTaskTmpl(task->Int("tmplId")); tmpl && tmpl.Int("guide") > 0)
            tasks.push_back({task, tmpl});
    std::stable_sort(tasks.begin(), tasks.end(), [](const GuidedTask& a, const GuidedTask& b) {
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
        const bool isAtSource = value != -1 && lack_->GuideToSource();
        if (StepMatch match = isAtSource ? FindStepToSource() : _triggerGuideInfoByTmpl(guide)) {
            *taskTmpl_ = task->Int("tmplId");
            return match;
        }
    }
    return {};
}

script::Value GuideMgr::TriggerGuide() {
    isAwaited_ = false;
    StepMatch match = _triggerGuideInfo();
    way_.Note(match.info);
    if (match && way_.IsDeadEnd(match.info)) match = _triggerGuideInfo();
    if (!match.view && isAwaited_ && taskGuideLooks_ > 0) SearchAgainLater(taskGuideLooks_);
    return _openGuide(match);
}

bool GuideMgr::IsDue(const script::Table& step) {
    const StepMatch match = client_->steps ? _triggerGuideInfoByTmpl(client_->steps) : StepMatch();
    return (match ? match.info : _triggerGuideInfo().info) == step;
}

void GuideMgr::_checkGuideInfoChange(const script::Table& step) {
    if (!IsDue(step)) Trigger();
}

void GuideMgr::CheckTaskGuideChange(const script::Table& step) {
    if (!(_triggerGuideInfo().info == step)) Trigger();
}
