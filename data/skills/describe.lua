-- Writes the description of skills that don't have one, from their effects and triggers.
local rules = require "buff.rules"

local attributes = {
    hp = {"生命", "life"}, attack = {"攻击", "attack"}, defence = {"防御", "defence"}, dmgMin = {"伤害", "damage"},
    speed = {"移动速度", "move speed"},
    magic = {"魔力", "magic"}, accuracy = {"命中", "accuracy"}, dodge = {"闪避", "dodge"}, drain = {"吸血", "life drain"},
    healamplify = {"受到的治疗", "healing received"},
}
local inTenThousandths = {accuracy = true, dodge = true, drain = true, healamplify = true}
local parameters = {
    SKILL_PROB = {"技能释放概率", "chance to use skills"}, SKILL_COLDTIME = {"技能冷却时间", "skill cooldown"},
    BASE_SKILL_CRITICALPROB = {"普通攻击暴击率", "critical chance of attacks"},
    SKILL_CRITICALPROB = {"技能暴击率", "critical chance of skills"},
    SKILL_PROB_SCHOOL1 = {"光明魔法释放概率", "chance to cast light magic"},
    SKILL_PROB_SCHOOL2 = {"黑暗魔法释放概率", "chance to cast dark magic"},
    SKILL_PROB_SCHOOL3 = {"元素魔法释放概率", "chance to cast elemental magic"},
    SKILL_PROB_SCHOOL4 = {"元素魔法释放概率", "chance to cast elemental magic"},
}
local damages = {
    [3] = {"光明魔法", "light magic "}, [5] = {"黑暗魔法", "dark magic "}, [6] = {"普通攻击", "attack "},
    [9] = {"元素魔法", "elemental magic "}, [17] = {"精神魔法", "spirit magic "},
    [24] = {"技能", "skill "}, [30] = {"物理", "physical "}, [31] = {"魔法", "magic "}, [96] = {"攻城", "siege "},
    [126] = {"物理", "physical "},
}
local races = {{"人类", "human"}, {"亡灵", "undead"}, {"精灵", "elf"}, {"兽人", "orc"}, {"稀有", "rare"}}
local kinds, grades = {{"地面", "ground"}, {"远程", "ranged"}, {"飞行", "flying"}}, {{"普通", "common"}, {"精英", "elite"},
    {"稀有", "rare"}}

local moments = {  -- {Chinese, English, English if an enemy does it: {1} is the enemy}
    [BEFORE_HIT] = {"攻击时", "when striking, ", "when {1} strikes, "}, [AFTER_ACCURACY] = {"命中时", "on a hit, ", "on a hit by {1}, "},
    [AFTER_DAMAGE] = {"造成伤害后", "after dealing damage, "},
    [AFTER_CRITICAL] = {"暴击时", "on a critical hit, "}, [AFTER_ACCURACY_DEF] = {"被命中时", "when hit, "},
    [AFTER_DAMAGE_DEF] = {"受到伤害后", "after taking damage, "},
    [DEAD] = {"阵亡时", "on death, "}, [BEFORE_SKILL_USE] = {"每次行动", "with each action, ", "with each action of {1}, "},
    [DODGE] = {"闪避后", "after dodging, "},
    [UNIT_DYING] = {"任意部队阵亡时", "when any troop dies, "}, [DYING] = {"阵亡时", "on death, "},
    [PURSUIT] = {"追击时", "when pursuing, "},
    [CATK_AFTER_HIT] = {"反击后", "after a riposte, "}, [CATK_AFTER_DAMAGE] = {"反击后", "after a riposte, "},
    [UNIT_KILL] = {"击败敌军后", "after a kill, "},
}

-- Returns the text for a formula's value with its sign. The second result is true if the value is a share of another one, such as the unit's attack.
local function amount(formula, divisor)
    local result, share = rules.results[formula] or tostring(formula or 0), 0
    if result:find("return ") then result = result:match("return (%-?%d+)[^%d]") or "0" end  -- only the first of several cases is described
    local count
    for _, factor in ipairs {"^%w+%.%w+%.%w+%*", "%*%w+%.%w+%.%w+$"} do
        result, count = result:gsub(factor, "")
        share = share + count
    end
    result = result:gsub("^soldier:%w+%b()%*", "")
    local atFirst = loadstring("local level=1 return " .. result)
    local good, first = pcall(atFirst or error)
    if not good or type(first) ~= "number" then return nil end
    local sign = first < 0 and "-" or "+"
    divisor = share > 0 and 0.01 or divisor or 1
    if result:find("level") then
        result = result:gsub("level", "lv")
        if first < 0 then result = "-(" .. result .. ")" end
        if divisor ~= 1 then result = "(" .. result .. ")" .. (divisor < 1 and "*100" or "/" .. divisor) end
        return sign .. shown(value(1, result)), share > 0
    end
    return sign .. shown(string.format("%.10g", math.abs(first) / divisor)), share > 0
end
-- Returns the text for a spell's strength, compared with other spells. It is calculated from the factors of the spell's formula.
local function describeStrength(formula)
    local result = rules.results[formula]
    local factor, growth = result:match("([%d.]+)%*magicnum.*%(level%-1%)%*([%d.]+)%)")
    if not factor then return {"", ""} end
    if not result:find("magicnum2") then return {"（微弱）", " (faint)"} end  -- without this factor, a spell has less than a hundredth of the usual strength
    return say("（强度{1}）", " (power {1})", shown(value(1, ("%g*(1+(lv-1)*%s)"):format(factor * 100, growth))))
end

local function percent(text) return (amount(text, 100) or "") .. "%" end
local function share(text) return amount(text, 100):sub(2) end  -- a percentage without its sign

local function briefly(text) return say("{1}（仅此一刻）", "{1}, for that moment only", text) end

-- Describes an effect that changes a chance and the damage; either change can be 0.
local function describeChanceAndDamage(chance, prob, damage, times)
    local first, second = say("{1}{2}", "{1} {2}", chance, percent(prob)), say("{1}{2}", "{1} {2}", damage, percent(times))
    if amount(prob) == amount(0) then return second end
    return amount(times) == amount(0) and first or say("{1}，{2}", "{1}, {2}", first, second)
end

local function attribute(change)
    local inPercent = change.operate ~= "absolute" or inTenThousandths[change.attrtype]
    local name, divisor = attributes[change.attrtype], inPercent and 100 or 1
    local text, share = amount(change.value, divisor)
    local unit = (inPercent or share) and text and "%" or ""
    -- If levels are added up, the first application has the full value, and each further one only the growth of its levels.
    local first, growth = rules.results[change.value]:match("^([%d.]+)%+%(level%-1%)%*([%d.]+)$")
    if change.stack == 1 and first ~= growth then
        return say("{1}{2}{4}（首次{3}{4}）", "{1} {2}{4} (the first time {3}{4})", name, amount(growth .. "*level", divisor), text, unit)
    end
    return say("{1}{2}{3}", "{1} {2}{3}", name, text or "↑", unit)
end

local describers = {
    [0] = function(p) return say("对目标造成{1}%伤害", "deals {1}% damage", share(p.extrafactor)) end,
    [1] = function(p)
        if not p.addattrlist then return attribute(p) end
        return attribute(p.addattrlist[1])
    end,
    [3] = function() return {"眩晕", "is dazed"} end,
    [4] = function(p) return say("连击率{1}", "streak chance {1}", percent(p.prob)) end,
    [5] = function(p) return describeChanceAndDamage({"暴击率", "critical chance"}, p.prob, {"暴击伤害", "critical damage"}, p.times) end,
    [6] = function(p) return describeChanceAndDamage({"反击率", "riposte chance"}, p.probFunc, {"反击伤害", "riposte damage"}, p.times) end,
    [8] = function(p)
        local what = damages[p.dmgtype]
        if p.optype == "custom" then
            if p.opcustomtype == "weapon_multi" then return say("器械杀伤{1}", "kills by siege weapons {1}", percent(p.value)) end
            return say("{1}基础伤害{2}", "base damage of {1}{2}", what, p.opcustomtype == "MagicNumber_Mul" and percent(p.value) or amount(p.value))
        end
        if p.optype == "healadd" then return say("{1}治疗{2}", "{1}healing {2}", what, percent(p.value)) end
        if p.optype == "dotadd" then return say("持续伤害{1}", "damage over time {1}", percent(p.value)) end
        local does = say(p.role == 1 and "{1}伤害{2}" or "受到的{1}伤害{2}", p.role == 1 and "{1}damage {2}" or "{1}damage taken {2}", what, percent(p.value))
        return p.value:find("GetSurroundSoldierAmount") and say("{1}（身边每有一队我军）", "{1} for each of your adjacent troops", does) or does
    end,
    [9] = function(p) return say("每格距离伤害{1}", "damage {1} for each tile of distance", percent(p.value:gsub("%*range", ""))) end,
    [12] = function() return {"受到持续伤害", "suffers damage over time"} end,
    [13] = function(p) return p.value:find("%-%(") and {"恢复生命", "recovers life"} or {"损失生命", "loses life"} end,
    [14] = function() return {"受到毁灭性打击", "takes a devastating blow"} end,
    [16] = function(p) return say("受到魔法伤害{1}", "takes magic damage{1}", describeStrength(p.value)) end,
    [17] = function(p) return say("恢复生命{1}", "is healed{1}", describeStrength(p.value)) end,
    [22] = function(p)
        local time = p.name == "SKILL_COLDTIME"
        local text = say("{1}{2}{3}", "{1} {2}{3}", parameters[p.name], amount(p.value, time and 1000 or 100), time and {"秒", " s"} or "%")
        return time and not p.lifebase and briefly(text) or text
    end,
    [24] = function(p)
        local kind, index = next(p.filter)
        return say("对{1}兵种伤害{2}", "damage to {1} troops {2}", ({type = kinds, race = races, grade = grades})[kind][index], percent(p.value))
    end,
    [27] = function(p) return say("反弹{1}%伤害", "reflects {1}% of the damage", share(p.percent:match("return (.+) end"))) end,
    [30] = function(p)
        local copied = p.templatelist[1] == 0
        return say(copied and "召唤目标的镜像{1}" or "召唤援军{1}", copied and "summons a mirror image of the target{1}" or "calls reinforcements{1}",
            describeStrength(p.countFunc))
    end,
    [36] = function() return {"原地复活", "returns to life"} end,
    [42] = function(p) return say("追击率{1}", "pursuit chance {1}", percent(p.probFunc)) end,
}

local acts = {[3] = true, [12] = true, [13] = true, [14] = true, [16] = true, [17] = true, [27] = true, [30] = true, [36] = true}

local target = {"目标", "the target"}

local function units(p, holder)
    if p.type == 0 then return holder end
    if p.type == 1 then return target end
    if p.range then return {"身边一队敌军", "an adjacent enemy"} end
    if p.unittype == 2 then return p.team == 1 and {"我方英雄", "your hero"} or {"敌方英雄", "the enemy hero"} end
    local side = p.team == 1 and {"我方", "your "} or {"敌方", "enemy "}
    local filter = p.race and races[p.race] or p.grade and grades[p.grade]
    return say("{1}{2}部队", "{1}{2}troops", side, filter and {filter[1], filter[2] .. " "} or {"", ""})
end

-- Returns the possessive form: "the target's", "your troops'", "its"
local function possessive(unit)
    local name = unit[2]
    return {unit[1], name == "it" and "its" or name .. (name:sub(-1) == "s" and "'" or "'s")}
end

local nothing = amount(0)
local always = share(10000)
local brief = {[12] = true, [16] = true, [17] = true}  -- effects whose lifetime isn't mentioned

-- Describes the condition that a trigger checks in addition to its event.
local function describeCondition(trigger)
    local p = trigger.params
    if trigger.type == 1 then return {"被包围时，", "while surrounded, "} end
    if trigger.type == 2 then return p.skilltype == 1 and {"普通攻击时，", "with an attack, "} or {"使用技能时，", "with a skill, "} end
    if trigger.type == 4 then
        return p.grouplist[2] and {"对受持续伤害或削弱的敌军，", "against enemies who are weakened or suffer damage over time, "}
            or {"对受持续伤害的敌军，", "against enemies who suffer damage over time, "}
    end
    if trigger.type ~= 5 then return {"", ""} end
    local compared = attributes[p.compareFunc.text:match("hero%.attributes%.(%w+)>")]
    return say("英雄{1}高于敌方英雄时，", "while your hero's {1} is above the enemy hero's, ", compared)
end

-- Describes how often a trigger can act, or returns nil if there is no limit.
local function describeLimit(trigger)
    if trigger.maxtimes < 1 or not moments[trigger.timing] then return nil end
    return say("（最多{1}次）", trigger.maxtimes == 1 and " (once)" or " (at most {1} times)", trigger.maxtimes)
end

-- Moments after which a change without a lifetime ends at once, before it has any use. When the change is removed, its amount is calculated from the
-- attribute with the bonus included. Therefore a bonus that is a share of the attribute results in a loss.
local endsBeforeUse = {[COMBAT_START] = true, [AFTER_CRITICAL] = true, [AFTER_DAMAGE] = true, [CATK_AFTER_HIT] = true}
local function describeLoss(p)
    local share = rules.results[p.value]:match("^([%d.]+)%*attacker%.attributes%." .. p.attrtype .. "$")
    local percent = 100 * (share or 0) ^ 2
    return percent > 2 and say("{1}-{2}%", "{1} -{2}%", attributes[p.attrtype], shown(percent)) or nil
end

-- Returns the text for the moment at which a trigger acts, beginning with the text `before`, and the unit that gets the trigger's effects.
local function describeMoment(p, holder, before)
    local trigger = rules.triggers[p.triggerid]
    local when, unit = moments[trigger.timing], units(p, holder)
    local lasts = p.control and p.lifebase or tonumber(rules.results[trigger.lasttimefunc])  -- in ms; with 1, the trigger acts only at the moment `before`
    if not when or lasts == 1 then return before, unit end
    if when[3] and p.team == 2 then
        when = say("{1}" .. when[1], when[3], p.targetnum and {"随机一队敌军", "one random enemy"} or {"敌军", "an enemy"})
        unit = {"其", "it"}
    end
    if not lasts then return say("{1}{2}", "{1}{2}", before, when), unit end
    if before[1] == "" then return say("前{1}秒内{2}", "in the first {1} s, {2}", lasts / 1000, when), unit end
    return say("{1}，其后{2}秒内{3}", "{1}within {2} s, {3}", before, lasts / 1000, when), unit
end

local function addLines(lines, ids, holder, moment, times, late)
    for _, id in ipairs(ids) do
        local effect = rules.effects[id]
        local p = effect.params
        if effect.type == 2 then
            local trigger = rules.triggers[p.triggerid]
            local when, unit = describeMoment(p, holder, moment)
            if trigger.timing == UPDATE and trigger.inverval > 0 then
                local interval = trigger.inverval / 1000
                when = say("{1}{2}秒内每{3}秒", interval == 1 and "{1}every second for {2} s, " or "{1}every {3} s for {2} s, ", when, trigger.maxtimes * interval, interval)
            end
            when = say("{1}{2}", "{1}{2}", describeCondition(trigger), when)
            local chance = share(trigger.trigprobfunc)
            if chance ~= always then when = say("{1}有{2}%概率", "{1}{2}% chance: ", when, chance) end
            addLines(lines, trigger.effectlist, unit, when, describeLimit(trigger) or times, endsBeforeUse[trigger.timing])
        else
            local does = describers[effect.type](p)
            if late and effect.type == 1 and not p.lifebase then does = describeLoss(p) or briefly(does) end
            local life = (p.lifebase or 0) > 0 and not brief[effect.type] and say("，持续{1}秒", " for {1} s", p.lifebase / 1000) or {"", ""}
            local actor = effect.type == 30 and holder == target and {"我方", "your side"} or holder  -- summoned units always fight for the side that uses the skill
            local line = say(effect.type == 0 and "{1}{3}" or "{1}{2}{3}{4}{5}", effect.type == 0 and "{1}{3}" or "{1}{2} {3}{4}{5}", moment,
                acts[effect.type] and actor or possessive(holder), does, life, times or {"", ""})
            line[2] = line[2]:gsub("^%l", string.upper)
            local idle = effect.type == 1 and not p.addattrlist and amount(p.value) == nothing
            if not idle and not lines[line[1]] then
                lines[line[1]] = true
                table.insert(lines, line)
            end
        end
    end
end

-- Describes the targets of a skill that strikes random enemies. Returns nil for other skills.
local function describeTargets(skill)
    local everywhere, everybody, byLot = 9, 11, 3
    if skill.type ~= 0 or skill.target.type ~= byLot then return nil end
    local within = skill.range < everywhere and say("自身{1}格内", " within {1} tiles", skill.range) or {"", ""}
    local count = skill.target.params.enemynum or 0
    if count >= everybody then return say("攻击{1}所有敌人", "Strikes all enemies{1}", within) end
    return say("攻击{1}随机{2}个敌人", count == 1 and "Strikes a random enemy{1}" or "Strikes {2} random enemies{1}", within, count)
end

return function(skill)
    local soldier = skill.id < 30000 or skill.id > 91000 and skill.id < 92000
    local lines, used = {}, skill.type == 0
    addLines(lines, skill.bufflist, used and target or soldier and {"自身", "it"} or {"英雄", "the hero"},
        {"", ""})
    addLines(lines, skill.spebufflist or {}, {"自身", "it"}, {"", ""})
    local text, who = {"", ""}, describeTargets(skill)
    if who then lines[1] = say("{1}，{2}", "{1}: {2}", who, {lines[1][1], (lines[1][2]:gsub("^%u%l", string.lower))}) end
    for place, line in ipairs(lines) do text = say(place > 1 and "{1}\n{2}" or "{2}", place > 1 and "{1}\n{2}" or "{2}", text, line) end
    return text
end
