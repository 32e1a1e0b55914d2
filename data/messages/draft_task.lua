return {
    Task_ChapterTake = { "Describe this" },
    Task_Complete = { "Describe this", "taskId" },
}
