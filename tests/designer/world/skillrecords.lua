-- The skills of a castellan's teams stand in columns that nobody here knows.
return {
    files = {
        ["config/datastruct/structs.json"] = function(text)
            return (text:gsub('("warcastellanteam%w-skill":.-)tmplId(.-)level', "%1skillId%2skillLv"))
        end,
    },
}
