-- Language files with lists and functions, a picture that only one language replaces, and a broken file.
local function with(from, to) return { { from, to } } end
return {
    files = {
        ["multi_language/info__en.lua"] = with("{", [[{ ["icon/item/aegis.png"] = "icon/item/armour1.png",]]),
        ["config/language/zh_cn.json"] = with("{", [[{"test.tips": ["one", "two", "three"], "test.two": "function(a) return a, a * 2 end", "test.none": "function() end",]]),
        ["config/language/zh_cn__th.json"] = function() return "{" end,
        -- A nested schema that is also listed at the top level.
        ["config/datastruct/structs.json"] = function(text)
            return '{"teamsoldier":' .. text:match('"teamsoldier":(%b{})') .. "," .. text:sub(2)
        end,
    },
}
