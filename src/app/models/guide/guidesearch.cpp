#include "app/models/guide/guidesearch.h"

#include "app/controls/reports.h"
#include "app/models/guide/guidefilter.h"
#include "app/models/guide/guideplaces.h"
#include "app/models/guide/guidesight.h"
#include "app/models/guide/guideway.h"
#include "base/format.h"
#include "base/log.h"
#include "config/tasks.h"
#include "record/guide.h"
#include "rules/city/citymgr.h"
#include "rules/city/citythings.h"
#include "rules/records/records.h"
#include "rules/tables/config.h"
#include "rules/tasks/taskmgr.h"
#include "rules/world/guards.h"

namespace {

std::vector<config::guidestep> AlternativeSteps(const script::Table& entry) {
    if (entry[1].IsNil()) return {entry};
    std::vector<config::guidestep> steps;
    for (int i = 1; !entry[i].IsNil(); ++i) steps.push_back(entry.Sub(i));
    return steps;
}

// Whether a building has reached the level in a step: {building, level}.
bool IsLevelReached(const script::Table& named) {
    return City().GetBuildingLevel(named.Int(1)) >= named.Int(2);
}

// Checks a step's conditions on the player's city and on its task.
bool AreConditionsMet(const config::guidestep& step) {
    if (step.below() && IsLevelReached(step.below())) return false;
    if (step.from() && !IsLevelReached(step.from())) return false;
    if (step.idle() && BuildingStateOf(step.idle()).upgradeTime) return false;
    const std::string gate = step.gate("open");
    if (gate == "any") return true;
    if (gate == "chapter") return Tasks().HaveChapterReward();
    const auto task = OneRecord<record::task>({.tmplId = step.task()});
    if (gate == "gone") return !task;
    if (gate == "held") return task != nullptr;
    const bool isDone = task && task->value() == -1;
    if (gate == "done") return isDone;
    if (gate != "open") printMismatch("a guide's step has the unknown gate %s", gate);
    return !isDone && (task || !step.Has("task"));
}

std::string CostText(const Cost& cost) {
    return base::Format("%.0f of %d %d", cost.value, cost.type, cost.param);
}

std::string TargetText(const config::guidestep& step) {
    if (const script::Table at = step.at().AsTable()) return at.Text(1) + " " + at.Text(2);
    return step.Has("target") ? "the arrow on the map" : step.at().RawText();
}

}  // namespace

GuideSearch::GuideSearch(engine::NodePtr top, const GuideWay& way, const GuideSight& sight,
                         const std::optional<Cost>& lack)
    : top_(std::move(top)), way_(way), sight_(sight) {
    if (lack) lacks.push_back(*lack);
}

script::Table GuideSearch::Source() const {
    constexpr int64_t kind = 1000000;
    return lacks.empty() ? nullptr : Config("guidesources", lacks.back().type * kind + lacks.back().param);
}

void GuideSearch::FollowTasks() {
    struct GuidedTask {
        PtrTo<record::task> task;
        config::task tmpl;
    };
    std::vector<GuidedTask> tasks;
    for (const auto& task : AllRecords<record::task>())
        if (config::task tmpl = Tasks().GetTaskTmpl(task->tmplId()); tmpl && tmpl.guide() > 0)
            tasks.push_back({task, tmpl});
    std::stable_sort(tasks.begin(), tasks.end(),
                     [](const GuidedTask& a, const GuidedTask& b) { return a.tmpl.sort() < b.tmpl.sort(); });
    for (const auto& [record, tmpl] : tasks) {
        task = record->tmplId();
        const std::string name = std::to_string(task);
        const int64_t value = record->value();
        const bool isDone = value == -1 || value >= tmpl.value();
        if (!record->completeTmplId() && (isDone || TaskMgr::WaitsForWar(tmpl))) {
            report += name + (isDone ? ": done\n" : ": waits for the war\n");
            continue;
        }
        const int64_t id = tmpl.guide();
        const script::Table guide = OneRecord<record::guide>({.tmplId = id}) ? nullptr : Config("guides", id);
        if (!guide) continue;
        hasOpenTask = true;
        if (value == -1)
            TryGuide(name, guide);  // to the reward
        else
            FollowGuide(name, guide);
        if (match) return;
    }
}

void GuideSearch::FollowGuide(const std::string& name, const script::Table& guide) {
    if (const script::Table source = Source())
        TryGuide(name + ", a source of " + CostText(lacks.back()), source);
    else
        TryGuide(name, guide);
}

void GuideSearch::TryGuide(const std::string& name, const script::Table& guide) {
    const script::Table entry = top_ ? guide.Sub(top_->Name()) : nullptr;
    report += name + (entry ? "\n" : ": no step here\n");
    if (!entry) return;
    for (const config::guidestep& step : AlternativeSteps(entry)) {
        Try(step);
        if (match || awaitedPart == step) return;
    }
}

void GuideSearch::Try(const config::guidestep& step) {
    if (!_checkGuideInfoMatch(top_, step.filter())) return Skip(step, "filter");
    if (!step.Has("at") && !step.Has("gate")) return TrySubView(step);
    if (way_.IsDeadEnd(step)) return Skip(step, "the player could do nothing there before");
    if (step.ifLed() && !way_.HasLedTo(top_->Name())) return Skip(step, "the player came without the guide");
    if (step.gate() == "asked" ? !way_.WasOpenedByHand(*top_) : !AreConditionsMet(step))
        return Skip(step, "gate " + step.gate("open"));
    if (!step.Has("at"))  // the target is a place on the lands
        return NeedsSoldiersFor(step.target().building()) ? Skip(step, "the player needs soldiers first")
                                                          : Choose(step, top_);
    const GuidePlace place = FindGuidePlace(*top_, step.at());
    if (place.lacks) {
        Skip(step, "the player lacks " + CostText(*place.lacks));
        const auto isSameKind = [&](const Cost& lack) {
            return lack.type == place.lacks->type && lack.param == place.lacks->param;
        };
        // A resource can't be earned by spending it.
        if (std::ranges::any_of(lacks, isSameKind)) return;
        lacks.push_back(*place.lacks);
        if (const script::Table source = Source()) TryGuide("its source", source);
        if (!match && place.show) Choose(step, nullptr, place.show);
        return;
    }
    if (place.open && !sight_.HasShown(top_->Name(), step)) return Choose(step, nullptr, place.open);
    if (place.node && IsOnScreen(*place.node)) return Choose(step, place.node);
    isTargetAwaited = true;
    if (place.show) return Choose(step, nullptr, place.show);
    Skip(step, place.node ? "off the screen" : "its target isn't there");
}

void GuideSearch::TrySubView(const config::guidestep& step) {
    const script::Function subView = step.subView();
    if (!subView) return Choose(step, top_);
    if (const auto part = subView.TryCall(top_).As<engine::Node>()) return Choose(step, part);
    Skip(step, "its target isn't there");
    if (step.Has("subViewSkipErr") || !Hooks().testServer)
        awaitedPart = step;  // a list's cell or a map's marker may not exist yet
    else
        printError("can't find subView of view %s guide", top_->Name());
}

void GuideSearch::Skip(const config::guidestep& step, const std::string& reason) {
    report += "  " + TargetText(step) + ": " + reason + "\n";
}

void GuideSearch::Choose(const config::guidestep& step, const engine::NodePtr& target,
                         const std::function<void()>& show) {
    match = {top_->Name(), target, step, show};
    report += "  " + TargetText(step) + (target ? ": shows\n" : ": is brought into sight\n");
}
