-- luajit tools/typed-messages.lua OUT: makes classes of the requests and replies in data/messages/ (docs/data.md, "Requests").
--
--     message/<subject>.h  request::NAME and reply::NAME for each NAME in data/messages/<subject>.lua
--
-- Unchanged files aren't touched, so that only the code that uses a changed subject is compiled again.
package.path = "tools/?.lua;" .. package.path
local subjects = require "messages" ()
local out = arg[1] .. "/message/"
assert(os.execute("mkdir -p '" .. out:gsub("'", "'\\''") .. "'") == 0)

local headerOf = {}  -- by the name of a tag
for path in io.popen "ls src/native/tags/*.h":lines() do
    for line in io.lines(path) do
        local name = line:match "^    ([%w_]+) = "
        if name then headerOf[name] = path:match "native/.*" end
    end
end

local types = { n = "int64_t", d = "double", s = "std::string", drops = "DropList" }

-- Returns the declarations of the values, and the function `Each`. A list of groups has a struct for them: `Sheet` for "sheets".
local function members(values, indent)
    local lines, uses = {}, {}
    for _, value in ipairs(values) do
        local type = types[value.type]
        if value.group then
            type = value.name:sub(1, 1):upper() .. value.name:sub(2):gsub("s$", "")
            lines[#lines + 1] = ("%sstruct %s {\n%s%s};\n"):format(indent, type, members(value.group, indent .. "    "), indent)
        end
        local initial = (value.type == "n" or value.type == "d") and not value.isList and not value.isOptional and " = 0" or ""
        type = value.isList and "std::vector<" .. type .. ">" or value.isOptional and "std::optional<" .. type .. ">" or type
        lines[#lines + 1] = ("%s%s %s%s;%s\n"):format(indent, type, value.name, initial, value.comment and "  // " .. value.comment or "")
        uses[#uses + 1] = ('use(all.%s, "%s");'):format(value.name, value.name)
    end
    return table.concat(lines) .. ("%sstatic void Each(auto& %s, const auto& %s) { %s }\n"):format(
        indent, #uses > 0 and "all" or "", #uses > 0 and "use" or "", table.concat(uses, " "))
end

for subject, messages in pairs(subjects) do
    local includes, replies, requests = { ['#include "native/typed.h"\n'] = true }, {}, {}
    for _, message in ipairs(messages) do
        local header = assert(headerOf[message.name], message.name .. " has no number in src/native/tags/")
        includes[('#include "%s"\n'):format(header)] = true
        local reply = message.reply and (#message.reply > 0 and "reply::" .. message.name or "NoValues") or "void"
        if reply:find "reply::" then
            replies[#replies + 1] = ("\nstruct %s {\n%s};\n"):format(message.name, members(message.reply, "    "))
            for _, value in ipairs(message.reply) do
                if value.type == "drops" then includes['#include "rules/economy/droptypes.h"\n'] = true end
            end
        end
        requests[#requests + 1] = ("\n// %s.\nstruct %s {\n    static constexpr int messageTag = MSG_TAG::%s;\n    using Reply = %s;\n    static constexpr bool repliesWithText = %s;\n%s};\n")
            :format(message.description, message.name, message.name, reply, tostring(message.beginsWithText), members(message.values, "    "))
    end
    local included = {}
    for line in pairs(includes) do included[#included + 1] = line end
    table.sort(included)
    local text = ("// Made by tools/typed-messages.lua.\n#pragma once\n%s\nnamespace reply {\n%s\n}  // namespace reply\n\nnamespace request {\n%s\n}  // namespace request\n")
        :format(table.concat(included), table.concat(replies), table.concat(requests))
    local path = out .. subject .. ".h"
    local file = io.open(path)
    local former = file and file:read "*a"
    if file then file:close() end
    if former ~= text then
        file = assert(io.open(path, "w"))
        file:write(text)
        file:close()
    end
end
