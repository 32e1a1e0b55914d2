-- Functions that define effects and triggers. A formula is written as its result, for example "100*level". A Lua function is generated from it. Each
-- kind of formula has a list of arguments. The function declares them up to the last one that the formula uses.
--
-- `more` is a table with these fields of an effect: own (which units can have it: 1 soldiers, 2 heroes, 3 both), life (ms; -1: the whole round),
-- stack (1 adds the levels, 2 keeps the higher level, 3 takes the new level), group, trig and loop (an animation or {animation, anchor}).
local rules = {effects = {}, triggers = {}, results = {}}  -- results[function text]: the formula of that function, for descriptions

local function add(family, id, t)
    if family[id] then error("id " .. id .. " is defined twice", 3) end
    family[id] = t
    return id
end

local function uses(text, name) return text:find("%f[%w_]" .. name .. "%f[^%w_]") end

function formula(result, arguments)
    if result == nil then return nil end
    result = tostring(result)
    local declared, last = {}, 1
    for name in arguments:gmatch("%w+") do
        table.insert(declared, name)
        if uses(result, name) then last = #declared end
    end
    local body = result:find("return ") and result or "return " .. result
    local text = "function (" .. table.concat(declared, ", ", 1, last) .. ") " .. body .. " end"
    rules.results[text] = result
    return text
end

-- Formula of a value that is `a` at level 1, and `b` more for each further level.
function grow(a, b) return string.format(b < 0 and "%.14g-(level-1)*%.14g" or "%.14g+(level-1)*%.14g", a, math.abs(b)) end

local function animation(params, name, value)
    if type(value) == "table" then
        params[name .. "anima"], params[name .. "anchor"] = value[1], value[2]
    else
        params[name .. "anima"] = value
    end
end

function effect(id, kind, more, params)
    params.ownertype, params.lifebase, params.stack = more.own or 3, more.life, more.stack
    animation(params, "trig", more.trig)
    animation(params, "loop", more.loop)
    return add(rules.effects, id, {type = kind, tmplid = more.tmplid or id, group = more.group, params = params})
end

-- Changes an attribute. operate: "absolute", or "percent" and "multiply", which take hundredths of a percent.
local attrArguments = "level attacker defencer"
function attr(id, name, operate, value, more)
    return effect(id, 1, more, {attrtype = name, operate = operate, value = formula(value, attrArguments)})
end
-- Changes several attributes by the same value. The game's table also requires one attribute outside of the list. It isn't applied.
function attrs(id, names, operate, value, more)
    local list = {}
    for name in names:gmatch("%w+") do
        table.insert(list, {attrtype = name, operate = operate, value = formula(value, attrArguments)})
    end
    return effect(id, 1, more, {attrtype = "hp", operate = operate, value = formula(0, "level"), addattrtype = 1, addattrlist = list})
end
function changeBaseDamage(id, operate, value, more) return attrs(id, "dmgMin dmgMax", operate, value, more) end

-- Changes damage. role: 1 dealt, 2 taken. dmgtype: bit 0 for magic, the higher bits are a mask of subtypes; 30 is all physical
-- and 31 all magic hits.
function changeDamage(id, optype, role, dmgtype, value, more)
    local custom = optype ~= "add" and optype ~= "multiply" and optype ~= "healadd" and optype ~= "dotadd"
    return effect(id, 8, more, {
        optype = custom and "custom" or optype, opcustomtype = custom and optype or nil, role = role, dmgtype = dmgtype,
        value = formula(value, "level soldier")})
end
-- Increases damage only against enemies whose soldier template matches the filter.
function against(id, filter, value, more)
    return effect(id, 24, more, {optype = "add", role = 1, dmgtype = 30, value = formula(value, "level"), filter = filter})
end

function param(id, name, value, more) return effect(id, 22, more, {name = name, value = formula(value, "level")}) end

function streak(id, prob, more)
    return effect(id, 4, more, {prob = formula(prob, "level"), times = 0})
end
function critical(id, prob, times, more)
    return effect(id, 5, more, {prob = prob, times = formula(times, "level owner")})
end
function counter(id, prob, chance, times, more)
    if type(times) == "string" then times = formula(times, "level owner") end
    return effect(id, 6, more, {prob = prob, probFunc = formula(chance, "level owner"), times = times})
end
function pursuit(id, prob, chance, times, more)
    return effect(id, 42, more, {prob = prob, probFunc = formula(chance, "level owner"), times = times})
end

-- Magic damage. school: 1 light, 2 dark, 4 nature, 8 warcry.
function magic(id, school, value, more)
    return effect(id, 16, more, {type = school, attrtype = "magic",
        value = formula(value, "level magic magicnum owner defmagic herolevel magicgrow magicnum2 source")})
end
function heal(id, school, value, more)
    return effect(id, 17, more, {type = school, attrtype = "magic", value = formula(value, "level magic magicnum owner herolevel magicgrow magicnum2")})
end

-- A physical hit. subtype: 1 melee, 2 ranged, 4 melee by a skill, 8 ranged by a skill; rate in hundredths of a percent.
function strike(id, subtype, rate) return effect(id, 0, {own = 1},
    {type = subtype, extrafactor = formula(rate, "level")}) end

function kill(id, value, more) return effect(id, 14, more, {value = formula(value, "level count initcount source owner")}) end

-- Damage at the start and at each later application; negative values heal.
function overtime(id, kind, subtype, value, more)
    return effect(id, kind, more, {type = subtype, value = formula(value, "level damage count owner saved")})
end

function summon(id, template, place, count, star, level, more)
    local list = more.hp and {{attrtype = "hp", operate = "percent", value = formula(more.hp, "level")}}
    return effect(id, 30, more, {
        templatelist = {template}, initPos = place, starFunc = formula(star, "level owner"), levelFunc = formula(level, "level owner"),
        countFunc = formula(count, "level owner magicnum source sourcemagicnum herolevel magicgrow magicnum2"), addattrlist = list})
end

function daze(id, ms) return effect(id, 3, {own = 1, life = ms, loop = {303, 3}}, {}) end

-- An effect that arms a trigger, by default the one with the next id. The trigger then acts when its event happens to the unit with this effect.
function arming(id, params, more)
    params.triggerid = params.triggerid or id + 1
    return effect(id, 2, more or {}, params)
end

-- The events at which triggers are checked.
UPDATE, IMMEDIATE, COMBAT_START, BEFORE_HIT, AFTER_ACCURACY, AFTER_DAMAGE, AFTER_CRITICAL = 1, 2, 3, 5, 7, 8, 9
AFTER_ACCURACY_DEF, AFTER_DAMAGE_DEF, DEAD, BEFORE_SKILL_USE, DODGE, UNIT_DYING, DYING = 12, 13, 15, 17, 18, 21, 22
PURSUIT, COMBAT_ACTION, CATK_AFTER_HIT, CATK_AFTER_DAMAGE, UNIT_KILL = 23, 24, 26, 29, 31

-- Defines a trigger. `effects` is an id or a list of ids, by default the id after the trigger's. `more`: prob (10000 = always), last (ms), delay,
-- inverval (ms between activations), maxtimes, group, update (ms), condition with params.
function trigger(id, timing, effects, more)
    more = more or {}
    return add(rules.triggers, id, {
        tmplid = id, timing = timing, effectlist = type(effects) == "table" and effects or {effects or id + 1},
        trigprobfunc = formula(more.prob or 10000, "level"), lasttimefunc = formula(more.last, "level"),
        delay = more.delay or 0, inverval = more.inverval or 0, maxtimes = more.maxtimes or -1, group = more.group or 1,
        update_interval = more.update, type = more.condition or 0, params = more.params or {}})
end
function triggers(timing, ids)
    for _, id in ipairs(ids) do trigger(id, timing) end
end

-- Returns the effects that belong to a skill directly: ids skill * 10 to skill * 10 + 9, without those that a trigger applies.
local made
function effectsOf(skill)
    if not made then
        made = {}
        for _, t in pairs(rules.triggers) do
            for _, id in ipairs(t.effectlist) do made[id] = true end
        end
    end
    local list = {}
    for id = skill * 10, skill * 10 + 9 do
        if rules.effects[id] and not made[id] then table.insert(list, id) end
    end
    return list
end

return rules
