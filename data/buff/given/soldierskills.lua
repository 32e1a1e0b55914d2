-- Triggers of the skills of soldier types. Their ids have six digits, 2RSSnk: RSS are the last three digits of the soldier type's id (1RSS), n is the
-- number of its skill, and k counts the skill's triggers.

-- Skill 2: more damage against a kind of soldiers, and against a race or a grade.
for series, count in pairs {[21] = 8, [22] = 8, [23] = 8, [24] = 8, [25] = 6} do
    for soldier = 1, count do
        local id = series * 10000 + soldier * 100 + 21
        trigger(id, AFTER_ACCURACY, series == 25 and {id + 1, id + 2, id + 3} or {id + 1, id + 2})
    end
end

-- Skill 3: each use of a skill changes attack or defence, at most ten times. The triggers 22xxxx act only on units with an effect of the groups 202
-- to 204.
for soldier = 131, 831, 100 do
    trigger(210000 + soldier, BEFORE_SKILL_USE, nil, {maxtimes = 10})
    trigger(240000 + soldier, BEFORE_SKILL_USE, nil, {maxtimes = 10})
    local defends = soldier == 231 or soldier == 631 or soldier == 731
    trigger(220000 + soldier, defends and AFTER_ACCURACY_DEF or AFTER_ACCURACY, nil,
            {condition = 4, params = {grouplist = {202, 203, 204}, buffnum = 1}})
end

-- Wounds that deal damage five times, once a second.
for _, id in ipairs {200313, 220112, 220152, 220312, 220412, 220452, 220462, 220712, 220752, 220864, 240113, 240153, 240812, 240852, 250412, 250452} do
    trigger(id, UPDATE, nil, {group = 204, maxtimes = 5, inverval = 1000, last = 5000})
end

local normal, other = {condition = 2, params = {skilltype = 1}}, {condition = 2, params = {skilltype = 2}}
local once = {maxtimes = 1}

trigger(200111, AFTER_ACCURACY, nil, {condition = 2, params = {skilltype = 1}, prob = 2000})
trigger(200211, AFTER_ACCURACY, nil, normal)
trigger(200213, IMMEDIATE)
trigger(201, DEAD)
trigger(211, COMBAT_START)

trigger(210161, BEFORE_SKILL_USE)
trigger(210311, AFTER_DAMAGE_DEF, 210313)
trigger(210351, AFTER_DAMAGE_DEF, 210353)
trigger(210361, BEFORE_SKILL_USE)
trigger(210363, IMMEDIATE)
trigger(210461, AFTER_ACCURACY)
trigger(210561, IMMEDIATE)
trigger(210612, AFTER_ACCURACY)
trigger(210652, AFTER_ACCURACY)
trigger(210662, COMBAT_START)
trigger(210665, IMMEDIATE, nil, {prob = 5000})
trigger(210751, BEFORE_SKILL_USE, nil, {maxtimes = 10})
trigger(210753, IMMEDIATE, {210754, 210755})
trigger(210761, DYING, nil, once)
trigger(210861, COMBAT_START)

trigger(220161, COMBAT_START)
trigger(220261, COMBAT_START, {220262, 220265}, once)
trigger(220263, IMMEDIATE)
trigger(220266, IMMEDIATE)
trigger(220361, BEFORE_HIT, nil, {prob = 5000})
trigger(220461, COMBAT_START, nil, {maxtimes = 10})
trigger(220561, AFTER_DAMAGE, nil, other)
trigger(220564, AFTER_ACCURACY)
trigger(220663, AFTER_DAMAGE, nil, other)
trigger(220761, COMBAT_START, nil, once)
trigger(220852, IMMEDIATE, nil, {prob = 2000})
trigger(220862, CATK_AFTER_DAMAGE, nil, once)

trigger(230112, COMBAT_START, nil, once)
trigger(230152, COMBAT_START, nil, once)
trigger(230161, IMMEDIATE)
trigger(230261, AFTER_ACCURACY_DEF, {230262, 230263, 230264})
trigger(230265, AFTER_DAMAGE_DEF, nil, {last = 1})
trigger(230361, AFTER_CRITICAL)
trigger(230451, DODGE)
trigger(230461, AFTER_CRITICAL)
trigger(230561, COMBAT_START, {230562, 230563}, once)
for _, id in ipairs {230312, 230352, 230712} do
    trigger(id, AFTER_CRITICAL)
    trigger(id + 2, IMMEDIATE)
end
for _, id in ipairs {230612, 230652} do
    trigger(id, AFTER_CRITICAL, nil, {prob = 2000})
    trigger(id + 2, IMMEDIATE)
end
trigger(230661, COMBAT_START)
trigger(230662, CATK_AFTER_HIT)
trigger(230761, COMBAT_START)
trigger(230861, AFTER_ACCURACY_DEF, {230862, 230863, 230864})
trigger(230865, AFTER_DAMAGE_DEF, nil, {last = 1})

trigger(240161, AFTER_ACCURACY, nil, {condition = 4, params = {grouplist = {210}, buffnum = 1}})
trigger(240252, COMBAT_START)
trigger(240254, IMMEDIATE)
trigger(240261, COMBAT_START)
trigger(240361, PURSUIT)
trigger(240461, AFTER_DAMAGE, nil, other)
trigger(240561, DEAD)
trigger(240563, IMMEDIATE)
trigger(240653, PURSUIT, nil, {prob = 5000})
trigger(240655, IMMEDIATE)
trigger(240661, PURSUIT, nil, {prob = 5000})
trigger(240663, IMMEDIATE)
trigger(240761, IMMEDIATE)
trigger(240861, DEAD)

trigger(250162, COMBAT_START)
trigger(250164, IMMEDIATE)
trigger(250261, COMBAT_START)
trigger(250263, IMMEDIATE)
trigger(250361, COMBAT_START)
trigger(250364, COMBAT_START)
trigger(250455, IMMEDIATE, nil, {prob = 3000})
trigger(250461, COMBAT_START)
trigger(250463, IMMEDIATE)
trigger(250551, COMBAT_ACTION, {250552, 250553})
trigger(250555, UNIT_KILL, {250556, 250553})
trigger(250557, IMMEDIATE, nil, {prob = 3000, maxtimes = 1, last = 1000})
trigger(250561, COMBAT_START)
trigger(250563, IMMEDIATE)
trigger(250565, UNIT_DYING, {250566, 250563})
trigger(250567, AFTER_ACCURACY, nil, {prob = 3000, maxtimes = 1, last = 1000})
trigger(250569, IMMEDIATE)
trigger(250661, COMBAT_START)
trigger(250663, IMMEDIATE)
