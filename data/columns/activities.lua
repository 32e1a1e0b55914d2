-- Tables of events, daily rewards and offers.
return {
    -- ---- rewards for purchases and for spending diamonds
    spendingevent = { "activity/activityrecharge", "An event with rewards for purchases or for spent diamonds",
        "name:s",
        "beginTime:s endTime:s",  -- in weeks without an event, the development server repeats one of those from row 11 on
        "type",                   -- what counts: 1 money paid on a day, 2 money paid, 3 diamonds spent on a day, 4 diamonds spent, 5 products bought, 6 days
                                  -- with a purchase, 7 products bought on a day
        "groupId",                -- its lists of rewards (activity/rechargegroup/)
    },
    spendinglist = { "activity/rechargegroup.*", "The list of rewards for lords of certain levels",
        "fromlevel tolevel",
        "rechargegid",  -- (activity/recharge/)
    },
    spendingreward = { "activity/recharge.*", "A reward of such an event",
        "id name:s",
        "value",  -- how much of what counts it needs, money in yuan; for types 5 and 7 the product's id
        "dropList:t",
    },
    firstpurchase = { "activity/firstpay/firstpay", "The reward for the first purchase", "dropList:t" },

    -- ---- every day
    signinday = { "activity/sign/sign", "The reward for a day on which the player signs in",
        "id",  -- how many days the player has signed in
        "dropList:t",
    },
    dinner = { "activity/activitydinner", "Dinner: players who are online at a full hour get food",
        "fromhour tohour",  -- the first and the last hour
        "gettimes",         -- how often on a day
        "food:f",           -- (lord's level): the amount
    },
    meal = { "activity/acttimedrop/activitytimedrop", "Hours in which players can fetch action points once",
        "from to",
        "desc:s",  -- the same as text
        "actpoint",
    },
    dailypack = { "activity/dailysell/dailysell", "A pack that is sold on each day after those before it",
        "worldLevel",        -- world level from which it is sold, instead of packs with a lower number
        "desc:s",            -- its name
        "cyType cyValue:n",  -- currency and price
        "showValue:n",       -- the price that it is compared with
        "dropList:t",
    },
    friendreward = { "activity/activityfacebook", "The reward for recommending, sharing, and inviting", "dropList:t" },

    -- ---- the wheel of fortune
    wheel = { "activity/bigwheel/bigwheelactivity", "A run of the wheel",
        "wheelTimes",   -- turns on a day
        "wheelCost:n",  -- diamonds for a turn
        "rewardgrpId",  -- its lists of rewards (activity/bigwheel/bigwheelup/)
    },
    wheellist = { "activity/bigwheel/bigwheelup.*", "The list of rewards for lords of certain levels",
        "fromlevel torlevel",
        "rewardGrpId",  -- (activity/bigwheel/bigwheelupreward/ and bigwheeldownreward/)
    },
    wheelfield = { "activity/bigwheel/bigwheelupreward.*", "A field of the wheel, in the order of their places",
        "type param amount:n",  -- its reward
        "weight",               -- 2 is won twice as often as 1
    },
    wheelchest = { "activity/bigwheel/bigwheeldownreward.*", "A chest for a number of turns", "id times dropList:t" },

    -- ---- limited heroes
    heroevent = { "activity/dslimitedhero", "A run of the event in which players recruit certain heroes",
        "id",
        "gropId",           -- its rewards: a number in the following tables
        "fromTime toTime",  -- seconds since 1970
        "showTime",         -- when its page disappears
    },
    heroeventreward = { "activity/dslimitedheroreward.*", "A reward that players can take at a score",
        "id",
        "times",                            -- the score
        "droptype dropparam dropamount:n",  -- the reward
    },
    heroeventprize = { "activity/dslimitedherobonus.*", "What players get by mail when the event ends, by their score",
        "times",                            -- the lowest score
        "droptype dropparam dropamount:n",  -- the reward
    },
    heroeventrank = { "activity/dslimitedherobonusrank.*", "A place of the event's ranking",
        "rank",
        "ratio",  -- percent that are added to what the player gets when the event ends
    },

    -- ---- offers
    bargain = { "activity/greatvalue/greatvalue", "A day of the offer that opens for players who buy something",
        "desc:s",
        "groupId",                 -- the goods: a row of activity/greatvalue/greatvaluegoods
        "payment",                 -- yuan that a player pays for other things before each purchase
        "maxtimes",                -- the most purchases
        "critical criticaltimes",  -- the purchase that is sure to bring the goods several times, and how many times
    },
    bargainluck = { "activity/greatvalue/greatvaluecritical", "The luck of all other purchases",
        "critical:f",  -- (a random number from 0 to 999): how many times the player gets the goods
    },
    giftcode = { "activity/giftcode", "A gift for players who enter a code",
        "takeLimit",  -- how often a player can get it
        "dropList:t",
    },
    puzzlecard = { "specialactivity/jingdongcard", "An event in which players collect the pieces of a gift card",
        "startDate:s endDate:s",  -- when pieces can be found
        "exchangeDate:s",         -- until when they can be exchanged
        "costList:t",             -- the pieces
    },
    partner = { "specialactivity/ofo", "The offer of a partner",
        "url:s",       -- its page; missing: the button is hidden
        "dropList:t",  -- a gift for players who look at it
    },
}
