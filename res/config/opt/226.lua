{ -- The second team has no soldiers yet: to the team's page, and its automatic fill.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["campaignmap.mapscene"] = { at = "func_7", direction = "UP", hideMask = 1 },
        ["team.uiteam"] = { { at = "btTab_2", direction = "RIGHT", hideMask = 1 }, { at = { "fill" }, direction = "UP", hideMask = 1 } },
    } } } },
}
