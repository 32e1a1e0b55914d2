// Chapters of the story. A chapter's reward can be claimed once a certain number of its tasks is done.
#include "config/tasks.h"
#include "record/guide.h"
#include "rules/tasks/taskmgr.h"

const std::map<int64_t, script::Table>& TaskMgr::GetChapterTmpl() {
    if (taskChapter_.empty())
        for (const config::chapter& row : Config<config::chapter>().Rows()) taskChapter_[row.id()] = row;
    return taskChapter_;
}

TaskMgr::Relation TaskMgr::GetChapterRelationTmpl(int64_t taskTmplId) {
    auto owner = taskOwner_.find(taskTmplId);
    return {Config("taskchapters", taskTmplId), owner == taskOwner_.end() ? 0 : owner->second};
}

// Chapters are numbered from 1 without gaps. The last one stays the current chapter after its reward was
// claimed.
config::chapter TaskMgr::GetCurrentChapterId() {
    auto taken = OneRecord<record::chapter>();
    script::Table current;
    for (int64_t number = 1; GetChapterTmpl().contains(number); ++number) {
        current = taskChapter_[number];
        if (!taken || taken->tmplId() < number) break;
    }
    return current;
}

std::map<int64_t, int64_t> TaskMgr::GetChapterValue() {
    std::map<int64_t, int64_t> progress;
    for (const auto& task : AllRecords<record::task>()) {
        int64_t id = task->tmplId(), value = task->value();
        const config::task tmpl = IsAimTask(id) ? nullptr : GetTaskTmpl(id);
        Relation relation = tmpl ? GetChapterRelationTmpl(id) : Relation();
        if (!relation.counts) continue;
        for (const script::Entry& count : relation.counts.Entries())
            progress[count.key.Int()] += count.value.Int();
        bool isDone = value == -1 || value >= tmpl.value();
        if (!isDone && relation.counts.Has(relation.chapterId)) --progress[relation.chapterId];
    }
    return progress;
}

bool TaskMgr::HaveChapterReward() {
    const config::chapter chapter = GetCurrentChapterId();
    if (!chapter || GetChapterValue()[chapter.id()] < chapter.value()) return false;
    auto taken = OneRecord<record::chapter>();
    return !taken || chapter.id() > taken->tmplId();
}
