-- Tables of shops and products, and of the muster camp.
return {
    shop = { "shoptype/shop", "A shop",
        "refreshHour:v",      -- hours of the day at which it gets new goods: a number or a list; -1: those that the server names
        "refreshCost:n",      -- diamonds for new goods at once
        "refreshCostGrow:n",  -- how much more each further time on a day costs
        "goods",              -- how many goods are drawn; 0: the shop has all of them
        "special",            -- how many special goods are drawn besides
    },
    goodsprice = { "shopitem.cost", "A price of goods",
        "cyType",  -- the currency
        "cyValue:n",
        "valueGrow:n",  -- how much more each further purchase costs
    },
    shopitem = { "shopitem", "Goods of shops",
        "id",                               -- 100 × the shop + a number; from 10000 on: special goods of the country's shop
        "dropType dropParam dropAmount:n",  -- what the player gets
        "cost:goodsprice",
        "buyAmount",          -- how often the player can buy it; 0: any number of times
        "buildinglv",         -- the muster camp's level that offers it
        "always:b",           -- is offered after each renewal
        "sale",               -- percent of the usual price, which only a sign in the muster camp shows; such goods only come on its rare day. 0: none
        "quality isSpecial",  -- colour, and 1 for a mark, in the country's shop
    },

    -- ---- the muster camp
    badge = { "barrack/barrackitem", "A badge of soldiers that players can buy or take apart",
        "id",             -- (item/)
        "page",           -- race of the soldiers
        "buildinglv",     -- the camp's level that sells it
        "price:n",        -- soldierium
        "decompose:n",    -- what the player gets for taking it apart
        "decomposeType",  -- the currency of that; missing: soldierium
    },
    campdraw = { "barrack/barracklv/barracklevel", "Draws of badges, from a level of the lord on",
        "level",
        "freecold",  -- seconds from one free draw to the next
        "halftime",  -- seconds after a free draw in which another one costs half
    },
    campoffer = { "barrack/barrackshow.*", "A badge that players can see among the camp's possible goods, from a level of the lord on",
        "tmplId",  -- (item/)
        "sort",    -- the page: race of the soldiers
        "power",   -- strength of the soldiers: 1 low, 2 middle, 3 high
    },

    -- ---- tokens and action points
    recovery = { "actpoint/actpointrecover", "A currency that comes back over time",
        "currencyType",
        "maxPoint:n",                -- it comes back up to this; -1: it can only be bought
        "recoverPoint recoverTime",  -- amount, and seconds for it
    },
    recoverypurchase = { "actpoint/actpointbuy", "A purchase of such a currency",
        "currencyType",
        "buyAmt",       -- the row is for players who have bought it as often on the same day
        "point:n",      -- amount
        "costValue:n",  -- diamonds
        "vip:b",        -- only for players with a monthly card
    },

    -- ---- purchases with money
    moneyprice = { "payment/payment.json.costmoney.<currency>", "A price in a currency such as CNY",
        "symbol:s",
        "value",  -- in hundredths
    },
    product = { "payment/payment.json", "Something that is sold for money",
        "id title:s",
        "type",                          -- 1 a monthly card, 2 diamonds, more at the first purchase of a day, 3 diamonds, twice as many at the first purchase
                                         -- in a month, 4 the growth plan, 5 a pack
        "costmoney:moneyprice",          -- by currency
        "currencyValue:n",               -- diamonds; of a monthly card: on each day
        "redValue:n",                    -- additional diamonds; 0: none
        "directCyType directCyValue:n",  -- what a monthly card gives at once: currency and amount
        "lastDay",                       -- days of a monthly card
        "exTmplId",                      -- the pack (payment/paytimelimit)
        "resid:s",                       -- a picture in icon/purchase/
        "show?",                         -- 0: the store doesn't list it
        "rechargeNum?",                  -- its number in events that count products; missing: the id
        "iosProductId:s",                -- its name in the App Store
    },
    growthstep = { "payment/paygrowplan", "A reward of the growth plan", "playerLv dropList:t" },
    pack = { "payment/paytimelimit", "A pack of goods that is sold for money, by the exTmplId of its product",
        "groupId",  -- packs with the same number are on one page (Activity_PayTimeLimit_Name)
        "startDate:s endDate:s",
        "isWeek",    -- 1: it is sold every week, whatever the dates are
        "payTimes",  -- how often a player can buy it; weekly packs: in a week
        "dropList:t",
    },
    earlypurchase = { "payment/yuchongzhireward", "What players get who paid on an earlier server",
        "dropList:t",  -- products: "param" of each row is the id
    },
}
