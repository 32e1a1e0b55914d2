-- What the player buys with the game's currencies.
return {
    Shop_Request = { "Opens a shop. It gets new goods if their time has come",
        "shop",  -- row of shoptype/shop: 1 souls, 2 the country's shop, 4 exchange
    },
    Shop_Refresh = { "Pays for new goods", "shop" },
    Shop_Buy = { "Buys goods",
        "goodsId",  -- id of the \"shopitem\"
        "amount?",  -- 1 if it is left out
    },

    BarrackShop_Request = { "Opens the muster camp's shop. It gets new goods if their time has come",
        "shop",  -- row of shoptype/shop: 3
        reply = false,
    },
    BarrackShop_Refresh = { "Pays for new goods in the muster camp", "shop" },
    BarrackShop_ItemBuy = { "Buys goods in the muster camp",
        "goodsId",  -- id of the \"barrackItem\"
        "amount",
    },

    WarShop_Buy = { "Buys in the war's exchange shop",
        "goodsId",  -- id of the \"warshopitem\"
    },
    WarShop_CdClear = { "Pays for the exchange shop to cool down at once" },

    ActPint_Buy = { "Buys action points, or other points that regenerate (actpoint/)", "currency" },
}
