-- The words in which skills are told. A text is a pair {Chinese, English}; say() fills both languages of a pattern with
-- numbers, texts and pairs in place of {1}, {2}, ...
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

-- A value that follows the level, as descriptions hold it; `shown` values stand out.
function value(label, expression) return "${" .. label .. "#" .. expression .. "}" end
function shown(text) return "<font color='#04ff46'>" .. text .. "</font>" end

local function translated(text)
    local before = rules.english[text[1]]
    if before and before ~= text[2] then error(text[1] .. " is translated as " .. before .. " and " .. text[2]) end
    rules.english[text[1]] = text[2]
    return text[1]
end

-- A skill that works by itself. Fields that only used skills need keep fixed values; more may replace them.
function skill(id, name, desc, fields)
    if rules.skills[id] then error("skill " .. id .. " is told twice", 2) end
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

-- Texts for the skills that were told without one.
function rules.describe()
    local describe = require "skills.describe"
    for _, t in pairs(rules.skills) do
        if not t.desc then t.desc = translated(describe(t)) end
    end
end

return rules
