-- Items, equipment and where they are bought.
return {
    item = { "An item in the player's bag (item/)", "tmplId stack new" },
    equip = { "A piece of equipment (equips/)",
        "tmplId",
        "heroId",                -- who wears it; 0: it lies in the bag
        "randTmplId",            -- of another set, rolled for it: the player may take it or keep the piece; 0: none
        "forgeEndtime forgePos", -- while it is forged and until he has fetched it: when it is ready, and at which place; then 0
        "new",
    },
    equipExAttr = { of = "equip", "An additional attribute of it (equipexattr/)",
        "equipId tmplId value",
        "lock",                  -- 1: it stays when the others are rolled anew
        "randTmplId randValue",  -- rolled anew: the player may take it or keep the old one; 0: none
    },
    equipSymbol = { of = "equip", "A rune in it (item/)", "equipId pos tmplId" },
    tempdrop = { "What the box that was opened last has given", "droptype dropparam dropamount" },

    shop = { "A shop of the player's (shoptype/shop)",
        "tmplId",              -- 1 souls, 2 his country's, 4 exchange
        "amount timeRefresh",  -- how often he has paid for new goods, on that day
        "viewOpenTime",        -- when he last looked at its goods
    },
    shopitem = { of = "shop", "Goods that it offers (shopitem/)",
        "shopId tmplId",
        "amount",  -- already bought
    },
    barrackshop = { "The muster camp's shop (shoptype/shop 3)", "tmplId" },
    barrackItem = { "Goods that it offers (shopitem/)",
        "shopId",   -- the "barrackshop"
        "itemIdx",  -- their place, from 1
        "tmplId",
        "amount",   -- already bought
    },
    barrack = { "The muster camp's draws",
        "freeTime",    -- the last free one
        "halfChance",  -- above 0: the next one costs half for some time after it
    },
    warshop = { "The war's exchange shop",
        "specialCount",           -- purchases on the way to the one that gives double
        "buyCdTime",              -- when it will have cooled down; too hot, it sells nothing
        "buyAmount refreshTime",  -- purchases: they raise its prices
    },
    warshopitem = { "Goods that it offers (shopitem/)", "tmplId" },

    tavern = { "The player's draws in the tavern",
        "refreshTime amount",  -- crystal draws that are left on that day
        "goldFreeTime",        -- from when a premium draw is free
        "criticalCount",       -- premium draws since the last one that was sure to bring a hero: the tenth is the next
    },
    extaverndailylimit = { "Engravings of one kind",
        "tmplId",  -- `dailyLimit` of tavern/extavern
        "count refreshTime",
    },
}
