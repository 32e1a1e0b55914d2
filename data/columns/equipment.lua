-- Tables of items, equipment and artifacts, and of the smithy.
return {
    item = { "item", "An item in the bag",
        "id name:s desc:s quality",
        "icon:s",      -- a picture in icon/item/
        "type",        -- 1 ordinary, 2 a book of skills, 3 a box or pack that can be opened, 4 a drawing, 5 a rune
        "subtype",     -- of boxes: 1 can be opened singly or ten at once, 2 the player chooses one reward, 3 any number at once
        "param",       -- depends on the item: the skill of a book (skills/), the piece of a drawing (equipchart/), the attributes of a rune (equipsymbol/), the
                       -- experience that heroes get, or the points of fatigue that a tonic takes off
        "dropList:t",  -- what a box contains
        "sourceid",    -- where players get it (itemsource/source); 0: isn't told
        "pag",         -- the bag's tab that lists it
        "sortid",      -- lower numbers come first
    },
    itemsource = { "itemsource/source", "Where players get items",
        "desc:s",
        "goto:t",   -- steps that lead there, like those of tasks; missing: no button
        "check:f",  -- returns why the player can't go there now, or nothing
    },

    -- ---- equipment
    equipmentattribute = { "equips.baseAttr equipsymbol.attr equipsymp.attr", "An attribute that equipment gives to the hero who wears it",
        "type",     -- 1 attack, 2 defence, 3 magic, 4 soldiers, 10 a skill
        "param",    -- of attributes: 0 an amount, 1 percent, 2 thousandths for each level of the hero; of a skill: its id (skills/)
        "value:n",  -- of a skill: its level
    },
    equipment = { "equips", "A piece of equipment",
        "id name:s quality",
        "icon:s",        -- a picture in icon/item/
        "type",          -- 1 weapon, 2 helmet, 3 armour, 4 boots, 5 artifact
        "grade",         -- decides about extra attributes, sets and prices of changes
        "star maxstar",  -- lit stars, and all that are shown
        "baseAttr:equipmentattribute",
        "exAttr",                       -- number of extra attributes, which are drawn for each piece
        "symp",                         -- its set (equipsymp/); 0: none
        "chartKey",                     -- drawings with the same number can turn it into another piece
        "symbolAmt",                    -- of artifacts: places for runes
        "condition:v",                  -- (hero, hero's row): whether the hero can wear it; missing: all heroes can
        "dissolveIron:n",               -- iron for melting it
        "dissolve dissolveDropList:t",  -- 1: it can also be melted alone, for these rewards instead of iron
        "sortid",                       -- lower numbers come first
    },
    equipmentset = { "equipsymp", "A set of equipment",
        "name:s",
        "attr:t",  -- by number of pieces that a hero wears: a list of attributes, with their description in "desc" if the usual one doesn't fit
    },
    rune = { "equipsymbol", "A rune, by its item", "attr:equipmentattribute" },
    extraattribute = { "equipexattr", "An extra attribute of equipment",
        "attrType attrParam",  -- type and param, as for other attributes
        "attrValueMax",        -- the value is drawn from 1 to this
        "attrValueSpe:n",      -- the value that is marked as lucky
    },

    -- ---- changes of equipment
    attributereroll = { "equip/randexattr", "New extra attributes for a piece",
        "grade",
        "attr:t",  -- the attributes that can be drawn (equipexattr/)
        "cost:t",
        "lockCost:t",  -- is added for each attribute that stays
    },
    attributechance = { "equip/randexattrdesc", "A line in the list of extra attributes that a piece can have",
        "equipGrade equipStar equipQuality equipType",  -- the pieces
        "name:s star",                                  -- the attribute, and stars that are shown beside it
        "normalDesc:s luckyDesc:s",                     -- its usual values, and the lucky one
    },
    setpiece = { "equip/randsuitdesc", "A piece that forging and recasting can bring",
        "equipGrade equipType",
        "tmplId",  -- (equips/)
        "rare",    -- 1: is marked, and recasting brings it a third as often
    },
    recastprice = { "equiprandcost", "The price of recasting a piece with three stars into another set, by grade",
        "costtype1 costparam1 costvalue1:n",  -- the first price; the next ones end with 2, 3 …
    },
    drawing = { "equipchart", "A drawing, with which a smith makes a better piece",
        "equipTmplId",  -- the piece (equips/)
        "chartKey",     -- pieces with this number can be turned into it. It is the id of one of them, whose name is shown (equips/); 0: an artifact
        "star",
        "cost:t",
        "resId",  -- for artifacts: the exchange that needs the drawing (vendor/vendor)
    },

    -- ---- the smithy
    forging = { "equipforge/equipforge", "A grade of equipment that the smithy forges",
        "icon:s name:s",
        "quality",          -- colour, and the grade of the pieces
        "smithlevel",       -- the smithy's level that it needs
        "time",             -- seconds
        "generalforege:t",  -- costs
        "set",              -- chance of a piece of a set, in thousandths
        "stars:t",          -- chances of one and two stars for other pieces, in thousandths
    },
    forgingday = { "equipforgeitem.week", "A day of the week, from Sunday on, by the group that the smithy's level opens (War_Forege_ForgelvGrpId)",
        "key",  -- the day's hours (equipforgedrop/)
    },
    forginghours = { "equipforgedrop.daytime", "Hours in which forging is better; row -1 is for all others",
        "from to name:s",
        "time",  -- thousandths of the usual time; missing: all of it
        "set",   -- is added to the chance of a piece of a set
    },
    exchange = { "vendor/vendor", "An artifact or rune that the smithy makes of other things",
        "id",
        "type",                                -- 1 runes, 2 artifacts
        "blacksmithlv",                        -- the smithy's level that it needs
        "costType1 costParam1 costValue1:n",   -- the first price, of up to ten. An artifact among them must be chosen by the player
        "dropType1 dropParam1 dropAmount1:n",  -- what the player gets
    },
    engraving = { "tavern/extavern", "A draw of drawings and runes",
        "id?",
        "groupId",                -- what can be drawn: a row of tavern/exchartequip
        "bkName:s bkSmithLevel",  -- name of the group, and the smithy's level that it needs
        "cost:t",
        "dropTimes",        -- draws at once
        "dailyLimit",       -- draws with the same number are counted together; missing: there is no limit
        "dailyLimitCount",  -- draws on a day, to which the smithy's level adds some (home/blacksmithlevel)
        "hintStr:s",        -- explains the draw
    },
}
