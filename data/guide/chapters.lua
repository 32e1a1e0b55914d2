-- Writes the chapters of the story. Also writes a table for each task. It has the number of tasks for each chapter, counted from the beginning of the
-- task's chain up to the task itself.
local gold, coin, food, crystal, silver = 1, 2, 3, 6, 13
local function currency(param, amount) return {type = 1, param = param, amount = amount} end

local chapters = {
    {name = {"重建家园", "Rebuilding home"}, attr = {"初来乍到", "Newly arrived"}, plot = 10011, drops = {currency(gold, 100), currency(coin, 2000)},
        desc = {"黑暗军团切断了通往您城市的道路，先把城市夺回来。", "The Dark Legion has cut off your city. Win it back first."}},
    {name = {"保家卫国", "Home and country"}, attr = {"一方领主", "Lord of the land"}, plot = 10012, drops = {currency(gold, 100), currency(coin, 3000), currency(crystal, 1000)},
        desc = {"王城被围，国王召唤每一位领主。", "The capital is under siege, and the king is calling every lord."}},
    {name = {"厉兵秣马", "Sharpened swords"}, attr = {"统兵之人", "Leader of troops"}, drops = {currency(gold, 100), currency(food, 4000)},
        desc = {"远方传来战鼓，是时候整顿军备了。", "War drums sound in the distance. It is time to arm."}},
    {name = {"崭露头角", "A name to know"}, attr = {"国家栋梁", "Pillar of the country"}, drops = {currency(gold, 100), currency(crystal, 1000), currency(silver, 100)},
        desc = {"邻近的领主开始留意你的城市。", "The lords nearby are beginning to notice your city."}},
    {name = {"开疆拓土", "New borders"}, attr = {"开拓者", "Pathfinder"},
        drops = {currency(gold, 100), currency(crystal, 1000), {type = 2, param = 312, amount = 1}, {type = 3, param = 1101, amount = 200}},
        desc = {"边境的城市等待解放。", "The cities of the border wait to be freed."}},
    {name = {"开垦荒原", "Breaking new ground"}, attr = {"勤勉的领主", "Diligent lord"}, drops = {currency(gold, 200), currency(crystal, 1000)},
        desc = {"更大的军队需要更大的城市。", "A larger army needs a larger city."}},
    {name = {"一方领主", "Lord of fiefs"}, attr = {"封疆大吏", "Holder of fiefs"}, drops = {currency(gold, 200), currency(crystal, 1000)},
        desc = {"北境已定，封地与财富随之而来。", "The north is won; fiefs and riches follow."}},
    {name = {"群雄逐鹿", "War of the crowns"}, attr = {"一代名将", "Commander of renown"}, drops = {currency(gold, 300)},
        desc = {"诸国争雄，胜者将被载入史册。", "The countries are at war, and history will remember the victor."}},
}
-- Chapters that also list tasks outside the story: the war's chapter lists the country's tasks. The first chapter lists all others, because it is
-- over by the time they appear.
local warChapter, pastChapter = 2, 1
local numerals = {"一", "二", "三", "四", "五", "六", "七", "八"}

return function(tasks, lines, countryTasks, others, write)
    local rows, relation, chapterOf, isCounted = {}, {}, {}, {}
    local function assignTask(task, chapter)
        assert(tasks[task], "no task " .. task)
        chapterOf[task] = chapter
        table.insert(relation, {id = task, chapterId = chapter})
    end
    for id, chapter in ipairs(chapters) do
        local name, english = unpack(chapter.name)
        rows[id] = {id = id, value = #lines[id], plot = chapter.plot, name = T(("第%s章 %s"):format(numerals[id], name), ("Chapter %d: %s"):format(id, english)),
            attrname = T(unpack(chapter.attr)), desc = T(unpack(chapter.desc)), dropList = chapter.drops}
        for _, task in ipairs(lines[id]) do
            assignTask(task, id)
            isCounted[task] = true
        end
    end
    for _, task in ipairs(countryTasks) do assignTask(task, warChapter) end
    for _, task in ipairs(others) do assignTask(task, pastChapter) end
    write("chapter/chapter", rows)
    write("chapterralation/taskchapterrelation", relation)

    local function countChapters(id)
        local previous = tasks[id].prevId
        if previous ~= 0 and not tasks[previous] then return end  -- the chain begins with a task that doesn't exist
        local sums = previous == 0 and {} or countChapters(previous)
        local chapter = chapterOf[id]
        -- Counts this task. A task outside the story counts only if earlier tasks of its chain belong to the same chapter: in that case the client
        -- subtracts one for the task in progress.
        if sums and chapter and (isCounted[id] or sums[chapter]) then sums[chapter] = (sums[chapter] or 0) + 1 end
        return sums
    end
    for id in pairs(tasks) do
        local sums = countChapters(id)
        if sums then write("taskchapters/" .. id, sums) end
    end
end
