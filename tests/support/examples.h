// Example rows for screenshots and tests of single screens: mails of each kind, and events with rewards to
// claim.
#pragma once
#include "devserver/economy.h"
#include "devserver/newlord.h"
#include "record/mail.h"
#include "rules/social/mailbox.h"
#include "script/script.h"

constexpr const char* exampleMails = R"lua({
    dsmail = { { dataId = 1, type = 1, time = now - 9000, name = "欢迎来到王国", desc = "领主大人，愿您的城池日益繁荣。这是我们的一点心意。" } },
    dsmailitem = { { mailId = 1, type = 1, param = 1, value = 100 } },
    mail = {
        { dataId = 11, type = 3, time = now - 8400, name = "活动奖励", desc = "您在昨日活动中表现出色，请领取奖励。" },
        { dataId = 12, type = 3, time = now - 8700, name = "维护公告", desc = "服务器维护已经结束。" },
        { dataId = 13, type = 4, time = now - 8500, name = "新领主的来信", desc = "我们结盟吧！", param = "Lord" },
        { dataId = 14, type = 2, time = now - 8300, name = "进攻", desc = "您的部队攻打了附近的营地。" },
        { dataId = 15, type = 2, time = now - 8800, name = "防守", desc = "您的城池受到了攻击。" },
    },
    mailexitemparam = {
        { mailId = 14, val = "{fieldId=1, source=1, maxTime=180, seed=77, result=1, isDefence=0, drops={{type=1, param=2, amount=800}}, "
            .. "atkDead={{{soldierTmplId=1101, deadAmount=40}}}, atkTeam={{playerId=" .. playerId .. ", heroInfo={template=111, star=0, level=5, attributes={attack=10, defence=10, magic=5}}, "
            .. "soldiers={{count=300, sort=1, initpos=1, info={template=1101, level=5, star=1, skills={{template=21010, level=1}}, "
            .. "attributes={attack=120, defence=120, hp=900, speed=5, dmgMin=80, dmgMax=95}}}}}}}" },
        { mailId = 14, val = "{defTeam={{playerId=1, heroInfo={template=111, star=0, level=5, attributes={attack=10, defence=10, magic=5}}, "
            .. "soldiers={{count=100, sort=1, initpos=1, info={template=1201, level=5, star=1, skills={{template=22010, level=1}}, "
            .. "attributes={attack=120, defence=120, hp=900, speed=5, dmgMin=80, dmgMax=95}}}}}}}" },
        { mailId = 15, val = "{result=1, isDefence=1, drops={{type=1, param=3, amount=200}}}" },
    },
    tempmail = { { dataId = 1, type = 2, time = now - 9000, refreshTime = now - 8200, name = "边境之战", desc = "您的部队在边境连续作战。", exTag = "border" } },
    tempmailitem = { { mailId = 1, type = 1, param = 2, value = 900 }, { mailId = 1, type = 1002, param = 1101, value = -60 } },
    maildetail = { { dataId = 1, exTag = "border", time = now - 8900 }, { dataId = 2, exTag = "border", time = now - 8200 } },
    maildetailexparam = {
        { mailDetailId = 1, val = "{result=2, otherPlayerName='守军', atkTeam={{playerId=" .. playerId .. ", heroInfo={template=111, star=1, level=5}}}}"
            .. "{defTeam={{playerId=1, heroInfo={template=112, star=0, level=9}}}, atkDead={{{tmplId=1101, deadAmount=60}}}}" },
        { mailDetailId = 2, val = "{fieldId=1, source=1, maxTime=180, seed=77, result=1, drops={{type=1, param=2, amount=900}}, "
            .. "defDead={{{tmplId=1201, deadAmount=100}}}, atkTeam={{playerId=" .. playerId .. ", heroInfo={template=111, star=0, level=5, attributes={attack=10, defence=10, magic=5}}, "
            .. "soldiers={{count=300, sort=1, initpos=1, info={template=1101, level=5, star=1, skills={{template=21010, level=1}}, "
            .. "attributes={attack=120, defence=120, hp=900, speed=5, dmgMin=80, dmgMax=95}}}}}}}{defTeam={{playerId=1, heroInfo={template=111, star=0, level=5, attributes={attack=10, defence=10, magic=5}}, "
            .. "soldiers={{count=100, sort=1, initpos=1, info={template=1201, level=5, star=1, skills={{template=22010, level=1}}, "
            .. "attributes={attack=120, defence=120, hp=900, speed=5, dmgMin=80, dmgMax=95}}}}}}}" },
    },
    mailitem = { { mailId = 11, type = 1, param = 2, value = 5000 }, { mailId = 11, type = 1, param = 3, value = 3000 }, { mailId = 11, type = 4, param = 174, value = 2 } },
})lua";

constexpr const char* exampleEvents = R"lua({
    item = { { tmplId = 182, stack = 1 }, { tmplId = 183, stack = 1 }, { tmplId = 184, stack = 1 } },
    sign = { { amount = 4, lastSignTime = now - 86400 } },
    recharge = {
        { dataId = 1, actId = 2, gropId = 620, beginTime = 1500000000, endTime = 2145916800 },
        { dataId = 2, actId = 9, gropId = 850, beginTime = 1500000000, endTime = 2145916800, rechargeParam = 350 },
        { dataId = 3, actId = 6, gropId = 640, beginTime = 1500000000, endTime = 2145916800, rechargeParam = 1 },
    },
    bigwheel = { { activityId = 1, wheelgroupId = 1, times = 20, todaytimes = 1, sumWheelTimes = 56, beginTime = 1500000000, endTime = 2145916800 } },
    greatvalue = { { dataId = 1, actId = 1, beginTime = 1500000000, endTime = 2145916800 } },
    greatvalueItem = { { greatvalueId = 1, tmplId = 201 }, { greatvalueId = 1, tmplId = 301 }, { greatvalueId = 1, tmplId = 101 }, { greatvalueId = 1, tmplId = 401 } },
    yuchongzhireward = { { nItemId = 102 }, { nItemId = 9 }, { nItemId = 4 } },
})lua";

// `rows` is a Lua table of rows by tag. They replace the player's rows of the same tags. Only items are added
// to those that the player has.
inline void ShowExamples(dev::Lord& lord, const char* rows) {
    script::SetGlobal("playerId", lord.playerId());
    script::SetGlobal("now", lord.Now());
    const script::Table tags = script::Evaluate(rows, "examples").AsTable();
    for (const script::Entry& tag : tags.Entries())
        if (tag.key.Text() != "item") lord.DeleteAll(tag.key.Text());
    dev::AddRows(lord, tags);
    for (int64_t kind : {MailKind::Reward, MailKind::Letter})
        if (const auto* mail = lord.FindOne<record::mail>({.type = kind}))
            lord.FindOrThrow<record::playermail>({.type = kind}).Set({.curMailId = mail->id()});
}
