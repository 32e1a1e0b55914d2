-- luajit tools/typed-messages.lua OUT: makes classes of the messages in data/messages/ (docs/data.md, "Requests").
--
--     message/<subject>.h  request::NAME, reply::NAME and push::NAME for each NAME in data/messages/<subject>.lua
--     message/all.h        ForEachRequest, for code that treats all requests alike
--
-- Unchanged files aren't touched, so that only the code that uses a changed subject is compiled again. Those of former subjects are deleted.
package.path = "tools/?.lua;" .. package.path
local subjects = require "messages" ()
local out = arg[1] .. "/message/"
assert(os.execute("mkdir -p '" .. out:gsub("'", "'\\''") .. "'") == 0)

for name in io.popen(("ls '%s'"):format(out:gsub("'", "'\\''"))):lines() do
    if not subjects[name:match "^[%w_]+"] and name ~= "all.h" then os.remove(out .. name) end
end

local headerOf = {}  -- by the name of a tag
for path in io.popen "ls src/native/tags/*.h":lines() do
    for line in io.lines(path) do
        local name = line:match "^    ([%w_]+) = "
        if name then headerOf[name] = path:match "native/.*" end
    end
end

local types = { n = "int64_t", d = "double", s = "std::string", b = "bool", drops = "DropList" }

-- Returns the body of a struct: the values, and the functions that read and write them. A list of groups has a struct for them: `Drawing` for
-- "drawings".
local function body(struct, values, indent)
    local lines, reads, uses = {}, {}, {}
    for _, value in ipairs(values) do
        local type = types[value.type]
        if value.group then
            type = value.name:sub(1, 1):upper() .. value.name:sub(2):gsub("s$", "")
            lines[#lines + 1] = ("%sstruct %s {\n%s%s};\n"):format(indent, type, body(type, value.group, indent .. "    "), indent)
        end
        if value.isList then type = "std::vector<" .. type .. ">" end
        if value.isOptional then type = "std::optional<" .. type .. ">" end
        lines[#lines + 1] = ("%s%s %s = %s;%s\n"):format(indent, type, value.name, value.isOptional and "{}" or "MustBeNamed()",
            value.comment and "  // " .. value.comment or "")
        reads[#reads + 1] = ('.%s = ReadValue<%s>(message, "%s")'):format(value.name, type, value.name)
        uses[#uses + 1] = ("use(%s)"):format(value.name)
    end
    if #values == 0 then return ("%sstatic %s Read(const auto&) { return {}; }\n%sstatic void ForEach(const auto&) {}\n"):format(indent, struct, indent) end
    return table.concat(lines) .. ("%sstatic %s Read(const auto& message) { return {%s}; }\n%svoid ForEach(const auto& use) const { %s; }\n"):format(
        indent, struct, table.concat(reads, ", "), indent, table.concat(uses, ", "))
end

local writeChanged = dofile "tools/writechanged.lua"
local function write(name, text) writeChanged(out .. name, "// Made by tools/typed-messages.lua.\n#pragma once\n" .. text) end

local headers, calls = {}, {}
for subject, messages in pairs(subjects) do
    if subject ~= "varying" then
        headers[#headers + 1] = ('#include "message/%s.h"\n'):format(subject)
        local includes, texts = { ['#include "native/typed.h"\n'] = true }, { reply = {}, request = {}, push = {} }
        local function add(kind, message, head, values)
            local members = body(message.name, values, "    ")
            table.insert(texts[kind], ("\n// %s.\nstruct %s {\n%s%s};\n"):format(message.description, message.name, head, members))
            if members:find "DropList" then includes['#include "rules/economy/droptypes.h"\n'] = true end
        end
        for _, message in ipairs(messages) do
            local name = message.name
            includes[('#include "%s"\n'):format(assert(headerOf[name], name .. " has no number in src/native/tags/"))] = true
            local tag = ("    static constexpr int messageTag = MSG_TAG::%s;\n"):format(name)
            local hasValues = message.reply and #message.reply > 0
            if hasValues then add("reply", message, "", message.reply) end
            if message.values then
                calls[#calls + 1] = ("    use.template operator()<request::%s>();\n"):format(name)
                add("request", message, ("%s    using Reply = %s;\n    static constexpr bool repliesWithText = %s;\n"):format(
                    tag, hasValues and "reply::" .. name or message.reply and "NoValues" or "void", tostring(message.repliesWithText)), message.values)
            end
            if message.push then add("push", message, tag, message.push) end
        end
        local text = {}
        for line in pairs(includes) do text[#text + 1] = line end
        table.sort(text)
        for _, kind in ipairs { "reply", "request", "push" } do
            if #texts[kind] > 0 then text[#text + 1] = ("\nnamespace %s {\n%s\n}  // namespace %s\n"):format(kind, table.concat(texts[kind]), kind) end
        end
        write(subject .. ".h", table.concat(text))
    end
end
table.sort(headers)
table.sort(calls)
write("all.h", table.concat(headers) .. "\n// Calls use.operator()<Request>() for the class of each request.\nvoid ForEachRequest(const auto& use) {\n" .. table.concat(calls) .. "}\n")
