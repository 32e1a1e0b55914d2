// Looks for the step of a guide that fits the screen. A search changes nothing: GuideMgr acts on what was
// found.
#pragma once
#include <functional>
#include <optional>

#include "config/names/tasks.h"
#include "engine/node.h"
#include "rules/economy/cost.h"
#include "script/value.h"

class GuideSight;
class GuideWay;

struct StepMatch {
    std::string name;  // name of the top view
    engine::NodePtr view;  // the step's target
    script::Table info;  // the step; an empty handle if nothing fits
    // Set if the target isn't visible or doesn't exist yet: brings it onto the screen.
    std::function<void()> show = nullptr;
    explicit operator bool() const { return static_cast<bool>(info); }
    operator script::Value() const;
    static StepMatch From(const script::Value& match);
};

class GuideSearch {
  public:
    // `lack`: what the player lacks for the current task, as far as that is known already.
    GuideSearch(engine::NodePtr top, const GuideWay& way, const GuideSight& sight,
                const std::optional<Cost>& lack);

    // Tries the guide's steps for the top view until one fits. `name` is for the report.
    void TryGuide(const std::string& name, const script::Table& guide);
    // The same, but while the player lacks something, only the way to a source of it is tried.
    void FollowGuide(const std::string& name, const script::Table& guide);
    void FollowTasks();  // the guides of the player's tasks, in their order

    // The guide to a source of what the player lacks (`ways.sources`, data/guide/ways.lua), if there is one.
    script::Table Source() const;

    StepMatch match;
    int64_t task = 0;  // the task that `match` belongs to
    std::vector<Cost> lacks;  // what the player lacks; the last one must be earned first
    bool hasOpenTask = false;  // there is a task with a guide
    bool isTargetAwaited = false;  // a step's target isn't on the screen yet
    script::Table awaitedPart;  // a step whose `subView` doesn't exist yet
    std::string report;  // lists the steps that were tried, and why they don't show

  private:
    void Try(const config::guidestep& step);
    void TrySubView(const config::guidestep& step);
    void Skip(const config::guidestep& step, const std::string& reason);
    void Choose(const config::guidestep& step, const engine::NodePtr& target,
                const std::function<void()>& show = nullptr);

    const engine::NodePtr top_;
    const GuideWay& way_;
    const GuideSight& sight_;
};
