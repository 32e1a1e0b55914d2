-- Magic that heroes learn from books, by school and number: name, targets and number of targets.
local Enemies, Friends = 3, 4
return {
    {{"镜像召唤", "Mirror Image", Enemies, 1}, {"圣光裁决", "Judgement of Light", Enemies, 1}, {"生命之泉", "Spring of Life", Friends, 2}},
    {{"暗影箭", "Shadow Bolt", Enemies, 1}, {"亡者低语", "Whisper of the Dead", Enemies, 2}, {"腐蚀诅咒", "Corroding Curse", Enemies, 2}},
    {{"石肤守护", "Stone Skin", Friends, 2}, {"闪电风暴", "Lightning Storm", Enemies, 3}, {"寒冰之环", "Ring of Ice", Enemies, 3}},
    {{"精神震慑", "Mind Shock", Enemies, 1}, {"幻痛", "Phantom Pain", Enemies, 1}, {"心灵风暴", "Mind Storm", Enemies, 1}},
    friends = Friends,
}
