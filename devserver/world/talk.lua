-- Chat lines from before the first player came.
{
    talk = {
        { type = 1, time = now - 9000, talkPlayerId = 1, talkPlayerName = "铁血丹心", content = "有人一起攻城吗？[1]", countryId = 1, playerWarName = "1" },
        { type = 1, time = now - 8980, talkPlayerId = 2, talkPlayerName = "Northwolf", content = "等我五分钟，先把城墙修好。", countryId = 2 },
        { type = 1, time = now - 5400, talkPlayerId = 4, talkPlayerName = "小麦田", countryId = 2,
            content = "新人求指点，酒馆里的英雄先招哪一个比较好？我现在有一些金币，不知道是先升城堡还是先练兵[14]" },
        { type = 2, time = now - 9000, talkPlayerId = 5, talkPlayerName = "Oldguard", content = "大家好！", countryId = 1 },
    },
}
