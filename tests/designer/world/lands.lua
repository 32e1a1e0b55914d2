-- Buildings with one picture instead of a list, others around which hardly any fog clears, and one with a step before its taking.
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
