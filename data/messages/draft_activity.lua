return {
    Activity_BigWheel_GetTimesReward = { "Describe this", "id" },
    Activity_DailySellBuy = { "Describe this" },
    Activity_FirstPay = { "Describe this" },
    Activity_GetActPointDrop = { "Describe this" },
    Activity_GetMonthReward = { "Describe this", "tmplId" },
    Activity_GetRechargeReweard = { "Describe this", "actId tier" },
    Activity_JingDongCard = { "Describe this", "id" },
    Activity_Online_GetDinnerReward = { "Describe this" },
    Activity_PayGrowPlan = { "Describe this", "number" },
    Activity_SignIn = { "Describe this" },
    Activity_TempPayComplete = { "Describe this", "temppayId" },
    Activity_YuChongZhiReward = { "Describe this" },
}
