-- Calendar events, purchases for money and the activity score.
return {
    Activity_SignIn = { "Signs the player in for today, and takes the day's reward (activity/sign/sign)" },
    Activity_GetActPointDrop = { "Takes the free action points of the current mealtime" },
    Activity_Online_GetDinnerReward = { "Takes the free food for being online at a full hour" },
    Activity_DailySellBuy = { "Buys the next one of today's offers (activity/dailysell/)" },

    Activity_GetRechargeReweard = { "Takes a reward of an event for payments or spending",
        "actId",  -- row of activity/activityrecharge
        "tier",   -- row of the event's table in activity/recharge/
    },
    Activity_GreateValue_Buy = { "Buys one of the cheap goods that payments have earned",
        "goodsId",  -- id of the \"greatvalueItem\"
        reply = {
            "multiplier",  -- how many times the player gets the goods; more than once by chance
        },
    },
    Activity_BigWheel_ReqWheel = { "Turns the wheel of fortune",
        "tenTimes:b",
        data = {
            "prizes[slot type param amount:d]",  -- one for each turn: a place on the wheel, from 1, and its reward
        },
    },
    Activity_BigWheel_GetTimesReward = { "Takes the chest for a number of turns of the wheel",
        "chest",  -- row of the event's table in activity/bigwheel/bigwheeldownreward/
    },

    DsLimitedHero_Req = { "Reports whether the player looks at the limited heroes' event. The server sends its ranking only as long as they do",
        "tmplId",  -- row of activity/dslimitedhero/
        "isOpen:b",
    },
    DsLimitedHero_Take = { "Takes the reward for a number of points in the limited heroes' event",
        "reward",  -- row of the event's table in activity/dslimitedheroreward/
    },

    Activity_GiftCode = { "Redeems a gift code", "code:s",
        reply = {
            "pack",  -- row of activity/giftcode/
        },
    },
    Activity_JingDongCard = { "Exchanges collected pieces for a gift card",
        "tmplId",  -- row of specialactivity/jingdongcard
    },
    Activity_FaceBookReward = { "Takes the reward for telling friends about the game (activity/activityfacebook)",
        "action",  -- 1 like, 2 share, 3 invite
    },
    Activity_ofoReward = { "Reports that the player looks at a partner's offer. The first time earns a gift (specialactivity/ofo)", reply = false },

    Activity_TempPay = { "Reports that the player has bought something in a shop whose server confirms payments later",
        "tmplId",  -- row of payment/payment.json
        "cents",
    },
    Activity_TempPayComplete = { "Reports that the shop's server has confirmed a payment",
        "paymentId",  -- id of the \"temppay\"
    },
    Activity_FirstPay = { "Takes the reward for the first payment" },
    Activity_GetMonthReward = { "Takes today's diamonds of a month card",
        "tmplId",  -- row of payment/payment.json
    },
    Activity_PayGrowPlan = { "Takes a reward of the growth plan",
        "tier",  -- position in payment/paygrowplan, from 1
    },
    Activity_YuChongZhiReward = { "Takes the refunds for payments on an earlier server" },

    Liveness_Open = { "Reports that the player looks at the chests of the activity score", reply = false },
    Liveness_Take = { "Opens a chest of the activity score",
        "kind",  -- row of liveness/livebonus
        reply = {
            "rewardsKey",  -- key of the chest's content, which a \"Remote_DropInfo\" has brought
            "multiplier",  -- how many times the usual content that is; more than once by chance
        },
    },
    Remote_DropInfo = { "Brings the rewards that the next reply refers to", push = "key rewards:drops" },
}
