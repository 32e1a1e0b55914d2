-- The story's chapters, and how many tasks of each chapter lie on a task's chain up to that task.
--
-- The king's tasks come whenever the player enters the war. As the first chapter's they can be seen from then on.
local chapters = {
    {tasks = {10001, 10002, 10101, 50101, 50102, 50103, 50104, 50105, 50106, 50107, 50120, 50108, 50109, 50110, 50112, 50113, 50114, 50115, 50122, 50130, 50131, 50133, 50150, 50140,
        50141, 50143, 50145, 50207, 50211, 50212, 50213, 50215, 50216, 50217, 50218, 50219, 50223, 50228}, value = 3, plot = 10011, name = {"第一章 重建家园", "Chapter 1: Rebuilding home"}, attr = {"初来乍到", "Newly arrived"},
        desc = {"战火过后，这片土地等待着新的领主。", "After the war this land waits for a new lord."}, drops = {{type = 1, param = 1, amount = 100}, {type = 1, param = 2, amount = 10000}}},
    {tasks = {10003}, value = 1, plot = 10012, name = {"第二章 崭露头角", "Chapter 2: A name to know"}, attr = {"一方领主", "Lord of the land"},
        desc = {"邻近的领主开始留意你的城市。", "The lords nearby begin to notice your city."}, drops = {{type = 1, param = 1, amount = 200}, {type = 1, param = 3, amount = 20000}}},
    {tasks = {50004, 50005, 11001, 50010, 50011, 50012, 50013, 50014}, name = {"第三章 开垦荒原", "Chapter 3: Breaking new ground"}, attr = {"勤勉的领主", "Diligent lord"},
        desc = {"荒原上的田地与集市等待人们归来。", "Fields and markets in the wild wait for people to return."}, drops = {{type = 1, param = 1, amount = 200}, {type = 1, param = 2, amount = 30000}}},
    {tasks = {50015, 50016, 50023, 50017, 50019, 50030, 50031, 50032, 50051}, name = {"第四章 厉兵秣马", "Chapter 4: Sharpened swords"}, attr = {"统兵之人", "Leader of troops"},
        desc = {"远方传来战鼓，是时候整顿军备了。", "Drums sound from afar. It is time to arm."}, drops = {{type = 1, param = 1, amount = 300}, {type = 1, param = 5, amount = 10000}}},
    {tasks = {62001, 65000, 65025, 65003, 61101, 65004, 61102, 65021, 65026, 65022, 65023,
        65001, 65002, 65006, 65007, 65108, 65109, 65110}, name = {"第五章 群雄逐鹿", "Chapter 5: War of the crowns"}, attr = {"一代名将", "Commander of renown"},
        desc = {"六国争雄，胜者将被载入史册。", "Six countries strive, and history will know the victor."}, drops = {{type = 1, param = 1, amount = 500}, {type = 1, param = 13, amount = 1000}}},
}

return function(tasks, write)
    local rows, relation, chapterOf = {}, {}, {}
    for id, chapter in ipairs(chapters) do
        rows[id] = {id = id, value = chapter.value or #chapter.tasks, plot = chapter.plot, name = T(unpack(chapter.name)), attrname = T(unpack(chapter.attr)),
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
