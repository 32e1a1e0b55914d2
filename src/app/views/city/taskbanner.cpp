#include "app/views/city/taskbanner.h"

#include "app/controls/askserver.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/floatlater.h"
#include "app/controls/listening.h"
#include "app/controls/portraitutil.h"
#include "app/controls/pressaction.h"
#include "app/controls/qualityutil.h"
#include "app/controls/screenturn.h"
#include "app/models/campaignmap/warreturn.h"
#include "app/models/guide/wartutorialsteps.h"
#include "app/models/steplists.h"
#include "app/views/base/animationutil.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/base/floatbonus.h"
#include "config/tasks.h"
#include "engine/action.h"
#include "message/tasks.h"
#include "record/guide.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/localization.h"
#include "rules/war/warpause.h"

using namespace engine;

namespace {

constexpr double frame = 1 / 60.0;
constexpr float pad = 10, rewardWidth = 66, goWidth = 98, twoLines = 58;
constexpr float dotRoom = 4, swing = 25;  // space on the right, for the red dot and for the slide animation
constexpr int plainQuality = 1, goodQuality = 2;  // qualities that define the text's colour

std::string FirstLine(const std::string& text) {
    size_t end = text.find('\n');
    return end == std::string::npos ? "" : text.substr(0, end);
}

// Adds the time when the war continues to the text's first line, which is the label of the task's category.
std::string WithResumeTime(const std::string& text) {
    const size_t label = text.find('\n');
    return label == std::string::npos ? WarResumeText() + "\n" + text
                                      : text.substr(0, label) + "  " + WarResumeText() + text.substr(label);
}

}  // namespace

void TaskBanner::Start() {
    taskNameBg_->SetPosition(0, pad);
    btTask->OnClick([this] { OpenTasks(); });
    taskQuick_->OnClick([this] { HandleTap(); });
    AddPressFeedback(*taskQuick_);
    if (particleTask_) particleTask_->Stop();
    onUpdateTask();
    ListenPlayerDataChange(bar_, {"task", "chapter", "dsplayerinfo"}, [this] { onUpdateTask(); });
    // While the war is paused, the banner prefers tasks with fights that the player's teams can win. Other
    // records affect these fights, too, but estimating the fights at each of their changes would be too
    // expensive.
    ListenPlayerDataChange(bar_, {"teamsoldier", "homesoldier"}, [this] {
        if (IsWarPaused()) onUpdateTask();
    });
}

void TaskBanner::onUpdateTask() {
    TaskMgr::QuickTask quick = Tasks().PickQuickTask();
    bool rewardGone = hasCpReward_ && !Tasks().HaveChapterReward();
    if (rewardGone) hasCpReward_ = false;
    bool replaces = static_cast<bool>(shown_->tmpl), changed = rewardGone || !(quick == *shown_);
    *shown_ = quick;
    if (changed) {
        SlideIn(replaces);
    } else if (!isSliding_) {  // a sliding banner is redrawn after it has slid in
        taskNameBg_->SetPosition(0, pad);
        Draw();
    }
    TaskMgr::Highlights lights = Tasks().checkHighlight();
    setBtTaskLightTag("checkHighlight", lights.highlight1);
    setBtTaskLightTag("besideComplete", quick.besideComplete);
    setTaskQuickLightTag("checkHighlight", lights.highlight2);
}

void TaskBanner::Draw() {
    const config::task& task = shown_->tmpl;
    taskNameBg_->SetVisible(static_cast<bool>(task));
    taskComplete_->SetVisible(shown_->anyComplete);
    if (!task) return;
    std::string text = task.desc(task.name());
    if (IsWarPaused()) {
        text = WithResumeTime(text);
        RequestWarResumeTime(bar_.WeakCallback([this] { onUpdateTask(); }));
    }
    if (shown_->complete) text = FirstLine(task.desc()) + GetDesc("领取奖励");
    hasCpReward_ = Tasks().HaveChapterReward();
    if (hasCpReward_) text = GetDesc("领取章节奖励");
    taskName_->SetText(text);
    SetTextQuality(*taskName_, hasCpReward_ || shown_->complete ? goodQuality : plainQuality);
    const DropList rewards = ReadDrops(task.reward());
    taskReward_->SetVisible(!rewards.empty());
    if (!rewards.empty()) SetDrop(rewards.front(), {.icon = &*taskReward_});
    const bool claims = hasCpReward_ || shown_->complete, leads = claims || task.goto_();
    taskGo_->SetVisible(leads);
    taskGoWord_->SetText(GetDesc(claims ? "领取" : "前往"));
    constexpr float edge = 12;
    const Size words = taskName_->GetSize();
    Size banner{words.width + pad, taskNameBg_->GetSize().height};
    if (taskReward_) {  // the height depends on the number of lines
        banner = {banner.width + rewardWidth, std::max(twoLines, words.height + edge)};
    }
    if (taskGo_ && leads) banner.width += goWidth;
    taskNameBg_->SetSize(banner);
    ResizeTapArea(dotRoom);
    if (taskQuickLight_) taskQuickLight_->SetScale(taskNameBg_->GetSize().width / 95, 1);
}

// Resizes the area that takes taps and clips the banner. Guides highlight this area.
void TaskBanner::ResizeTapArea(float room) {
    const Size banner = taskNameBg_->GetSize();
    taskQuick_->SetSize({banner.width + room, banner.height + 2 * pad});
}

// The previous task slides out to the left, and the new one slides in from there.
void TaskBanner::SlideIn(bool replaces) {
    isSliding_ = true;
    if (shown_->complete || Tasks().HaveChapterReward()) {  // blocks guides until the new task is shown
        HoldScreen(*taskNameBg_, ScreenPriority::Guide, ScreenPriority::Guide);
        HoldScreen(*taskNameBg_, ScreenPriority::News);  // a story dialog would cover the animation
    }
    btTask->StopActions();
    Flash(*btTask, 0, 10 * frame);
    if (particleTask_) btTask->Run(Sequence({Wait(36 * frame), Call([this] { particleTask_->Start(); })}));
    taskNameBg_->StopActions();
    float width = taskNameBg_->GetSize().width;
    ResizeTapArea(swing);
    std::vector<ActionPtr> steps;
    if (replaces) {
        steps = {Wait(14 * frame), MoveTo(8 * frame, {swing, pad}), MoveTo(12 * frame, {-width, pad})};
    } else {
        taskNameBg_->SetPosition(-width - 2 * pad, pad);
        steps = {Wait(34 * frame)};
    }
    steps.insert(steps.end(), {Wait(0.4), Call([this, replaces] {
                                   Draw();
                                   ResizeTapArea(swing);
                                   taskNameBg_->SetPosition(-taskNameBg_->GetSize().width, pad);
                                   ReleaseScreen(*taskNameBg_, ScreenPriority::News);
                                   ReleaseScreen(*taskNameBg_);
                                   if (replaces && shown_->tmpl && !shown_->complete)
                                       AnnounceTask(shown_->tmpl.name());
                               }),
                               MoveTo(14 * frame, {swing, pad}), MoveTo(5 * frame, {0, pad}), Call([this] {
                                   isSliding_ = false;
                                   ResizeTapArea(dotRoom);
                                   Draw();
                               })});
    taskNameBg_->Run(Sequence(std::move(steps)));
    Flash(*taskNameBg_, 68 * frame, 18 * frame);
}

// Announces each task once, unless it has been completed before the message can be shown.
void TaskBanner::AnnounceTask(const std::string& name) {
    if (std::exchange(*announced_, name) == name) return;
    FloatAfterPopups(bar_, [this, name] {
        const bool isOpen = shown_->tmpl && !shown_->complete && shown_->tmpl.name() == name;
        return isOpen ? GetDesc("接受任务：{1}", name) : std::string();
    });
}

void TaskBanner::Flash(Node& node, double wait, double fade) {
    constexpr Color grey{128, 128, 128}, white{};
    node.Run(Sequence({Wait(wait), Call([&node] { SetNodeOverlay(node, true); }), TintTo(0, grey),
                       TintTo(10 * frame, white), Wait(6 * frame), TintTo(fade, grey), Call([&node] {
                           SetNodeOverlay(node, false);
                           node.SetTint({});
                       })}));
}

// ---- taps

void TaskBanner::HandleTap() {
    if (!shown_->tmpl) return;
    if (isSliding_) return ShakeButton(*taskQuick_);  // the player can't have read the new task yet
    if (hasCpReward_) return OpenTasks();  // where the chapter's reward can be claimed
    if (shown_->complete) return TakeReward();
    if (shown_->tmpl.goto_()) return Steps().GoToTask(shown_->tmpl);
    if (std::string text = shown_->tmpl.desc(); !text.empty()) return FloatMsg(text, true);
    OpenTasks();
}

void TaskBanner::OpenTasks() {
    OpenFeature("task.uitask");
    TutorialSteps().HighlightTaskBar(false);
}

void TaskBanner::TakeReward() {
    if (!shown_->data) return;  // the reward was already requested
    std::set<int64_t> paid;
    for (const Drop& reward : ReadDrops(shown_->tmpl.reward()))
        if (reward.type == DROP_TYPE::Currency) paid.insert(reward.param);
    int64_t id = std::exchange(shown_->data, nullptr)->dataId();
    AskServer(
        bar_, request::Task_Complete{.taskId = id},
        [paid, before = FloatBonusBefore(), from = taskName_->ToWorld({})] {
            AwaitGains(before, [paid, from](const DropList& gains) {
                for (const Drop& gain : gains)
                    if (gain.type == DROP_TYPE::Currency && paid.contains(gain.param))
                        ResourceGet(gain.param, static_cast<int64_t>(gain.amount), from);
            });
        },
        [this] { onUpdateTask(); });
}

// ---- lights

void TaskBanner::setBtTaskLightTag(const std::string& tag, bool on) {
    on ? void(btTaskLightTags_.insert(tag)) : void(btTaskLightTags_.erase(tag));
    bool shows = !btTaskLightTags_.empty();
    if (shows && !btTaskLight_) {
        btTaskLight_ = CreateUIView(*btTask, "ui/worldmap/anima_taskcircle.csb", "loop");
        btTaskLight_->SetPosition(btTask->GetSize().width / 2, btTask->GetSize().height / 2);
    }
    if (btTaskLight_) btTaskLight_->SetVisible(shows);
}

void TaskBanner::setTaskQuickLightTag(const std::string& tag, bool on) {
    on ? void(taskQuickLightTags_.insert(tag)) : void(taskQuickLightTags_.erase(tag));
    bool shows = !taskQuickLightTags_.empty();
    if (shows && !taskQuickLight_) taskQuickLight_ = MakeFrameLight();
    if (taskQuickLight_) taskQuickLight_->SetVisible(shows);
}

// A light that runs around the banner's edges.
NodePtr TaskBanner::MakeFrameLight() {
    struct Edge {
        Vec2 place;
        float rotation, scaleX, scaleY;
    };
    auto light = New<Node>();
    taskNameBg_->AddChild(light);
    light->SetScale(taskNameBg_->GetSize().width / 95, 1);
    std::vector<ActionPtr> steps;
    for (const Edge& edge : {Edge{{48, 60}, 0, 1, 0.85f},
                             {{96, 30}, 90, 0.63f, 0.8f},
                             {{48, 0}, 0, -1, 1},
                             {{0, 30}, -90, 0.63f, 1}}) {
        auto node = New<Node>();
        node->SetPosition(edge.place);
        node->SetRotation(edge.rotation);
        node->SetScale(edge.scaleX, edge.scaleY);
        light->AddChild(node);
        steps.push_back(Call([node = node.get()] {
            SetSkeletonAnima(*node, "skeleton/ui/maintask_rect", "animation", [] {});
        }));
        steps.push_back(Wait(35 * frame));
    }
    light->Run(Forever(Sequence(std::move(steps))));
    return light;
}
