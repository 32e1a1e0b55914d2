{ -- To the skill that the first type of soldiers shares with others.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["worldmap.ui.uimapjoin"] = {
            acPot = { x = 0.5, y = 0 }, rect = { x = -100, y = 20, width = 200, height = 80 }, direction = "UP", hideMask = true,
            touchArea = { x = -90, y = 30, width = 180, height = 60 }, sortId = 1,
        },
        ["worldmap.mapscene"] = { at = "func_6", direction = "UP", sortId = 1 },
        ["soldier.uisoldierlist"] = { at = { "soldier", 1101 }, direction = "RIGHT", hideMask = 1, sortId = 2 },
        ["soldier.uisoldier"] = {
            {
                acPot = { x = 1, y = 1 }, rect = { x = -260, y = -170, width = 140, height = 60 }, direction = "DOWN", hideMask = true,
                touchArea = { x = -250, y = -165, width = 120, height = 50 }, sortId = 3,
                filter = function(view) return view.m_mainView.effectTab[2]:isBright() end,
            },
            {
                acPot = { x = 1, y = 1 }, rect = { x = -170, y = -270, width = 130, height = 70 }, direction = "DOWN", hideMask = true,
                touchArea = { x = -160, y = -260, width = 110, height = 50 }, sortId = 4,
                filter = function(view)
                    local skills = view.m_mainView.uniteTable
                    local cell = skills and skills:cellAtIndex(0)
                    return cell and cell:getChildByName("cellView").btLvup:isVisible()
                end,
            },
        },
    } } } },
}
