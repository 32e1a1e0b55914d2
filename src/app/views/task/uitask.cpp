#include "app/controls/askserver.h"
#include "app/controls/binding.h"
#include "app/controls/colorutil.h"
#include "app/controls/feedback.h"
#include "app/controls/keepcurrent.h"
#include "app/controls/layoutlook.h"
#include "app/controls/popup.h"
#include "app/controls/rowplaces.h"
#include "app/controls/screenturn.h"
#include "app/models/plotmgr.h"
#include "app/views/base/costwidgets.h"
#include "app/views/base/dropwidgets.h"
#include "app/views/base/features.h"
#include "app/views/task/tasklist.h"
#include "app/views/task/uitinytask.h"
#include "config/tasks.h"
#include "message/tasks.h"
#include "record/guide.h"
#include "rules/economy/dropmanager.h"
#include "rules/tasks/taskmgr.h"

using namespace engine;

namespace {

struct ChapterReward : Scope {
    Member<Node> ndIcon{*this, "ndIcon"}, itemQuality{*this, "itemQuality"}, amtBgImg{*this, "amtBgImg"};
    Member<engine::Text> lbAmt{*this, "lbAmt"};
};

// The player's tasks by chapter, with the progress and the reward of the current chapter.
class UITask final : public ViewBase {
    Member<Button> btClose{*this, "btClose"}, btnChapter{*this, "btnChapter"}, btnTask{*this, "btnTask"};
    Member<engine::Text> cpPercent{*this, "cpPercent"}, activityname{*this, "activityname"},
        chapterDesc{*this, "chapterDesc"};
    Maybe<engine::Text> chaptername{*this, "chaptername"};
    Member<Node> activityOverName{*this, "activityOverName"}, chapterOverDesc{*this, "chapterOverDesc"};
    Member<Node> panelchapter{*this, "panelchapter"}, ndChapter{*this, "ndChapter"},
        lbChapterOver{*this, "lbChapterOver"};
    Members<ChapterReward> ndCpItem{*this, "ndCpItem"};
    Member<Node> rewardNode{*this, "rewardNode"}, nodeTaskList{*this, "nodeTaskList"},
        bgImage{*this, "bgImage"};

    static constexpr Size cellSize{750, 105};
    std::shared_ptr<ListView> list;
    config::chapter chapter;
    int64_t progress = 0;
    bool isStoryShown = false;  // the story at the chapter's end has been shown

    void onCreate(CallArgs) override {
        btClose->OnClick([this] { CloseSecondaryView(*this); });
        btnTask->OnClick([this] { CollectAll(); });
        btnChapter->OnClick([this] { TakeChapterReward(); });
        EnsureSize(*nodeTaskList);
        list = New<ListView>();
        list->SetAnchor({0.5f, 0});
        nodeTaskList->AddChild(list);
        list->Setup({.viewName = "task.uitinytask",
                     .cellSize = getCustomCellSize(*nodeTaskList, cellSize),
                     .update = [this](UITinyTask& cell, const script::Value& row) {
                         cell.onUpdate(row, [this] { CloseSecondaryView(*this); });
                     }});
        Refresh();
    }

    static int64_t LastRewardedChapter() {
        auto taken = OneRecord<record::chapter>();
        return taken ? taken->tmplId() : 0;
    }

    void Refresh() {
        const KeepCurrent kept(*this, [this] { Refresh(); });
        const int64_t before = chapter ? chapter.id() : 0;
        chapter = Tasks().GetCurrentChapterId();
        if (!chapter) return;
        int64_t id = chapter.id(), needed = chapter.value();
        progress = Tasks().GetChapterValue()[id];
        bool allDone = progress >= needed && LastRewardedChapter() >= id;
        ShowHeader(allDone);
        ArrangeList(allDone);

        TaskList tasks = ListTasks(id, allDone);
        btnTask->SetVisible(tasks.collectable);
        btnChapter->SetVisible(!tasks.collectable);
        list->UpdateData(std::move(tasks.rows));
        if (id != before) list->ScrollToStart();

        constexpr int64_t lastTold = 2;  // last chapter that ends with a story
        if (id > lastTold || chapter.plot() <= 0 || !Tasks().HaveChapterReward() ||
            std::exchange(isStoryShown, true))
            return;
        ShowWhenScreenIsFree(ScreenPriority::Guide,
                             WeakCallback([plot = chapter.plot()] { Plots().ForceOpenPlot(plot); }));
    }

    void ShowHeader(bool allDone) {
        SetLocalString(*cpPercent, progress, chapter.value());
        if (chaptername) chaptername->SetText(chapter.name());
        activityname->SetText(chapter.Text(chaptername ? "attrname" : "name"));
        if (chaptername) AvoidOverlap(*activityname, *chaptername);
        EnsureWrapWidth(*chapterDesc);
        chapterDesc->SetText(chapter.desc());
        GrayNode(*btnChapter, progress < chapter.value());
        ndChapter->SetVisible(!allDone);
        for (Node* node : {&*activityname, &*chapterDesc}) node->SetVisible(!allDone);
        for (Node* node : {&*lbChapterOver, &*activityOverName, &*chapterOverDesc}) node->SetVisible(allDone);

        DropList rewards = ReadDrops(chapter.dropList());
        size_t index = 0;
        for (ChapterReward& slot : ndCpItem) {
            bool used = index < rewards.size();
            slot.Root().SetVisible(used);
            if (!used) continue;
            const Drop& reward = rewards[index++];
            SetDrop(reward, {.icon = &*slot.ndIcon,
                             .amount = &*slot.lbAmt,
                             .quality = &*slot.itemQuality,
                             .many = &*slot.amtBgImg});
            constexpr float hintHeight = 50, wider = 50;
            AddCostHint(slot.Root(), {reward.type, reward.param, reward.amount},
                        {slot.Root().GetSize().width + wider, hintHeight});
        }
    }

    // Without a chapter above it, the list fills the whole board.
    void ArrangeList(bool allDone) {
        constexpr float chapterHeight = 106;
        Size room = nodeTaskList->GetSize();
        list->SetSize(allDone ? Size{780, 475} : Size{room.width, room.height - chapterHeight});
        const float besideCells = list->GetSize().width - getCustomCellSize(*nodeTaskList, cellSize).width;
        list->SetPosition((room.width + besideCells) / 2, 0);
        panelchapter->SetVisible(!allDone);
        if (!allDone) return;
        bgImage->SetSize({780, 480});
        bgImage->SetPosition(bgImage->Position().x, 7.47f);
    }

    void CollectAll() {
        AskServer(*this, request::Task_CompleteAll(), [this](const reply::Task_CompleteAll& paid) {
            for (const int64_t id : paid.tmplIds)
                if (const config::task task = Tasks().GetTaskTmpl(id))
                    FlyTaskRewards(task, rewardNode->ToWorld({}));
        });
    }

    void TakeChapterReward() {
        if (!chapter) return;
        if (progress < chapter.value()) return FloatMsg("章节进度尚未完成", true);
        if (LastRewardedChapter() == chapter.id()) return FloatMsg("章节奖励已领取", true);
        // Keeps the current chapter, since the records in the reply start the next one.
        AskServer(*this, request::Task_ChapterTake(), [this, taken = chapter] {
            OpenFeature("activity.uiactivityget", taken.dropList(), script::Value(), taken.id());
            CloseSecondaryView(*this);
        });
    }

    const script::Methods* ScriptMethods() const override {
        static const script::Methods methods{
            {{"isHaveReward", [](script::Object&, script::Args) { return script::Value(HasTaskReward()); }}},
            ViewBase::ScriptMethods()};
        return &methods;
    }
};

const ViewClass taskView{
    "task.uitask", {.layout = "ui/task/task_main.csb", .popup = true, .closesOutside = true}, Make<UITask>};

}  // namespace
