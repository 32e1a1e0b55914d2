{ -- A chapter's reward waits among the tasks.
    ["city.uicity"] = {
        acPot = { x = 0.5, y = 0.5 }, rect = { x = -40, y = -46, width = 80, height = 84 }, direction = "RIGHT",
        touchArea = { x = -32, y = -32, width = 64, height = 64 },
        filter = function()
            local button = AppStatic:getManager("guide.guidemgr"):SearchUINode("btTask")
            return button and button:isVisible()
        end,
        subView = function() return AppStatic:getManager("guide.guidemgr"):SearchUINode("btTask") end,
    },
}
