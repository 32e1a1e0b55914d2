-- Strikes with a hero's whole army, and three sets of skills that differ only in strength.
for _, ids in ipairs {{70011, 70031}, {72011, 72131}, {74011, 74131}} do
    for skill = ids[1], ids[2], 10 do
        magic(skill * 10, 1, "50*source.finalAttributes.soldiers*source.finalAttributes.attack", {trig = 641020})
    end
end

for set, tier in pairs {[71] = 1, [73] = 1.2, [75] = 1.4} do
    local first = set * 10000
    local whole = set > 71  -- the first set lacks some skills
    local function skill(member, timing)  -- defines two triggers: the first arms the second, which acts immediately
        trigger(first + member * 10 + 1, timing)
        trigger(first + member * 10 + 3, IMMEDIATE)
    end
    local keep = {life = -1, stack = 2}
    local soldiers = {own = 1, life = -1}

    trigger(first + 111, IMMEDIATE)
    trigger(first + 113, DEAD)
    trigger(first + 121, COMBAT_START)
    changeDamage(first + 122, "weapon_multi", 1, 30, 10 * tier, {life = -1, stack = 2, loop = 214})
    kill(first + 190, "200*source.initCount/owner.hp", {own = 1, trig = 220300})

    skill(25, COMBAT_START)
    streak(first + 254, tostring(-500 * tier), keep)
    skill(26, COMBAT_START)
    pursuit(first + 264, 500, -500 * tier, 10000, soldiers)
    skill(27, COMBAT_START)
    skill(28, COMBAT_START)
    param(first + 284, "SKILL_PROB", -500 * tier, keep)
    trigger(first + 351, COMBAT_START)
    attr(first + 352, "accuracy", "absolute", 500 * tier, {own = 1, life = -1, group = 205, loop = {306, 1}})
    skill(36, COMBAT_START)
    counter(first + 364, 500, -500 * tier, 0, {own = 1, life = -1, trig = {109, 3}})
    skill(37, AFTER_ACCURACY)
    param(first + 374, "SKILL_COLDTIME", 1000 * tier, {stack = 2})
    skill(38, COMBAT_START)
    param(first + 384, "SKILL_PROB", -500 * tier, keep)

    if whole then
        trigger(first + 131, COMBAT_START)
        trigger(first + 133, IMMEDIATE, {first + 134, first + 137}, {condition = 1, params = {grouplist = {100020},
            buffnum = 1}})
        trigger(first + 135, IMMEDIATE)
        trigger(first + 138, IMMEDIATE)
        changeDamage(first + 136, "add", 1, 30, 1000 * tier, {life = -1, stack = 2, loop = 214})
        changeDamage(first + 139, "add", 1, 31, 1000 * tier, {life = -1, stack = 2, loop = 214})
        for _, member in ipairs {45, 47, 57, 65, 66, 67, 75, 76, 77} do skill(member, COMBAT_START) end
        skill(46, AFTER_ACCURACY)
        skill(55, AFTER_ACCURACY)
        trigger(first + 561, COMBAT_START)
        attr(first + 454, "healamplify", "absolute", -1000 * tier, soldiers)
        param(first + 464, "SKILL_COLDTIME", 1000 * tier, {stack = 2})
        param(first + 474, "SKILL_PROB_SCHOOL1", -500 * tier, keep)
        param(first + 554, "SKILL_COLDTIME", 1000 * tier, {stack = 2})
        attr(first + 562, "accuracy", "absolute", 500 * tier, {own = 1, life = -1, group = 205, loop = {306, 1}})
        param(first + 574, "SKILL_PROB_SCHOOL2", -500 * tier, keep)
        param(first + 674, "SKILL_PROB_SCHOOL3", -500 * tier, keep)
        streak(first + 754, tostring(-500 * tier), keep)
        pursuit(first + 764, 500, -500 * tier, 10000, soldiers)
        param(first + 774, "SKILL_PROB_SCHOOL4", -500 * tier, keep)
    end
end
