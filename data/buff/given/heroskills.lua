-- Hero skills 6QGSS: set Q (2 to 5), group G, skill SS. The ids below are the last four digits, so that one line
-- defines the skill in all sets. Lists of values are for sets 2 to 5; `no` means that the set lacks the skill.
local function sets(position, values, make)
    for set = 2, 5 do
        local value = values[set - 1]
        if value then make(600000 + set * 10000 + position, value, set) end
    end
end
local no = false

-- Formulas for magic that depends on the levels of hero and skill. `ratio` and `difference` also compare the magic of both heroes.
local level = "*(1+(level-1)*0.04)"
local function ratio(c) return c .. "*magicnum*magicnum2*magicgrow*(magic/defmagic)" .. level end
local function flat(c) return c .. "*magicnum*magicnum2*magicgrow" .. level end
local function difference(c)
    return "if magic-defmagic>-50 then return " .. c .. "*magicnum*(1+(magic-defmagic)*0.01)*(1+(level-1)*0.1) end return 0"
end
local function strength(c) return "owner.initCount*" .. c .. "*owner.attributes.hp" end

for _, row in ipairs {
    -- {last four digits of the id, school, formula, animation, strength in sets 2 to 5}
    {1020, 1, ratio, 641020, no, 0.24, 0.32, 0.40}, {2010, 2, ratio, 642010, no, 0.36, 0.48, 0.60},
    {2020, 2, ratio, 642020, no, 0.18, 0.24, 0.30}, {2032, 2, flat, {301, 3}, no, 0.036, 0.048, 0.06},
    {3020, 4, ratio, 643020, no, 0.15, 0.20, 0.25}, {3030, 4, ratio, 643030, no, 0.15, 0.20, 0.20},
    {4010, 8, ratio, 644010, no, 0.3, 0.4, 0.5}, {4020, 8, ratio, 644020, no, 0.24, 0.32, 0.40},
    {4021, 8, strength, 304, no, 0.1, 0.15, 0.2}, {4030, 8, ratio, 646020, no, 0.3, 0.4, 0.5},
    {6020, 1, difference, 646020, 0.1, 0.2, 0.3, 0.4}, {7020, 1, ratio, 646020, 0.2, 0.6, 0.9, 1.2},
    {8020, 1, ratio, nil, 0.2, 0.3, 0.45, 0.6},
} do
    local position, school, form, picture = unpack(row, 1, 4)
    sets(position, {unpack(row, 5, 8)}, function(id, c, set)
        local plain = set == 2 and difference or form
        local shown = id == 647020 and 647020 or id == 628020 and 646020 or picture
        magic(id, school, plain(c), {trig = shown, group = position == 2032 and 204 or nil})
    end)
end

sets(1032, {no, 0.024, 0.032, 0.04}, function(id, c) heal(id, 1, flat(c), {trig = 641032}) end)
sets(4024, {no, 0.1, 0.1, 0.1}, function(id, c) heal(id, 8, strength(c), {trig = 107}) end)
sets(5020, {0.2, 0.6, 0.8, 1.0}, function(id, c, set)
    heal(id, 1, set == 2 and c .. "*magicnum*(1+magic*0.01)*(1+(level-1)*0.1)" or flat(c), {trig = 107})
end)

-- Copies of the target's soldiers that fight for the hero, with a share of their hit points.
sets(1010, {no, {0.18, 500}, {0.24, 800}, {0.30, 1000}}, function(id, copy)
    summon(id, 0, 3, "math.floor(" .. copy[1] .. "*magicnum*magicnum2*magicgrow" .. level .. "/(owner.attributes.hp*0.1))+1",
           "owner.info.star", "owner.info.level", {trig = 641010, hp = copy[2]})
end)

local shield = {313, 1}
changeDamage(625012, "multiply", 2, 30, grow(-200, -20), {life = 10000})
changeDamage(635012, "multiply", 2, 30, grow(-600, -60), {life = 10000, loop = shield})
changeDamage(645012, "multiply", 2, 30, grow(-800, -80), {life = 10000, loop = shield})
changeDamage(655012, "multiply", 2, 30, grow(-1000, -100), {life = 10000, loop = shield})
changeDamage(626012, "add", 1, 24, grow(500, 50), {life = -1, tmplid = 625012})
changeDamage(636012, "add", 1, 30, grow(1200, 120), {life = 10000})
changeDamage(656012, "add", 1, 30, grow(2000, 200), {life = 10000})
local function beside(side, a) return "soldier:GetSurroundSoldierAmount(" .. side .. ",1)*(" .. grow(a, a / 10) .. ")" end
changeDamage(639022, "add", 1, 30, beside(1, 1500), {loop = 214})
changeDamage(649022, "add", 1, 30, beside(1, 2000), {})
changeDamage(659022, "add", 1, 30, beside(1, 3000), {loop = 214})
changeDamage(629024, "add", 2, 30, beside(2, 1000), {life = -1, loop = 214})
changeDamage(649042, "multiply", 2, 30, grow(-700, -70), {life = -1})
changeDamage(649043, "multiply", 2, 31, grow(-700, -70), {life = -1})
changeDamage(659112, "add", 1, 126, grow(2000, 200), {life = 10000})

local function change(id, name, value, life, more)
    more = more or {}
    more.own, more.life = 1, life
    attr(id, name, "absolute", value, more)
end
for _, id in ipairs {626021, 636021, 646021, 656021} do change(id, "accuracy", -3000, 4000, {group = 205, trig = {207, 2}}) end
change(636013, "dodge", 1000, 10000, {trig = {109, 3}})
change(656013, "dodge", 1000, 10000, {trig = {109, 3}})
change(646012, "dodge", grow(900, 90), 10000, {trig = {109, 3}})
change(629032, "dodge", grow(500, 50), -1, {trig = {109, 3}})
change(639032, "dodge", grow(600, 60), 10000, {trig = {109, 3}})
change(659032, "dodge", grow(1200, 120), 10000, {trig = {109, 3}})
change(649032, "defence", grow(4, 0.4), -1, {stack = 1})
change(629012, "attack", grow(1, 0.1), 60000, {stack = 1})
change(639012, "attack", grow(2, 0.2), -1, {stack = 1})
change(649012, "attack", grow(4, 0.4), -1, {stack = 1})
change(659012, "attack", grow(4, 0.4), -1, {stack = 1})
sets(9015, {2, 2, 2, 2}, function(id, speed) change(id, "speed", speed, 60000, {stack = 1}) end)
sets(3010, {no, 0.05, 0.08, 0.1}, function(id, share)
    change(id, "defence", "defencer.attributes.defence*(" .. grow(share, share / 10) .. ")", 6000, {stack = 3, trig = 643010, loop = {314, 3}})
end)

sets(7012, {no, 600, 800, 1000}, function(id, prob)
    param(id, "BASE_SKILL_CRITICALPROB", grow(prob, prob / 10), {life = 10000})
    param(id + 1, "SKILL_CRITICALPROB", grow(prob, prob / 10), {life = 10000})
end)
param(659122, "SKILL_PROB", grow(1000, 100), {life = 10000})
sets(8012, {500, 600, 800, 1000}, function(id, prob, set)
    pursuit(id, 1000, grow(prob, prob / 10), 10000, {own = 1, life = set == 2 and -1 or 10000})
end)

-- Triggers of the skills above.
local function all(position, timing)
    sets(position, {true, true, true, true}, function(id) trigger(id, timing) end)
end
local three = {no, true, true, true}
sets(1031, three, function(id) trigger(id, UPDATE, nil, {group = 101, inverval = 2000, maxtimes = 5, last = 10000}) end)
sets(2031, three, function(id) trigger(id, UPDATE, nil, {group = 204, inverval = 2000, maxtimes = 5, last = 10000}) end)
sets(3012, three, function(id) trigger(id, AFTER_DAMAGE_DEF) end)
sets(4012, {no, 4000, 6000, 8000}, function(id, prob) trigger(id, IMMEDIATE, nil, {prob = prob}) end)
sets(4023, three, function(id) trigger(id, UPDATE, nil, {delay = 3000, maxtimes = 1}) end)
all(5011, COMBAT_START)
sets(6011, {1, 2, 1, 2}, function(id, count) trigger(id, COMBAT_START, {id + 1, count == 2 and id + 2 or nil}) end)
sets(7011, {1, 2, 2, 2}, function(id, count) trigger(id, COMBAT_START, {id + 1, count == 2 and id + 2 or nil}) end)
all(8011, COMBAT_START)
sets(9011, {15, 15, 10, 15}, function(id, times) trigger(id, UPDATE, nil, {inverval = 4000, maxtimes = times, last = 60000}) end)
all(9014, COMBAT_START)
all(9021, AFTER_ACCURACY)
trigger(629023, IMMEDIATE)
triggers(COMBAT_START, {629031, 639031, 659031, 659111, 659121})
trigger(649031, UPDATE, nil, {inverval = 4000, maxtimes = 10, last = 60000})
trigger(649041, COMBAT_START, {649042, 649043})
