-- Items and equipment, and what the smithy makes of them.
return {
    Item_ViewItem = { "Marks something new as seen",
        "tag:s dataId",  -- a record: "hero", "item", "equip" or "soldier"
        reply = false,
    },
    Item_UseItem = { "Opens boxes from the bag", "itemId amount",
        "choice?",  -- the position of the reward in the box's list, if the player may choose
    },

    Equip_Equip = { "Puts a piece of equipment on a hero",
        "equipId",
        "heroId",  -- 0: takes the piece off
    },
    Equip_Build = { "Forges a piece, or turns a plain piece into the one on a drawing",
        "from",     -- a row of equipforgeitem/. With a drawing: the piece's id
        "drawing",  -- an item; 0: forges a piece
        "place?",   -- the place in the forge, from 1; only for forging
    },
    Equip_Build_Get = { "Collects a forged piece", "equipId" },
    Equip_Build_Speed = { "Finishes a piece in the forge at once", "equipId" },
    Equip_Build_OpenForgePos = { "Buys another place in the forge" },
    Equip_Dissolve = { "Melts a piece for its own rewards", "equipId" },
    Equip_DissolveEx = { "Melts several pieces for iron", "equipIds[]" },
    Equip_RandExAttr = { "Rolls the additional attributes of a piece", "equipId",
        "locked[]",  -- ids of the "equipExAttr" that stay unchanged
    },
    Equip_RandExAttrSave = { "Ends a roll of additional attributes", "equipId",
        "takesNew:b",  -- otherwise the old ones stay
    },
    Equip_GradeRandTmpl = { "Rolls a piece of another set", "equipId" },
    Equip_AckRandTmpl = { "Ends a roll of another set", "equipId",
        "takesNew:b",  -- otherwise the old one stays
    },
    Equip_SymbolInlay = { "Puts a rune into an artifact", "equipId",
        "rune pos",  -- an item, and its place in the artifact, from 1
    },
    Equip_SymbolRemove = { "Takes runes out of an artifact", "equipId",
        "rune",  -- 0: all
    },
    Equip_RandChart = { "Exchanges three drawings with equal stars for another one", "drawings[item amount]",
        reply = "amount item",
    },

    Vendor_Buy = { "Makes an item from others (vendor/)", "tmplId",
        "hasArtifact:b",    -- it is made from an artifact, which follows
        "tag:s? equipId?",  -- "equip", and the artifact's id
    },
    ExTavern_Gamble = { "Engraves a drawing or a rune (tavern/extavern)", "tmplId", reply = "prizes:drops" },
}
