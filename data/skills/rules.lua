-- Functions that define skills. A text is a pair {Chinese, English}. say() fills a pattern in both languages: it replaces {1}, {2}, ... by numbers,
-- texts or pairs.
local rules = {skills = {}, english = {}}

function say(pattern, english, ...)
    local values = {...}
    local function fill(text, language)
        return (text:gsub("{(%d)}", function(place)
            local value = values[tonumber(place)]
            return tostring(type(value) == "table" and value[language] or value)
        end))
    end
    return {fill(pattern, 1), fill(english, 2)}
end

-- A value that depends on the level, in the notation of descriptions. `shown` highlights it.
function value(label, expression) return "${" .. label .. "#" .. expression .. "}" end
function shown(text) return "<font color='#04ff46'>" .. text .. "</font>" end

local function translated(text)
    local before = rules.english[text[1]]
    if before and before ~= text[2] then error(text[1] .. " is translated as " .. before .. " and " .. text[2]) end
    rules.english[text[1]] = text[2]
    return text[1]
end

-- Defines a passive skill. Fields that only active skills need have default values, which `fields` can replace.
function skill(id, name, desc, fields)
    if rules.skills[id] then error("skill " .. id .. " is defined twice", 2) end
    local t = {
        id = id, name = translated(name), desc = desc and translated(desc), type = 1, param = 0, school = 0, icon = 0, quality = 3, learnAmt = 2,
        priority = 1, useprob = 10000, hitdelay = 500, hitanimate = "attack", anilength = 1000, atkcold = 2000, useeffect = 0,
        fieldeffect = 0, range = 1, prereq = {type = 1, params = {}}, usage = {type = 1, params = {}},
            target = {type = 1, params = {}},
        bufflist = {}}
    for key, field in pairs(fields) do t[key] = field end
    rules.skills[id] = t
    return t
end

-- Writes the missing descriptions.
function rules.describe()
    local describe = require "skills.describe"
    for _, t in pairs(rules.skills) do
        if not t.desc then t.desc = translated(describe(t)) end
    end
end

return rules
