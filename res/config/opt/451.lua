{ -- Leads to the united skill of the Footmen (soldier type 1101).
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["worldmap.ui.uimapjoin"] = { at = "btnClose", direction = "UP", hideMask = 1, sortId = 1 },
        ["worldmap.mapscene"] = { at = "func_6", direction = "UP", sortId = 1 },
        ["soldier.uisoldierlist"] = { at = { "soldier", 1101 }, direction = "RIGHT", hideMask = 1, sortId = 2 },
        ["soldier.uisoldier"] = {
            {
                at = "effectTab_2", direction = "DOWN", hideMask = 1, sortId = 3,
                filter = function(view) return view.m_mainView.effectTab[2]:isBright() end,
            },
            {
                at = "btLvup", direction = "DOWN", hideMask = 1, sortId = 4,
                filter = function(view)
                    local skills = view.m_mainView.uniteTable
                    local cell = skills and skills:cellAtIndex(0)
                    return cell and cell:getChildByName("cellView").btLvup:isVisible()
                end,
            },
        },
    } } } },
}
