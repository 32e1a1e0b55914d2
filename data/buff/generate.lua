-- luajit generate.lua FOLDER: writes the tables of effects, triggers, skills and the academy below FOLDER/config.
local data = (arg[0]:match("(.*)/") or ".") .. "/.."
package.path = data .. "/?.lua;" .. data .. "/art/?.lua"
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
for _, family in ipairs {"soldiers", "heroes", "talents", "projectiles"} do require("skills.own." .. family) end
skills.describe()

local config = arg[1] .. "/config/"
os.execute("rm -rf '" .. config .. "buff' '" .. config .. "skills' '" .. config .. "academy'")
writer.all(config .. "buff/effects", buff.effects, {"type", "tmplid", "group", "params"})
writer.all(config .. "buff/triggers", buff.triggers, {
    "tmplid", "lasttimefunc", "trigprobfunc", "delay", "inverval", "maxtimes", "effectlist", "group", "timing",
    "update_interval", "type", "params"})
writer.all(config .. "skills", skills.skills, {"id", "type", "param", "school", "name", "desc"})
writer.all(config .. "projectiles", projectiles)
os.execute("mkdir -p '" .. config .. "academy/skilltohero' '" .. config .. "academy/herotoskill'")
writer.all(config .. "academy", academy)

os.execute("mkdir -p '" .. arg[1] .. "/language/__en'")
writer.file(arg[1] .. "/language/__en/skills.lua", skills.english, nil, "return ")

local function pictures(folder)
    os.execute("mkdir -p '" .. arg[1] .. "/" .. folder .. "'")
    return function(name, text) writer.text(arg[1] .. "/" .. folder .. "/" .. name .. ".svg", text) end
end
require("skills.icons")(skills.skills, pictures "icon/skill")
local draw = require "draw"
local projectile = pictures "projectile"
for number, make in ipairs(projectilePictures) do projectile(number, draw.picture(64, 24, function() return make(draw) end)) end
