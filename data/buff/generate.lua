-- luajit generate.lua FOLDER: writes the tables of effects, triggers, skills and the academy below FOLDER/config.
package.path = (arg[0]:match("(.*)/") or ".") .. "/../?.lua"
local writer = require "buff.writer"
code = writer.code
academy = {}
local buff, skills = require "buff.rules", require "skills.rules"

for _, family in ipairs {
    "modifiers", "soldierskills", "soldiereffects", "talents", "gradedskills", "heroskills", "tieredskills", "equipmentskills",
    "bonuses", "arena",
} do
    require("buff.given." .. family)
end
for _, family in ipairs {"arming", "talents", "heroskills", "soldierskills"} do require("buff.own." .. family) end
for _, family in ipairs {"talents", "treasures", "academy"} do require("skills.given." .. family) end
for _, family in ipairs {"soldiers", "heroes", "talents"} do require("skills.own." .. family) end
skills.describe()

local config = arg[1] .. "/config/"
os.execute("rm -rf '" .. config .. "buff' '" .. config .. "skills' '" .. config .. "academy'")
writer.all(config .. "buff/effects", buff.effects, {"type", "tmplid", "group", "params"})
writer.all(config .. "buff/triggers", buff.triggers, {
    "tmplid", "lasttimefunc", "trigprobfunc", "delay", "inverval", "maxtimes", "effectlist", "group", "timing",
    "update_interval", "type", "params"})
writer.all(config .. "skills", skills.skills, {"id", "type", "param", "school", "name", "desc"})
os.execute("mkdir -p '" .. config .. "academy/skilltohero' '" .. config .. "academy/herotoskill'")
writer.all(config .. "academy", academy)

os.execute("mkdir -p '" .. arg[1] .. "/language/__en'")
writer.file(arg[1] .. "/language/__en/skills.lua", skills.english, nil, "return ")
