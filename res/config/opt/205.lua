{ -- Shows the tutorial's hand at the barracks in the player's city.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["city.uicity"] = { at = { "building", 106 }, direction = "LEFT", sortId = 1 },
    } } } },
}
