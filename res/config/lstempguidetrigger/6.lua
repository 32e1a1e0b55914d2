{ -- Story at the first visit to the arena.
    triggerFunc = function() return AppStatic.component.viewUtil.FindSceneView("arena.arenascene") end,
    openFunc = function() AppStatic:getManager("plot.plotmgr"):ForceOpenPlot(8014) end,
}
