-- Finds the translation of a source text among the written translations:
--
--   ["领取奖励"] = "보상 받기"                    the text itself
--   ["将集市升到[1]级"] = "시장 [1]레벨 달성"      [1], [2] ... stand for numbers, formulas "${...}" and "{name}", also coloured ones
--   ["充值[1]元"] = "다이아 [1]0개 충전"           digits after a placeholder belong to the number: ten diamonds for each yuan
--   ["~徽记"] = "~ 휘장"                          ~ stands for any text that has a translation; a second one is ~2 in the translation
--
-- If several entries fit, the one with the most text of its own is used. Lines can be translated one by one. In a formula, which is a function, each
-- quoted text is translated.
local translate = {}

-- Replaces each value by a mark of two bytes.
local function setAside(text, values)
    local out, at = {}, 1
    while at <= #text do
        local tag, inner = text:match("^(<font[^>]*>([^<]*)</font>)", at)
        local isValue = inner and inner:gsub("%$?{%a?[^}]*}", "0"):find("^[%d.%%+-]+$")
        local found = isValue and tag or text:match("^%${[^}]*}", at) or text:match("^{%a[^}]*}", at) or text:match("^%d+%.%d+", at)
            or text:match("^%d+", at)
        if found then values[#values + 1] = found end
        local kept = found or text:match("^<[^>]*>", at) or text:match("^{[^}]*}", at) or text:sub(at, at)
        out[#out + 1] = found and "\1" .. string.char(#values + 127) or kept
        at = at + #kept
    end
    return table.concat(out)
end

local function bare(text) return (text:gsub("\1.", "\1")) end  -- marks without the number of their value

-- The pattern of a key, and the names of its captures in the translation.
local function compiled(key, text)
    local names, words = {}, 0
    local pattern = key:gsub("[%^%$%(%)%%%.%*%+%-%?]", "%%%0"):gsub("[%[~]%d?%]?", function(slot)
        if slot:find("^%[%d%]$") then
            names[#names + 1] = slot
            return "(\1.)"
        elseif slot:sub(1, 1) == "~" then
            words = words + 1
            names[#names + 1] = words == 1 and "~" or "~" .. words
            return "([^\n]+)" .. slot:sub(2)
        end
        return "%[" .. slot:sub(2):gsub("%]", "%%]")
    end)
    return {pattern = "^" .. pattern .. "$", names = names, text = text, own = #key}
end

local function isForeign(text) return not text:find("[\227-\233][\128-\191][\128-\191]") end  -- contains no Chinese characters

-- Takes a language's texts and the source language's own; returns a function that finds a key's text, or nil, and the set of texts that it has used.
function translate.new(texts, source)
    local shapes, patterns, used = {}, {}, {}
    for key, text in pairs(texts) do
        if key:find("~") then
            patterns[#patterns + 1] = compiled(key, text)
        elseif key:find("%[%d%]") then
            shapes[key:gsub("%[%d%]", "\1")] = compiled(key, text)
        end
    end
    table.sort(patterns, function(a, b) return a.own == b.own and a.pattern < b.pattern or a.own > b.own end)

    local found
    local function filled(rule, captures)
        local parts = {}
        for place, name in ipairs(rule.names) do
            local part = captures[place]
            if name:sub(1, 1) == "~" then part = found(part) end
            if not part then return nil end
            parts[name] = part
        end
        return (rule.text:gsub("%[%d%]", parts):gsub("~%d?", parts))
    end
    local values
    local function restored(marked) return (marked:gsub("\1(.)", function(mark) return values[mark:byte() - 127] end)) end
    function found(marked)
        local plain = restored(marked)
        used[plain] = true
        if texts[plain] then return texts[plain] end
        local rule = shapes[bare(marked)]
        if rule then return filled(rule, {marked:match(rule.pattern)}) end
        for _, candidate in ipairs(patterns) do
            local captures = {marked:match(candidate.pattern)}
            local text = captures[1] and filled(candidate, captures)
            if text then return text end
        end
        if not marked:find("\n") then return isForeign(marked) and marked or nil end
        local isComplete = true
        local lines = marked:gsub("[^\n]+", function(line)
            local text = found(line)
            isComplete = isComplete and text
            return text
        end)
        return isComplete and lines
    end
    local function whole(text)
        values = {}
        local result = found(setAside(text, values))
        return result and restored(result):gsub("</font>(%d+)", "%1</font>")
    end
    return function(key)
        used[key] = true
        local text = texts[key] or source[key] or key
        if text == texts[key] then return text end
        if not text:find("^function") then return whole(text) end
        local isComplete = true
        text = text:gsub('"([^"]*)"', function(quoted)
            local result = whole(quoted)
            isComplete = isComplete and result
            return result and '"' .. result .. '"'
        end)
        return isComplete and text
    end, used
end

-- Converts simplified to traditional Chinese: the longest words first, then character by character.
function translate.traditional(rules)
    local changes, longest = {}, 0
    for from, to in rules.characters:gmatch("(%S+) (%S+)") do
        local targets = to:gmatch("[\1-\127\194-\244][\128-\191]*")
        for character in from:gmatch("[\1-\127\194-\244][\128-\191]*") do changes[character] = targets() end
    end
    for from, to in rules.words:gmatch("(%S+)=(%S+)") do
        changes[from], longest = to, math.max(longest, #from)
    end
    return function(text)
        local out, at = {}, 1
        while at <= #text do
            local size = math.min(longest, #text - at + 1)
            while size > 1 and not changes[text:sub(at, at + size - 1)] do size = size - 1 end
            local found = text:sub(at, at + size - 1)
            out[#out + 1] = changes[found] or found
            at = at + size
        end
        return table.concat(out)
    end
end

return translate
