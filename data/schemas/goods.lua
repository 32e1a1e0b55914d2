-- Items, equipment and where they are bought.
return {
    item = { "An item in the player's bag (item/)", "tmplId stack new" },
    equip = { "A piece of equipment (equips/)",
        "tmplId",
        "heroId",                -- the hero who wears it; 0: it is in the bag
        "randTmplId",            -- a piece of another set that was rolled for it. The player may take it or keep the old piece; 0: none
        "forgeEndtime forgePos", -- while it is forged: when it is ready, and the place in the forge. 0 once it has been collected
        "new",
    },
    equipExAttr = { of = "equip", "An additional attribute of the piece (equipexattr/)",
        "equipId tmplId value",
        "lock",                  -- 1: the attribute stays unchanged when the others are rolled again
        "randTmplId randValue",  -- newly rolled attribute. The player may take it or keep the old one; 0: none
    },
    equipSymbol = { of = "equip", "A rune in the piece (item/)", "equipId pos tmplId" },
    tempdrop = { "A reward from the box that was opened last", "droptype dropparam dropamount" },

    shop = { "One of the player's shops (shoptype/shop)",
        "tmplId",              -- 1 souls, 2 the country's shop, 4 exchange
        "amount timeRefresh",  -- how often the player has paid for new goods on the day of `timeRefresh`
        "viewOpenTime",        -- when the player last looked at the goods
    },
    shopitem = { of = "shop", "One of the shop's goods (shopitem/)",
        "shopId tmplId",
        "amount",  -- how many have been bought
    },
    barrackshop = { "The muster camp's shop (shoptype/shop 3)", "tmplId" },
    barrackItem = { "One of the \"barrackshop\" goods (shopitem/)",
        "shopId",   -- id of the "barrackshop"
        "itemIdx",  -- position in the shop, from 1
        "tmplId",
        "amount",   -- how many have been bought
    },
    barrack = { "The muster camp's draws",
        "freeTime",    -- time of the last free draw
        "halfChance",  -- above 0: the next draw is half price for some time after `freeTime`
    },
    warshop = { "The war's exchange shop",
        "specialCount",           -- purchases since the last lucky one, which gives double the goods
        "buyCdTime",              -- when the shop will have cooled down. Purchases heat it up, and it sells nothing while it is too hot
        "buyAmount refreshTime",  -- purchases on the day of `refreshTime`; each raises the prices
    },
    warshopitem = { "One of the \"warshop\" goods (shopitem/)", "tmplId" },

    tavern = { "The player's draws in the tavern",
        "refreshTime amount",  -- crystal draws left on the day of `refreshTime`
        "goldFreeTime",        -- when the next premium draw is free
        "criticalCount",       -- premium draws since the last one with a guaranteed hero; every tenth has one
    },
    extaverndailylimit = { "Engravings of one kind",
        "tmplId",  -- the `dailyLimit` of the rows in tavern/extavern that share this count
        "count refreshTime",
    },
}
