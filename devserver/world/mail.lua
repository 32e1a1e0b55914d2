-- The player's mailbox: one mail of each sort.
{
    dsmail = { { dataId = 1, type = 1, time = 1700000000, name = "欢迎来到王国", desc = "领主大人，愿您的城池日益繁荣。这是我们的一点心意。" } },
    dsmailitem = { { mailId = 1, type = 1, param = 1, value = 100 } },
    mail = {
        { dataId = 11, type = 3, time = 1700000600, name = "活动奖励", desc = "您在昨日活动中表现出色，请领取奖励。" },
        { dataId = 12, type = 3, time = 1700000300, name = "维护公告", desc = "服务器维护已经结束。" },
        { dataId = 13, type = 4, time = 1700000500, name = "新领主的来信", desc = "我们结盟吧！", param = "新领主" },
    },
    mailitem = { { mailId = 11, type = 1, param = 2, value = 5000 }, { mailId = 11, type = 1, param = 3, value = 3000 }, { mailId = 11, type = 4, param = 174, value = 2 } },
    playermail = { { type = 2 }, { type = 3, curMailId = 11 }, { type = 4, curMailId = 13 } },
}
