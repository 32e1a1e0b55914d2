{ -- The first upgrade: the Muster Camp, from the map to the finished work.
    ["city.uicity"] = {
        { -- the last minutes of a work cost nothing: a tap on its bubble ends it
            acPot = { x = 0.5, y = 0.5 }, rect = { x = -46, y = -46, width = 92, height = 92 }, direction = "UP",
            touchArea = { x = -36, y = -36, width = 72, height = 72 },
            filter = function(city) return city.buildUi[103] and city.buildUi[103].view.collectStyle == 1 end,
            subView = function(city) return city.buildUi[103].view.collectContainer end,
        },
        {
            acPot = { x = 0.5, y = 0.5 }, rect = { x = -80, y = -40, width = 160, height = 150 }, direction = "UP",
            touchArea = { x = -60, y = -20, width = 120, height = 110 },
            filter = function(city)
                local camp = AppStatic:getManager("playerdata.playerdatamgr"):GetPlayerDataOne("homebuilding", { tmplId = 103 })
                return city.buildUi[103] and camp and camp.upgradeTime == 0 and city:IsFocusToBuilding(103, true)
            end,
            subView = function(city) return city.buildUi[103].view.lyBuildLv end,
        },
    },
    ["city.uihallbuilding"] = {
        acPot = { x = 0.5, y = 0.5 }, rect = { x = -100, y = -38, width = 200, height = 76 }, direction = "LEFT",
        touchArea = { x = -90, y = -30, width = 180, height = 60 },
        filter = { nodeNormal = { isVisible = { value = true } } },
        subView = function(dialog) return dialog.btUpgrade end,
    },
}
