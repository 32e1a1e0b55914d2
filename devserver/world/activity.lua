-- Events that run, each with something to take.
{
    item = { { tmplId = 182, stack = 1 }, { tmplId = 183, stack = 1 }, { tmplId = 184, stack = 1 } },
    sign = { { amount = 4, lastSignTime = now - 86400 } },
    activitydinner = { { times = 2 } },
    aimTask = { { tmplId = 1, endTime = now + 40000 } },
    recharge = {
        { actId = 2, gropId = 620, beginTime = 1500000000, endTime = 2145916800 },
        { actId = 9, gropId = 850, beginTime = 1500000000, endTime = 2145916800, rechargeParam = 350 },
        { actId = 6, gropId = 640, beginTime = 1500000000, endTime = 2145916800, rechargeParam = 1 },
    },
    bigwheel = { { activityId = 1, wheelgroupId = 1, times = 20, todaytimes = 1, sumWheelTimes = 56, beginTime = 1500000000, endTime = 2145916800 } },
    greatvalue = { { dataId = 1, actId = 1, beginTime = 1500000000, endTime = 2145916800 } },
    greatvalueItem = { { greatvalueId = 1, tmplId = 201 }, { greatvalueId = 1, tmplId = 301 }, { greatvalueId = 1, tmplId = 101 }, { greatvalueId = 1, tmplId = 401 } },
    yuchongzhireward = { { nItemId = 1 }, { nItemId = 2 }, { nItemId = 3 } },
}
