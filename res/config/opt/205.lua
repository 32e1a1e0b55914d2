{ -- Points at the barracks, once the camera has come there.
    opt = { { type = 5, mgrName = "guide.guidemgr", funcName = "AddClientGuide", param = { {
        ["city.uicity"] = {
            acPot = { x = 0.5, y = 0.5 }, rect = { x = -90, y = -90, width = 180, height = 180 }, direction = "LEFT",
            touchArea = { x = -70, y = -70, width = 140, height = 140 }, sortId = 1,
            filter = function(city)
                local building = city.buildUi[106]
                return city:IsFocusToBuilding(106, true) and building and building.view.collectStyle ~= 1
            end,
        },
    } } } },
}
