-- Events of the calendar, and what is bought with money.
return {
    sign = { "The player's signatures, one a day (activity/sign/sign)",
        "amount",  -- in all his life
        "lastSignTime",
    },
    activitydinner = { "The player's dinners",
        "loginTime",
        "getTimes refreshTime",  -- dinners that he has had
        "times",                 -- dinners that wait for him
    },
    aimTask = { "The goals of the player's first seven days (aimtask/aimtask)",
        "tmplId",  -- which day it is
        "endTime",
    },
    dailysell = { "The player's purchases of the day's offers (activity/dailysell/)", "amount refreshTime" },
    recharge = { "An event that rewards payments or spending",
        "actId",         -- activity/activityrecharge: what counts
        "gropId",        -- activity/recharge/: its rewards
        "beginTime endTime",
        "rechargeParam", -- how far the player is: an amount, days, or a bit for each product that he has bought
        "bitGetReward",  -- a bit for each reward that he has taken
        "refreshTime",   -- where only a day counts: the day of both
    },
    bigwheel = { "The wheel of fortune",
        "activityId",    -- activity/bigwheel/bigwheelactivity
        "wheelgroupId",  -- activity/bigwheel/bigwheelupreward/ and …downreward/
        "todaytimes",    -- free turns that are left on the day of `refreshTime`
        "times",         -- all turns that are left on it
        "sumWheelTimes", -- turns so far
        "bitreward",     -- a bit for each chest that he has taken
        "refreshTime beginTime endTime",
    },
    greatvalue = { "Cheap goods for who pays (activity/greatvalue/greatvalue)", "actId beginTime endTime refreshTime",
        "times",     -- yuan paid on that day
        "usetimes",  -- purchases on it: so many yuan allow one
    },
    greatvalueItem = { "Goods of that event (shopitem/)", "greatvalueId tmplId" },
    dslimitedhero = { "The event of a hero who comes for a few days (activity/dslimitedhero/)", "tmplId" },
    dslimitedheroplayer = { "The player in that event", "dsPlayerId",
        "times",      -- his points
        "bitreward",  -- a bit for each reward that he has taken
    },
    dslimitedherorank = { "A place in its ranking: the id's low 16 bits", "dsPlayerId name:s",
        "times",  -- points
    },
    foodallowance = { "Food for a country that is behind", "rwdType rwdParam rwdAmount endTime" },  -- rwdType 0: nothing
    foodallowanceplayer = { "When a player last took it", "warPlayerId takeTime" },

    payinfo = { "The player's first purchases",
        "firstPay resetTime",  -- a bit for each product that he has bought in the month of `resetTime`: the first one gives double
        "dailyFirstPayTime",   -- the last purchase that was the first of its day
    },
    firstpay = { "The reward for the player's first payment",
        "amount",  -- 1: he has taken it
    },
    paygrowplan = { "The growth plan that the player has bought (payment/paygrowplan)",
        "taken",  -- a bit for each reward that he has taken
    },
    paydailyreward = { "A month card (payment/payment.json)", "tmplId endTime",
        "refreshTime",  -- when he last took its diamonds
    },
    paytimelimit = { "A pack that is sold for some time (payment/paytimelimit)", "tmplId",
        "payTimes",  -- how often the player has bought it
    },
    temppay = { "A payment that the store's server hasn't confirmed yet",
        "complete",  -- 1: it has
        "orderId:s",
        "money",     -- cents
        "tmplId",    -- the product (payment/payment.json)
    },
    yuchongzhireward = { "What a player of an earlier server gets back for a payment there",
        "nNewPlayerId",  -- who has taken it; 0: it waits
        "nItemId",       -- payment/yuchongzhireward
    },
}
