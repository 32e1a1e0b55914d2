-- Buildings with one picture instead of a list, and others around which hardly any fog clears.
return {
    files = {
        ["worldmap/tiledmap/1.json"] = function(text)
            return (text:gsub('"radius":360', '"radius":4'):gsub('"image":%[{"image":("[^"]+")[^%]]*%]', '"image":%1', 2))
        end,
    },
}
