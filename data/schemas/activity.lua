-- Calendar events and purchases for money.
return {
    sign = { "The player's signatures, one a day (activity/sign/sign)",
        "amount",  -- number of days on which the player has signed in
        "lastSignTime",
    },
    activitydinner = { "Free meals that the player has taken or can take",
        "loginTime",
        "getTimes refreshTime",  -- dinners taken on the day of `refreshTime`
        "times",                 -- dinners that can be taken now
    },
    aimTask = { "The goals of the player's first seven days (aimtask/aimtask)",
        "tmplId",  -- number of the day, from 1 to 7
        "endTime",
    },
    dailysell = { "Purchases of daily offers (activity/dailysell/)", "amount refreshTime" },
    recharge = { "An event that rewards payments or spending",
        "actId",         -- row of activity/activityrecharge: which payments or spending count
        "gropId",        -- folder of activity/recharge/ with its rewards
        "beginTime endTime",
        "rechargeParam", -- progress: an amount, a number of days, or a bit for each product that the player has bought
        "bitGetReward",  -- a bit for each reward taken
        "refreshTime",   -- in events that count each day separately: the day of `rechargeParam` and `bitGetReward`
    },
    bigwheel = { "The wheel of fortune",
        "activityId",    -- row of activity/bigwheel/bigwheelactivity
        "wheelgroupId",  -- table in activity/bigwheel/bigwheelupreward/ and …downreward/
        "todaytimes",    -- free turns left on the day of `refreshTime`
        "times",         -- turns left on that day, free or not
        "sumWheelTimes", -- turns in total
        "bitreward",     -- a bit for each chest taken
        "refreshTime beginTime endTime",
    },
    greatvalue = { "An event that offers cheap goods for payments (activity/greatvalue/greatvalue)", "actId beginTime endTime refreshTime",
        "times",     -- yuan paid on the day of `refreshTime`
        "usetimes",  -- purchases on that day; each `payment` yuan (activity/greatvalue/greatvalue) allow one
    },
    greatvalueItem = { "One of the goods of a \"greatvalue\" event (shopitem/)", "greatvalueId tmplId" },
    dslimitedhero = { "A ranking event for limited heroes (activity/dslimitedhero/)", "tmplId" },
    dslimitedheroplayer = { "The player's result in the limited heroes' event", "dsPlayerId",
        "times",      -- the player's points
        "bitreward",  -- a bit for each reward taken
    },
    dslimitedherorank = { "A row of that event's ranking; the rank is the id's low 16 bits", "dsPlayerId name:s",
        "times",  -- points
    },
    foodallowance = { "Free food for the players of a country that is behind",
        "rwdType",  -- 0: no food
        "rwdParam rwdAmount endTime",
    },
    foodallowanceplayer = { "When a player last took the \"foodallowance\"", "warPlayerId takeTime" },

    payinfo = { "The player's first purchases",
        "firstPay resetTime",  -- a bit for each product bought in the month of `resetTime`. The first purchase of each in a month is doubled
        "dailyFirstPayTime",   -- time of the last purchase that was the first of its day
    },
    firstpay = { "The reward for the player's first payment",
        "amount",  -- 1: the reward has been taken
    },
    paygrowplan = { "The growth plan that the player has bought (payment/paygrowplan)",
        "taken",  -- a bit for each reward taken
    },
    paydailyreward = { "A month card (payment/payment.json)", "tmplId endTime",
        "refreshTime",  -- when the player last took the card's diamonds
    },
    paytimelimit = { "A pack that is for sale for a limited time (payment/paytimelimit)", "tmplId",
        "payTimes",  -- how many of these packs the player has bought
    },
    temppay = { "A payment that the store's server hasn't confirmed yet",
        "complete",  -- 1: the payment is confirmed
        "orderId:s",
        "money",     -- cents
        "tmplId",    -- the product, a row of payment/payment.json
    },
    yuchongzhireward = { "A refund for a payment on an earlier server",
        "nNewPlayerId",  -- the player who has taken it; 0: not taken yet
        "nItemId",       -- row of payment/yuchongzhireward
    },
}
