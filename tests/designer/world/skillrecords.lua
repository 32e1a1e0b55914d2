-- The skills of a castellan's teams are in columns that the client doesn't know.
return {
    files = {
        ["config/datastruct/structs.json"] = function(text)
            return (text:gsub('("warcastellanteam%w-skill":.-)tmplId(.-)level', "%1skillId%2skillLv"))
        end,
    },
}
