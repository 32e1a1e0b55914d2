-- The story's chapters, and how many tasks of each chapter lie on a task's chain up to that task.
local chapters = {
    {tasks = {10001, 10002, 10101}, value = 3, plot = 10011, name = {"第一章 重建家园", "Chapter 1: Rebuilding home"}, attr = {"初来乍到", "Newly arrived"},
        desc = {"战火过后，这片土地等待着新的领主。", "After the war this land waits for a new lord."}, drops = {{type = 1, param = 1, amount = 100}, {type = 1, param = 2, amount = 10000}}},
    {tasks = {10003}, value = 1, plot = 10012, name = {"第二章 崭露头角", "Chapter 2: A name to know"}, attr = {"一方领主", "Lord of the land"},
        desc = {"邻近的领主开始留意你的城市。", "The lords nearby begin to notice your city."}, drops = {{type = 1, param = 1, amount = 200}, {type = 1, param = 3, amount = 20000}}},
}

return function(tasks, write)
    local rows, relation, chapterOf = {}, {}, {}
    for id, chapter in ipairs(chapters) do
        rows[id] = {id = id, value = chapter.value, plot = chapter.plot, name = T(unpack(chapter.name)), attrname = T(unpack(chapter.attr)),
            desc = T(unpack(chapter.desc)), dropList = chapter.drops}
        for _, task in ipairs(chapter.tasks) do
            assert(tasks[task], "no task " .. task)
            chapterOf[task] = id
            table.insert(relation, {id = task, chapterId = id})
        end
    end
    write("chapter/chapter", rows)
    write("chapterralation/taskchapterrelation", relation)

    local function counts(id)
        local previous = tasks[id].prevId
        if previous ~= 0 and not tasks[previous] then return end  -- on no chain
        local sums = previous == 0 and {} or counts(previous)
        local chapter = chapterOf[id]
        if sums and chapter then sums[chapter] = (sums[chapter] or 0) + 1 end
        return sums
    end
    for id in pairs(tasks) do
        local sums = counts(id)
        if sums then write("taskchapters/" .. id, sums) end
    end
end
