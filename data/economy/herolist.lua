-- Names, types and skills of all heroes. Other generators read them here.
local columns, list = require "columns", {}

-- race: 1 human, 2 undead, 3 elf, 4 orc. kind: 1 leads attacks, 2 holds the line, 3 casts magic, 4 leads masses of soldiers. talents: fixed ones.
-- exclusive: a skill, or 0.
list.rows = columns("id race name:s english:s kind desc:s descEnglish:s talents:t exclusive", {
    {111, 1, "罗恩", "Rowan", 1, "民兵出身的队长，熟悉每一条乡间小路。", "A militia captain who knows every country lane.", {}, 0},
    {211, 1, "艾达", "Ada", 3, "随军的牧师，照料伤员。", "A field priest who tends the wounded.", {32101}, 0},
    {212, 1, "巴罗", "Barlow", 2, "独眼的老船长，如今在岸上带兵。", "A one-eyed old captain who now commands ashore.", {32101}, 62501},
    {213, 1, "米娜", "Mina", 4, "带着全村人从军的农家姑娘。", "A farm girl who brought her whole village to the army.", {32101}, 62902},
    {221, 2, "莫格", "Morg", 2, "守着旧日墓园的亡灵卫士。", "An undead guard of an old graveyard.", {32201}, 0},
    {222, 2, "锈骨", "Rustbone", 1, "生锈的铠甲里，只剩下忠诚。", "Nothing but loyalty is left inside his rusty armour.", {32201}, 62601},
    {223, 2, "哀歌", "Dirge", 4, "为每一个倒下的士兵唱一首歌。", "Sings a song for every soldier who falls.", {32201}, 62901},
    {231, 3, "芬恩", "Finn", 1, "从不服输的林间小子。", "A boy of the woods who never gives in.", {32301}, 62701},
    {232, 3, "露薇", "Luvia", 3, "吹一口气，便有风来相助。", "One breath of hers, and the wind comes to help.", {32301}, 62701},
    {241, 4, "乌尔卡", "Urka", 1, "第一个冲上城墙的人总是她。", "Always the first on the wall.", {32401}, 62801},
    {242, 4, "卜骨", "Old Knuckle", 3, "用骨头占卜胜负，很少出错。", "Reads victories from bones and is seldom wrong.", {32401}, 62801},
    {243, 4, "疾蹄", "Quickhoof", 4, "草原上最快的骑手。", "The fastest rider of the steppe.", {32401}, 62903},
    {311, 3, "塞琳", "Selene", 1, "百发百中的森林游侠。", "A forest ranger who never misses.", {33301}, 0},
    {312, 1, "莉娅", "Lia", 3, "王都图书馆的年轻术士。", "A young mage of the royal library.", {33102}, 0},
    {313, 1, "古德温", "Godwin", 2, "王国的白盾，从未后退一步。", "The kingdom's white shield, never a step back.", {33101}, 63501},
    {314, 1, "伊琳诺", "Elinor", 3, "教过三代法师的老师。", "Taught three generations of mages.", {33102}, 63502},
    {315, 1, "卡斯帕", "Caspar", 4, "赌桌和战场上都笑到最后。", "Laughs last, at the table and in the field.", {33101}, 63902},
    {321, 2, "维克多", "Viktor", 1, "彬彬有礼，却从不在白天出征。", "Most polite, and never marches by day.", {33201}, 63601},
    {322, 2, "莫甘", "Morgan", 3, "沼泽里的每种毒都认得她。", "Every poison of the marsh knows her.", {33202}, 63702},
    {323, 2, "吉格", "Jig", 4, "死了也不肯交出船舵。", "Didn't let go of the wheel, not even in death.", {33201}, 63903},
    {331, 3, "艾隆", "Aeron", 1, "雨林的猎豹向他低头。", "The jaguars of the jungle bow to him.", {33301}, 63701},
    {332, 3, "希尔瓦", "Sylva", 3, "她记得森林还是种子的时候。", "Remembers the forest when it was a seed.", {33302}, 63602},
    {341, 4, "布拉卡", "Braka", 4, "用头盔上的角说话的老将。", "An old general who argues with her horns.", {33401}, 63901},
    {342, 4, "戈什", "Gorsh", 1, "一个人守住过整条山谷。", "Once held a whole valley alone.", {33401}, 63801},
    {343, 4, "祖恩", "Zun", 3, "蒙着眼也能看见沙暴后的敌人。", "Blindfolded, he sees what hides behind the sandstorm.", {33402}, 63802},
    {411, 3, "伊沃", "Ivo", 3, "通晓四系魔法的远古先知。", "A seer versed in all four schools of magic.", {34302}, 64702},
    {412, 1, "奥蕾莉", "Aurelie", 3, "她的祈祷能让伤兵重新站起。", "Her prayers bring the wounded to their feet.", {34102}, 64502},
    {413, 1, "雷诺", "Renault", 1, "烧焦的铠甲记着每一场围城。", "His burnt plate remembers each siege.", {34101}, 64601},
    {414, 1, "老汉克", "Old Hank", 4, "新兵都怕他，也都靠他活下来。", "Every recruit fears him, and lives thanks to him.", {35604}, 64902},
    {421, 4, "格罗克", "Grok", 1, "部落中最勇猛的战士。", "The fiercest warrior of his tribe.", {34401}, 64901},
    {422, 2, "冰棺骑士", "Coffin Knight", 1, "在冰棺中睡了三百年的骑士。", "Slept three hundred years in a coffin of ice.", {34201}, 64801},
    {423, 2, "莉莉丝", "Lilith", 3, "她的微笑比诅咒更危险。", "Her smile is worse than her curse.", {34202}, 64602},
    {431, 3, "法恩", "Faen", 2, "带着狼群走过永冬的老人。", "Walks through winter with a pack of wolves.", {34301}, 64701},
    {432, 3, "塔莉亚", "Talia", 1, "兽人弓手的箭术，都是她教的。", "Taught the orcs' archers how to shoot.", {34502}, 64903},
    {441, 4, "卓格", "Drog", 4, "骑着飞龙追逐闪电。", "Chases lightning on a wyvern.", {34503}, 64904},
    {442, 4, "佐尔卡", "Zorka", 3, "火山是她的母亲，也是她的学校。", "The volcano was her mother and her school.", {34402}, 64802},
    {451, 1, "薇拉", "Vera", 4, "连兽人步兵也听她的号令。", "Even the orcs' infantry obeys her.", {34501}, 64501},
    {513, 1, "雷恩", "Rayne", 2, "持神谕之盾的骑士。", "A knight who bears the oracle's shield.", {35621}, 65501},
    {514, 3, "卡珊", "Cassan", 1, "追随风声的自然游侠。", "A ranger who follows the wind.", {35613}, 65801},
    {515, 1, "阿尔文", "Saint Alwin", 3, "与沉城一同沉没，又独自归来的圣者。", "Went down with his city and came back alone.", {35631}, 65502},
    {516, 1, "伊莎贝拉", "Isabella", 4, "只在月光下狩猎的公主。", "A princess who hunts by moonlight only.", {35611}, 65902},
    {521, 1, "奥杜尔", "Ordur", 2, "王国首席铁匠，也是老兵。", "The kingdom's first smith and an old soldier.", {35641}, 65601},
    {522, 2, "赛因", "Cyne", 1, "千冢之下最古老的王。", "The oldest king under the barrows.", {35612}, 65701},
    {531, 3, "艾莉安", "Aelian", 3, "云上来的孩子，比长老更年长。", "A child from above the clouds, older than the elders.", {35633}, 65802},
    {532, 3, "索恩", "Thorne", 2, "半人半树，守着幽谷的入口。", "Half man, half tree, he guards the deep.", {35623}, 65602},
    {541, 4, "瓦尔加", "Varga", 4, "杀死过海中巨兽的女猎手。", "The huntress who slew the leviathan.", {35624}, 65901},
    {611, 3, "伊瑟拉", "Isera", 3, "掌握魔能源流的宗师。", "A grand master of the source of magic.", {35642}, 65702},
    {612, 1, "亚瑟兰", "Artheran", 1, "失去王国、赢得王座的人。", "Lost his kingdom and won the Dark Throne.", {35601}, 65911},
    {621, 2, "血月女王", "Bloodmoon Queen", 2, "血月升起时，王庭为她跪下。", "When the red moon rises, the court kneels to her.", {35602}, 65903},
    {631, 3, "星语", "Astraia", 3, "她读星辰，如同读一封旧信。", "Reads the stars like an old letter.", {35603}, 65912},
})

list.base = {  -- at quality 1; each further quality adds a fifth
    {attack = 14, defence = 8, magic = 5, soldiers = 60, strength = 150, constitution = 90, intelligence = 60, leadership = 8},
    {attack = 8, defence = 14, magic = 6, soldiers = 70, strength = 90, constitution = 150, intelligence = 70, leadership = 9},
    {attack = 6, defence = 7, magic = 14, soldiers = 50, strength = 70, constitution = 80, intelligence = 160, leadership = 7},
    {attack = 9, defence = 9, magic = 6, soldiers = 90, strength = 100, constitution = 100, intelligence = 70, leadership = 12},
}

-- By quality: the highest star, and the star at which each skill slot opens. All other stars improve the talents.
list.maxStar = {2, 3, 5, 6, 6, 6}
list.slots = {{0}, {0, 2}, {0, 2, 4}, {0, 1, 3, 5}, {0, 1, 3, 5}, {0, 1, 3, 5}}

return list
