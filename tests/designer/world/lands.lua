-- Buildings with one picture instead of a list, buildings that clear hardly any fog, and one that runs an
-- extra step before it is taken.
return {
    tables = {
        ["worldmap/building/1091001"] = [[t.occupyCondition = {opt = {opt = {{type = 5, mgrName = "city.citymgr", funcName = "SetTouchUsed", param = {}}}}}]],
    },
    files = {
        ["worldmap/tiledmap/1.json"] = function(text)
            return (text:gsub('"radius":%d%d%d%f[%D]', '"radius":4'):gsub('"image":%[{"image":("[^"]+")[^%]]*%]', '"image":%1', 2))
        end,
    },
}
